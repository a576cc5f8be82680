/*
 * Checks animated sprites as a player would see them, from the vertices on a canvas to events,
 * playing, waiting for files and one-shot effects. The fixture puts a page on a test stage and
 * writes one small figure into a temporary folder; tests add sprites of it, let time pass and look
 * at what is drawn. Sheets and animations are shared through static caches, so several tests watch
 * when these let go and what a sprite already made keeps.
 */
#include "engine/Notifications.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

// The tail of an element, which closes the tag; symbolIndex, x and y are written in front of it.
// It has to stand above Animation, which is put together from it when the program starts.
const std::string Element =
    " anchorX='0' anchorY='0' scaleX='1' scaleY='1' rotation='0' skewX='0' skewY='0' depth='0'"
    " color_alpha_percent='1' color_red_percent='1' color_green_percent='1' color_blue_percent='1'"
    " color_alpha_amount='0' color_red_amount='0' color_green_amount='0' color_blue_amount='0'/>";

// A body of 10 × 20 with an overlay to dye, and a shadow of 8 × 4 under it; it steps 2 to the right with
// every frame. Ten frames, ten a second.
const std::string Animation =
    "<Hierarchies version='1' frameRate='10'><items>"
    "<Item name='1/body' left='0' bottom='0' dyeingPartItemIndex='2'/>"
    "<Item name='1/shadow' left='0' bottom='0' dyeingPartItemIndex='-1'/>"
    "<Item name='dye' left='0' bottom='0' dyeingPartItemIndex='-1'/>"
    "<Item name='2/1/body' left='0' bottom='0' dyeingPartItemIndex='99'/></items><symbols>"
    "<Symbol name='1/body' defaultItemIndex='0'/><Symbol name='1/shadow' defaultItemIndex='1'/>"
    "<Symbol name='nothing' defaultItemIndex='77'/></symbols><anims>"
    "<Animation name='run' startFrameIndex='0' endFrameIndex='9' loop='true'/></anims>"
    "<events><Event frameId='5' content='be_atk'/></events>"
    "<msgs><Msg frameId='0' content='-3'/><Msg frameId='1' content='wings'/></msgs><layers>"
    "<Layer name='a'><KeyFrame id='0' duration='10' isMotion='true'><Element symbolIndex='0' x='0' y='0'" +
    Element +
    "</KeyFrame><KeyFrame id='10' duration='1' isMotion='false'><Element symbolIndex='0' x='18' y='0'" +
    Element + "</KeyFrame></Layer><Layer name='b'><KeyFrame id='0' duration='10' isMotion='false'>" +
    "<Element symbolIndex='1' x='1' y='2'" + Element + "<Element symbolIndex='2' x='0' y='0'" + Element +
    "<Element symbolIndex='55' x='0' y='0'" + Element + "</KeyFrame></Layer></layers></Hierarchies>";

// `2/1/body` begins at 32, half the width of the sheet, so that the change of a picture can be
// read from its texture coordinates.
const std::string Sheet =
    "<img name='hero.png' w='64' h='64'><definitions><spr name='1/body' x='0' y='0' w='10' h='20'/>"
    "<spr name='1/shadow' x='10' y='0' w='8' h='4'/><spr name='dye' x='20' y='0' w='10' h='20'/>"
    "<spr name='2/1/body' x='32' y='0' w='10' h='20'/></definitions></img>";

// Being an Object, it can be held by a Ref and let go in the middle of a test while its sprite
// lives on.
struct Listener : Object, CCHierarchiesSpriteEventDelegate {
    void onEventContent(CCHierarchiesSprite* sprite, const std::string& content) override {
        heard += content + ";";
        sprite->setColor({9, 9, 9});  // Must not tell the event again, and again.
    }
    std::string heard;
};

class HierarchiesSpriteTest : public StageTest {
protected:
    HierarchiesSpriteTest() {
        director.run(page);
        director.step(0);
    }
    // The callback is static and may hold references to a test's local variables, so it must not
    // outlive the test.
    ~HierarchiesSpriteTest() override { CCHierarchiesSprite::onMissing = nullptr; }

