/*
 * Drives the hot update from the version check to the files on disk, against a small file server.
 * A test offers a check file and a package, runs an AssetsManager until its delegate hears success
 * or the first error, and compares what was heard, such as "1/2, done", with a text. Versions,
 * notes and files live in shared places, namely the device settings, the one MUpdate and a
 * temporary folder, so the order of offering, checking, updating and detecting art decides what is
 * tested. The later tests go the same way through the update page and press its dialogs by their
 * text.
 */
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Modules/Entry/GameServer/AssetsManager.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Entry/GameServer/VUpdateLayer.h"
#include "Classes/Modules/Entry/Logo/VLogo.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "engine/core/Random.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Settings.h"
#include "engine/text/Label.h"
#include "libs/UI/UITool.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/Device.h"
#include "tests/support/FileServer.h"
#include "tests/support/FullDisk.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"
#include "tests/support/Updates.h"
#include "tests/support/Zip.h"

namespace {

using ErrorCode = AssetsManager::ErrorCode;

// Gives each test a client at version 12 and a server that wants 13. log collects what the
// delegate hears, and take() returns it and begins anew.
class HotUpdateTest : public UpdatesTest {
protected:
    // Writes each event into the fixture's log as one piece of text, so that a whole update can be
    // compared with a single string. It holds the log by reference and therefore must not outlive
    // the fixture.
    struct Listener : Object, AssetsManagerDelegateProtocol {
        explicit Listener(std::string& heard) : log(heard) {}
        void onError(ErrorCode code, const std::string& text) override {
            log +=
                "error " + std::to_string(static_cast<int>(code)) + (text.empty() ? "" : " " + text) + ", ";
            // Ends the wait in update(). An error ends it as well as success, so later events of
            // the same try don't belong to its result.
            isOver = true;
        }
        // Left out of the log, as the number of calls depends on how the bytes arrive and would
        // make the texts differ from run to run.
        void onProgress(double percent) override { last = percent; }
        void onProgress_uncompress(int done, int all) override {
            log += std::to_string(done) + "/" + std::to_string(all) + ", ";
        }
        void onSuccess() override {
            log += "done";
            isOver = true;
        }
        std::string& log;
        double last = -1;
        bool isOver = false;
    };

