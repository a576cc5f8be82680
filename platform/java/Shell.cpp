/*
 * Forwards the game's calls to Java::call with a JNI signature built from the kinds of the
 * arguments and, for the result, from a table of method names.
 */
#include "platform/Shell.h"

#include <algorithm>
#include <iterator>

#include "platform/java/Java.h"

namespace {

// All others answer nothing.
constexpr std::pair<std::string_view, const char*> Answers[] = {
    {"canShare", "Z"},
    {"share", "Z"},
    {"getExpansionStatus", "I"},
    {"getExpansionProgress", "I"},
    {"getExteralPakageDir", "Ljava/lang/String;"},
    {"initPlugin", "Ljava/lang/Object;"},
};

// What is neither a bool, an int nor an object, a fraction for instance, is declared as a String.
const char* typeOf(const JsonValue& argument) {
    if (argument.isBool()) return "Z";
    if (argument.isInt()) return "I";
    return argument.isObject() ? "Ljava/util/Hashtable;" : "Ljava/lang/String;";
}

}  // namespace

JsonValue Shell::call(const std::string& target, const std::string& method,
                      std::initializer_list<JsonValue> arguments) {
    // An int and a bool for a method outside the table give "(IZ)V"; a single text for share gives
    // "(Ljava/lang/String;)Z".
    std::string signature = "(";
    for (const JsonValue& argument : arguments) signature += typeOf(argument);
    const auto answer = std::ranges::find(Answers, method, [](const auto& row) { return row.first; });
    signature += ')';
    signature += answer == std::end(Answers) ? "V" : answer->second;
    return Java::call(target, method.c_str(), signature, arguments);
}
