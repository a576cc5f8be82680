/*
 * Image files are written into a temporary folder that is searched first and then asked for by
 * name, to see when a picture is read, kept and dropped. Rewriting a file under the same name
 * shows whether the cache or the disk has answered. Dropping empties the cache and not the hands
 * of those who hold a picture, so a case keeps a Ref to what should stay in use and lets go of
 * what should leave.
 */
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
    // The sprite still holds the 8 pixel picture that the cache let go.
    EXPECT_EQ(shown->size().width, 8);
}

TEST_F(PictureTest, theSizeIsKnownBeforeDecodingAndABrokenFileGivesNone) {
    for (const char* name : {"grey_keyed.png", "red_cmyk.jpg", "claims_huge.png", "claims_huge.jpg"}) {
        const std::string file = std::filesystem::absolute("tests/engine/pictures") / name;
        const auto image = Image::load(file);
        const auto size = Image::measure(file);
        ASSERT_EQ(size.has_value(), image.has_value()) << name;
        if (!image) continue;
        EXPECT_EQ(std::pair(size->width, size->height), std::pair(image->width, image->height)) << name;
        EXPECT_EQ(Picture::find(file)->image().pixels, image->pixels) << name;
    }
    paint(300);
    const std::string whole = folder.read("hero.png");
    folder.write("cut.png", whole.substr(0, whole.size() / 2));
    EXPECT_FALSE(Picture::find("cut.png"));
}

TEST_F(PictureTest, aSmallFileClaimsNeitherHoursNorGigabytes) {
    EXPECT_FALSE(Image::load(std::filesystem::absolute("tests/engine/pictures/many_passes.jpg").string()));
    using namespace std::string_literals;
    // The s suffix keeps the zero bytes, at which a plain literal would end.
    const std::string wide = folder.write(
        "wide.png", "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x20\0\0\0\x20\0\x08\x06\0\0\0IEND\xae\x42\x60\x82"s);
    EXPECT_FALSE(Image::measure(wide));
}

TEST_F(PictureTest, aDamagedDownloadGivesWayToTheClientsOwn) {
    const int width = Picture::find("ui/kit/coin.png")->image().width;
    for (const char* damaged : {"", "\x89PNG"}) {
        folder.write("ui/kit/coin.png", damaged);
        // Without this the picture found before would answer, and the damaged file would stay
        // unread.
        Picture::dropAll();
        const Ref<Picture> picture = Picture::find("ui/kit/coin.png");
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->image().width, width);
    }
}

TEST_F(PictureTest, aFileThatChangesBeforeItIsDecodedStillFitsItsPlace) {
    paint(8);
    Picture::dropAll();
    const Ref<Picture> picture = Picture::find("hero.png");
    // The picture keeps the size it was found with: 8 * 8 = 64 pixels, though the file now holds
    // 16 * 16 = 256.
    paint(16);
    EXPECT_EQ(picture->image().pixels.size(), 64u);
    folder.write("hero.png", "");
    EXPECT_EQ(picture->image().pixels.size(), 64u);
}

TEST_F(PictureTest, whatNobodyShowsGoesByItselfWithoutAChangeOfPage) {
    Picture::dropUnused();
    const int before = Picture::cachedCount();
    for (int i = 0; i < 50; ++i)
        Picture::keep("ground" + std::to_string(i), make<Picture>(1280, 720, nullptr));
    pass(1.1);
    EXPECT_LT(Picture::cachedCount(), before + 10);
    Picture::dropUnused();
}

TEST_F(PictureTest, thoseThatWereWantedLastAreSpared) {
    Picture::dropUnused();
    const int before = Picture::cachedCount();
    for (const char* name : {"old.png", "new.png"}) ASSERT_TRUE(Image(1280, 720).savePng(folder / name));
    paint(8);
    // Weak pointers don't count as showing. new.png is found first and asked for again below, so
    // its last use and not its loading puts it ahead of old.png.
    const Weak<Picture> wanted = Picture::find("new.png"), old = Picture::find("old.png");
    Picture::find("new.png");
    Picture::find("hero.png");
    // At four bytes a pixel a picture of 1280 by 720 takes 3,686,400 bytes. The limit of 4,194,304
    // has room for one of them and the 8 by 8 picture, but not for both large ones.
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
