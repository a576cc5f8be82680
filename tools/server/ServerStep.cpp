#include "tools/server/ServerStep.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "tools/driver/Driver.h"
#include "tools/server/StandInServer.h"

namespace {

using State = Driver::State;
constexpr double LongestEntry = 30, LongestChange = 5;  // Seconds.

// An empty page that walks the road from the router to the first scene by itself.
class VShortCut : public VScene, public UpdateDelegateProtocol {
public:
    explicit VShortCut(JsonValue loginResult) : VScene({}, false), m_loginResult(std::move(loginResult)) {}

    void onEnterFinished() override {
        VScene::onEnterFinished();
        MUpdate::instance()->setDelegate(this);
        MLoginServer::rout({this, [](VShortCut& page) { page.openSession(); }});
    }
    void onProgress_update(int) override {
        nextFrame("load", [] { MUpdate::instance()->loadDependencies(); });
    }

private:
    void openSession() {
        MLoginServer::setLoginResult(m_loginResult);
        MGameServer::instance()->showView(m_loginResult, nullptr);
        MGameServer::instance()->newSelectServer(0);
        MGameServer::instance()->newChLogin(
            {this, [](VShortCut&, bool) { MUpdate::instance()->loadDependencies(); }});
    }

    JsonValue m_loginResult;
};

bool enter(const JsonValue& loginResult) {
    if (loginResult.isNull()) return false;
    MLoginServer::initNotificationNode();
    MLoginServer::logout();
    make<VShortCut>(loginResult)->runSceneSurely();
    return true;
}

Driver::Run playerStep(StandInServer& server, Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const bool isBack = words.size() > 1 && words[1] == "again";
    const JsonValue change = Driver::jsonAfter(words, isBack ? 2 : 1, error);
    if (words.empty() || !error.empty())
        return driver.failing("player wants a name, and may take JSON " + error);
    const bool hasEntered = words[0] == "again" ? enter(server.logInAgain(""))
                            : isBack            ? enter(server.logInAgain(words[0]))
                                                : enterAsPrepared(server, words[0]);
    if (!hasEntered) return driver.failing("no such prepared player");
    if (change.isObject()) server.change(change, false);
    return [&driver](double seconds) {
        // The first scene, or the prompt that says why it didn't open.
        const bool hasArrived = !VScene::running<VShortCut>() || dynamic_cast<VWPrompt*>(viewInFront());
        if (MPlayerData::instance()->isInGame() && hasArrived && !VScene::isTransiting()) return State::Done;
        return seconds < LongestEntry ? State::Waiting : driver.fail("the player didn't get into the game");
    };
}

// `set` also brings the client up to date; `secretly` leaves it with what it knew.
Driver::Run changeStep(StandInServer& server, Driver& driver, const Driver::Arguments& words) {
    const bool isTold = words[0] == "set";
    std::string error;
    const JsonValue change = Driver::jsonAfter(words, 1, error);
    if (!change.isObject()) return driver.failing("a JSON object is wanted " + error);
    if (!server.change(change, isTold)) return driver.failing("nobody plays, or the change was refused");
    if (isTold) MNetwork::requestSilently({StandInServer::AskForChanges});
    return
        [isTold](double) { return isTold && MNetwork::instance()->running() ? State::Waiting : State::Done; };
}

// The first place where the state isn't as wanted, and what it has there; empty when there is none.
std::string differenceOf(const JsonValue& state, const JsonValue& wanted) {
    if (!wanted.isObject()) return state == wanted ? "" : " is " + state.write();
    for (const auto& [name, part] : wanted.members())
        if (const std::string below = differenceOf(state[name], part); !below.empty())
            return '/' + std::string(name) + below;
    return {};
}

Driver::Run hasStep(StandInServer& server, Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue wanted = Driver::jsonAfter(words, 1, error);
    if (!wanted.isObject()) return driver.failing("a JSON object is wanted " + error);
    return [&, wanted](double seconds) {
        const std::string difference = differenceOf(server.stateOfLastPlayer(), wanted);
        if (difference.empty()) return State::Done;
        return seconds < LongestChange ? State::Waiting : driver.fail(difference);
    };
}

}  // namespace

bool enterAsPrepared(StandInServer& server, const std::string& pattern) {
    // Of this lesson the device keeps the record, not the server.
    if (pattern == "veteran") BattleGuideScript::recordGuideShowBackTeam();
    return enter(server.prepare(pattern));
}

void addServerSteps(StandInServer& server) {
    Driver::addStep("player", [&server](Driver& driver, const Driver::Arguments& words) {
        return playerStep(server, driver, words);
    });
    Driver::addStep("server", [&server](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        if (!words.empty() && (words[0] == "set" || words[0] == "secretly"))
            return changeStep(server, driver, words);
        if (!words.empty() && words[0] == "has") return hasStep(server, driver, words);
        if (!words.empty() && words[0] == "broken") driver.expect("cannot be deciphered");
        return [&, words](double) {
            return server.behave(words) ? State::Done : driver.fail(StandInServer::behaviours());
        };
    });
}
