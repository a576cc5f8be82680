#include "tools/driver/Roam.h"

#include <algorithm>
#include <cstdio>
#include <memory>

#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/work/MainQueue.h"
#include "libs/UI/UISlidableItem.h"
#include "libs/UI/UITutorial.h"

namespace {

using State = Driver::State;

constexpr double Stuck = 60, LongestStay = 900;
constexpr double Lively = 3;  // Only then faults begin: a new login must not rescue it from a dead end.
constexpr int LongestFault = 12, LongestAway = 20, Day = 700, Evening = 100;  // Moves.
constexpr int MostHours = 36;
constexpr std::size_t LinesKept = 40;
constexpr Rect WholeStage{0, 0, Director::DesignSize.width, Director::DesignSize.height};

constexpr const char* Faults[] = {
    "late 0.31",    "status 500",   "status 404",   "broken",     "cut",    "error 100500", "error 100179",
    "error 100199", "error 100311", "error 100337", "status 502", "late 4", "silent"};
constexpr const char* OddTexts[] = {
    "a", "刘备", "  ", "%s%n%1%", "</Red>", "99999999", "../../x'; --", "很长很长很长很长很长很长很长的名字"};
constexpr const char* Pauses[] = {"wait 0.05", "wait 0.2", "wait 0.35", "wait 0.35", "wait 0.6"};

std::string written(Vec2 place) {
    return std::to_string(std::lround(place.x)) + ',' + std::to_string(std::lround(place.y));
}

// What a player has earned elsewhere by the next day. On a hard one all battles are lost.
std::string nextDay(bool isHard) {
    return R"({"award": {"exp": 250, "gold": 1000, "coin": 50000}, "player": {"energy": {"num": 60}}, )"
           R"("kept": {"foes": )" +
           std::string(isHard ? "9000" : "100") + "}}";
}

// Every page has them; taken as often as the rest, they would keep the walk near the city.
bool isWayOut(std::string_view name) {
    return name.find("/menu.ccbi") != name.npos || name.ends_with("Back");
}

}  // namespace

Roam::Roam(Driver& driver, Plan plan) : m_driver(driver), m_plan(plan), m_dice(plan.seed) {
    seedRandom(plan.seed);
    if (plan.isSpoilt) m_planned.push_back("server spoil " + std::to_string(plan.seed));
}

void Roam::addStep() {
    Driver::addStep("roam", [](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        const auto as = std::ranges::find(words, "as");
        const bool withFaults = words.size() > 2 && words[2] == "faults";
        const bool isSpoilt = words.size() > 2 && words[2] == "spoilt";
        if (as - words.begin() != 2 + (withFaults || isSpoilt) ||
            (as != words.end() && as + 2 != words.end()))
            return driver.failing("roam MOVES SEED [faults|spoilt] [as PLAYER]");
        if (withFaults)  // Its own doing: downloads meet the faults too.
            for (const char* warning : {"error when download package", "did not come: status",
                                        "is no package", "entries done)", "/.incoming/"})
                driver.expect(warning);
        const Plan plan{.moves = leadingInt(words[0]),
                        .seed = static_cast<unsigned>(leadingInt(words[1])),
                        .withFaults = withFaults,
                        .isSpoilt = isSpoilt,
                        .player = as == words.end() ? "" : as[1]};
        return [roam = std::make_shared<Roam>(driver, plan)](double now) { return roam->update(now); };
    });
}

State Roam::update(double now) {
    const double passed = now - std::exchange(m_lastUpdate, now);
    if (m_faultyMoves == 0) m_unchangedFor += passed;
    Node* page = Director::instance().runningScene();
    m_stayedFor = std::exchange(m_page, page).get() == page ? m_stayedFor + passed : 0;
    if (m_stayedFor > LongestStay && !m_plan.player.empty())
        return giveUp("for a quarter of an hour nothing has led away from this page");
    noteRequest();
    if (!m_line) {
        if (m_wasAsking && m_movesMade >= m_plan.moves) return State::Waiting;  // It leaves no answer behind.
        if (m_planned.empty())
            if (const State state = planMove(); state != State::Waiting) return state;
        beginLine(now);
    }
    const State state = m_line ? m_line(now - m_lineBegan) : State::Done;
    if (state != State::Waiting) m_line = nullptr;
    noteRequest();
    return state == State::Failed ? state : State::Waiting;
}

void Roam::beginLine(double now) {
    const std::string line = std::move(m_planned.front());
    m_planned.pop_front();
    if (line.starts_with("type") && !Keyboard::instance().receiver()) return;
    keep(line);
    m_line = m_driver.start(line);
    m_lineBegan = now;
}

void Roam::keep(const std::string& line) {
    logDebug("Roaming: %s", line.c_str());
    m_lastLines.push_back(line);
    if (m_lastLines.size() > LinesKept) m_lastLines.pop_front();
}

