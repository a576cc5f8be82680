#include "tools/driver/ShellSteps.h"

#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"
#include "tools/driver/Driver.h"

void addShellSteps() {
    using State = Driver::State;
    Driver::addStep("shell", [](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        return [&driver, words](double) {
            std::string error;
            const JsonValue arguments = Driver::jsonAfter(words, 1, error);
            if (words.empty() || !error.empty())
                return driver.fail("shell wants a name and a JSON list " + error);
            Shell::receive(words[0], arguments);
            return State::Done;
        };
    });
    Driver::addStep("answer", [](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        return [&driver, words](double) {
            std::string error;
            const JsonValue value = Driver::jsonAfter(words, 2, error);
            if (words.size() < 3 || !error.empty())
                return driver.fail("answer wants a class, a method and a JSON value " + error);
            ShellStandIn::answer(words[0], words[1], [value](const JsonValue&) { return value; });
            return State::Done;
        };
    });
}
