#include "Classes/ViewBase/Pieces/Timers.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/text/Label.h"

namespace {

constexpr double Glance = 0.1;  // Seconds between two looks at the clock.
constexpr const char* CountdownTimer = "countdown";

}  // namespace

void countDown(Label* label, Countdown countdown) {
    if (!label) return;
    if (!countdown.text) countdown.text = MTool::toStringHourMinuteSecond;
    const auto left = [until = countdown.until] { return std::max(0L, ServerClock::durationBefore(until)); };
    label->setText(countdown.text(left()));
    label->every(Glance, CountdownTimer, [=, shown = left()]() mutable {
        if (left() != shown) label->setText(countdown.text(shown = left()));
        if (shown > 0) return;
        const std::function<void()> ended = countdown.ended;  // It may well begin the next countdown.
        stopCountdown(label);
        if (ended) ended();
    });
}

void stopCountdown(Label* label) {
    if (label) label->stopTimer(CountdownTimer);
}

void onNewDay(Node& page, std::function<void()> turned, long clock) {
    const auto today = [clock] {
        return (ServerClock::nowTime() + ServerClock::timeDiff() - clock) / durations::day;
    };
    page.every(Glance, "new day at " + std::to_string(clock), [=, known = today()]() mutable {
        if (today() <= known) return;  // A reply may set the clock back by a second.
        known = today();
        turned();
    });
}

void askAgainWhenDue(Node& page, std::function<long()> due, std::function<void()> ask) {
    constexpr long FirstGap = 10, LongestGap = 5 * durations::minute;
    page.every(Glance, "asking again", [=, gap = 0L, askedAt = 0L, front = Weak<Node>()]() mutable {
        const long now = ServerClock::nowTime(), time = due();
        const auto isPrompting = [&] {
            return gap > 0 && front && !front->isGone() && viewInFront() != front.get();
        };
        if (time == 0 || time > now) {
            gap = 0;
        } else if (MNetwork::instance()->running() || isPrompting()) {
            askedAt = now;  // The gap counts from the answer.
        } else if (gap == 0 || now - askedAt >= gap) {
            gap = std::clamp(2 * gap, FirstGap, LongestGap);
            askedAt = now;
            front = viewInFront();
            ask();
        }
    });
}