void Roam::setServer(const std::string& manner) {
    m_driver.client().waitForWorkers();  // What is on its way meets the server as it was.
    m_faultyMoves = manner == "normal" ? 0 : LongestFault;
    const auto behave = [this](const std::string& line) { keep(line), m_driver.start(line)(0); };
    behave("server " + manner);
    // Also a healthy one takes its time.
    if (manner == "normal" && chance(70)) behave("server late 0.05..0." + std::to_string(1 + below(9)));
}

// A fault ends soon after it has met a request. One that begins when the server has just answered meets the
// request that follows from this answer.
void Roam::noteRequest() {
    if (std::exchange(m_wasAsking, MainQueue::isBusy()) || !m_wasAsking) return;
    if (m_faultyMoves > 0) {
        m_faultyMoves = std::min(m_faultyMoves, 1 + below(3));
    } else if (m_plan.withFaults && !m_isReturning && m_unchangedFor < Lively && chance(30)) {
        setServer(Faults[below(std::size(Faults))]);
    }
}

State Roam::planMove() {
    const bool isOver = m_movesMade >= m_plan.moves;
    if (m_faultyMoves > 0 && (isOver || m_faultyMoves == 1)) setServer("normal");
    if (isOver) {
        std::printf("roam: %d moves on %zu things, in %.0f s\n", m_movesMade, m_tries.size(), m_lastUpdate);
        return State::Done;
    }
    ++m_movesMade;
    const std::vector<Touchable> all = touchables();
    std::string stage;
    for (const Touchable& each : all) stage += each.name;
    if (std::exchange(m_stage, stage) != stage) m_unchangedFor = 0, m_hasTriedAll = false;
    if (m_unchangedFor > Stuck) {
        if (std::exchange(m_hasTriedAll, true))
            return giveUp("for a minute nothing has changed what can be touched");
        planLastTries(all);
        return State::Waiting;
    }

    if (planReturn() || planHours() || planComparison()) return State::Waiting;
    if (m_faultyMoves > 0)
        --m_faultyMoves;
    else if (m_plan.withFaults && m_unchangedFor < Lively)
        planFault();
    const bool hasSecondFinger = planSecondFinger(all);
    planTouch(all);
    m_planned.push_back(Pauses[below(std::size(Pauses))]);
    if (hasSecondFinger) m_planned.push_back("up 2");
    return State::Waiting;
}

// The walk may only have missed the one button that leads on.
void Roam::planLastTries(const std::vector<Touchable>& all) {
    m_planned.push_back("wait 0.6");
    for (const Touchable& each : all) {
        planStroke(each.seen.middle(), each.seen.middle(), 0.03, "a last try: " + each.name);
        m_planned.push_back("wait 0.6");
    }
}

// It holds something while the first one opens what it likes.
bool Roam::planSecondFinger(const std::vector<Touchable>& all) {
    if (all.empty() || !chance(5)) return false;
    const Touchable& held = all[below(all.size())];
    m_planned.push_back("down 2 " + written(held.seen.middle()) + "  # " + held.name);
    if (chance(50)) m_planned.push_back("wait 0.1");
    return true;
}

// Back to its player after a look at the login pages; and each day with new earnings, or as they were
// prepared, so that neither poverty nor a low level keeps it out of a room for good.
bool Roam::planReturn() {
    if (m_plan.player.empty()) return false;
    if (std::exchange(m_isReturning, false)) m_uid = MGameServer::getUid();
    const bool isPlaying = MPlayerData::instance()->isInGame() && MGameServer::getUid() == m_uid;
    m_movesAway = isPlaying ? 0 : m_movesAway + 1;
    const bool isNewDay = m_movesMade >= m_dayEndsAt;
    if (!isNewDay && m_movesAway < LongestAway) return false;
    if (m_faultyMoves > 0 || m_wasAsking || m_unchangedFor >= Lively) return false;
    if (isPlaying && m_stayedFor > Stuck) return false;  // It may be going round in circles.

    std::string line = "player " + m_plan.player;
    if (!isNewDay)
        line += " again";
    else if (!m_uid.empty() && chance(85))
        line += (chance(50) ? " again greeted " : " again ") + nextDay(chance(30));
    if (isNewDay) m_dayEndsAt = m_movesMade + Day, m_haveHoursPassed = false;
    m_planned.push_back(line);
    m_isReturning = true;
    return true;
}

// Late in each day hours pass under whatever page is open: wars begin, stores renew, the week goes round.
bool Roam::planHours() {
    if (m_plan.player.empty() || m_haveHoursPassed || m_movesMade < m_dayEndsAt - Evening) return false;
    if (m_faultyMoves > 0 || MNetwork::instance()->running() || m_unchangedFor >= Lively) return false;
    m_planned.push_back("server time +" + std::to_string(1 + below(MostHours)) + 'h');
    m_haveHoursPassed = true;
    return true;
}

