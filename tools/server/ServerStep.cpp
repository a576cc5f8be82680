#include "tools/server/ServerStep.h"
#include "tools/driver/Figures.h"

#include <algorithm>
#include <future>

#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/VGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "tools/driver/BattleSteps.h"
#include "tools/driver/Driver.h"
#include "tools/server/Server.h"
#include "tools/server/WebPages.h"
#include "tools/server/world/Calendar.h"

namespace standin {

namespace {

using State = Driver::State;
constexpr double LongestEntry = 30, LongestChange = 5, LongestMood = 0.5;  // Seconds.

// An empty page that walks the road from the router to the first scene by itself.
class VShortCut : public VScene {
public:
    explicit VShortCut(JsonValue loginResult) : VScene({}, false), m_loginResult(std::move(loginResult)) {}

    void onEnterFinished() override {
        VScene::onEnterFinished();
        MLoginServer::rout({this, [](VShortCut& page) { page.openSession(); }});
    }

private:
    void openSession() {
        MPlugin::instance()->plugin_init({});
        MLoginServer::setLoginResult(m_loginResult);
        MGameServer::instance()->showView(m_loginResult, nullptr);
        MGameServer::instance()->newSelectServer(0);
        MGameServer::instance()->newChLogin(
            {this, [](VShortCut& page, bool) { MUpdate::instance()->loadDependencies(page, [](int) {}); }});
    }

    JsonValue m_loginResult;
};

// The device remembers that today's check-in and announcements were shown.
void passByGreetings(const JsonValue& player) {
    for (const std::string mark : {"current_accumulate_login", "gsb_gg"}) {
        Settings::device().remove(mark + "_month" + player["uid"].toText());
        Settings::device().keep(mark + player["uid"].toText(), player["accumulate_login"].asInt());
    }
    PlayerSettings::setOwner(player["uid"].toText());
    for (int day = 2; day <= 7; ++day)
        PlayerSettings::setBoolForKey("7DaysAwardsShow_" + std::to_string(day), true);
}

// A guard or a war runs most of the day, and its notice would cover the pages of any script that sets the
// clock.
void muteGuardNotices(const JsonValue& player, bool isMuted) {
    PlayerSettings::setOwner(player["uid"].toText());
    PlayerSettings::setIntegerForKey("guard_notify", isMuted ? std::numeric_limits<int>::max() : 0);
}

// A server's work is not the client's: it must not count among the main thread's frames.
auto aside(auto work) { return std::async(std::launch::async, work).get(); }

struct Entry {
    std::string pattern;  // Empty: whoever entered last.
    bool isBack = false;  // As they were left, not made anew.
    bool isGreeted = false;
    JsonValue change;
};

bool enter(Server& server, const Entry& entry) {
    // Of this lesson the device keeps the record, not the server.
    if (entry.pattern == "veteran" && !entry.isBack) BattleGuideScript::recordGuideShowBackTeam();
    const JsonValue loginResult = aside(
        [&] { return entry.isBack ? server.logInAgain(entry.pattern) : server.prepare(entry.pattern); });
    if (loginResult.isNull()) return false;
    aside([&] { return server.change(entry.change, false); });  // Also brings the day up to date.
    server.forgetArrivals();
    if (!entry.isGreeted) passByGreetings(server.recordOfLastPlayer()["player"]);
    if (!entry.isGreeted || !entry.isBack)
        muteGuardNotices(server.recordOfLastPlayer()["player"], !entry.isGreeted);
    MLoginServer::initNotificationNode();
    MLoginServer::logout();
    make<VShortCut>(loginResult)->runSceneSurely();
    return true;
}

Driver::Run playerStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    Entry entry;
    std::size_t read = 0;
    const auto takes = [&](const char* word) {
        return read < words.size() && words[read] == word && ++read > 0;
    };
    if (!words.empty() && words[0] != "again") entry.pattern = words[read++];
    entry.isBack = takes("again");
    entry.isGreeted = takes("greeted");
    std::string error;
    entry.change = Driver::jsonAfter(words, read, error);
    if (words.empty() || !error.empty())
        return driver.failing("player wants a name, and may take JSON " + error);
    if (!enter(server, entry)) return driver.failing("no such prepared player");
    return [&driver](double seconds) {
        // The first scene, or the prompt that says why it didn't open.
        const bool hasArrived = !VScene::running<VShortCut>() || dynamic_cast<VWPrompt*>(viewInFront());
        if (MPlayerData::instance()->isInGame() && hasArrived && !VScene::isTransiting()) return State::Done;
        // Whose record came spoilt is back at the server list, and tries again.
        if (VScene::running<VGameServer>() && !MNetwork::instance()->running())
            MPlayerData::instance()->init();
        return seconds < LongestEntry ? State::Waiting : driver.fail("the player didn't get into the game");
    };
}

State atOnce(double) { return State::Done; }

// The reply brings the server's time, and what it has to tell.
Driver::Run askForChanges() {
    if (!MPlayerData::instance()->isInGame()) return atOnce;
    MNetwork::requestSilently({Server::AskForChanges});
    return [](double) { return MNetwork::instance()->running() ? State::Waiting : State::Done; };
}

// `set` also brings the client up to date; `secretly` leaves it with what it knew.
Driver::Run changeStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    const bool isTold = words[0] == "set";
    std::string error;
    const JsonValue change = Driver::jsonAfter(words, 1, error);
    if (!change.isObject()) return driver.failing("a JSON object is wanted " + error);
    if (!server.change(change, isTold)) return driver.failing("nobody plays, or the change was refused");
    return isTold ? askForChanges() : atOnce;
}

