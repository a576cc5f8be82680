/*
 * Plays a script line by line on the live stage and turns its steps into touches, keys and waits.
 * play() reads a file, fills in the values and stacks the lines in reverse, so that the next one
 * is at the back. Before each frame update() begins lines until one yields a Run, then calls it
 * with the step's seconds: Waiting keeps it for the next frame, Done makes room for the next line,
 * Failed ends the script. The step table makes Runs out of words; tap and hold go through
 * findTarget(), finger() and wasTaken().
 */
#include "tools/driver/Driver.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "engine/input/Keyboard.h"
#include "tools/driver/Figures.h"
#include "tools/driver/Likeness.h"
#include "tools/driver/Shown.h"

namespace {

using State = Driver::State;
using Arguments = Driver::Arguments;
using Run = Driver::Run;
using Finger = FingerEvent::Kind;

constexpr double Patience = 5;  // How long a tap waits for its target to come into reach.
// The finger of tap, hold, pester, drag and seek; down, move and up name their own.
constexpr int Hand = 1;

std::string argument(const Arguments& words, std::size_t index, const char* otherwise = "") {
    return index < words.size() ? words[index] : otherwise;
}

// The fallback stands only for a missing word: atof makes 0 of one that isn't a number.
double seconds(const Arguments& words, std::size_t index, double otherwise) {
    return index < words.size() ? std::atof(words[index].c_str()) : otherwise;
}

// For `tap Buy by Shop` this is Shop. It is empty when there is no "by" or nothing follows it.
std::string byOf(const Arguments& words) {
    const auto by = std::find(words.begin(), words.end(), "by");
    return by != words.end() && by + 1 != words.end() ? by[1] : "";
}

struct Pressed {
    Vec2 place;
    double at = 0;
};

// Outlives the step that sets it, so that a later `pester` can repeat the press.
Pressed& lastPressed() {
    static Pressed pressed;
    return pressed;
}

// Presses, waits, lets go. The press waits until the way to the target is free.
Run press(Driver& driver, const Arguments& words, double length) {
    // The closure keeps its progress in down: below zero nothing is pressed yet, afterwards it is
    // the second at which the press began.
    return [&driver, name = argument(words, 0), by = byOf(words), length, down = -1.0,
            target = Driver::Target{}](double now) mutable {
        if (down < 0) {
            // Each failed try leaves its reason in the driver, so when patience runs out the
            // report tells what stood in the way last.
            if (!driver.findTarget(name, by, target)) return now < Patience ? State::Waiting : State::Failed;
            down = now;
            lastPressed() = {target.place, Clock::steady()};
            driver.finger(Hand, static_cast<int>(Finger::Began), target.place);
            return driver.wasTaken(target) ? State::Waiting : State::Failed;
        }
        if (now - down < length) return State::Waiting;
        // Lets go where it pressed, even if the node has moved on since.
        driver.finger(Hand, static_cast<int>(Finger::Ended), target.place);
        return State::Done;
    };
}

// Moves a finger along a straight line: with a length of 0.3 it is halfway after 0.15 seconds.
// Without fromBeginningToEnd the finger is neither put down nor lifted here, so that `down`,
// several `move` and `up` make one long touch.
Run glide(Driver& driver, int finger, Vec2 from, Vec2 to, double length, bool fromBeginningToEnd) {
    return [=, &driver, began = false](double now) mutable {
        if (!began && fromBeginningToEnd) driver.finger(finger, static_cast<int>(Finger::Began), from);
        began = true;
        // A length of 0 goes to the end in one move and avoids the division.
        const float t = length > 0 ? static_cast<float>(std::min(1.0, now / length)) : 1;
        driver.finger(finger, static_cast<int>(Finger::Moved), from + (to - from) * t);
        if (t < 1) return State::Waiting;
        if (fromBeginningToEnd) driver.finger(finger, static_cast<int>(Finger::Ended), to);
        return State::Done;
    };
}

// An impatient finger on what was pressed last, whatever a touch finds there by now. It may have begun so
// long after that press, and be heard only now.
Run pressAgain(int times, double after) {
    constexpr double Pause = 0.15;
    return [times, after, pressed = 0](double now) mutable {
        // Three presses come no earlier than 0, 0.15 and 0.3 seconds, at most one in each call,
        // and the step is done from 0.45 on, a full pause after the last.
        if (now < pressed * Pause) return State::Waiting;
        if (pressed == times) return State::Done;
        const auto [place, before] = lastPressed();
        // With a press noted at 10 and after at 0.2, the touches claim the times 10.2, 10.35 and
        // so on, however late they are sent. Without after they carry the present time.
        const double at = after > 0 ? before + after + pressed * Pause : Clock::steady();
        for (const Finger kind : {Finger::Began, Finger::Ended})
            Director::instance().touches().dispatch({{kind, Hand, place, at}});
        ++pressed;
        return State::Waiting;
    };
}

// Makes a Run of something that is done in one call. It happens when update() calls the Run, not
// while the line is being started.
Run once(std::function<State()> function) {
    return [function = std::move(function)](double) { return function(); };
}

Run waitFor(Driver& driver, const Arguments& words, bool shown) {
    return [&driver, name = argument(words, 0), patience = seconds(words, 1, 10), shown](double now) {
        Driver::Target target;
        // `until` wants a thing that a touch can reach. `gone` asks only whether it is seen, so a
        // thing that is covered still counts as there.
        const bool there = shown ? driver.findTarget(name, "", target) : findShown(name).has_value();
        if (there == shown) return State::Done;
        if (now < patience) return State::Waiting;
        // findTarget() has left its reason already; findShown() gives none, so `gone` needs one of
        // its own.
        return shown ? State::Failed : driver.fail(name + " is still seen");
    };
}

// The descriptions of all that is shown, in one string. seek() takes two equal ones, before and
// after a drag, as the sign that nothing moves any more.
std::string fingerprint() {
    std::string places;
    for (const ShownNode& shown : shownNodes()) places += describe(*shown.node);
    return places;
}

// Drags again and again until the thing is seen, or until a drag moves nothing any more.
Run seek(Driver& driver, const Arguments& words) {
    // The places are checked before words[0] is touched: with two places present there is a name
    // in front of them.
    const auto from = readPlace(argument(words, 1)), to = readPlace(argument(words, 2));
    if (!from || !to) return driver.failing("seek wants a name and two places");
    return [&driver, name = words[0], from = *from, to = *to, drag = Run(), began = 0.0,
            before = std::string()](double now) mutable {
        if (drag) {
            // The drag itself lasts 0.3 seconds; the rest of the 1.2 leaves the page time to glide
            // to a stop before it is compared.
            if (drag(now - began) == State::Waiting || now - began < 1.2)
                return State::Waiting;  // It glides on.
            drag = nullptr;
            constexpr double LongestSearch = 120;  // A countdown on the page never lets it come to rest.
            // A thing that is in sight by now wins over both the unchanged page and the time
            // limit.
            if ((fingerprint() == before || now > LongestSearch) && !findShown(name))
                return driver.fail(name + " isn't in what can be scrolled");
        }
        if (findShown(name)) return State::Done;
        before = fingerprint();
        began = now;
        // seek() goes on calling the drag while the page glides. Once over is set the finger is
        // left alone, or it would move and be lifted a second time.
        drag = [run = glide(driver, Hand, from, to, 0.3, true), over = false](double at) mutable {
            if (!over) over = run(at) == State::Done;
            return over ? State::Done : State::Waiting;
        };
        return State::Waiting;
    };
}

// Where each finger of `down` and `move` was sent last, by the word that names it in the script.
// `up` lifts it there.
std::map<std::string, Vec2>& fingers() {
    static std::map<std::string, Vec2> places;
    return places;
}

// Built at the first call, so addStep() may come before any script is loaded. Steps of other files
// land in the same table, and one with a name already in it replaces the older.
std::map<std::string, Driver::Step>& steps() {
    static std::map<std::string, Driver::Step> table{
        {"tap",
         [](Driver& d, const Arguments& a) {
             figures::noteBeforePress();
             return press(d, a, 0.05);
         }},
        {"hold", [](Driver& d, const Arguments& a) { return press(d, a, seconds(a, 1, 0.6)); }},
        {"pester",
         [](Driver&, const Arguments& a) {
             return pressAgain(leadingInt(argument(a, 0, "3")), seconds(a, 1, 0));
         }},
        {"until", [](Driver& d, const Arguments& a) { return waitFor(d, a, true); }},
        {"gone", [](Driver& d, const Arguments& a) { return waitFor(d, a, false); }},
        {"seek", seek},
        {"like", likeStep},
        {"wait",
         [](Driver&, const Arguments& a) -> Run {
             return [length = seconds(a, 0, 1)](double now) {
                 return now < length ? State::Waiting : State::Done;
             };
         }},
        {"drag",
         [](Driver& d, const Arguments& a) {
             const auto from = readPlace(argument(a, 0)), to = readPlace(argument(a, 1));
             if (!from || !to) return d.failing("drag wants two places");
             return glide(d, Hand, *from, *to, seconds(a, 2, 0.3), true);
         }},
        {"down",
         [](Driver& d, const Arguments& a) {
             // A place as second word implies a first, so a[0] exists once the place has been
             // read.
             return once([&d, a] {
                 const auto place = readPlace(argument(a, 1));
                 if (!place) return d.fail("down wants a finger's number and a place");
                 fingers()[a[0]] = *place;
                 d.finger(leadingInt(a[0]), static_cast<int>(Finger::Began), *place);
                 return State::Done;
             });
         }},
        {"move",
         [](Driver& d, const Arguments& a) {
             const auto to = readPlace(argument(a, 1));
             if (!to) return d.failing("move wants a finger's number and a place");
             // The exchange yields the last place as the start and stores the new one at once, so
             // that the next `move` or `up` goes on from there.
             return glide(d, leadingInt(a[0]), std::exchange(fingers()[a[0]], *to), *to, seconds(a, 2, 0.1),
                          false);
         }},
        {"up",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 d.finger(leadingInt(argument(a, 0)), static_cast<int>(Finger::Ended),
                          fingers()[argument(a, 0)]);
                 return State::Done;
             });
         }},
        {"type",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 if (!Keyboard::instance().receiver()) return d.fail("no field has the keyboard");
                 Keyboard::instance().type(Driver::unquote(argument(a, 0)));
                 return State::Done;
             });
         }},
        {"stall",
         [](Driver&, const Arguments& a) {
             return once([a] {
                 // Unlike `wait`, this blocks the thread that calls update(), so the script's loop
                 // stands still meanwhile.
                 std::this_thread::sleep_for(std::chrono::duration<double>(seconds(a, 0, 0.5)));
                 return State::Done;
             });
         }},
        {"compose",
         [](Driver&, const Arguments& a) {
             return once([a] {
                 Keyboard::instance().compose(Driver::unquote(argument(a, 0)));
                 return State::Done;
             });
         }},
        {"key",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 // `key backspace 3` presses three times; a count below 1 still gives one press.
                 for (int i = 0; i < std::max(1, leadingInt(argument(a, 1))); ++i) {
                     if (argument(a, 0) == "return")
                         Keyboard::instance().pressReturn();
                     else if (argument(a, 0) == "tab")
                         Keyboard::instance().pressTab();
                     else if (argument(a, 0) == "backspace")
                         Keyboard::instance().backspace();
                     else
                         return d.fail("no such key");
                 }
                 return State::Done;
             });
         }},
        {"keyboard",
         [](Driver&, const Arguments& a) {
             return once([a] {
                 const auto height = static_cast<float>(leadingInt(argument(a, 0)));
                 Keyboard::instance().cover({0, 0, Director::DesignSize.width, height});
                 return State::Done;
             });
         }},
        {"shot",
         [](Driver& d, const Arguments& a) -> Run {
             // The picture of what this moment's frame draws.
             return [&d, a, frames = 0](double) mutable {
                 // update() comes before the frame is drawn. The first call lets that frame
                 // through, and the second saves it.
                 if (frames++ == 0) return State::Waiting;
                 d.client().savePicture(Driver::unquote(argument(a, 0, "shot.png")));
                 return State::Done;
             };
         }},
        {"expect",
         [](Driver& d, const Arguments& a) -> Run {
             if (a.size() != 1 || Driver::unquote(a[0]).empty())
                 return d.failing("expect wants one text in quotes");
             d.expect(Driver::unquote(a[0]));
             // Without a Run there is nothing to wait for, and update() begins the next line in
             // the same frame.
             return nullptr;
         }},
        {"tree",
         [](Driver&, const Arguments&) {
             return once([] {
                 std::fputs(describeStage().c_str(), stdout);
                 return State::Done;
             });
         }},
        {"background",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 // The whole absence passes within one call of update(); pass() makes the time go
                 // by that the loop would otherwise count.
                 d.client().toBackground();
                 d.client().pass(seconds(a, 0, 1));
                 d.client().toForeground();
                 return Audio::isMusicPaused() ? d.fail("the music hasn't come back") : State::Done;
             });
         }},
        {"again",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 std::string step;
                 // The words have kept their quotes, so the joined line falls into the same words
                 // again.
                 for (const std::string& word : a) step += word + ' ';
                 return d.playAgain(step) ? State::Done : d.fail("no player has entered");
             });
         }},
        {"play",
         [](Driver& d, const Arguments& a) {
             return once([&d, a] {
                 // Skips the script's name; with no words at all it adds 0 and the range stays
                 // empty.
                 const Arguments values(a.begin() + !a.empty(), a.end());
                 return d.play(Driver::unquote(argument(a, 0)), values) ? State::Done : State::Failed;
             });
         }},
    };
    return table;
}