    // The picture keeps the name `hero.png` whatever the name given, because Sheet asks for it. It
    // is left blank, since the tests look at vertices and not at pixels.
    void writeFiles(const std::string& name = "hero") {
        Image image(64, 64);
        ASSERT_TRUE(image.savePng(folder / "hero.png"));
        folder.write(name + ".sprites", Sheet);
        folder.write(name + ".hanims", Animation);
    }
    // The sprite is made a child of the page, where drawn finds it. A later call draws above an
    // earlier one, so its vertices come behind.
    Ref<CCHierarchiesSprite> makeHero(CCHierarchiesSpriteEventDelegate* listener = nullptr) {
        auto hero = CCHierarchiesSprite::create(folder / "hero.sprites", folder / "hero.hanims", listener,
                                                folder.path());
        if (hero) page->addChild(hero);
        return hero;
    }
    // The quads of all that is drawn, as boxes and colours.
    const std::vector<Vertex>& drawn() {
        // Clears first, so that a call gives one drawing of the page. The result refers to the
        // canvas and changes with the next call.
        canvas.clear({0, 0, 1280, 720});
        page->visit(canvas);
        return canvas.vertices();
    }

    TempDir folder;
    Ref<Node> page = make<Node>();
    Canvas canvas;
};

// Twelve vertices are three quads: shadow, body and overlay. The elements whose symbols lead to no
// item add nothing. The body goes from 0 to 18 in the nine steps of its tween, 2 for each frame.
TEST_F(HierarchiesSpriteTest, StandsOnItsOriginInEveryFrameAndMirrorsAroundIt) {
    writeFiles();
    const auto hero = makeHero();
    hero->setPosition(100, 100);
    for (int frame : {0, 9}) {
        hero->displayFrameAtIndex(frame);
        // The shadow is drawn first, at (1, 2) below the origin, then the body and its overlay.
        ASSERT_EQ(drawn().size(), 12u);
        EXPECT_EQ(canvas.batches().size(), 1u);
        EXPECT_NEAR(drawn()[0].x, 101, 0.01);
        EXPECT_NEAR(drawn()[0].y, 98, 0.01);
        EXPECT_NEAR(drawn()[4].x, 100 + 2 * frame, 0.01);
        // The box begins at whichever is further left, the shadow at 1 or the body: 100 in frame
        // 0, 101 in frame 9.
        EXPECT_NEAR(hero->box().x, 100 + std::min(1, 2 * frame), 0.01);
    }
    // The middle of the shadow: 1 + 8 / 2 to the right, and -2 + 4 / 2 = 0 in height.
    EXPECT_LT((hero->toWorld(hero->getShadowPoint())).distance({105, 100}), 0.01f);
    hero->run(act::flipX(true));
    // The flip is an action, so it needs a step to take effect.
    director.step(0);
    UITool::addGray(hero);
    // Vertex 4 is at the body's edge 18 to the right of the origin; mirrored, it lies 18 to the
    // left.
    EXPECT_NEAR(drawn()[4].x, 100 - 18, 0.01);
    EXPECT_EQ(canvas.batches()[0].shade, Shade::Grey);
    // The layer has a pose for frame 10, but the animation ends with 9, so the call is refused and
    // the frame stays.
    EXPECT_FALSE(hero->displayFrameAtIndex(10));
    EXPECT_EQ(hero->currentFrame(), 9);
    // A message that is a number sets the order, another one the relation.
    EXPECT_EQ(hero->getZorder(), -3);
    EXPECT_EQ(hero->getRelationSp(), "wings");
}

