/*
 * Runs downloads from request to result against a test server and a directory of the test's own. A
 * file name is reduced to a tag, the tag decides which path to ask for, and the answer is unpacked
 * or stored under download/ and announced as SPRITE_UPDATE. The tests compare what this leaves
 * behind: the announcements in log, the paths the server was asked for and the files in dir.
 */
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Entry/GameServer/ResKind.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"
#include "engine/Notifications.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "engine/work/Http.h"
#include "tests/support/Updates.h"
#include "tests/support/Zip.h"

namespace {

class ResourcePackages : public UpdatesTest {
protected:
    // The members below are initialised before this body runs, so listener and resources can be
    // used here. A space follows each announcement, hence expected news such as "card_1012 ".
    ResourcePackages() {
        Files::addSearchPathInFront(dir.path());
        resources.setDownloadUrl(server.url());
        Notifications::observe(listener, "SPRITE_UPDATE",
                               [this](const std::string& text) { log += text + ' '; });
    }
    std::string fetch(const std::string& file) {
        resources.addResDownload(file);
        untilIdle();
        return take();
    }
    Ref<Object> listener = make<Object>();
    ResConfig& resources = *ResConfig::sharedResConfig();
};

TEST_F(ResourcePackages, eachFileBelongsToAPackage) {
    struct Case {
        const char *file, *tag, *asked, *placeholder;
    };
    // Names with bg_, help_ or word_ are single pictures: they keep their extension in the tag and
    // are asked for as they are, not as a zip. The last three rows must send no request, the very
    // last because its path would climb out of the directory, but they still get a placeholder.
    for (const auto& [file, tag, asked, placeholder] : {
             // Only this row names Case, because the element type of the list is deduced from it.
             Case{"download/images/hero/card_1012_s.png", "card_1012", "/design/character/card_1012.zip ",
                  "loading120t.png"},
             {"card_1013_f.hanims", "card_1013", "/design/character/card_1013.zip ", "loading512.png"},
             {"card_1014.png", "card_1014", "/design/character/card_1014.zip ", "loading512.png"},
             {"skill_12_a.sprites", "skill_12", "/design/skill_effect/skill_12.zip ", "item_lost.png"},
             {"buff_3.png", "buff_3", "/design/skill_effect/buff_3.zip ", "item_lost.png"},
             {"download/background/bg_7.jpg", "bg_7.jpg", "/design/bg/bg_7.jpg ", "help.png"},
             {"help_2.png", "help_2.png", "/design/help/help_2.png ", "help.png"},
             {"word_9.png", "word_9.png", "/design/word/word_9.png ", "loading512.png"},
             {"ui_button.png", "ui", "", "item_lost.png"},
             {"button.png", "", "", "item_lost.png"},
             {"bg_/../../../x.png", "bg_/../../../x.png", "", "help.png"},
         }) {
        EXPECT_EQ(ResKind::obtainTag(file), tag);
        EXPECT_EQ(ResConfig::loadDefaultTexture(file), placeholder) << file;
        EXPECT_EQ(fetch(file), "") << "the server has none of them";
        EXPECT_EQ(server.takeAsked(), asked) << file;
    }
}

// The server has none of card_10 to card_21, yet all twelve requests must reach it. A failed
// download therefore has to give up its place, or the later ones would go on waiting.
TEST_F(ResourcePackages, whatIsMissingMakesRoomForTheNext) {
    for (int i = 10; i < 22; ++i) resources.addResDownload("card_" + std::to_string(i) + ".png");
    untilIdle();
    EXPECT_EQ(split(server.takeAsked(), " ").size(), 12u);
}

TEST_F(ResourcePackages, filesOfAPackageGoToTheirPlacesOnceASession) {
    // The name of each file decides where it goes, not the package or directory it came in:
    // skill_5_a.png ends up among the effects although a card's zip brought it. The digits as
    // contents show below that each one reached its own place.
    server.put("/design/character/card_1012.zip", {zipOf({{"card_1012/", ""},
                                                          {"card_1012/card_1012.png", "1"},
                                                          {"card_1012_f.png", "2"},
                                                          {"card_1012_b.hanims", "3"},
                                                          {"skill_5_a.png", "4"},
                                                          {"dungeon_1.mp3", "5"},
                                                          {"buff_8.png", "6"}})});
    dir.write("download/json/resource_version.json", R"({"card_1012":{"ver":"5"}})");
    resources.addResDownload("card_1012_s.png");
    resources.addResDownload("card_1013_s.png");
    resources.addResDownload("card_1013_f.png");  // Waits already.
    resources.addResDownload("card_1012_f.png");  // Will have come.
    untilIdle();
    // The four files share two tags, so two zips are asked for. The server lacks card_1013, and
    // card_1012 is announced once for both its files.
    EXPECT_EQ(take(), "card_1012 ");
    std::vector<std::string> asked = split(server.takeAsked(), " ");  // Both at once.
    std::ranges::sort(asked);
    EXPECT_EQ(asked, split(" /design/character/card_1012.zip /design/character/card_1013.zip", " "));
    std::string found;
    for (const char* place :
         {"images/hero/card_1012.png", "animates/hero/card_1012_f.png", "animates/hero/card_1012_b.hanims",
          "animates/effects/skill_5_a.png", "../sound/dungeon_1.mp3", "animates/effects/buff_8.png"})
        found += dir.read(std::string("download/") + place);
    EXPECT_EQ(found, "123456");
    EXPECT_EQ(JsonValue::parse(dir.read("resource_version.json")).write(),
              R"({"card_1012":{"delete":false,"ver":5}})");
    EXPECT_FALSE(dir.has("card_1012"));
}

TEST_F(ResourcePackages, whatIsNoPackageLeavesNothingAndMayBeFetchedAgain) {
    const std::string good = zipOf({{"skill_1_a.png", "1"}}), bad = zipOf({{"../skill_1_a.png", "1"}});
    const std::string page = "<html>Welcome to our hotel" + std::string(1000, ' ');
    // In turn: half a zip, a whole one on a cut connection, one whose entry climbs out of its
    // directory, a web page, and a good zip with status 500. The picture gets the web page every
    // time, so its contents must be checked even when the status is 200.
    for (const FileServer::File& answer :
         {FileServer::File{good.substr(0, good.size() / 2)}, {good, 200, true}, {bad}, {page}, {good, 500}}) {
        server.put("/design/skill_effect/skill_1.zip", answer);
        server.put("/design/bg/bg_1.png", {page, answer.status, answer.isCut});
        // The same names are asked for again in each round, so a failure must not count as fetched
        // for the session.
        EXPECT_EQ(fetch("skill_1_a.png") + fetch("bg_1.png"), "");
        EXPECT_FALSE(dir.has("download/animates") || dir.has("download/background"));
    }
    server.put("/design/skill_effect/skill_1.zip", {good});
    const std::string picture = Files::read("item_lost.png").value();
    server.put("/design/bg/bg_1.png", {picture});
    // C++ does not fix which fetch runs first. Each waits for its own download, so the joined text
    // is the same either way.
    EXPECT_EQ(fetch("skill_1_a.png") + fetch("bg_1.png"), "skill_1 bg_1.png ");
    EXPECT_EQ(dir.read("download/background/bg_1.png"), picture);
}

TEST_F(ResourcePackages, eachListTellsHowFarItIsAndWhatDidNotCome) {
    server.put("/s/a.zip", {zipOf({{"dungeon_1.mp3", "1"}})});
    server.put("/design/character/card_1.zip", {zipOf({{"card_1_f.png", "1"}})});
    ResUpdater& updater = *ResUpdater::instance();
    // The callbacks outlive this call, so they hold who by copy.
    const auto newsFor = [this](std::string who) -> ResUpdater::ListNews {
        return {.progress =
                    [=, this](int done, int all) {
                        log += formatText("%1%%2%/%3% ", {who, done, all});
                    },
                .ended =
                    [=, this](const std::vector<ResItem>& failed) {
                        log += who + (failed.empty() ? ":all " : ":without " + failed[0].tag + ' ');
                    }};
    };
    const std::vector<ResItem> items = {{server.url() + "s/a.zip", "", ResItem::StageSound},
                                        {server.url() + "gone.zip", "gone", ResItem::Package},
                                        resources.itemOf("card_1_f.png").value()};
    const auto a = updater.createDownloadThreadList(items, newsFor("a"));
    const auto b = updater.createDownloadThreadList({}, newsFor("b"));
    const auto c = updater.createDownloadThreadList({items[2]}, newsFor("c"));
    auto gone = updater.createDownloadThreadList(items, newsFor("gone"));
    // Letting go of a list silences it, while the lists that share its items still finish.
    gone = nullptr;
    untilIdle();
    std::vector<std::string> news = split(take(), " ");
    std::ranges::sort(news);
    // The final "gone" is the tag of the failed item, split off from "a:without gone"; the list of
    // that name stays silent, or gone1/3 would appear too. A failed item counts as done, so a
    // reaches 3/3. The empty list b ends without any progress.
    EXPECT_EQ(news, split(" a1/3 a2/3 a3/3 a:without b:all c1/1 c:all card_1 gone", " "));
    // Requests may arrive in any order, so only the lengths are compared; asking twice for an item
    // would make the text longer.
    EXPECT_EQ(server.takeAsked().size(),
              std::string("/s/a.zip /gone.zip /design/character/card_1.zip ").size())
        << "each once";
}

TEST_F(ResourcePackages, nobodyWaitsLongForASilentServer) {
    Http::setTimeouts(10, 20, 1);
    std::vector<ResItem> items;
    for (int i = 0; i < 20; ++i) {
        const std::string name = std::to_string(i) + ".zip";
        server.put("/" + name, {std::string(1000, 'x'), 200, false, true});
        items.push_back({server.url() + name, name});
    }
    const auto start = std::chrono::steady_clock::now();
    std::size_t missing = 0;
    const auto list = ResUpdater::instance()->createDownloadThreadList(
        items, {.ended = [&](const std::vector<ResItem>& failed) { missing = failed.size(); }});
    until([&] { return missing > 0; });
    EXPECT_EQ(missing, items.size());
    // Twenty waits of one second in a row would take 20 seconds, so staying under 5 means that
    // they overlap.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5)) << "not one after the other";
    // The setting is not tied to this fixture, so the short timeout must not carry over to later
    // tests.
    Http::setTimeouts(10, 20);
}

TEST_F(ResourcePackages, outOfDatePackagesAreDeletedOnceAndFetchedAgain) {
    // card_1 is behind with 4 against 5, although one of the two is written as text. buff_2 is
    // behind by just one in ten digits, a difference that a 32-bit float would lose. skill_3 is
    // equal and stays.
    dir.write("download/json/resource_version.json",
              R"({"card_1":{"ver":"5"},"buff_2":{"ver":2026122802},"skill_3":{"ver":7}})");
    dir.write("resource_version.json",
              R"({"card_1":{"ver":4},"buff_2":{"ver":2026122801},"skill_3":{"ver":7}})");
    const char* const card = "download/animates/hero/card_1_f.png";
    const char* const buff = "download/animates/effects/buff_2.png";
    const char* const skill = "download/animates/effects/skill_3_a.png";
    for (const char* file : {card, buff, skill}) dir.write(file, "old");
    resources.detectResource();
    EXPECT_FALSE(dir.has(card) || dir.has(buff));
    EXPECT_TRUE(dir.has(skill));
    dir.write(card, "fetched meanwhile");
    resources.detectResource();
    EXPECT_TRUE(dir.has(card)) << "a second pass leaves it alone";

    server.put("/design/character/card_1.zip", {zipOf({{"card_1_f.png", "new"}})});
    EXPECT_EQ(fetch("card_1_f.png"), "card_1 ");
    // The fetch above brought version 5, so listing 6 makes the package out of date anew. Deleting
    // it must also lift the limit of one fetch a session, or the last line would get no news.
    dir.write("download/json/resource_version.json", R"({"card_1":{"ver":6}})");
    resources.detectResource();
    EXPECT_FALSE(dir.has(card)) << "the next version counts again";
    EXPECT_EQ(fetch("card_1_f.png"), "card_1 ");
}

TEST_F(ResourcePackages, aMissingPictureIsShownOnceItHasCome) {
    resources.fetchWhatIsMissing();
    const std::string file = Files::fullPath("item_lost.png");
    server.put("/design/bg/bg_3.png", {Files::read(file).value()});
    // No download is requested by hand here: after fetchWhatIsMissing(), creating a sprite whose
    // picture is missing is enough.
    const Ref<Sprite> sprite = Sprite::create("download/background/bg_3.png");
    const Ref<Sprite> other = Sprite::create("download/background/bg_33.png");
    EXPECT_EQ(sprite->size().width, 1280) << "the placeholder";
    untilIdle();
    pass(0.2);
    EXPECT_EQ(sprite->size().width, 119);
    EXPECT_TRUE(other->isWaiting());
    server.takeAsked();
    other->setPicture("download/background/bg_33.png");
    untilIdle();
    EXPECT_EQ(server.takeAsked(), "") << "pages show it anew each second";
    Clock::takeOver();
    // A failed picture is not asked for again right away, but after these 11 seconds the same call
    // sends a new request.
    pass(11);
    other->setPicture("download/background/bg_33.png");
    untilIdle();
    EXPECT_EQ(server.takeAsked(), "/design/bg/bg_33.png ") << "it may have been lost on its way";
}

}  // namespace
