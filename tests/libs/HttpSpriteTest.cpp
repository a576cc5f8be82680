/*
 * Fetches pictures from a local server into a folder and checks what each sprite shows afterwards.
 * The placeholder's size stays after a failure, the picture's own size comes with success, and a
 * file that is already there is used without asking the server.
 */
#include "libs/download/UIHttpSprite.h"

#include "engine/work/MainQueue.h"
#include "tests/support/FileServer.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

TEST_F(StageTest, aPictureOfTheWebIsFetchedOnceAndAFailureLeavesNoFile) {
    const std::string placeholder = "ui/kit/coin.png", picture = "ui/kit/panel.png";
    FileServer server;
    server.put("/text", {"<html>Welcome to our hotel"});
    server.put("/head", {*Files::read(picture)});
    TempDir folder;
    // The file only serves to get the bytes of a picture of one point; it goes again so that the
    // later count finds downloads alone.
    ASSERT_TRUE(Image(1, 1).savePng(folder / "blank"));
    server.put("/blank", {folder.read("blank")});
    std::filesystem::remove(folder / "blank");
    // Successes add 100 and failures 1, so one picture and three failures make 103.
    int ended = 0;
    const auto create = [&](const char* name) {
        return UIHttpSprite::create(placeholder, server.url() + name, folder / name,
                                    [&](UIHttpSprite&, bool isHere) { ended += isHere ? 100 : 1; });
    };
    const Ref<UIHttpSprite> lost = create("lost"), text = create("text"), blank = create("blank"),
                            head = create("head");
    create("unwanted");  // Its sprite is gone before the answer.
    EXPECT_EQ(head->childCount(), 1);
    while (MainQueue::isBusy() || ended < 103) MainQueue::runOne();

    const Size before = Picture::find(placeholder)->size(), after = Picture::find(picture)->size();
    EXPECT_EQ(lost->size(), before);
    EXPECT_EQ(text->size(), before);
    EXPECT_EQ(head->size(), after);
    EXPECT_EQ(head->childCount(), 0);
    EXPECT_EQ(folder.count(""), 1) << "only the picture";
    server.takeAsked();
    EXPECT_EQ(create("head")->size(), after);
    EXPECT_FALSE(MainQueue::isBusy());
    EXPECT_EQ(server.takeAsked(), "");
}

}  // namespace