// Both sprites use one animation object, yet colour, opacity, dye and pictures are set for the
// second alone.
TEST_F(HierarchiesSpriteTest, SharesGeometryAndKeepsItsOwnPicturesAndColours) {
    writeFiles();
    const auto first = makeHero(), second = makeHero();
    EXPECT_EQ(first->getAnimation(), second->getAnimation());
    second->setColor({255, 0, 0});
    second->setOpacity(51);
    EXPECT_TRUE(second->setDyeingWithColor("1/body", {0, 255, 0}));
    // A copy, as the next drawing changes the canvas. The first sprite has vertices 0 to 11, so 16
    // begins the second one's body and 20 its overlay.
    const auto vertices = drawn();
    ASSERT_EQ(vertices.size(), 24u);
    EXPECT_EQ(vertices[4].color, 0xffffffffu);
    // Colours are multiplied by their opacity and have alpha in the highest byte and red in the
    // lowest: 255 * 51 / 255 is 51, or 0x33.
    EXPECT_EQ(vertices[16].color, 0x33000033u);  // Red, at a fifth.
    EXPECT_EQ(vertices[20].color, 0x33003300u);  // What can be dyed follows its dye alone.

    // Both names have to be known, the one replaced and the one to replace it.
    EXPECT_FALSE(second->setAvatarMap("1/body", "unknown"));
    EXPECT_FALSE(second->setAvatarMap("unknown", "dye"));
    // The tag leads from `1/body` to `2/1/body`. The dyeing index of that item leads nowhere, so
    // four vertices are missing from the 24.
    second->setAvatarTags({"2"});
    // Half the sheet further right; and it has no overlay.
    ASSERT_EQ(drawn().size(), 20u);
    // The texture may be wider than the sheet's 64 pixels, so the expected distance is scaled to
    // its real width.
    const float sheet = 64.f / static_cast<float>(canvas.batches()[0].textures[0]->width());
    EXPECT_NEAR(drawn()[16].u - drawn()[4].u, sheet / 2, 0.001);
}

TEST_F(HierarchiesSpriteTest, SharedFilesOutlastTheLastSpriteUntilTheirPictureGoes) {
    writeFiles();
    const std::string sheet = folder / "hero.sprites", animation = folder / "hero.hanims";
    auto first = makeHero(), second = makeHero();
    // Sheet, animation and what is made from both for drawing have caches of their own, and they
    // are expected to keep or drop an entry together.
    const auto held = [&] {
        return CCHierarchiesSpriteSheetCache::get(sheet) &&
               CCHierarchiesSpriteAnimationCache::get(animation) &&
               CCHierarchiesSpriteRuntimeAnimationCache::get(animation);
    };
    page->removeChild(first);
    first = nullptr;
    director.step(0.1);
    EXPECT_TRUE(held());
    // Other files without a picture: it stays as it was, and holds what it held.
    folder.write("bare.sprites", "<img name='../secret.png' w='1' h='1'><definitions/></img>");
    EXPECT_FALSE(second->setSpriteFile(folder / "bare.sprites", animation, folder.path()));
    EXPECT_EQ(second->getSheetName(), sheet);
    EXPECT_EQ(drawn().size(), 12u);
    EXPECT_TRUE(held());
    // With the last sprite gone the picture is still cached, and as long as it is, the files stay
    // too.
    page->removeChild(second);
    second = nullptr;
    director.step(0.1);
    EXPECT_TRUE(held());
    Picture::dropUnused();
    CCHierarchiesSprite::create(folder.path(), "other");  // Who reads next clears up.
    EXPECT_FALSE(CCHierarchiesSpriteSheetCache::get(sheet));
    EXPECT_FALSE(CCHierarchiesSpriteAnimationCache::get(animation));
    EXPECT_FALSE(CCHierarchiesSpriteRuntimeAnimationCache::get(animation));
}