// Whatever was lost or came late: once all is quiet the client knows what the server knows.
bool Roam::planComparison() {
    if (!m_plan.withFaults || m_faultyMoves > 0 || MNetwork::instance()->running()) return false;
    if (!MPlayerData::instance()->isInGame() || PlayerRecord::instance()->isInDoubt()) return false;
    Node* const front = viewInFront();  // Either of these may end the login.
    if (dynamic_cast<VWPrompt*>(front) || dynamic_cast<VWConfirmExt*>(front) || !chance(2)) return false;
    m_planned.push_back("server set {}");  // What has happened by itself it learns with the next answer.
    m_planned.push_back("server agrees");
    return true;
}

void Roam::planFault() {
    if (chance(2)) m_planned.push_back(chance(10) ? "background 1801" : "background 6");
    if (chance(3)) setServer(Faults[below(std::size(Faults))]);
}

const Touchable& Roam::choose(const std::vector<Touchable>& all) {
    const auto weightOf = [&](const Touchable& each) {
        const auto tried = m_tries.find(each.name);
        const int worth = each.kind == Touchable::Area || isWayOut(each.name) ? 1 : 4;
        // The cells of a list weigh no more than a few buttons.
        const int alike = static_cast<int>(std::ranges::count(all, each.name, &Touchable::name));
        return 100 * worth * (1 + (tried == m_tries.end() ? 200 : 20 / tried->second)) / (alike + 2);
    };
    int sum = 0;
    for (const Touchable& each : all) sum += weightOf(each);
    int lot = below(sum);
    for (const Touchable& each : all)
        if ((lot -= weightOf(each)) < 0) return each;
    return all.back();
}

Vec2 Roam::placeIn(Rect box) {
    const auto share = [this] { return static_cast<float>(5 + below(91)) / 100; };
    return box.origin() + box.size().at({share(), share()});
}

void Roam::planTouch(const std::vector<Touchable>& all) {
    if (const auto place = chance(50) ? placeOfGuide() : std::nullopt) {
        // A guide that lights two things may want one dragged to the other.
        const std::vector<UITutorialTarget> lit = UITutorial::instance()->shownTargets();
        if (lit.size() == 2 && chance(50)) return planStroke(*place, lit[1].rect.middle(), 0.8, "the guide");
        return planStroke(*place, *place, 0.05, "the guide");
    }
    // What has to be cut through hardly ever is by chance; then what comes of it is watched.
    const auto obstacle = std::ranges::find_if(
        all, [](const Touchable& each) { return dynamic_cast<const UISlidableItem*>(&*each.node); });
    if (obstacle != all.end() && chance(90)) {
        const Vec2 middle = obstacle->seen.middle(), half{obstacle->seen.size().width * 0.4f, 20};
        planStroke(middle - half, middle + half, 0.2, obstacle->name);
        return m_planned.push_back("wait 2.2");
    }
    if (all.empty() || chance(4)) {
        const Vec2 place = placeIn(WholeStage);
        return planStroke(place, chance(70) ? place : placeIn(WholeStage), 0.1, "anywhere");
    }
    const Touchable& chosen = choose(all);
    ++m_tries[chosen.name];
    if (chosen.kind == Touchable::Field) return planTyping(all, chosen);
    const Vec2 place = chosen.kind == Touchable::Button ? chosen.seen.middle() : placeIn(chosen.seen);
    if (chance(chosen.kind == Touchable::List ? 85 : 5))
        return planStroke(place, placeIn(WholeStage), 0.2, chosen.name);
    planStroke(place, place, chance(8) ? 0.8 : 0.03, chosen.name);
    if (chance(5)) planStroke(place, place, 0.02, "and once more");
}

void Roam::planStroke(Vec2 from, Vec2 to, double seconds, const std::string& remark) {
    char length[16];
    std::snprintf(length, sizeof length, " %g", seconds);
    m_planned.push_back("drag " + written(from) + ' ' + written(to) + length + "  # " + remark);
}

// Something odd into one field, or a whole form so that it may pass: one word for name and passwords.
void Roam::planTyping(const std::vector<Touchable>& all, const Touchable& chosen) {
    const bool isOdd = chance(30);
    const std::string word = "rover" + std::to_string(10 + below(3));  // Few, so that it meets them again.
    for (const Touchable& each : all) {
        if (each.kind != Touchable::Field || (isOdd && &each != &chosen)) continue;
        const bool wantsMail = each.node->shownText().find("邮箱") != std::string::npos ||
                               each.node->shownText().find('@') != std::string::npos;
        const std::string text =
            isOdd ? OddTexts[below(std::size(OddTexts))] : word + (wantsMail ? "@example.com" : "");
        planStroke(each.seen.middle(), each.seen.middle(), 0.03, each.name);
        m_planned.insert(m_planned.end(), {"key backspace 40", "type \"" + text + '"'});
        if (chance(50)) m_planned.push_back("key return");
    }
}

State Roam::giveUp(std::string reason) {
    reason += ". The last steps:";
    for (const std::string& line : m_lastLines) reason += "\n    " + line;
    return m_driver.fail(reason);
}
