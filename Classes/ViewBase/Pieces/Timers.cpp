/*
 * Runs countdowns on labels and repeats requests for lists, both by timers that look at the
 * server's clock ten times a second. A request is repeated when it failed, when its due time has
 * come or, for news, when the player record has another edition. begin() also asks at once;
 * repeat() only watches.
 */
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

// What is known of a list that only the server knows.
struct AskedList {
    bool isNews = true;  // Another day, another list.
    long asked = ServerClock::nowTime();
    int edition = PlayerRecord::instance()->edition();
    bool hasFailed = false;
    Patience patience;
};

// The timer and the failure handlers share the list, so a request that fails late still finds it.
void repeat(Node& page, const std::shared_ptr<AskedList>& list, const std::function<void()>& ask,
            const DueTime& due, const std::source_location& line) {
    // Calls from different lines get timers of their own.
    const std::string name = line.file_name() + (':' + std::to_string(line.line()));
    page.every(Glance, name, [=] {
        const long time = due ? due(list->asked) : 0;
        const bool isOld = list->isNews && list->edition != PlayerRecord::instance()->edition();
        const bool isDue = list->hasFailed || isOld || (time != 0 && time <= ServerClock::nowTime());
        if (!list->patience.allows(isDue, MNetwork::instance()->running() > 0)) return;
        *list = {.isNews = list->isNews, .patience = list->patience};
        // The record is renewed before asking: done afterwards, it could wipe a failure already
        // reported.
        MNetwork::silently(ask, [list] { list->hasFailed = true; });
    });
}

void begin(Node& page, AskedList asked, const std::function<void()>& ask, const DueTime& due,
           const std::source_location& line) {
    const auto list = std::make_shared<AskedList>(asked);
    repeat(page, list, ask, due, line);
    MNetwork::watched(ask, [list] { list->hasFailed = true; });
}

}  // namespace

void countDown(Label* label, Countdown countdown) {
    if (!label) return;
    if (!countdown.text) countdown.text = MTool::toStringHourMinuteSecond;
    const auto left = [until = countdown.until] { return std::max(0L, ServerClock::durationBefore(until)); };
    label->setText(countdown.text(left()));
    // The text is set only when the time left changes. A countdown that is already over ends at
    // the timer's first look, not within this call.
    label->every(Glance, CountdownTimer, [=, shown = left()]() mutable {
        if (left() != shown) label->setText(countdown.text(shown = left()));
        if (shown > 0) return;
        const std::function<void()> ended = countdown.ended;  // It may well begin the next countdown.
        // Stopped before ended() runs, because a countdown begun there on this label has the same
        // timer name and would be stopped too.
        stopCountdown(label);
        if (ended) ended();
    });
}

void stopCountdown(Label* label) {
    if (label) label->stopTimer(CountdownTimer);
}

void keepAsking(Node& page, std::function<void()> ask, DueTime due, std::source_location line) {
    begin(page, {}, ask, due, line);
}

void askUntilAnswered(Node& page, std::function<void()> ask, std::source_location line) {
    // With neither news nor a due time, only a failure makes it ask again.
    begin(page, {.isNews = false}, ask, nullptr, line);
}

void askAgain(Node& page, std::function<void()> ask, DueTime due, std::source_location line) {
    // Nothing is asked now; the due time is reckoned from this moment.
    repeat(page, std::make_shared<AskedList>(), ask, due, line);
}
