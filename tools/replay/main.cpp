/*
 * Replays a battle case from a file and prints the report to standard output; the log and all
 * complaints go to standard error, so they don't mix with the JSON.
 */
#include <filesystem>
#include <iostream>

#include "engine/core/Files.h"
#include "tools/replay/Replay.h"

int main(int count, char** arguments) {
    const bool wantsLog = count == 3 && std::string_view(arguments[2]) == "--log";
    if (count != 2 && !wantsLog) {
        std::cerr << "usage: replay CASE.json [--log]\n";
        return 2;
    }
    const auto text = Files::read(std::filesystem::absolute(arguments[1]).string());
    // Remains if the file can't be read, as parse isn't called then.
    std::string error = "can't be read";
    const JsonValue battleCase = text ? JsonValue::parse(*text, &error) : nullptr;
    if (!battleCase.isObject()) {
        std::cerr << arguments[1] << ": " << (error.empty() ? "no object" : error) << '\n';
        return 1;
    }
    std::function<void(const std::string&)> log;
    if (wantsLog) log = [](const std::string& line) { std::cerr << line << '\n'; };
    std::cout << replay(battleCase, log).write() << std::endl;
    // endl has flushed the stream, so a failed write shows in its state.
    return std::cout ? 0 : 1;
}