// Words between blanks; texts in quotes stay together and keep their quotes.
Arguments words(const std::string& line) {
    Arguments found;
    bool quoted = false, inWord = false;
    for (const char c : line) {
        // A comment begins only where a word could: `tap "Buy now" # twice` gives two words, while
        // the # in `a#b` or inside quotes is kept.
        if (c == '#' && !quoted && !inWord) break;
        if (c == ' ' && !quoted) {
            inWord = false;
            continue;
        }
        if (!inWord) found.emplace_back();
        inWord = true;
        if (c == '"') quoted = !quoted;
        found.back() += c;
    }
    return found;
}

}  // namespace

void Driver::addStep(std::string name, Step step) { steps()[std::move(name)] = std::move(step); }

// Makes Buy now of "Buy now". A word without a quote in front, or a single quote mark alone, comes
// back as it is.
std::string Driver::unquote(const std::string& text) {
    return text.size() >= 2 && text.front() == '"' ? text.substr(1, text.size() - 2) : text;
}

bool Driver::load(const std::string& file, std::vector<Line>& lines) {
    // A script played by another lies beside it.
    const std::string path = Files::exists(beside(file)) ? beside(file) : file;
    const auto text = Files::read(path);
    if (!text) return false;
    int number = 0;
    for (std::string_view rest = *text; !rest.empty();) {
        const auto end = std::min(rest.find('\n'), rest.size());
        // Empty lines are kept and counted too, so that the number in a report is the one in the
        // file.
        lines.push_back({path, ++number, std::string(trim(rest.substr(0, end)))});
        // The last line may lack its line break; then end is already the size, and the smaller
        // value keeps the cut within the text.
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return true;
}

bool Driver::play(const std::string& file, Arguments values) {
    // What is to be played first goes in last.
    if (const std::size_t dots = values.empty() ? file.npos : values[0].find(".."); dots != file.npos) {
        // For 1..3 the loop stacks 3, then 2, then 1, so the lines for 1 are on top. Each inner
        // call gets a single number and goes no deeper. A range whose end is below its start adds
        // nothing and succeeds.
        const int first = leadingInt(values[0]), last = leadingInt(values[0].substr(dots + 2));
        for (int number = last; number >= first; --number) {
            values[0] = std::to_string(number);
            if (!play(file, values)) return false;
        }
        return true;
    }
    std::vector<Line> lines;
    if (!load(file, lines)) {
        fail("no script " + file);
        return false;
    }
    for (Line& line : lines)
        for (std::size_t i = 0; i < values.size(); ++i) {
            const std::string mark = '$' + std::to_string(i + 1);
            // The search goes on behind the inserted value, so a value that contains its own mark
            // isn't replaced without end.
            for (auto at = line.text.find(mark); at != mark.npos;
                 at = line.text.find(mark, at + values[i].size()))
                line.text.replace(at, mark.size(), values[i]);
        }
    // Lines go on top of what is left of the calling script, which therefore continues after them.
    m_lines.insert(m_lines.end(), lines.rbegin(), lines.rend());
    return true;
}

bool Driver::playAgain(const std::string& step) {
    if (m_way.empty()) return false;
    std::vector<Line> lines = m_way;
    // The way begins with its `player` line, so the new step comes right behind it: player, tap A,
    // again X plays player, X, tap A. It carries the present file and number, so that a failure
    // points at the line with `again`.
    lines.insert(lines.begin() + 1, {m_current.file, m_current.number, step});
    // Marked lines are passed over by remember(); otherwise the way would grow by its own
    // repetition.
    for (Line& line : lines) line.isRepeated = true;
    m_lines.insert(m_lines.end(), lines.rbegin(), lines.rend());
    return true;
}

void Driver::remember(const Line& line) {
    const Arguments all = words(line.text);
    // What a `play` plays comes line by line.
    if (line.isRepeated || all.empty() || all[0] == "play") return;
    if (all[0] == "player") m_way.clear();
    // `player` opens the way and is its first line, `again` closes it, and what follows is left
    // out until the next `player`. Lines before the first `player` aren't kept either.
    m_isWayOver = all[0] == "again" || (m_isWayOver && all[0] != "player");
    if (!m_isWayOver) m_way.push_back(line);
}

JsonValue Driver::jsonAfter(const Arguments& words, std::size_t count, std::string& error) {
    std::string text;  // Blanks were lost only between its parts.
    for (std::size_t i = count; i < words.size(); ++i) text += words[i] + ' ';
    return text.empty() ? JsonValue() : JsonValue::parse(text, &error);
}

void Driver::begin(const Line& line) {
    m_current = line;
    m_elapsed = 0;
    m_reason.clear();
    remember(line);
    // Both words must be the whole line, as they are compared here and not looked up in the step
    // table. After `quit` no Run is set, which lets update() end the script in the same frame.
    if (words(line.text) == Arguments{"kill"}) kill();
    m_over = words(line.text) == Arguments{"quit"};
    if (!m_over) m_run = start(line.text);
}

// As when the power fails: nothing is saved, closed or waited for.
void Driver::kill() {
    // Must come before the exit code is chosen, since an unexpected finding sets m_failed. _Exit
    // flushes no streams, hence the call after it.
    reportFindings();
    std::fflush(nullptr);
    std::_Exit(m_failed ? 1 : 0);
}

Run Driver::start(const std::string& line) {
    Arguments all = words(line);
    if (all.empty()) return nullptr;
    const auto step = steps().find(all[0]);
    // An unknown step isn't reported here: it becomes a Run that fails when called, so the failure
    // takes the same path as any other.
    if (step == steps().end()) return failing("no such step: " + all[0]);
    all.erase(all.begin());
    return step->second(*this, all);
}

bool Driver::update(double seconds) {
    m_elapsed += seconds;
    m_findings.watch(seconds);
    // The album watches in each frame, but while a finger is down the script goes on, so that no
    // hold or drag is stretched by a picture.
    const bool isSitting = m_album && m_album->watch(seconds) && !Director::instance().touches().isDown();
    // What opens or ends at a certain time does so at the same step as without pictures.
    Clock::hold(isSitting);
    if (isSitting) {
        // Takes back what was added above: waiting for a picture mustn't use up the patience of a
        // step.
        m_elapsed -= seconds;
        return true;
    }
    // Empty lines, comments and steps without a Run cost no frame; all of them are passed until
    // something is to be run.
    while (!m_run && !m_over && !m_failed) {
        if (m_lines.empty()) {
            m_over = true;
            break;
        }
        const Line line = m_lines.back();
        m_lines.pop_back();
        begin(line);
    }
    if (m_run) {
        // Taken out for the call, so that Done and Failed leave m_run empty and only Waiting puts
        // it back.
        Run run = std::exchange(m_run, nullptr);
        const State state = run(m_elapsed);
        // Some steps answer Failed without having called fail(), as press() does; this sets
        // m_failed for them with the reason that they left.
        if (state == State::Failed) fail(m_reason);
        if (state == State::Waiting) m_run = std::move(run);
    }
    // Reported before the findings are looked at, as those can set m_failed too, and then no
    // single line is to blame.
    if (m_failed) report();
    if (m_failed || m_over) reportFindings();
    return !m_over && !m_failed;
}

State Driver::fail(std::string reason) {
    m_reason = std::move(reason);
    m_failed = true;
    return State::Failed;
}

Run Driver::failing(std::string reason) {
    return [this, reason = std::move(reason)](double) { return fail(reason); };
}

void Driver::reportFindings() {
    m_findings.countOpenFiles();
    for (const std::string& finding : m_findings.unexpected()) {
        std::fprintf(stderr, "not expected: %s\n", finding.c_str());
        m_failed = true;
    }
}

void Driver::report() {
    std::fprintf(stderr, "%s:%d: %s\n    %s\n%s", m_current.file.c_str(), m_current.number,
                 m_current.text.c_str(), m_reason.c_str(), describeStage().c_str());
    m_client.savePicture("failed.png");
}

void Driver::finger(int finger, int kind, Vec2 place) {
    Director::instance().touches().dispatch({{static_cast<Finger>(kind), finger, place}});
}

bool Driver::findTarget(const std::string& name, const std::string& by, Target& target) {
    const Touches& touches = Director::instance().touches();
    if (const auto place = readPlace(name)) {
        target = {*place, nullptr};
        // Set in either case; it counts only when the result is false.
        m_reason = name + " would be a double tap";
        return !touches.isSecondTap(*place);
    }
    const auto shown = findShown(name, by);
    if (!shown) {
        m_reason = name + " isn't seen";
        return false;
    }
    // The target is filled in before the checks below, so callers must go by the result and not by
    // the target.
    target = {shown->seen.middle(), shown->node};
    // One reason covers a transition, a tap that would count as the second of a double tap, and
    // something in the way. They may pass, which is why press() and `until` ask again in the next
    // frame.
    if (Director::instance().isTransiting() || touches.isSecondTap(target.place) ||
        !touches.reaches(*shown->node, target.place)) {
        m_reason = name + " is seen, but no touch can reach it";
        return false;
    }
    return true;
}

bool Driver::wasTaken(const Target& target) {
    const auto& takers = Director::instance().touches().lastTakers();
    std::string who;
    bool meant = false;
    for (const Weak<Node>& taker : takers) {
        // A taker may have been destroyed by the very touch that it took.
        if (!taker) continue;
        who += (who.empty() ? "" : ", ") + describe(*taker);
        // A text on a button is meant when the button takes the touch. A bare place has no node,
        // so there whoever takes it will do.
        meant = meant || !target.node || taker.get() == target.node.get() || target.node->isBelow(*taker);
    }
    std::printf("%s: taken by %s\n", m_current.text.c_str(), who.empty() ? "nobody" : who.c_str());
    if (meant || (!target.node && !who.empty())) return true;
    m_reason = who.empty() ? "nobody took the touch" : "another took the touch";
    return false;
}
