/*
 * Checks which picture file stands for a hero in a given pose, first with the packaged pictures
 * and then after a download has put another card in the place of the packaged one. The first test
 * goes through a sprite, the second asks for paths, folders and places directly.
 */
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "tests/classes/heroes/HeroTest.h"

namespace {

using HeroPosesTest = HeroTest;

TEST_F(HeroPosesTest, aMissingPoseGivesWayToTheNearestAndAllAreAsLargeAsTheCard) {
    struct Case {
        const char* id;
        HeroPoses::Pose pose;
        std::string path;
    };
    // The wanted pose gives way step by step: card_2002 has talking in place of exclaiming,
    // card_3001 falls back to standing, and card_8001 to the plain card. The line with both marks,
    // "啊！是谁？", counts as wondering.
    for (const auto& [id, pose, path] : {
             Case{"card_4101", HeroPoses::ofLine("让开！"), "poses/exclaiming/card_4101.png"},
             {"card_4101", HeroPoses::ofLine("啊！是谁？"), "poses/wondering/card_4101.png"},
             {"card_2002", HeroPoses::Exclaiming, "poses/talking/card_2002.png"},
             {"card_3001", HeroPoses::Exclaiming, "poses/standing/card_3001.png"},
             {"card_8001", HeroPoses::Striking, "card_8001.png"},
             {"card_6001", HeroPoses::Posing, "poses/grand/card_6001.png"},
             {"card_9204", HeroPoses::Posing, "poses/standing/card_9204.png"},
             {"card_9204", HeroPoses::Appearing, "poses/standing/card_9204.png"},
         }) {
        const Ref<Sprite> sprite = make<Sprite>();
        HeroPoses::show(sprite, id, pose);
        ASSERT_TRUE(sprite->picture()) << path;
        EXPECT_EQ(sprite->picture()->path(), "download/images/hero/" + path);
        EXPECT_EQ(sprite->size().height, 512) << path;
    }
}

// The close-up folder and the place are asked for before and after the writing, so an answer
// remembered from the first asking would fail here.
TEST_F(HeroPosesTest, aDownloadedHeroIsNotShownInThePosesOfThePackagedOne) {
    const std::string card = "download/images/hero/card_4101.png", figures = "download/animates/hero/";
    EXPECT_EQ(HeroPoses::folderOfCloseUp("card_4101_f"), figures + "close/");
    dir.write(card, "another");
    dir.write(figures + "card_4101_f.png", "another");
    EXPECT_EQ(HeroPoses::pathInPlaceOf(card, HeroPoses::Striking), card);
    EXPECT_EQ(HeroPoses::folderOfCloseUp("card_4101_f"), figures);

    EXPECT_TRUE(HeroPoses::placeOf("card_6001"));
    const std::string dear = "download/images/hero/card_6001.png";
    dir.write(dear, "another");
    EXPECT_EQ(HeroPoses::pathInPlaceOf(dear, HeroPoses::Appearing), dear);
    EXPECT_FALSE(HeroPoses::placeOf("card_6001"));
}

}  // namespace
