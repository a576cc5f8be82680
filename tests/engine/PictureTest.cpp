#include "engine/draw/Picture.h"

#include "engine/Sprite.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

struct PictureTest : StageTest {
    PictureTest() { Files::addSearchPathInFront(folder.path()); }
    void paint(int side) { ASSERT_TRUE(Image(side, side).savePng(folder / "hero.png")); }
    TempDir folder;
};

TEST_F(PictureTest, aReplacedFileIsReadAnewOnceAllAreDropped) {
    paint(8);
    const Ref<Sprite> shown = Sprite::create("hero.png");
    paint(16);
    EXPECT_EQ(Sprite::create("hero.png")->size().width, 8) << "read once";
    Picture::dropAll();
    EXPECT_EQ(Sprite::create("hero.png")->size().width, 16);
    EXPECT_EQ(shown->size().width, 8);
}

TEST_F(PictureTest, thoseThatWereWantedLastAreSpared) {
    Picture::dropUnused();
    const int before = Picture::cachedCount();
    for (const char* name : {"old.png", "new.png"}) ASSERT_TRUE(Image(1280, 720).savePng(folder / name));
    paint(8);
    const Weak<Picture> wanted = Picture::find("new.png"), old = Picture::find("old.png");
    Picture::find("new.png");
    Picture::find("hero.png");
    Picture::dropUnusedBeyond(4 << 20);
    EXPECT_TRUE(wanted);
    EXPECT_FALSE(old);
    EXPECT_EQ(Picture::cachedCount(), before + 2);
}

TEST_F(PictureTest, onlyWhatNobodyShowsIsDropped) {
    paint(8);
    Ref<Sprite> shown = Sprite::create("hero.png");
    Picture::dropUnused();
    EXPECT_EQ(Picture::find("hero.png").get(), shown->picture());
    const int before = Picture::cachedCount();
    shown = nullptr;
    Picture::dropUnused();
    EXPECT_EQ(Picture::cachedCount(), before - 1);
}

}  // namespace
