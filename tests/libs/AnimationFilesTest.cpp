/*
 * Checks what is read from animation and sheet files, and the poses, events and colours worked out
 * from it. Small helpers put the XML together, the fixture writes it into a temporary folder and
 * reads it back, and the tests then ask for frames by their number. Several tests feed damaged
 * text and pin down how much of it survives.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteAnimation.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteSheet.h"
#include "tests/support/TempDir.h"

namespace {

using Animation = CCHierarchiesSpriteAnimation;

// The caller gives x and y in `place` and may replace all three angles through `turn`. Everything
// else is neutral: full colour, no offset, scale 1.
std::string element(const std::string& place, const std::string& turn = "rotation='0' skewX='0' skewY='0'") {
    return "<Element symbolIndex='0' " + place + " anchorX='0' anchorY='0' scaleX='1' scaleY='1' " + turn +
           " depth='0' color_alpha_percent='1' color_red_percent='1' color_green_percent='1'"
           " color_blue_percent='1' color_alpha_amount='0' color_red_amount='0' color_green_amount='0'"
           " color_blue_amount='0'/>";
}

// isMotion is true throughout, so a key frame moves towards its successor wherever the reader
// allows it.
std::string keyFrame(int id, int duration, const std::string& elements) {
    return "<KeyFrame id='" + std::to_string(id) + "' duration='" + std::to_string(duration) +
           "' isMotion='true'>" + elements + "</KeyFrame>";
}

class AnimationFilesTest : public testing::Test {
protected:
    // Wraps the layers and events in a file with two animations, `run` over frames 0 to 7 and
    // `attack` over 8 to 24. A second call overwrites the file, while animations read before stay
    // with their Ref.
    Ref<Animation> read(const std::string& layers, const std::string& events = "",
                        const std::string& rate = "10") {
        return make<Animation>(folder.write(
            "a.hanims",
            "<?xml version='1.0'?><Hierarchies version='2' frameRate='" + rate +
                "'><items><Item name='p' left='0' bottom='0' dyeingPartItemIndex='-1'/></items>"
                "<symbols><Symbol name='s' defaultItemIndex='0'/></symbols>"
                "<anims><Animation name='run' startFrameIndex='0' endFrameIndex='7' loop='true'/>"
                "<Animation name='attack' startFrameIndex='8' endFrameIndex='24' loop='false'/></anims>"
                "<events>" +
                events + "</events><layers>" + layers + "</layers></Hierarchies>"));
    }

    TempDir folder;
};

// A tween of 5 frames has 4 steps, so from 0 to 40 frame 1 stands at 10 and frame 4 is already at
// 40, where the next key frame begins. Frame 8 holds its two pictures at 1 and 2, and frame 24 has
// no successor to move to. In frame 0 the later layer comes first, as it lies below.
TEST_F(AnimationFilesTest, TweenRunsIntoTheNextPoseAndOnlyBetweenSinglePictures) {
    const std::string two = element("x='1' y='0'") + element("x='2' y='0'");
    const auto animation = read("<Layer name='top'>" + keyFrame(0, 5, element("x='0' y='0'")) +
                                keyFrame(5, 1, element("x='40' y='0'")) + keyFrame(6, 4, two) +
                                keyFrame(10, 15, element("x='9' y='0'")) + "</Layer><Layer name='below'>" +
                                keyFrame(0, 1, element("x='-1' y='0'")) + "</Layer>");
    struct Case {
        int frame;
        std::vector<float> x;
    };
    for (const Case& c :
         {Case{0, {-1, 0}}, Case{1, {10}}, Case{4, {40}}, Case{5, {40}}, Case{8, {1, 2}}, Case{24, {9}}}) {
        std::vector<float> x;
        for (const auto& shown : animation->getFrameElementsAtIndex(c.frame)) x.push_back(shown.x);
        EXPECT_EQ(x, c.x) << "frame " << c.frame;
    }
    EXPECT_EQ(animation->getFrameCount(), 25);
    EXPECT_FALSE(animation->hasFrame(25));
    EXPECT_FALSE(animation->hasFrame(-1));
}

// From 170 to -170 the shorter way is 20 degrees across 180. With a rotation, the skew runs
// straight through its numbers and is 0 halfway. With NaN for the rotation, the skew takes the
// shorter way itself: 170 + 20 / 4 is 175 in frame 1.
TEST_F(AnimationFilesTest, RotationTakesTheShorterWayAndSkewsOnlyWithoutOne) {
    const auto tween = [&](const std::string& rotation) {
        return read(
            "<Layer name='a'>" +
            keyFrame(0, 5, element("x='0' y='0'", "rotation='" + rotation + "' skewX='170' skewY='0'")) +
            keyFrame(5, 1, element("x='0' y='0'", "rotation='-170' skewX='-170' skewY='0'")) + "</Layer>");
    };
    const Animation::Element halfway = tween("170")->getFrameElementsAtIndex(2)[0];
    // 180 and -180 are the same turn, so the sign is left out.
    EXPECT_NEAR(std::abs(halfway.rotation), 180, 0.01);
    EXPECT_NEAR(halfway.skewX, 0, 0.01);
    EXPECT_NEAR(std::abs(tween("NaN")->getFrameElementsAtIndex(2)[0].skewX), 180, 0.01);
    EXPECT_NEAR(tween("NaN")->getFrameElementsAtIndex(1)[0].skewX, 175, 0.01);
}

// The file's y points down, and `bottom` tells how far the lower edge lies below the origin. At y
// = -50 the lower edge is thus at 50 - 20 = 30 and the upper one at 50. The cases follow two
// corners, which is enough to tell a mirroring from a turn.
TEST_F(AnimationFilesTest, PictureIsPlacedMirroredAndTurnedClockwise) {
    const Animation::Item item{.name = "p", .left = 0, .bottom = 20};  // 10 wide, 20 high.
    struct Case {
        const char* what;
        Animation::Element element;
        Vec2 lowerRight, upperLeft;
    };
    const Case cases[] = {
        {"plain", {.x = 100, .y = -50}, {110, 30}, {100, 50}},
        {"around its joint", {.x = 100, .y = -50, .anchorX = 5, .anchorY = 20}, {105, 50}, {95, 70}},
        {"a negative scale alone mirrors nothing", {.scaleY = -2}, {10, -40}, {0, 0}},
        {"mirrored by a skew", {.skewY = 180}, {-10, -20}, {0, 0}},
        {"a quarter turn", {.skewX = 90, .skewY = 90}, {-20, -10}, {0, 0}},
    };
    for (const Case& c : cases) {
        const Transform place = c.element.transform(item);
        EXPECT_LT((place * Vec2{10, 0}).distance(c.lowerRight), 0.001f) << c.what;
        EXPECT_LT((place * Vec2{0, 20}).distance(c.upperLeft), 0.001f) << c.what;
    }
    // 0.5 * 255 + 10 is 137.5, cut to 137; 255 + 99 is held at 255, and NaN becomes 0.
    EXPECT_EQ((Animation::Channel{0.5f, 10}).value(), 137);
    EXPECT_EQ((Animation::Channel{1, 99}).value(), 255);
    EXPECT_EQ((Animation::Channel{NAN, 0}).value(), 0);
}

// Length and offset are differences of frame numbers: `run` from 0 to 7 has length 7, though it
// shows 8 frames. The event in frame 8 lies within `attack` but is not found under either name,
// nor is an event with empty content.
TEST_F(AnimationFilesTest, OnlyTheFirstAnimationTellsItsEvents) {
    const auto animation = read("",
                                "<Event frameId='7' content='be_atk'/><Event frameId='8' content='shake'/>"
                                "<Event frameId='3' content=''/>");
    const auto hit = animation->getActionEvent("run", "be_atk");
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->length, 7);
    EXPECT_EQ(hit->offset, 7);
    EXPECT_FALSE(animation->getActionEvent("run", "shake"));
    EXPECT_FALSE(animation->getActionEvent("attack", "shake"));
    EXPECT_FALSE(animation->getActionEvent("run", ""));
}

// An element without its attributes ends its key frame, so one of the two whole ones is left. The
// key frame without a duration ends the layer, and the layer without a name ends the list before
// `lost`. A frame rate of 0 must still give a finite length.
TEST_F(AnimationFilesTest, KeepsWhatStoodBeforeAFault) {
    const std::string whole = element("x='1' y='0'");
    const auto animation =
        read("<Layer name='a'>" + keyFrame(0, 9, whole + "<Element symbolIndex='0'/>" + whole) +
                 "<KeyFrame id='9'/></Layer><Layer/><Layer name='lost'/>",
             "", "0");
    ASSERT_EQ(animation->getLayerCount(), 1);
    ASSERT_EQ(animation->getLayerByIndex(0)->keyFrames.size(), 1u);
    EXPECT_EQ(animation->getLayerByIndex(0)->keyFrames[0].elements.size(), 1u);
    EXPECT_TRUE(std::isfinite(animation->getSeconds(*animation->getAnimationByName("run"))));

    // Broken text gives a usable animation of one empty frame instead of none.
    for (const char* text :
         {"", "<Hierarchies", "<a/>", "<Hierarchies version='1' frameRate='9'><items/></Hierarchies>"}) {
        const auto broken = make<Animation>(folder.write("broken.hanims", text));
        EXPECT_EQ(broken->getFrameCount(), 1) << text;
        EXPECT_TRUE(broken->getFrameElementsAtIndex(0).empty()) << text;
    }
}

// Folder names are joined as they stand, with no slash added: `b/`, `a` and `x` make `b/ax`. Of
// two sprites with one name the first stays, an unknown tag is passed over, and a broken sprite
// costs the rest of its own folder but not `y` in the one around it.
TEST_F(AnimationFilesTest, SheetJoinsFoldersAndGoesOnBehindABrokenOne) {
    const auto sheet = make<CCHierarchiesSpriteSheet>(
        folder.write("a.sprites",
                     "<img name='a.png' w='64' h='32'><definitions><dir name='b/'><dir name='a'>"
                     "<spr name='x' x='1' y='2' w='3' h='4'/><spr name='x' x='9' y='9' w='9' h='9'/><other/>"
                     "<spr name='broken' x='1'/><spr name='behind' x='1' y='1' w='1' h='1'/></dir>"
                     "<spr name='y' x='5' y='6' w='7' h='8'/></dir></definitions></img>"));
    EXPECT_EQ(sheet->getImageName(), "a.png");
    ASSERT_TRUE(sheet->getSpr("b/ax"));
    EXPECT_EQ(sheet->getSpr("b/ax")->w, 3);
    EXPECT_FALSE(sheet->getSpr("b/abehind"));
    EXPECT_TRUE(sheet->getSpr("b/y"));
}

// A reader that goes down one call per level would run out of stack at 100,000 levels. Four of the
// texts hide what looks like the end of a tag in quotes, a comment or CDATA, so that the depth
// can't be judged by searching for it.
TEST_F(AnimationFilesTest, RefusesEndlessNesting) {
    for (const char* level : {"<a>", "<a b='/>'>", "<a><!-- </a> -->", "<a><![CDATA[</a>]]>", "<a='>"}) {
        std::string text;
        for (int i = 0; i < 100'000; ++i) text += level;
        EXPECT_EQ(make<Animation>(folder.write("deep.hanims", text))->getLayerCount(), 0) << level;
    }
}

}  // namespace
