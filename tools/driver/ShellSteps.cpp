#include "tools/driver/ShellSteps.h"

#include <algorithm>
#include <map>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Settings.h"
#include "platform/LocalNotifications.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"
#include "tools/driver/Driver.h"

namespace {

Driver::State nothingMore(double) { return Driver::State::Done; }

Driver::Run shellStep(Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue arguments = Driver::jsonAfter(words, 1, error);
    if (words.empty() || !error.empty()) return driver.failing("shell wants a name and a JSON list " + error);
    Shell::receive(words[0], arguments);
    return nothingMore;
}

Driver::Run answerStep(Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue value = Driver::jsonAfter(words, 2, error);
    if (words.size() < 3 || !error.empty())
        return driver.failing("answer wants a class, a method and a JSON value " + error);
    ShellStandIn::answer(words[0], words[1], [value](const JsonValue&) { return value; });
    return nothingMore;
}

Driver::Run settingStep(Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue value = Driver::jsonAfter(words, 1, error);
    if (words.size() < 2 || !error.empty())
        return driver.failing("setting wants a name and a JSON value " + error);
    Settings::device().keep(words[0], value);
    return nothingMore;
}

// The player leaves, and comes back through the reminder; at once when there is none.
Driver::Run reminderStep(Driver& driver, const Driver::Arguments& words) {
    using Kind = LocalNotifications::Kind;
    const std::map<std::string, Kind> kinds = {{"noon", Kind::Stamina},
                                               {"evening", Kind::Reward},
                                               {"expedition", Kind::Expedition},
                                               {"guard", Kind::GuildWar}};
    if (words.size() != 2 || !kinds.contains(words[0]))
        return driver.failing("reminder noon|evening|expedition|guard CLOCK|none");

    driver.client().toBackground();
    const auto& notes = LocalNotifications::scheduled();
    const auto note = std::ranges::find(notes, kinds.at(words[0]), &LocalNotifications::Note::kind);
    std::string shownAt = "none";
    if (note != notes.end()) {
        driver.client().pass(note->seconds);
        LocalNotifications::setOpenedFrom(note->kind);
        shownAt = MTool::toStringHourMinute(ServerClock::nowClock());
    }
    driver.client().toForeground();
    return shownAt == words[1] ? nothingMore : driver.failing("the reminder's time is " + shownAt);
}

}  // namespace

void addShellSteps() {
    Driver::addStep("shell", shellStep);
    Driver::addStep("answer", answerStep);
    Driver::addStep("setting", settingStep);
    Driver::addStep("reminder", reminderStep);
}
