/*
 * Checks the numbered list of accounts, whose names are in the settings while their passwords are
 * kept out of that file. saved() opens both stores again before it reads, so the comparisons see
 * what was really stored and not what was still in memory. Numbers start at 1.
 */
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"

#include "engine/core/SecretStore.h"
#include "tests/support/Managers.h"

namespace {

class SavedAccountsTest : public ManagerTest {
protected:
    SavedAccountsTest() { restart(); }
    void restart() {
        Settings::device().open(dir / "settings.json");
        SecretStore::device().open(dir / "secrets");
    }
    // "liubei:peach guanyu:", as the next start finds them.
    std::string saved() {
        restart();
        std::string accounts;
        for (int i = 1; i <= SavedAccounts::count(); ++i)
            accounts += (i == 1 ? "" : " ") + SavedAccounts::name(i) + ':' + SavedAccounts::password(i);
        return accounts;
    }
};

TEST_F(SavedAccountsTest, areNumberedWithoutGaps) {
    SavedAccounts::add("a", "1");
    // add() leaves a name that is already there alone, so "a" keeps "1", and case matters.
    // append() takes duplicates, which gives a:1 A:2 a:3 b: with four entries. Removing number 2
    // moves the later ones up, and number 7 is out of range and changes nothing.
    SavedAccounts::add("a", "other");
    SavedAccounts::add("A", "2");
    SavedAccounts::append("a", "3");
    SavedAccounts::append("b", "");
    EXPECT_EQ(saved(), "a:1 A:2 a:3 b:");
    SavedAccounts::remove(2);
    SavedAccounts::remove(7);
    EXPECT_EQ(saved(), "a:1 a:3 b:");
    EXPECT_EQ(SavedAccounts::name(4) + SavedAccounts::password(4), "");
    SavedAccounts::replace(1, "c", "4");
    EXPECT_EQ(saved(), "c:4 a:3 b:");
    EXPECT_EQ(SavedAccounts::find("a"), 2);
    EXPECT_EQ(SavedAccounts::find("B"), 0);
}

TEST_F(SavedAccountsTest, settingsThatCannotBeReadForAStartKeepTheirPasswords) {
    SavedAccounts::add("liubei", "peach");
    SavedAccounts::choose("liubei", "peach");
    const std::string settings = dir.read("settings.json");
    Files::tellUnkept = nullptr;  // There is no page to say it on.
    dir.writeUnreadable("settings.json");
    restart();
    SavedAccounts::add("guanyu", "beard");
    SavedAccounts::choose("guanyu", "beard");
    std::filesystem::remove(dir / "settings.json");
    dir.write("settings.json", settings);
    // There is no restart before this, yet liubei must survive and guanyu, added while the
    // settings were unreadable, must be gone. Writing out the list held in memory would lose the
    // restored account.
    SavedAccounts::add("zhangfei", "wine");
    EXPECT_EQ(saved(), "liubei:peach zhangfei:wine");
    EXPECT_EQ(SavedAccounts::chosenName() + SavedAccounts::chosenPassword(), "liubeipeach");
}

TEST_F(SavedAccountsTest, plainPasswordsOfAnEarlierVersionAreKeptButNotPlain) {
    const char* earlier = R"({"username": "b", "password": "plain2", "username_num": 2,
        "username1": "a", "password1": "plain1", "username2": "b", "password2": "plain2"})";
    dir.write("settings.json", earlier);
    EXPECT_EQ(saved(), "a:plain1 b:plain2");
    EXPECT_EQ(SavedAccounts::chosenPassword(), "plain2");
    // All three old passwords contain "plain", so one search covers the chosen account and both
    // numbered ones.
    EXPECT_EQ(dir.read("settings.json").find("plain"), std::string::npos);
    EXPECT_EQ(saved(), "a:plain1 b:plain2");

    dir.write("settings.json", earlier);
    restart();
    SavedAccounts::remove(1);
    EXPECT_EQ(saved(), "b:plain2") << "moved before it was ever read";
}

TEST_F(SavedAccountsTest, thePresentAccountKeepsThePasswordThatWorkedLast) {
    SavedAccounts::add("a", "old");
    SavedAccounts::add("b", "2");
    SavedAccounts::choose("a", "new");
    // Choosing by number takes the password from the list, so "new" shows that the call before
    // also replaced "old" there.
    SavedAccounts::choose(1);
    EXPECT_EQ(SavedAccounts::chosenPassword(), "new");
    SavedAccounts::choose(2);
    EXPECT_EQ(SavedAccounts::chosenName() + SavedAccounts::chosenPassword(), "b2");
}

}  // namespace
