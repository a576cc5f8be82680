/*
 * Implements Shell::call without Java: a call is recorded and then answered by the function stored
 * for its target and method. Both tables live in one object, which reset replaces by an empty one.
 */
#include "platform/linux/ShellStandIn.h"

#include <map>
#include <utility>

#include "engine/core/Log.h"
#include "platform/Shell.h"

namespace {

struct StandIn {
    std::map<std::pair<std::string, std::string>, ShellStandIn::Answer> answers;
    std::vector<ShellStandIn::Call> calls;
};

StandIn& standIn() {
    static StandIn standIn;
    return standIn;
}

}  // namespace

JsonValue Shell::call(const std::string& target, const std::string& method,
                      std::initializer_list<JsonValue> arguments) {
    const JsonValue list = JsonValue::list(arguments);
    std::vector<ShellStandIn::Call>& calls = standIn().calls;
    // The 65th call pushes out the first, so the list stays at 64.
    if (calls.size() == ShellStandIn::KeptCalls) calls.erase(calls.begin());
    // Recorded before the search, so calls that have no answer appear in the list too.
    calls.push_back({target, method, list});
    const auto found = standIn().answers.find({target, method});
    if (found == standIn().answers.end()) {
        logDebug("the shell has no %s.%s", target.c_str(), method.c_str());
        return nullptr;
    }
    const ShellStandIn::Answer answer = found->second;  // It may change the table.
    return answer(list);
}

void ShellStandIn::answer(const std::string& target, const std::string& method, Answer answer) {
    // A second answer for the same pair replaces the first.
    standIn().answers[{target, method}] = std::move(answer);
}

const std::vector<ShellStandIn::Call>& ShellStandIn::calls() { return standIn().calls; }

void ShellStandIn::reset() { standIn() = {}; }