// Both calls read in the background, but `read` leaves no picture in the cache and `prepare`
// leaves one. Without files the result is null.
TEST_F(HierarchiesSpriteTest, APreparedFileIsReadOnceByAWorker) {
    EXPECT_FALSE(CCHierarchiesSprite::prepare(folder.path(), "hero"));
    for (const auto& [prepare, pictures] :
         {std::pair{&CCHierarchiesSprite::read, 0}, {&CCHierarchiesSprite::prepare, 1}}) {
        writeFiles();
        // Empties the cache, so that the count below shows what this round alone has loaded.
        Picture::dropAll();
        const Ref<Object> prepared = prepare(folder.path(), "hero");
        AheadWork::finishAll();
        EXPECT_EQ(Picture::cachedCount(), pictures);
        // With the file emptied, ten frames can come from nowhere but the earlier reading, which
        // `prepared` holds through both uses.
        folder.write("hero.hanims", "");
        for (int use = 0; use < 2; ++use) EXPECT_EQ(makeHero()->getAnimation()->getFrameCount(), 10);
    }
}

// Files change twice while an older sprite plays. The new sprite must have sheet and animation
// from the last writing, and the older one must keep its ten frames and its width.
TEST_F(HierarchiesSpriteTest, NewerFilesAreShownWholeWhileAnOlderFigurePlaysOn) {
    // Replaces the first place found, which in Sheet is the width of `1/body`. The old text must
    // occur, or replace throws.
    const auto with = [](std::string text, const std::string& old, const std::string& now) {
        return text.replace(text.find(old), old.size(), now);
    };
    writeFiles();
    const auto older = makeHero();
    older->play("run", {.loops = true});
    Ref<Object> read;
    for (const char* width : {"20", "30"}) {
        folder.write("hero.sprites", with(Sheet, "w='10'", formatText("w='%1%'", {width})));
        folder.write("hero.hanims", with(Animation, "endFrameIndex='9'", "endFrameIndex='4'"));
        CCHierarchiesSprite::drop("hero");
        // Read in the first round alone. In the second the files are newer than this result, which
        // is still held, and it must not be used for them.
        if (!read) read = CCHierarchiesSprite::read(folder.path(), "hero");
        AheadWork::finishAll();
    }
    const auto newer = makeHero();
    EXPECT_EQ(newer->getAnimation()->getFrameCount(), 5);
    pass(0.75);
    // Ten frames last one second and progress runs over the nine steps between them: 0.75 * 9 is
    // 6.75, hence frame 6.
    EXPECT_EQ(older->currentFrame(), 6);
    ASSERT_EQ(drawn().size(), 24u);
    // Two neighbouring corners give the body's width: 10 for the older sprite, whose twelve
    // vertices come first, and 30 for the newer.
    EXPECT_NEAR(drawn()[5].x - drawn()[4].x, 10, 0.01);
    EXPECT_NEAR(drawn()[17].x - drawn()[16].x, 30, 0.01);
}

// Showing the same frame again is silent, but a new opacity in that frame tells its event once
// more.
TEST_F(HierarchiesSpriteTest, TellsEachEventOnceAndAgainWhenItsLookChanges) {
    writeFiles();
    auto listener = make<Listener>();
    const auto hero = makeHero(listener);
    hero->displayFrameAtIndex(5);
    hero->displayFrameAtIndex(5);
    EXPECT_EQ(listener->heard, "be_atk;");
    hero->setOpacity(100);
    EXPECT_EQ(listener->heard, "be_atk;be_atk;");
    // This was the Ref that kept the listener, so the sprite has to notice that it is gone.
    listener = nullptr;
    hero->setOpacity(90);  // Nobody listens any more.
}

