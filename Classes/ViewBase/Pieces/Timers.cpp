#include "Classes/ViewBase/Pieces/Timers.h"

#include <algorithm>
#include <memory>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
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

void keepAsking(Node& page, std::function<void()> ask, DueTime due, std::source_location line) {
    askAgain(page, ask, std::move(due), line);
    ask();
}

void askAgain(Node& page, std::function<void()> ask, DueTime due, std::source_location line) {
    struct List {
        long asked = ServerClock::nowTime();
        int edition = PlayerRecord::instance()->edition();
        bool hasFailed = false;
        Patience patience;
    };
    const std::string name = line.file_name() + (':' + std::to_string(line.line()));
    page.every(Glance, name, [=, list = std::make_shared<List>()] {
        const long time = due ? due(list->asked) : 0;
        const bool isDue = list->hasFailed || list->edition != PlayerRecord::instance()->edition() ||
                           (time != 0 && time <= ServerClock::nowTime());
        if (!list->patience.allows(isDue, MNetwork::instance()->running() > 0)) return;
        *list = {.patience = list->patience};
        MNetwork::silently(ask, [list] { list->hasFailed = true; });
    });
}
