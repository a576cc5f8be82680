#include "platform/Shell.h"

#include <map>
#include <utility>

#include "engine/core/Log.h"
#include "engine/work/MainQueue.h"

namespace {

std::map<std::string, Shell::Handler>& handlers() {
    static std::map<std::string, Shell::Handler> handlers;
    return handlers;
}

}  // namespace

void Shell::handle(const std::string& name, Handler handler) { handlers()[name] = std::move(handler); }

void Shell::receive(const std::string& name, JsonValue arguments) {
    // The caller's thread still holds what it made the list of.
    MainQueue::postForStopped([name, arguments = arguments.detached()] {
        const auto found = handlers().find(name);
        if (found == handlers().end())
            return logWarning("the shell calls %s, which nobody handles", name.c_str());
        const Handler handler = found->second;  // It may put another in its place.
        handler(arguments);
    });
}
