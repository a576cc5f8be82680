#include "tools/driver/GuideSteps.h"

#include <algorithm>

#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/core/Text.h"
#include "engine/work/MainQueue.h"
#include "tools/driver/Driver.h"
#include "tools/driver/Reach.h"
#include "tools/driver/Shown.h"

namespace {

using State = Driver::State;

constexpr double GuidePatience = 10, LongestBattle = 300;
constexpr double AfterFollowing = 0.3;  // The step's light has faded by then.
constexpr double BetweenLooks = 0.25;   // A look walks the whole stage, and a battle is long.
constexpr double NextWord = 1;          // She may have more to say, once a panel has slid in.
constexpr double Sitting = 0.8;         // For the album: shade and speaker have faded in by then.

constexpr std::string_view Swiped = "swipe:", Taught = "taught:";
constexpr Vec2 HalfSwipe{130, 35};

std::string textOf(Vec2 place) { return std::to_string(place.x) + ',' + std::to_string(place.y); }

bool isReached(std::string_view goal) {
    if (!goal.starts_with(Taught)) return findShown(goal).has_value();
    return !MTutorial::isPending(goal.substr(Taught.size()));
}

// Taps what the guide lets through, or else the first of `past` that is in reach: so many times, or until
// the goal is seen. One of `past` that is marked so is swiped across.
struct Follower {
    Driver& driver;
    int taps = 1;
    std::string goal;
    double patience = GuidePatience;
    std::vector<std::string> past;

    Driver::Run tap;
    double tappedAt = 0, nextLook = 0, listensUntil = 0;
    bool hasSat = false;

    State operator()(double now) {
        if (tap) {
            if (const State state = tap(now - tappedAt); state != State::Done) return state;
            tap = nullptr;
        }
        if (now < nextLook) return State::Waiting;
        if (goal.empty() ? taps <= 0 : !VScene::isTransiting() && isReached(goal)) return State::Done;
        if (now > patience + (goal.empty() ? tappedAt : 0))
            return driver.fail(goal.empty() ? "no guide leads on" : "nothing leads to " + goal);
        if (!MainQueue::isBusy()) look(now);
        return State::Waiting;
    }

    void look(double now) {
        if (!goal.empty() || !past.empty()) nextLook = now + BetweenLooks;
        if (const auto place = placeOfGuide()) {
            if (Album* album = driver.album()) {
                hasSat = !hasSat;
                if (hasSat) return void(nextLook = now + Sitting);
                album->addNumbered("guide");
            }
            listensUntil = now + NextWord;
            return begin("tap " + textOf(*place), now);
        }
        if (now < listensUntil) return;
        Driver::Target target;
        for (const std::string& name : past) {
            const bool isSwiped = name.starts_with(Swiped);
            if (!driver.findTarget(name.substr(isSwiped ? Swiped.size() : 0), "", target)) continue;
            if (!isSwiped) return begin("tap " + name, now);
            return begin(
                "drag " + textOf(target.place - HalfSwipe) + ' ' + textOf(target.place + HalfSwipe) + " 0.2",
                now);
        }
    }

    void begin(const std::string& step, double now) {
        tap = driver.start(step);
        tap(0);  // Before anything can move.
        tappedAt = now;
        nextLook = now + AfterFollowing;
        --taps;
    }
};

Driver::Run followStep(Driver& driver, const Driver::Arguments& words) {
    const auto past = std::ranges::find(words, "past");
    const std::vector<std::string> others(past + (past != words.end()), words.end());
    if (past - words.begin() <= 1)
        return Follower{.driver = driver,
                        .taps = words.empty() ? 1 : leadingInt(words[0]),
                        .patience = others.empty() ? GuidePatience : LongestBattle,
                        .past = others};
    if (words[0] != "to" || past - words.begin() != 3)
        return driver.failing("follow TIMES, or follow to NAME SECONDS; either may go on: past NAME…");
    return Follower{.driver = driver,
                    .goal = words[1],
                    .patience = static_cast<double>(leadingInt(words[2])),
                    .past = others};
}

}  // namespace

void addGuideSteps() { Driver::addStep("follow", followStep); }