    HotUpdateTest() {
        MUpdate::instance()->setResources(
            JsonValue::object({{"hot_version", "13"}, {"url_new", server.url() + "new/check_file.json"}}));
        Settings::device().set("current_version", "12");
    }
    // What the device pretends to be is shared by the whole process, so a Wi-Fi set by one test
    // would otherwise reach the next.
    ~HotUpdateTest() override { Device::pretend({}); }
    // Puts up a check file with three kinds of version: from has the package, newest is the goal
    // and has none, and unserved is listed without one. An empty md5 means the right one for the
    // package; another value makes the sum wrong on purpose.
    void offer(const std::string& package, std::string md5 = "", const std::string& newest = "13",
               const std::string& from = "12", const std::string& unserved = "") {
        if (md5.empty()) md5 = CMD5Checksum::GetMD5OfString(package);
        // Servers may write the sum in capitals, so the comparison has to ignore the case. Every
        // test that offers a package checks that along the way.
        std::ranges::transform(md5, md5.begin(), ::toupper);
        const JsonValue entry =
            JsonValue::object({{"w", "p12.zip"}, {"m", md5}, {"s", static_cast<int>(package.size())}});
        const JsonValue none = JsonValue::object({{"w", ""}});
        const std::string mark = "\uFEFF";  // As some editors put it in front.
        // When from and newest are the same version the entry without a package wins, and the list
        // then offers nothing to fetch.
        JsonValue list = JsonValue::object({{from, entry}, {newest, none}});
        if (!unserved.empty()) list.set(unserved, none);
        server.put("/new/check_file.json", {mark + list.write()});
        server.put("/new/p12.zip", {package});
    }
    // Everything that the delegate hears until success or the first error.
    std::string update(AssetsManager& manager) {
        // A new listener for each try, but the same manager may come again: some tests need what
        // it remembers of its last failure.
        const Ref<Listener> listener = make<Listener>(log);
        manager.setDelegate(listener);
        manager.update();
        until([&] { return listener->isOver; });
        return take();
    }
    // Takes the address of the check file as it is now, so setResources() has to come first when a
    // test wants another.
    Ref<AssetsManager> manager() const {
        return make<AssetsManager>(MUpdate::instance()->checkFileUrl(), dir / "download/");
    }
};

TEST_F(HotUpdateTest, greatestVersionHereAgainstThatOfTheServer) {
    Files::setPackageRoots({dir / "package"});
    Files::setSearchPaths({dir.path(), ""});
    struct Case {
        const char *downloaded, *packaged, *wanted, *here;
        bool isDue;
    };
    // Versions are compared as numbers, so 10 beats 9. A readable downloaded list counts even if
    // the app brings 99; an empty or unreadable one falls back to the app's. An update is due
    // whenever the two versions differ, also downwards from 12 to 11, and with no version on
    // either side nothing is due.
    for (const auto& [downloaded, packaged, wanted, here, isDue] : {
             Case{R"({"9":{},"10":{},"2":{}})", R"({"99":{}})", "10", "10", false},
             Case{R"({"12":{}})", "", "13", "12", true},
             Case{R"({"12":{}})", "", "11", "12", true},
             Case{"{}", R"({"3":{},"4":{}})", "4", "4", false},
             Case{"<html>", R"({"4":{}})", "", "4", true},
             Case{"", "", "", "", false},
         }) {
        dir.write("download/check_file.json", downloaded);
        dir.write("package/download/check_file.json", packaged);
        MUpdate::noteUpdate(true);
        MUpdate& update = *MUpdate::instance();
        update.setResources(JsonValue::object({{"hot_version", wanted}}));
        EXPECT_EQ(update.checkUpdate(), isDue) << downloaded << wanted;
        EXPECT_EQ(update.getHotversion(), here);
        // The check also leaves both versions in the device settings, where the update reads its
        // starting point.
        EXPECT_EQ(Settings::device().getText("current_version", "-"), here);
        EXPECT_EQ(Settings::device().getText("hot_version", "-"), wanted);
    }
}

TEST_F(HotUpdateTest, packageForTheOwnVersionOrTheNearestLowerOneOrTheGreatest) {
    // Only 12, 9 and 20 have a package: 13 has an empty name and 14 has none at all.
    const JsonValue checkFile = JsonValue::parse(
        R"({"12":{"w":"a"},"13":{"w":"","m":"0"},"14":{},"9":{"w":"b"},"20":{"w":"c","m":"c"}})");
    struct Case {
        const char *version, *entry;
    };
    // 14 has no package and takes that of 12, and 11 takes that of 9. Nothing lies below 8 or an
    // unknown version, so they get 20, the greatest, which brings a package itself.
    for (const auto& [version, entry] :
         {Case{"12", "12"}, {"14", "12"}, {"11", "9"}, {"8", "20"}, {"", "20"}, {"100", "20"}})
        EXPECT_EQ(AssetsManager::chooseEntry(checkFile, version), entry) << version;
    // Here the greatest version has no package, so there is none for everybody. Version 8 then
    // gets the one of 9, since the lowest was made for the oldest files and so contains the most.
    const JsonValue trimmed = JsonValue::parse(R"({"9":{"w":"a"},"12":{"w":"b"},"13":{"w":""}})");
    EXPECT_EQ(AssetsManager::chooseEntry(trimmed, "8"), "9") << "which has most";
}

TEST_F(HotUpdateTest, whoFallsSilentIsGivenUpAtOnceButNotSoSoonTheNextTime) {
    // Waits only a second for a silent server, to keep the test short.
    Http::setTimeouts(10, 20, 1);
    offer(std::string(1000, 'x'));
    // The server takes the request for the package and then falls silent without closing the
    // connection.
    server.put("/new/p12.zip", {std::string(1000, 'x'), 200, false, true});
    const Ref<AssetsManager> updating = manager();
    EXPECT_EQ(update(*updating), "error 1, ");
    EXPECT_EQ(server.takeAsked(), "/new/check_file.json /new/p12.zip ");
    // It has to be the same manager: its second try is more patient because it remembers that the
    // first one ended in silence.
    EXPECT_EQ(update(*updating), "error 16, ") << "it stalls, and may yet go on";
    // The timeouts are shared by the whole process, so the next test needs the usual ones back.
    Http::setTimeouts(10, 20);
}

TEST_F(HotUpdateTest, aWrongPackageInACacheIsPassedByTheNextTime) {
    const std::string good = zipOf({{"a.txt", "new"}});
    // An address that already has a query needs its addition joined in another way than one
    // without, so both are tried.
    for (const char* const query : {"", "?key=5"}) {
        offer(good);
        // A plain request gets the stale bytes, which fail the check sum. Only the second try asks
        // so that the cache is passed.
        server.put("/new/p12.zip", {.bytes = good, .cached = "PK of yesterday"});
        MUpdate::instance()->setResources(
            JsonValue::object({{"url_new", server.url() + "new/check_file.json" + query}}));
        const Ref<AssetsManager> updating = manager();
        EXPECT_EQ(update(*updating), "error 7, ");
        EXPECT_EQ(update(*updating), "1/1, done") << query;
    }
}

TEST_F(HotUpdateTest, bringsAllFilesAndTheListIntoPlace) {
    // Packed by a tool for Windows, and by a script that left the stroke behind its folder.
    std::vector<std::pair<std::string, std::string>> files = {{"images\\", ""}};
    // Odd numbers get a backslash, even ones a leading slash. All must land in the same images
    // folder, and neither may be taken as part of a name or as an absolute path.
    for (int i = 1; i <= 60; ++i)
        files.emplace_back((i % 2 ? "images\\" : "/images/") + std::to_string(i) + ".png", "new");
    offer(zipOf(files));
    dir.write("download/images/1.png", "old");
    dir.write("download/images/own.png", "own");
    const Ref<AssetsManager> updating = manager();
    // With the folder there are 61 entries. Progress is told for the first and then for every
    // thirtieth, so a large package doesn't flood the page.
    EXPECT_EQ(update(*updating), "1/61, 30/61, 60/61, done");
    EXPECT_EQ(dir.read("download/images/1.png") + dir.read("download/images/60.png"), "newnew");
    EXPECT_EQ(dir.read("download/images/own.png"), "own");
    EXPECT_FALSE(MUpdate::instance()->checkUpdate()) << "now it is the server's version";
    // Work in the background may still be tidying the folder, and counting before it has ended
    // would give a chance result.
    untilIdle();
    // 60 new pictures and own.png make 61; with their folder, the list and the folder for incoming
    // files that is 64.
    EXPECT_EQ(dir.count("download"), 64) << "pictures, their folder, the list, and room for the next update";
}

TEST_F(HotUpdateTest, whatTheDiskSpoilsComesBackWithTheNextLogin) {
    offer(zipOf({{"a.txt", "new"}, {"b.txt", "new"}}));
    EXPECT_EQ(update(*manager()), "1/2, done");
    EXPECT_FALSE(MUpdate::instance()->checkUpdate());
    // Written past the game's own way of storing, as a failing disk would do it: the length is the
    // same and only one letter differs.
    dir.write("download/a.txt", "nEw");
    // The damaged file is refused instead of being returned with wrong content. Once that is
    // known, the next check demands an update although the version is right.
    EXPECT_FALSE(Files::read(dir / "download/a.txt"));
    EXPECT_TRUE(MUpdate::instance()->checkUpdate());
    EXPECT_EQ(Settings::device().getText("current_version"), "1")
        << "the client's own: all of it comes again";
    // The offered package is listed for version 12, so the client is set back to fetch that one.
    Settings::device().set("current_version", "12");
    EXPECT_EQ(update(*manager()), "1/2, done");
    EXPECT_EQ(Files::read(dir / "download/a.txt"), "new");
    EXPECT_FALSE(MUpdate::instance()->checkUpdate());
}

TEST_F(HotUpdateTest, aVersionThatIsTakenBackGoesWithAllThatOnlyItHad) {
    MUpdate& updates = *MUpdate::instance();
    // Once the server goes back to 12, which needs a package of its own, and once to the client's
    // own version, for which removing the downloads is enough.
    for (const std::string newest : {"12", "1"}) {
        Settings::device().set("current_version", "12");
        offer(zipOf({{"json/a.json", R"({"a": 13})"}, {"b.txt", "13"}}));
        EXPECT_EQ(update(*manager()), "1/2, done");
        // Came outside the package, so taking the version back must not touch it.
        dir.write("download/c.txt", "fetched by itself");
        updates.setResources(
            JsonValue::object({{"hot_version", newest}, {"url_new", updates.checkFileUrl()}}));
        EXPECT_TRUE(updates.checkUpdate());

        std::filesystem::remove(dir / "download/json/a.json");
        // A folder that isn't empty stands where the file was, so deleting the file fails in the
        // middle of the change.
        dir.write("download/json/a.json/in", "the way");  // The disk refuses to delete it.
        offer(zipOf({{"b.txt", "12"}}), "", newest, newest == "1" ? "0" : "1");
        const bool isOwn = newest == "1";
        // For the client's own version nothing is unpacked, so the error comes without any
        // progress before it.
        EXPECT_EQ(update(*manager()), isOwn ? "error 13, " : "1/1, error 13, ");
        // A half finished change must not pass for a finished one: the version has to stay
        // different until the obstacle is gone and everything has been done.
        EXPECT_TRUE(updates.checkUpdate()) << "half of it is still there";
        std::filesystem::remove_all(dir / "download/json/a.json");

        EXPECT_EQ(update(*manager()), isOwn ? "done" : "1/1, done") << "from the client's own";
        // b.txt is part of the package for 12 but not of the client's own files, so it survives
        // only in the first round.
        EXPECT_EQ(dir.has("download/b.txt"), !isOwn);
        EXPECT_FALSE(dir.has("download/json/a.json"));
        EXPECT_TRUE(dir.has("download/c.txt"));
        EXPECT_FALSE(updates.checkUpdate());
    }
}

TEST_F(HotUpdateTest, fetchedArtThatATakenBackVersionReplacedComesAnew) {
    const std::string heroes = "images/hero/", list = "json/resource_version.json";
    for (const std::string tag : {"card_5001", "card_5002"}) {
        // Art that is fetched singly is gathered in a folder apart and then installed as a whole,
        // with a note that it is version 3.
        SafeFolder package(dir.path());
        for (const char* const ending : {".png", "_s.png"})
            EXPECT_TRUE(Files::writeSafely(package.incoming() + "download/" + heroes + tag + ending, "3"));
        EXPECT_TRUE(ResConfig::install(package, tag, 3));
    }
    // One for everybody also has what is here.
    offer(zipOf({{list, R"({"card_5001":{"ver":4},"card_5002":{"ver":3}})"},
                 {heroes + "card_5001.png", "4"},
                 {heroes + "card_5002.png", "3"}}));
    EXPECT_EQ(update(*manager()), "1/3, done");
    // Has to run between the two updates, because it brings the notes of fetched art in line with
    // the new list.
    ResConfig::sharedResConfig()->detectResource();
    Settings::device().set("current_version", "13");
    offer(zipOf({{list, R"({"card_5001":{"ver":3},"card_5002":{"ver":3}})"}}), "", "12", "1");
    EXPECT_EQ(update(*manager()), "1/1, done");
    ResConfig::sharedResConfig()->detectResource();
    // The main picture belonged to the update and went with it, so only the small one is left, and
    // half a package is worse than none. Of card_5002 the version never changed, so its fetched
    // picture has to stay.
    EXPECT_FALSE(dir.has("download/" + heroes + "card_5001_s.png"))
        << "half of a package: all of it comes anew";
    EXPECT_TRUE(dir.has("download/" + heroes + "card_5002.png"));
}

TEST_F(HotUpdateTest, artFetchedForAnOlderAppHidesNoneThatTheNewOneBrings) {
    Files::setPackageRoots({dir / "package"});
    Files::setSearchPaths({""});
    const std::string heroes = "download/images/hero/", list = "json/resource_version.json";
    // The new app brings 4 and 3, while both cards were fetched as version 3. Only the first is
    // older than what the app has.
    dir.write("package/download/" + list, R"({"card_5001":{"ver":4},"card_5002":{"ver":3}})");
    offer(zipOf({{list, R"({"card_5001":{"ver":3},"card_5002":{"ver":3}})"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    for (const std::string tag : {"card_5001", "card_5002"}) {
        SafeFolder package(dir.path());
        EXPECT_TRUE(Files::writeSafely(package.incoming() + heroes + tag + ".png", "3"));
        EXPECT_TRUE(ResConfig::install(package, tag, 3));
    }
    std::filesystem::remove(dir / ("download/" + list));
    // The flag says that a repair is still to come. While the list is missing only because of the
    // damage, nothing may be judged by the app's list, or art would go that the repaired list
    // still wants.
    ResConfig::sharedResConfig()->detectResource(true);
    EXPECT_TRUE(dir.has(heroes + "card_5001.png")) << "the list comes again with the repair";

    // Now the downloaded list is gone for good and the app's own counts: 3 is below 4, so the
    // fetched first card would hide a newer picture and goes, while the second is equal and stays.
    EXPECT_TRUE(ResConfig::removeUpdates());
    ResConfig::sharedResConfig()->detectResource();
    EXPECT_FALSE(dir.has(heroes + "card_5001.png"));
    EXPECT_TRUE(dir.has(heroes + "card_5002.png"));
}

TEST_F(HotUpdateTest, artOfAnUpdateWithoutAListStaysAndFetchedArtWithoutANoteGoes) {
    Files::setPackageRoots({dir / "package"});
    Files::setSearchPaths({""});
    const std::string heroes = "images/hero/";
    dir.write("package/download/json/resource_version.json",
              R"({"card_5001":{"ver":4},"card_5002":{"ver":4}})");
    for (const std::string tag : {"card_5001", "card_5002"}) {
        SafeFolder package(dir.path());
        EXPECT_TRUE(Files::writeSafely(package.incoming() + "download/" + heroes + tag + ".png", "3"));
        EXPECT_TRUE(ResConfig::install(package, tag, 3));
    }
    // Replaces the notes of both installs by one for the first card only, as if the second note
    // had been lost.
    EXPECT_TRUE(Files::writeSafely(dir / ResConfig::Record, R"({"card_5001":{"ver":3}})"));
    offer(zipOf({{heroes + "card_5001.png", "5"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    ResConfig::sharedResConfig()->detectResource();
    // The note says 3 and the app's list 4, yet the picture came with the update, which wrote over
    // the fetched one. The age in the note no longer tells anything about it.
    EXPECT_EQ(dir.read("download/" + heroes + "card_5001.png"), "5");
    EXPECT_FALSE(dir.has("download/" + heroes + "card_5002.png")) << "it may be older than the client's own";
}

TEST_F(HotUpdateTest, whatAnOlderClientBroughtAndNeverNotedHidesNoneOfTheAppsFiles) {
    Files::setPackageRoots({dir / "package"});
    Files::setSearchPaths({""});
    dir.write("package/download/check_file.json", R"({"20":{}})");
    dir.write("package/download/json/a.json", "20");
    MUpdate& updates = *MUpdate::instance();
    updates.setResources(JsonValue::object({{"hot_version", "20"}, {"url_new", updates.checkFileUrl()}}));
    // Once with an app that is already noted as updated and once with another noted; the leftovers
    // have to go in both cases.
    for (const std::string updatedApp : {"20", "1"}) {
        for (const char* const name : {"a", "b"})
            dir.write("download/json/" + std::string(name) + ".json", "13");
        dir.write("download/check_file.json", R"({"13":{}})");
        Settings::device().set("updated_app", updatedApp);
        offer(zipOf({{"json/a.json", "20"}}), "", "20", "13");
        // It is open whether the check already settles it or an update is needed. Only the end
        // counts, so no update counts as done.
        EXPECT_EQ(updates.checkUpdate() ? update(*manager()) : "done", "done");
        // The app brings a newer a.json, which the old download would hide. It has no b.json, so
        // that one can't hide anything and stays.
        EXPECT_FALSE(dir.has("download/json/a.json")) << updatedApp;
        EXPECT_TRUE(dir.has("download/json/b.json")) << "it may be the player's own";
    }
}

TEST_F(HotUpdateTest, oldArtThatTheDiskRefusesToDeleteGoesWithTheNextLogin) {
    const std::string picture = "download/images/hero/card_5001.png";
    dir.write("download/json/resource_version.json", R"({"card_5001":{"ver":4}})");
    dir.write(ResConfig::Record, R"({"card_5001":{"ver":3}})");
    // A folder with something in it under the picture's name can't be deleted like a file, so the
    // first pass fails.
    dir.write(picture + "/in", "the way");
    ResConfig::sharedResConfig()->detectResource();
    std::filesystem::remove_all(dir / picture);
    dir.write(picture, "3");
    // The first pass must not have noted the picture as dealt with, or this one would take the old
    // bytes for version 4.
    ResConfig::sharedResConfig()->detectResource();
    EXPECT_FALSE(dir.has(picture));
}

TEST_F(HotUpdateTest, nothingIsDeletedWhileTheListIsAheadOfItsServer) {
    offer(zipOf({{"a.txt", "14"}}), "", "14");  // Uploaded first, as it has to be.
    EXPECT_EQ(update(*manager()), "1/1, done");
    // The client now has 14 and the server still wants 13, so an update stays due at each login
    // until the server follows.
    EXPECT_TRUE(MUpdate::instance()->checkUpdate());
    // The list's greatest version is the one already here, so the update ends without a package
    // and without taking anything away.
    EXPECT_EQ(update(*manager()), "done") << "there is nothing newer";
    EXPECT_TRUE(dir.has("download/a.txt"));
    // A well-formed answer with status 200 that isn't a list of versions. Read as a list it would
    // have no package, and the files could be taken for a version that was withdrawn.
    server.put("/new/check_file.json", {R"({"status": "log in"})"});
    EXPECT_NE(update(*manager()), "done") << "from a hotel";
    EXPECT_TRUE(dir.has("download/a.txt"));
}

TEST_F(HotUpdateTest, aPackageAddsToThePlayersFilesOrReplacesThemAndAnyIsBetterThanNone) {
    MUpdate& updates = *MUpdate::instance();
    // What has happened to the installed version 13 before the next login. The number of the value
    // appears in a failure's text.
    enum Harm { None, Unserved, Spoilt, ListLost, OtherApp };
    struct Case {
        Harm harm;
        std::string from, newest, heard, files;
    };
    // Everybody starts with 13 in both files. "new 13" means that the package was added and b.json
    // stayed; "new" means that it replaced everything. A package for a version above the client's
    // own adds, one for 1 replaces, and damage or another app forces replacement even by a package
    // for 13. With the list lost and version 1 wanted nothing is due, and the downloaded files are
    // gone as well.
    for (const auto& [harm, from, newest, heard, files] : std::vector<Case>{
             {None, "13", "14", "1/1, done", "new 13"},
             {None, "1", "14", "1/1, done", "new"},
             {Unserved, "12", "14", "1/1, done", "new 13"},  // The nearest lower one's serves it, too.
             {Unserved, "1", "14", "1/1, done", "new"},      // And that is for the client's own files.
             {None, "1", "12", "1/1, done", "new"},
             {None, "11", "12", "1/1, done", "new 13"},  // Taken back, and its list forgets the client's own.
             {None, "12", "12", "done", "13 13"},        // The list has no package at all.
             {Spoilt, "1", "14", "1/1, done", "new"},
             {Spoilt, "13", "14", "1/1, done", "new"},
             {ListLost, "1", "14", "1/1, done", "new"},
             {ListLost, "0", "1", "", ""},
             {OtherApp, "1", "13", "1/1, done", "new"},
         }) {
        // One login as the game does it: take the wanted version, check, and update only if that
        // is due. An empty text means that no update was needed.
        const auto login = [&](const std::string& wanted) {
            updates.setResources(
                JsonValue::object({{"hot_version", wanted}, {"url_new", updates.checkFileUrl()}}));
            return updates.checkUpdate() ? update(*manager()) : "";
        };
        // Each case needs the same start, without files or notes of the one before.
        EXPECT_TRUE(ResConfig::removeUpdates());
        offer(zipOf({{"json/a.json", "13"}, {"json/b.json", "13"}}), "", "13", "1");
        EXPECT_EQ(login("13"), "1/2, done");
        if (harm == Spoilt) dir.write("download/json/b.json", "I3");
        if (harm == ListLost) std::filesystem::remove(dir / "download/check_file.json");
        if (harm == OtherApp) Settings::device().set("updated_app", "2");

        offer(zipOf({{"json/a.json", "new"}}), "", newest, from, harm == Unserved ? "13" : "");
        const std::string place = std::to_string(harm) + ": " + from + " to " + newest;
        EXPECT_EQ(login(newest), heard) << place;
        const std::string b = dir.read("download/json/b.json");
        EXPECT_EQ(dir.read("download/json/a.json") + (b.empty() ? "" : " " + b), files) << place;
        // Forgets the requests so far, so that only those of the second login are looked at. It
        // may ask for the list again but must not fetch a package twice.
        server.takeAsked();
        login(newest);
        EXPECT_EQ(server.takeAsked().find("zip"), std::string::npos) << place;
    }
}

// It may have been taken back: a lower one's package would leave what only that version had. But nobody else
// notices when the one for everybody can't be had.
TEST_F(HotUpdateTest, whoseVersionIsNotListedGetsThePackageForEverybodyElseTheNearest) {
    // Makes a package whose only file contains the package's name, so that a.txt later tells which
    // one was used. missing.zip is listed with a right sum but never put on the server.
    const auto entry = [&](const std::string& name) {
        const std::string package = zipOf({{"a.txt", name}});
        if (name != "missing.zip") server.put("/new/" + name, {package});
        return JsonValue::object({{"w", name}, {"m", CMD5Checksum::GetMD5OfString(package)}});
    };
    // An empty name with the check sum of zero bytes, as a script writes it that sums up a file
    // that isn't there. It has to count as no package.
    const JsonValue sumOfNothing = JsonValue::object({{"w", ""}, {"m", CMD5Checksum::GetMD5OfString("")}});
    struct Case {
        const char* listed;
        JsonValue newest;
        int failures;
        const char* brought;
    };
    // The client has 12 and the server's newest is 14. A package at 14 is for everybody and
    // preferred; without one the nearest serves. A missing one is given up after two failures,
    // while a busy server is asked as often as it takes, here a fourth time. Where only 13 is
    // listed beside it there is nothing lower to turn to, so the update ends without bringing a
    // file.
    for (const auto& [listed, newest, failures, brought] : {Case{"0", entry("all.zip"), 0, "all.zip"},
                                                            {"0", sumOfNothing, 0, "few.zip"},
                                                            {"0", entry("busy.zip"), 3, "busy.zip"},
                                                            {"13", entry("missing.zip"), 2, ""},
                                                            {"0", entry("missing.zip"), 2, "few.zip"}}) {
        EXPECT_TRUE(ResConfig::removeUpdates());
        server.put("/new/check_file.json",
                   {JsonValue::object({{listed, entry("few.zip")}, {"14", newest}}).write()});
        // The failures are counted by the manager, so all tries of a case have to use the same
        // one.
        const Ref<AssetsManager> updating = manager();
        server.put("/new/busy.zip", {"", 503});
        for (int i = 0; i < failures; ++i) EXPECT_EQ(update(*updating).substr(0, 7), "error 8");
        // The server isn't busy any more, so the last try can succeed with the package it was
        // refused before.
        server.put("/new/busy.zip", {zipOf({{"a.txt", "busy.zip"}})});
        EXPECT_TRUE(update(*updating).ends_with("done")) << newest.write();
        EXPECT_EQ(dir.read("download/a.txt"), brought);
    }
    // A repair is put off until then, not given up.
    EXPECT_TRUE(ResConfig::removeUpdates());
    dir.write("download/check_file.json", R"({"13": {}})");
    const Ref<AssetsManager> repairing = manager();
    // The list of the last case, with its missing package, is still on the server. Where others
    // give up after two failures, the third here is still an error: the files are known to be
    // damaged, and ending with success would hide that.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(update(*repairing).substr(0, 7), "error 8");
}

TEST_F(HotUpdateTest, voicesThatTheDiskHasLostComeAnewThoughAVersionIsTakenBackMeanwhile) {
    offer(zipOf({{"a.txt", "13"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    SafeFolder voices(dir.path());
    EXPECT_TRUE(Files::writeSafely(voices.incoming() + "sound/area_special_monster_9_1.mp3", "voice"));
    EXPECT_TRUE(voices.finish());
    // Noted as present before the file is deleted, so the note and the disk disagree from here on.
    // The next line but one shows that the note alone is believed.
    BattleSettings::recordStageSound("area_special_monster_9");
    std::filesystem::remove(dir / "sound/area_special_monster_9_1.mp3");
    EXPECT_FALSE(BattleSettings::isStageSoundNew("area_special_monster_9"));

    Settings::device().set("current_version", "13");
    offer(zipOf({{"a.txt", "12"}}), "", "12", "1");
    EXPECT_EQ(update(*manager()), "1/1, done");
    // Runs after the update and compares the notes with the disk. Only then may the lost voice
    // count as new and be fetched again, although the update itself had nothing to do with it.
    MCondition::instance()->onUpdateFinished();
    EXPECT_TRUE(BattleSettings::isStageSoundNew("area_special_monster_9"));
}

TEST_F(HotUpdateTest, aSpoiltTableIsFoundBeforeTheLoginReadsIt) {
    offer(zipOf({{"json/a.json", "{\"a\": 1}"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    // Unlike a plain text file that is noticed when it is read, a table has to be found by the
    // check itself. Nothing reads it here before the check, and at a login the tables are loaded
    // only afterwards.
    dir.write("download/json/a.json", "{\"a\": 2}");
    EXPECT_TRUE(MUpdate::instance()->checkUpdate());
}

TEST_F(HotUpdateTest, aRepairMayWaitButComesUpAgainAtTheNextLogin) {
    MUpdate& repair = *MUpdate::instance();
    offer(zipOf({{"json/a.json", "{\"a\": 1}"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    dir.write("download/json/a.json", "{\"a\": 2}");
    // Putting a repair off holds for one login only: the second round has to find the same damage
    // again.
    for (int login = 0; login < 2; ++login) {
        EXPECT_TRUE(repair.checkUpdate() && repair.isRepair()) << login;
        repair.putOffRepair();
        // The version goes along with requests, so after putting off it must be the wanted one and
        // not the lower one that stands for damaged files.
        EXPECT_EQ(repair.getHotversion(), "13") << "which the server wants";
        // Told that the repair is open, so that no art is deleted by a list which may itself be
        // incomplete.
        ResConfig::sharedResConfig()->detectResource(repair.isRepairPutOff());
    }
    Settings::device().set("current_version", "12");
    EXPECT_EQ(update(*manager()), "1/1, done");
    EXPECT_FALSE(repair.checkUpdate());
    repair.setResources(JsonValue::object({{"hot_version", "14"}}));
    // A new version is more than a repair: isRepair() is false, so the page can't offer to go on
    // without it.
    EXPECT_TRUE(repair.checkUpdate() && !repair.isRepair()) << "this one is needed";
}

TEST_F(HotUpdateTest, anUpdateThatDoesntComeCostsNoArt) {
    const std::string picture = "images/hero/card_5001.png", list = "json/resource_version.json";
    offer(zipOf({{list, R"({"card_5001":{"ver":3}})"}, {picture, "old"}}));
    EXPECT_EQ(update(*manager()), "1/2, done");
    offer(zipOf({{list, R"({"card_5001":{"ver":4}})"}, {picture, "new"}}));
    // A folder occupies the name that the finished package needs, so the update fails after both
    // files were unpacked and before they take effect.
    dir.write("download/.incoming/settled", "in the way");
    EXPECT_EQ(update(*manager()), "1/2, error 13, ");
    ResConfig::sharedResConfig()->detectResource();  // The server has taken it back.
    // Neither the new list nor the new picture may have arrived alone. With the new list the old
    // picture would look outdated and be deleted.
    EXPECT_EQ(dir.read("download/" + picture), "old");
}

TEST_F(HotUpdateTest, aPackageThatComesMeanwhileCostsNoneOfTheUpdatesArt) {
    const std::string picture = "images/hero/card_5001.png";
    std::vector<std::pair<std::string, std::string>> files = {
        {"json/resource_version.json", R"({"card_5001":{"ver":3}})"}, {picture, "new"}};
    // Many small files stretch the update, so that the installs of the other thread really fall
    // into it.
    for (int i = 0; i < 300; ++i) files.emplace_back("images/" + std::to_string(i) + ".png", "new");
    offer(zipOf(files));
    std::atomic<bool> isOver = false;
    std::thread packages([&] {
        while (!isOver) {
            SafeFolder package(dir.path());
            // The package is empty; what matters is that its install writes the notes while the
            // update writes its own.
            EXPECT_TRUE(ResConfig::install(package, "card_5003", 1));
        }
    });
    update(*manager());
    isOver = true;
    // The thread uses the folder and the notes, so it has to end before anything is read or
    // cleaned up.
    packages.join();
    ResConfig::sharedResConfig()->detectResource();
    EXPECT_EQ(dir.read("download/" + picture), "new");
}

TEST_F(HotUpdateTest, aLoginMeanwhileCostsNoneOfTheUpdatesArt) {
    const std::string picture = "images/hero/card_5001.png", list = "json/resource_version.json";
    offer(zipOf({{list, R"({"card_5001":{"ver":3}})"}, {picture, "old"}}));
    EXPECT_EQ(update(*manager()), "1/2, done");
    std::vector<std::pair<std::string, std::string>> files = {{list, R"({"card_5001":{"ver":4}})"},
                                                              {picture, "new"}};
    for (int i = 0; i < 300; ++i) files.emplace_back("images/" + std::to_string(i) + ".png", "new");
    offer(zipOf(files));
    const Ref<Listener> listener = make<Listener>(log);
    const Ref<AssetsManager> updating = manager();
    updating->setDelegate(listener);
    updating->update();
    // Detects art on each turn of the wait, so that it also runs between the arrival of the list
    // and that of the picture. It must not judge the old picture by the new list, nor delete the
    // new one.
    until([&] {
        ResConfig::sharedResConfig()->detectResource();
        return listener->isOver;
    });
    EXPECT_EQ(dir.read("download/" + picture), "new");
}

TEST_F(HotUpdateTest, newArtIsNeitherDeletedNorFetchedTwice) {
    Device::pretend({.wiFiActive = true});
    ResConfig& resources = *ResConfig::sharedResConfig();
    resources.setDownloadUrl(server.url());
    // The second version is a text, "2", and has to count like a number.
    offer(zipOf({{"json/resource_version.json", R"({"card_5001":{"ver":3},"card_5003":{"ver":"2"}})"},
                 {"images/hero/card_5001.png", "new"}}));
    EXPECT_EQ(update(*manager()), "1/2, done");
    server.takeAsked();
    // The first request finds nothing on the server, so the second round asks again and gets the
    // package put up at the end of the first. In the third it is installed, and nothing more is
    // asked for.
    for (const char* asked : {"/design/character/card_5003.zip ", "/design/character/card_5003.zip ", ""}) {
        resources.detectResource();
        untilIdle();
        EXPECT_EQ(dir.read("download/images/hero/card_5001.png"), "new");
        EXPECT_EQ(server.takeAsked(), asked)
            << "the client's own is older, and nobody would miss the new one";
        server.put("/design/character/card_5003.zip", {zipOf({{"card_5003.png", "new"}})});
    }
}

TEST_F(HotUpdateTest, ofAFullListOnlyArtNewerThanTheClientsOwnIsFetchedAndOnlyOverWiFi) {
    ResConfig& resources = *ResConfig::sharedResConfig();
    resources.setDownloadUrl(server.url());
    // Starts from the app's own list, in which everything is as old as the client, so that only
    // the two changes below can cause a request.
    JsonValue list =
        JsonValue::parse(Files::read(Files::packagedPath("download/json/resource_version.json")).value());
    for (const char* tag : {"card_5001", "buff_frozen", "bg_1_1_2.png"}) EXPECT_TRUE(list.has(tag)) << tag;
    // Higher than what the app has for this card, so it is the one to be fetched in advance.
    list.edit("card_5003").set("ver", 1);
    list.set("card_987", JsonValue::object({{"ver", 1}}));  // Not in the client, so it comes when needed.
    dir.write("download/json/resource_version.json", list.write());
    for (const bool isWiFi : {false, true}) {
        Device::pretend({.wiFiActive = isWiFi});
        resources.detectResource();
        untilIdle();
        EXPECT_EQ(server.takeAsked(), isWiFi ? "/design/character/card_5003.zip " : "");
    }
    // A login gives new addresses and starts the search again. The card was asked for in vain
    // before, so it is still missing and has to be asked for once more.
    MUpdate::instance()->setResources(JsonValue::object({{"url_sound", server.url()}}));
    untilIdle();
    EXPECT_EQ(server.takeAsked(), "/design/character/card_5003.zip ") << "it hasn't come before this login";
}

TEST_F(HotUpdateTest, aPackageThatTheDiskSpoilsIsAskedForUntilItHasCome) {
    Device::pretend({.wiFiActive = true});
    ResConfig& resources = *ResConfig::sharedResConfig();
    resources.setDownloadUrl(server.url());
    dir.write("download/json/resource_version.json", R"({"card_5003":{"ver":1}})");
    const std::string url = "/design/character/card_5003.zip", picture = "download/images/hero/card_5003.png";
    // One package with two pictures that end up in different folders, so that damage to one shows
    // what becomes of the other.
    const FileServer::File package = {zipOf({{"card_5003.png", "new"}, {"card_5003_f.png", "new"}})};
    const auto login = [&](const FileServer::File& answer) {
        server.put(url, answer);
        resources.detectResource();
        untilIdle();
        return server.takeAsked();
    };
    EXPECT_EQ(login(package), url + ' ');
    dir.write(picture, "nEw");
    EXPECT_FALSE(Files::read(dir / picture));
    // The server fails just now, so the damaged package is removed but not replaced. Its second
    // picture has to go as well, although its own bytes are right.
    EXPECT_EQ(login({"", 500}), url + ' ');
    EXPECT_FALSE(dir.has("download/animates/hero/card_5003_f.png")) << "it would mix with the client's own";
    EXPECT_EQ(login(package), url + ' ');
    // Once it has come intact, a further login asks for nothing.
    EXPECT_EQ(login(package), "");
    EXPECT_EQ(dir.read(picture), "new");
}

TEST_F(HotUpdateTest, everyFailureIsToldAndTheNextTryWorks) {
    // The second entry points out of the folder. The package must be refused as a whole before
    // a.txt is replaced, and not only that entry.
    const std::string good = zipOf({{"a.txt", "new"}}), bad = zipOf({{"a.txt", "new"}, {"../b.txt", "out"}});
    // b is a file and also the folder of b/c.txt. Names alone don't show it, so this fails only
    // while unpacking, after the first file.
    const std::string clash = zipOf({{"a.txt", "new"}, {"b", "file"}, {"b/c.txt", "below it"}});
    std::string moved = good;
    moved[0] = 'x';  // Where the list says that the entry begins.
    const std::string page = "<html>\r\n" + std::string(300, 'x');
    struct Case {
        std::string package, md5, body;
        int status;
        bool isCut;
        std::string heard;
    };
    dir.write("download/a.txt", "old");
    const Ref<AssetsManager> updating = manager();
    const std::string shown = "error 8 <html>" + std::string(195, 'x') + ", ";
    // A connection that breaks off is told apart from a short body that ended in order, which only
    // the check sum finds. A page instead of a package is shown by its beginning, without line
    // breaks and cut after 195 of its 300 letters, whether it came with 200 or 503. The sums of
    // the last three packages are right, so these fail when they are opened or unpacked.
    const std::vector<Case> cases = {
        {good, "", good, 200, true, "error 6, "},
        {good, "", good.substr(0, good.size() / 2), 200, false, "error 7, "},
        {good, "00", good, 200, false, "error 7, "},
        {good, "", page, 200, false, shown},
        {good, "", page, 503, false, shown},
        {bad, "", bad, 200, false, "error 10, "},
        {moved, "", moved, 200, false, "error 12, "},
        {clash, "", clash, 200, false, "1/3, error 13, "},
    };
    for (const auto& [package, md5, body, status, isCut, heard] : cases) {
        offer(package, md5);
        server.put("/new/p12.zip", {body, status, isCut});
        EXPECT_EQ(update(*updating), heard);
        // After each failure the old file is still in place, even where a new a.txt had already
        // been unpacked.
        EXPECT_EQ(dir.read("download/a.txt"), "old") << heard;
        EXPECT_FALSE(dir.has("b.txt") || dir.has("download/b.txt"));
    }
    // A list without any version and a list that breaks off are different errors, and no package
    // is asked for in either case.
    server.put("/new/check_file.json", {"{}"});
    EXPECT_EQ(update(*updating), "error 4, ");
    server.put("/new/check_file.json", {"{}", 200, true});
    EXPECT_EQ(update(*updating), "error 3, ");

    // Another list names another package: nothing of the first try sticks.
    server.takeAsked();
    offer(good);
    EXPECT_EQ(update(*updating), "1/1, done");
    EXPECT_EQ(server.takeAsked(), "/new/check_file.json /new/p12.zip ");
    // The name doesn't end in .zip, so the package is sought in the folder of the newest version:
    // 13/download.zip.
    server.put("/new/check_file.json", {R"({"12":{"w":"folder","m":"1"},"13":{}})"});
    EXPECT_EQ(update(*updating).substr(0, 7), "error 8");
    EXPECT_EQ(server.takeAsked(), "/new/check_file.json /new/13/download.zip ");
    server.put("/new/check_file.json", {R"({"1":{"w":"p12.zip"},"14":{}})"});
    EXPECT_EQ(update(*updating), "error 7, ") << "without a check sum nothing is right";
    EXPECT_EQ(dir.read("download/a.txt"), "new");
}

TEST_F(HotUpdateTest, aSizeThatTheListGetsWrongCostsNobodyTheUpdate) {
    // Random bytes keep the package above 200000 bytes, so that its size in kilobytes is far from
    // the size in bytes.
    const std::string noise = secureRandomBytes(200'000).value();  // No zip makes it smaller.
    const std::string package = zipOf({{"a.txt", noise}});
    offer(package);
    const std::string md5 = CMD5Checksum::GetMD5OfString(package);
    // In kilobytes.
    server.put("/new/check_file.json", {R"({"12":{"w":"p12.zip","s":195,"m":")" + md5 + R"("},"13":{}})"});
    EXPECT_EQ(update(*manager()), "1/1, done");
    EXPECT_EQ(dir.read("download/a.txt").size(), noise.size());
}

TEST_F(HotUpdateTest, aFullDiskIsNoFaultOfTheNetwork) {
    offer(zipOf({{"a.txt", "new"}}));
    // Lasts until the end of the test, so that every attempt to store something fails.
    const FullDisk disk;
    EXPECT_EQ(update(*manager()), "error 13, ");
    // Each address was asked for once: repeating a request can't help when the bytes have nowhere
    // to go.
    EXPECT_EQ(server.takeAsked(), "/new/check_file.json /new/p12.zip ");
}

TEST_F(HotUpdateTest, aNewTryEndsTheStuckOne) {
    const std::string good = zipOf({{"a.txt", "new"}});
    offer(good);
    server.put("/new/p12.zip", {good, 200, false, true});
    const Ref<AssetsManager> updating = manager();
    updating->update();
    // Waits until the first try really hangs in its download. Otherwise the second might begin
    // before there is anything to end.
    until([&] { return server.takeAsked().find("p12") != std::string::npos; });
    server.put("/new/p12.zip", {good});
    // The delegate hears exactly one result, nothing of the first try, though both use the same
    // manager and folder.
    EXPECT_EQ(update(*updating), "1/1, done");
}

// Runs the same updates through their page. The game's next step is replaced by a "go" in the log,
// so a test sees whether and when the page lets the player on.
class UpdateScene : public HotUpdateTest {
protected:
    UpdateScene() {
        GameTerms::loadHintJson();
        director.run(make<Node>());
        MUpdate::instance()->registDependencies({nullptr, nullptr}, [this] { log += "go"; });
    }

    Ref<VUpdateLayer> open(bool isWiFiActive) {
        // Before the page is created, since it decides by the network whether to begin at once or
        // to ask first.
        Device::pretend({.wiFiActive = isWiFiActive});
        Ref<VUpdateLayer> page = VUpdateLayer::createFromCCB();
        page->addTo(director.runningScene());
        return page;
    }
    void press(const std::string& text) {
        // Waits for the text to appear, then lets the dialog finish opening, as a tap during its
        // motion could miss. The pause afterwards lets it close before the next step looks at the
        // screen.
        until([&] { return seen(text) != nullptr; });
        pass(0.4);
        tap(seen(text)->worldBox().middle());
        pass(0.6);
    }
};

TEST_F(UpdateScene, updatesThenLoadsTheTablesAndGoesOn) {
    offer(zipOf({{"a.txt", "new"}}));
    const auto page = open(true);
    until([&] { return !log.empty(); });
    EXPECT_EQ(take(), "go");
    EXPECT_TRUE(seen("加载中: 2/2"));
    EXPECT_EQ(dir.read("download/a.txt"), "new");
    // Set back after success, so the next update doesn't begin with the percents of this one.
    EXPECT_EQ(Settings::device().getInt("percent_progress", -1), 0);
}

TEST_F(UpdateScene, whoCantOrWontUpdateReturnsToTheLogin) {
    // Without Wi-Fi the page asks first, and going back must cost no request at all. With it the
    // list is asked for at once, fails, and fails again after the retry.
    for (const bool isWiFi : {false, true}) {
        const auto page = open(isWiFi);
        if (isWiFi) press("重试");  // The server has no check file.
        press("返回登录");
        until([] { return VScene::running<VLogo>() != nullptr; });
        untilIdle();
        EXPECT_EQ(server.takeAsked().empty(), !isWiFi);
        // The login page has taken the place of the scene, so the next round needs a new one to
        // put its page on.
        director.run(make<Node>());
    }
}

TEST_F(UpdateScene, whoCantOrWontWaitForARepairGoesOn) {
    offer(zipOf({{"json/a.json", "{}"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    // The same table to a reader of JSON, but not the same bytes, which is enough to count as
    // damaged.
    dir.write("download/json/a.json", "{ }");
    server.put("/new/check_file.json", {"", 500});
    for (const bool isWiFi : {false, true}) {
        // Due again in the second round, because going on without the repair settled nothing for
        // good.
        EXPECT_TRUE(MUpdate::instance()->checkUpdate());
        const auto page = open(isWiFi);
        press("进入游戏");
        until([&] { return !log.empty(); });
        EXPECT_EQ(take(), "go");
        page->removeFromParent();
    }
}

TEST_F(UpdateScene, whatAnUpdateLeavesUnreadableIsRepairedOnceAtTheNextLogin) {
    offer(zipOf({{"json/a.json", "{}"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    dir.write("download/json/a.json", "{ }");
    // The next package brings only b.json, so the damaged a.json is still there after it.
    offer(zipOf({{"json/b.json", "{}"}}));
    // The list names version 12, so the first login sees a plain update and not a repair. It is
    // written the game's own way, as it must not count as damaged itself.
    EXPECT_TRUE(Files::writeSafely(dir / "download/check_file.json", R"({"12": {"w": ""}})"));
    // The first round brings 13 and leaves a.json broken; the second finds only that and calls it
    // a repair. After it nothing is due any more.
    for (const bool isRepair : {false, true}) {
        EXPECT_TRUE(MUpdate::instance()->checkUpdate());
        EXPECT_EQ(MUpdate::instance()->isRepair(), isRepair);
        Settings::device().set("current_version", "12");
        const auto page = open(true);
        until([&] { return !log.empty(); });
        EXPECT_EQ(take(), "go");
        ResConfig::sharedResConfig()->detectResource(MUpdate::instance()->isRepairPutOff());
        EXPECT_EQ(MUpdate::instance()->getHotversion(), "13");
        page->removeFromParent();
    }
    EXPECT_FALSE(MUpdate::instance()->checkUpdate());
}

TEST_F(UpdateScene, aTableThatEvenARepairLeavesSpoiltIsGivenUp) {
    offer(zipOf({{"json/a.json", "{}"}}));
    EXPECT_EQ(update(*manager()), "1/1, done");
    dir.write("download/json/a.json", "[]");
    // Tells the page of a success that mended nothing, as when the server's package contains the
    // broken table. Checking again would offer the same repair at every login without end.
    open(false)->onSuccess();
    ResConfig::sharedResConfig()->detectResource(MUpdate::instance()->isRepairPutOff());
    EXPECT_EQ(MUpdate::instance()->getHotversion(), "13") << "which every request names";
    EXPECT_FALSE(MUpdate::instance()->checkUpdate());
}

TEST_F(UpdateScene, thePhoneNetworkServesWhoAgrees) {
    offer(zipOf({{"a.txt", "new"}}));
    const auto page = open(false);
    press("确定");
    until([&] { return !log.empty(); });
    EXPECT_EQ(take(), "go");
}

TEST_F(UpdateScene, oneDialogForAllErrorsAndAWayOn) {
    const auto page = open(true);  // The server has no check file.
    press("重试");
    until([&] { return seen("版本更新失败") != nullptr; });
    // Two more errors while the dialog is open: they must neither open a second one nor replace
    // its text. A stall is told apart from the dialog, as a line of its own.
    page->onError(ErrorCode::MD5, "");
    page->onError(ErrorCode::Stalled, "");
    EXPECT_TRUE(seen("断线重连..."));
    EXPECT_FALSE(seen("MD5校验失败  ")) << "the first error stays";
    offer(zipOf({{"a.txt", "new"}}));
    press("重试");
    until([&] { return !log.empty(); });
    EXPECT_EQ(take(), "go");
    // Gives a second dialog time to appear, if the later errors had lined up for one.
    pass(1);
    EXPECT_FALSE(seen("重试"));
}

TEST_F(UpdateScene, anotherTryStartsFromWhatTheLastOneHasLeft) {
    offer(zipOf({{"a.txt", "13"}, {"b.txt", "13"}}), "", "13", "1");
    EXPECT_EQ(update(*manager()), "1/2, done");
    MUpdate& updates = *MUpdate::instance();
    updates.setResources(JsonValue::object({{"hot_version", "14"}, {"url_new", updates.checkFileUrl()}}));
    EXPECT_TRUE(updates.checkUpdate());
    // Made for the client's own version, so it replaces everything and b.txt has to go.
    offer(zipOf({{"a.txt", "14"}}), "", "14", "1");
    // Blocks the last step, so the try fails after the old files were removed.
    dir.write("download/.incoming/settled", "in the way");
    const auto page = open(true);
    until([&] { return seen("重试") != nullptr; });
    EXPECT_FALSE(dir.has("download/b.txt"));
    std::filesystem::remove(dir / "download/.incoming/settled");
    // Now the list offers a package that adds to version 13. The files it was made to add to are
    // no longer there, so afterwards the result must not count as exact.
    offer(zipOf({{"a.txt", "14"}}), "", "14", "13");
    press("重试");
    until([&] { return !log.empty(); });
    EXPECT_FALSE(MUpdate::isUpdateExact()) << "it was made for files that are gone";
}

TEST_F(UpdateScene, leavingEndsTheUpdateAndItsDialog) {
    offer(zipOf({{"a.txt", "new"}}));
    server.put("/new/p12.zip", {std::string(1000, 'x'), 200, false, true});
    const auto page = open(true);
    // Leaves only once the download is under way, so that there is something to end.
    until([&] { return server.takeAsked().find("p12") != std::string::npos; });
    // Opens the error dialog by hand while the download still hangs. Both have to vanish with the
    // page, and neither may act on it afterwards.
    page->onError(ErrorCode::Network, "");
    page->removeFromParent();
    untilIdle();
    pass(1);
    EXPECT_FALSE(seen("重试"));
    EXPECT_FALSE(dir.has("download/a.txt"));
}

TEST_F(UpdateScene, showsWholePercents) {
    const auto page = open(false);
    struct Case {
        double percent;
        const char* text;
    };
    // Values outside 0 to 100 are cut to the limits and fractions are dropped. No sizes are known
    // yet, hence the zeros.
    for (const auto& [percent, text] :
         {Case{120, "下载中: 100%  0KB/0KB"}, {-5, "下载中: 0%  0KB/0KB"}, {42.4, "下载中: 42%  0KB/0KB"}}) {
        page->onProgress(percent);
        EXPECT_TRUE(seen(text)) << text;
    }
    page->onProgress_uncompress(50, 100);
    EXPECT_TRUE(seen("解压中: 50%"));
    // The last percent of the download, 42, and not the 50 of unpacking: the two are shown alike,
    // but only the first is stored.
    EXPECT_EQ(Settings::device().getInt("percent_progress"), 42);
}

}  // namespace