Driver::Run timeStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    std::string moment;
    for (std::size_t i = 1; i < words.size(); ++i) moment += Driver::unquote(words[i]) + ' ';
    return [&, moment, asked = Driver::Run()](double seconds) mutable {
        if (!asked) {
            // What is on its way arrives at the old time.
            if (MNetwork::instance()->running() && seconds < LongestMood) return State::Waiting;
            driver.client().waitForWorkers();
            if (!server.setClock(moment))
                return driver.fail("server time sat 20:00, 4:59:50, +8d or 2027-2-1");
            asked = askForChanges();
        }
        return asked(seconds);
    };
}

// The first place where the state isn't as wanted, and what it has there; empty when there is none.
std::string differenceOf(const JsonValue& state, const JsonValue& wanted) {
    if (!wanted.isObject()) return state == wanted ? "" : " is " + state.write() + ", not " + wanted.write();
    for (const auto& [name, part] : wanted.members())
        if (const std::string below = differenceOf(state[name], part); !below.empty())
            return '/' + std::string(name) + below;
    return {};
}

Driver::Run hasStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue wanted = Driver::jsonAfter(words, 1, error);
    if (!wanted.isObject()) return driver.failing("a JSON object is wanted " + error);
    return [&, wanted](double seconds) {
        const std::string difference = differenceOf(server.recordOfLastPlayer(), wanted);
        if (difference.empty()) return State::Done;
        return seconds < LongestChange ? State::Waiting : driver.fail(difference);
    };
}

// The time, and the player's record, heroes and items, as the client has them.
std::string whatClientMisses(const JsonValue& state) {
    constexpr long Leeway = 10;  // Seconds: the last answer may have been late.
    if (const long late = calendar::now() - ServerClock::nowTime(); std::abs(late) > Leeway)
        return "its time is " + std::to_string(late) + " s late";
    if (const std::string part = differenceOf(MPlayerData::record(), state["player"]); !part.empty())
        return "/player" + part;
    for (const auto& [key, hero] : state["samurai"]["samurai"].members())
        if (!MHero::isExist(key)) return "hero " + std::string(key) + " is missing";
    if (std::ssize(MHero::myHeros()) != state["samurai"]["samurai"].size())
        return "there are heroes too many";
    for (const auto& [id, count] : state["bag"]["data"].members())
        if (const int known = MBag::countOfId(std::string(id)); known != count.asInt())
            return std::string(id) + " is " + std::to_string(known);
    return {};
}

