#include "libs/download/UIHttpSprite.h"

#include <httplib.h>

#include <filesystem>
#include <thread>

#include "engine/work/MainQueue.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

TEST_F(StageTest, aPictureOfTheWebIsFetchedOnceAndAFailureLeavesNoFile) {
    const std::string placeholder = "ui/kit/coin.png", picture = "ui/kit/panel.png";
    httplib::Server server;
    server.Get("/(.*)", [&](const httplib::Request& request, httplib::Response& response) {
        log += request.path + " ";
        response.status = request.path == "/lost" ? 404 : 200;
        response.set_content(request.path == "/text" ? "no picture" : *Files::read(picture), "image/png");
    });
    server.set_keep_alive_max_count(1);
    const std::string url = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    std::thread thread([&] { server.listen_after_bind(); });

    TempDir folder;
    int ended = 0;
    const auto create = [&](const char* name) {
        return UIHttpSprite::create(placeholder, url + "/" + name, folder / name,
                                    [&](UIHttpSprite&, const HttpAnswer&) { ++ended; });
    };
    const Ref<UIHttpSprite> lost = create("lost"), text = create("text"), head = create("head");
    create("unwanted");  // Its sprite is gone before the answer.
    EXPECT_EQ(head->childCount(), 1);
    while (MainQueue::isBusy() || ended < 3 || !Files::exists(folder / "unwanted")) MainQueue::runOne();
    EXPECT_EQ(take(), "/lost /text /head /unwanted ");
    server.stop();
    thread.join();

    const Size before = Picture::find(placeholder)->size(), after = Picture::find(picture)->size();
    EXPECT_EQ(lost->size(), before);
    EXPECT_EQ(text->size(), before);
    EXPECT_EQ(head->size(), after);
    EXPECT_EQ(head->childCount(), 0);
    EXPECT_FALSE(std::filesystem::exists(folder / "lost"));
    EXPECT_EQ(create("head")->size(), after);
    EXPECT_FALSE(MainQueue::isBusy());
}

}  // namespace