// Run directly, the looping animation goes on for good; within a sequence it ends after one round,
// so that the next action gets its turn. An unknown name takes no time there and doesn't stop the
// sequence.
TEST_F(HierarchiesSpriteTest, LoopsByItselfButPlaysOnceAsAStep) {
    writeFiles();
    const auto looping = makeHero(), once = makeHero();
    int ends = 0;
    looping->run(CCHierarchiesAnimate::create("run", looping->getAnimation()));
    once->run(act::sequence({CCHierarchiesAnimate::create("run", once->getAnimation()),
                             CCHierarchiesAnimate::create("unknown", once->getAnimation()),
                             act::call([&] { ++ends; })}));
    // 0.95 * 9 is 8.55, hence frame 8. At 1.05 seconds a new round has begun, and at 11.55 the
    // frame is 0.55 * 9 = 4.95, so 4.
    pass(0.95);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(looping->currentFrame(), 8);
    pass(0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(looping->currentFrame(), 0);
    pass(10.5);
    EXPECT_TRUE(looping->isActing());
    EXPECT_EQ(looping->currentFrame(), 4);
    EXPECT_FALSE(once->isActing());
}

// Without its files the sprite is still made and draws something in their place. It reports the
// missing sheet, and what it is told to play meanwhile carries over to the real figure.
TEST_F(HierarchiesSpriteTest, WaitsForItsFilesAndPlaysThemInPlaceOfTheFigure) {
    std::string asked;
    CCHierarchiesSprite::onMissing = [&](const std::string& file) { asked = file; };
    const auto listener = make<Listener>();
    const auto hero = makeHero(listener);
    ASSERT_TRUE(hero);
    EXPECT_EQ(asked, folder / "hero.sprites");
    EXPECT_TRUE(hero->isWaiting());
    EXPECT_FALSE(drawn().empty());
    hero->play("run", {.loops = true});

    Notifications::post("SPRITE_UPDATE", "another");
    Notifications::post("SPRITE_UPDATE", "her");  // Of a package with a similar name.
    pass(1.2);
    EXPECT_TRUE(hero->isWaiting());

    // The files have to be there before the notice is posted. The change comes with a delay,
    // between 1 and 1.2 seconds after it.
    writeFiles();
    Notifications::post("SPRITE_UPDATE", "hero");
    pass(1);
    EXPECT_TRUE(hero->isWaiting());
    pass(0.2);
    EXPECT_FALSE(hero->isWaiting());
    EXPECT_EQ(hero->getSheetName(), folder / "hero.sprites");
    // The listener still lives here, yet the sprite no longer has it once the files are in.
    EXPECT_FALSE(hero->getDelegate());
    // The figure's "run" lies elsewhere in its file and has another length.
    pass(2);
    const int frame = hero->currentFrame();
    pass(0.5);
    EXPECT_LT(frame, 10);
    // Adding 10 before the remainder keeps the difference positive when the loop has wrapped: from
    // 8 to 3 is 5. Half a second is 4.5 steps, hence the tolerance of 1.
    EXPECT_NEAR((hero->currentFrame() - frame + 10) % 10, 5, 1);
}

// At double speed the second lasts half as long, so the end falls between 0.45 and 0.55. The
// callback counts the page's children, which shows that the effect is removed before it is told.
TEST_F(HierarchiesSpriteTest, EffectLeavesWhenPlayedAndTellsItEvenWithoutAPicture) {
    writeFiles();
    std::string told;
    const auto then = [&] { told += page->childCount() == 0 ? "gone;" : "there;"; };
    ASSERT_TRUE(playEffect(page, {.folder = folder.path(), .name = "hero", .speed = 2, .then = then}));
    pass(0.45);
    EXPECT_EQ(told, "");
    pass(0.1);
    EXPECT_EQ(told, "gone;");

    folder.write("bare.sprites", "");
    folder.write("bare.hanims", "");
    // No sprite comes back, but the callback still runs, so whoever waits for the end isn't left
    // waiting.
    EXPECT_FALSE(playEffect(page, {.folder = folder.path(), .name = "bare", .then = then}));
    pass(0.1);
    EXPECT_EQ(told, "gone;gone;");

    // A round is one second of playing and one of pause. After 2.5 seconds the second round is
    // half done: 0.5 * 9 is 4.5, hence frame 4.
    auto* looping = playEffect(page, {.folder = folder.path(), .name = "hero", .pause = 1, .loops = true});
    pass(2.5);
    EXPECT_EQ(looping->currentFrame(), 4);
    // Without a parent there is nothing to play on, and the result is null.
    EXPECT_FALSE(playEffect(nullptr, {.folder = folder.path(), .name = "hero"}));
}

}  // namespace