Driver::Run agreesStep(Server& server, Driver& driver) {
    return [&](double seconds) {
        const std::string difference = whatClientMisses(server.recordOfLastPlayer());
        if (difference.empty()) return State::Done;
        return seconds < LongestChange ? State::Waiting : driver.fail("the client differs: " + difference);
    };
}

// A null in `wanted` stands for any argument, and so does its end.
bool fits(const JsonValue& arguments, const JsonValue& wanted) {
    for (int i = 0; i < wanted.size(); ++i)
        if (!wanted[i].isNull() && !differenceOf(arguments[i], wanted[i]).empty()) return false;
    return true;
}

Driver::Run sentStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue wanted = Driver::jsonAfter(words, 3, error);
    if (words.size() < 3 || !JsonValue::parse(words[2]).isInt() || (words.size() > 3 && !wanted.isList()))
        return driver.failing("server sent COMMAND TIMES, and perhaps a list of its arguments " + error);
    driver.client().waitForWorkers();
    return [&, words, wanted](double seconds) {
        const std::vector<JsonValue> all = server.arrivalsOf(words[1]);
        const auto times =
            std::ranges::count_if(all, [&](const JsonValue& sent) { return fits(sent, wanted); });
        if (times == leadingInt(words[2])) return State::Done;
        if (times < leadingInt(words[2]) && seconds < LongestChange) return State::Waiting;
        return driver.fail("it came " + std::to_string(times) +
                           " times, of these: " + JsonValue::listOf(all).write());
    };
}

// Each price that the command took stood on the page, or on the question, when the player agreed.
Driver::Run chargedStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    if (words.size() != 2) return driver.failing("server charged COMMAND");
    const JsonValue charged = server.recordOfLastPlayer()["kept"]["charged"][words[1]];
    for (const auto& [kind, amount] : charged.members())
        if (amount.asInt64() > 0 && !figures::wasShown(amount.asInt64()))
            return driver.failing(amount.toText() + " " + std::string(kind) +
                                  " were taken, and nothing said so");
    return atOnce;
}

Driver::Run serverStep(Server& server, Driver& driver, const Driver::Arguments& words) {
    const std::string word = words.empty() ? "" : words[0];
    if (word == "set" || word == "secretly") return changeStep(server, driver, words);
    if (word == "has") return hasStep(server, driver, words);
    if (word == "agrees") return agreesStep(server, driver);
    if (word == "charged") return chargedStep(server, driver, words);
    if (word == "sent") return sentStep(server, driver, words);
    if (word == "time") return timeStep(server, driver, words);
    if (const auto failure = server.obey(words)) return failure->empty() ? atOnce : driver.failing(*failure);
    if (word == "broken") driver.expect("cannot be deciphered");
    if (word == "spoil") driver.expect("");  // Every warning is right from now on.
    return
        [&, words](double) { return server.behave(words) ? State::Done : driver.fail(Server::behaviours()); };
}

void fixDraws(Visit& visit) {
    Turn::require(visit.words.size() >= 2, "server draw NAME VALUE…");
    visit.play(visit.lastPlayer(), [&](Turn& turn) {
        for (std::size_t i = 1; i < visit.words.size(); ++i)
            turn.kept.edit("draws").edit(visit.words[0]).append(visit.words[i]);
    });
}

const ScriptWords scriptWords = {{"draw", fixDraws}};

}  // namespace

bool enterAsPrepared(Server& server, const std::string& pattern) { return enter(server, {pattern}); }

void addServerSteps(Server& server) {
    PlayerRecord::spread = 1;  // A script waits for nobody.
    Driver::addStep("player", [&server](Driver& driver, const Driver::Arguments& words) {
        return playerStep(server, driver, words);
    });
    Driver::addStep("server", [&server](Driver& driver, const Driver::Arguments& words) {
        return serverStep(server, driver, words);
    });
    setFoes([&server](int kind) {
        const Server::Launch launch = aside([&] { return server.launchOf(kind); });
        return BattleFoe{launch.battle, launch.hasNews ? askForChanges() : atOnce};
    });
}

}  // namespace standin
