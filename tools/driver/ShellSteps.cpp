/*
 * Lets a script play the phone around the game: messages from the shell, ready answers, settings,
 * Wi-Fi, the clock, a tapped reminder, and a look at memory use. A step does its whole work as
 * soon as the driver starts it and hands back a run that is done at its first call; words it can't
 * use give a failing run instead. The effects live behind classes such as Clock and Device or in
 * the driver's client, not here. addShellSteps has to run before a script can use these words.
 */
#include "tools/driver/ShellSteps.h"

#include <malloc.h>

#include <algorithm>
#include <fstream>
#include <map>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/draw/Picture.h"
#include "platform/Device.h"
#include "platform/LocalNotifications.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"
#include "tools/driver/Driver.h"

namespace {

Driver::State nothingMore(double) { return Driver::State::Done; }

Driver::Run shellStep(Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue arguments = Driver::jsonAfter(words, 1, error);
    // Just the name is demanded here; whether a missing list is an error is for jsonAfter to say.
    if (words.empty() || !error.empty()) return driver.failing("shell wants a name and a JSON list " + error);
    Shell::receive(words[0], arguments);
    return nothingMore;
}

Driver::Run answerStep(Driver& driver, const Driver::Arguments& words) {
    std::string error;
    const JsonValue value = Driver::jsonAfter(words, 2, error);
    if (words.size() < 3 || !error.empty())
        return driver.failing("answer wants a class, a method and a JSON value " + error);
    // Calls come after this step has returned, so the lambda holds its own copy of the value; it
    // ignores the arguments and gives the same answer each time.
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

Driver::Run wifiStep(Driver& driver, const Driver::Arguments& words) {
    if (words.size() != 1 || (words[0] != "on" && words[0] != "off"))
        return driver.failing("wifi wants on or off");
    Device::pretend({.wiFiActive = words[0] == "on"});
    return nothingMore;
}

// So far from the right time is the device's clock from now on. The server's isn't.
Driver::Run clockStep(Driver& driver, const Driver::Arguments& words) {
    // The last character is the unit, so a bare number is refused. -8d gives -8 * 86400 = -691200
    // seconds; the product is a double, so that many years don't overflow an int.
    const std::map<char, double> units = {{'s', 1}, {'h', 3600}, {'d', 86400}, {'y', 365.25 * 86400}};
    const auto unit = words.size() == 1 ? units.find(words[0].back()) : units.end();
    if (unit == units.end()) return driver.failing("clock -90s, +3h, -8d, +30y, or 0s when it is right");
    Clock::set(leadingInt(words[0]) * unit->second);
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

    // Leaving comes before the look at the notes, so that whatever is scheduled on the way out
    // counts too.
    driver.client().toBackground();
    const auto& notes = LocalNotifications::scheduled();
    const auto note = std::ranges::find(notes, kinds.at(words[0]), &LocalNotifications::Note::kind);
    std::string shownAt = "none";
    if (note != notes.end()) {
        // Time moves on to the moment of the note first; the clock read below is then the time at
        // which it shows.
        driver.client().pass(note->seconds);
        LocalNotifications::setOpenedFrom(note->kind);
        shownAt = MTool::toStringHourMinute(ServerClock::nowClock());
    }
    // Before the comparison, so that a wrong time doesn't leave the game in the background.
    driver.client().toForeground();
    return shownAt == words[1] ? nothingMore : driver.failing("the reminder's time is " + shownAt);
}

Driver::Run memoryStep(Driver&, const Driver::Arguments&) {
    std::ifstream status("/proc/self/status");
    long kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "VmRSS:") status >> kilobytes;
    // The heap is counted in bytes and VmRSS in kilobytes, hence the shifts by 20 and by 10:
    // 204800 kB are logged as 200 MB.
    const struct mallinfo2 heap = mallinfo2();
    logInfo(
        "Memory: %ld MB; of the heap %zu in large blocks, %zu in small ones, %zu free; %d pictures, %d pages "
        "of them and %d of glyphs",
        kilobytes >> 10, heap.hblkhd >> 20, heap.uordblks >> 20, heap.fordblks >> 20, Picture::cachedCount(),
        Atlas::instance().pageCount(), Atlas::ofGlyphs().pageCount());
    return nothingMore;
}

}  // namespace

void addShellSteps() {
    Driver::addStep("shell", shellStep);
    Driver::addStep("answer", answerStep);
    Driver::addStep("setting", settingStep);
    Driver::addStep("wifi", wifiStep);
    Driver::addStep("clock", clockStep);
    Driver::addStep("memory", memoryStep);
    Driver::addStep("reminder", reminderStep);
}
