/*
 * Runs the server as a command line program. main reads options and behaviours, points the file
 * layer at the tables near the executable, reads or makes the settings and starts the server.
 * After that it only passes on typed lines as further behaviours, until SIGINT or SIGTERM asks it
 * to stop.
 */
#include <poll.h>
#include <signal.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "tools/server/Server.h"

namespace {

// Help that was asked for goes to stdout and is a success; after a wrong word it goes to stderr
// and the exit code is 2.
int help(std::FILE* out) {
    std::fprintf(
        out,
        "Usage: server [options] [BEHAVIOUR...]\n"
        "  --settings FILE    key and salt; made where there is none, and then given to ./run --settings\n"
        "  --data DIR         accounts, players, and files to hand out in DIR/resources\n"
        "  --at MOMENT        sets its clock: \"sat 20:00\", +8d\n"
        "  --address ADDRESS  127.0.0.1\n"
        "  --port PORT        8080; 0 takes any that is free\n"
        "A BEHAVIOUR, in quotes, as in \"late 3 game.load\", also typed while it runs:\n  %s\n",
        standin::Server::behaviours());
    return out == stdout ? 0 : 2;
}

// A signal handler may do little more than set a flag of this type; the loop in main looks at it.
volatile sig_atomic_t stopped = 0;

}  // namespace

int main(int count, char** words) {
    std::string settingsFile = "server-settings.json";
    standin::Server::Options options{.folder = "server-data", .port = 8080};
    std::string moment;
    std::vector<std::string> behaviours;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--help") return help(stdout);
        if (!word.starts_with("--")) {
            behaviours.push_back(word);
            continue;
        }
        // Every option but --help takes a value, so this steps on to it and also catches its
        // absence.
        if (++i == count) return help(stderr);
        if (word == "--settings")
            settingsFile = words[i];
        else if (word == "--data")
            options.folder = words[i];
        else if (word == "--at")
            moment = words[i];
        else if (word == "--address")
            options.address = words[i];
        else if (word == "--port")
            options.port = std::atoi(words[i]);
        else
            return help(stderr);
    }

    // It plays by the client's own tables.
    const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
    Files::setPackageRoots({(here / "../resources").lexically_normal().string()});
    Files::setSearchPaths({"general"});

    auto settings = ClientSettings::read(settingsFile);
    if (!settings || (settings->cipherKey.empty() && !settings->makeSecrets())) return 1;
    standin::Server server(options, *settings);
    // Written only once the server runs, so a failed start leaves the settings file as it was.
    if (!server.isRunning() || !settings->write(settingsFile)) return 1;
    if (!moment.empty() && !server.setClock(moment)) return help(stderr);
    for (const std::string& behaviour : behaviours)
        if (!server.behave(split(behaviour, " "))) return help(stderr);
    std::printf("Play on it: ./run --settings %s\n", settingsFile.c_str());
    // Into a pipe or file, stdout is buffered, and the line would otherwise wait there while the
    // loop runs.
    std::fflush(stdout);

    for (const int signal : {SIGINT, SIGTERM}) {
        struct sigaction action {};
        action.sa_handler = [](int) { stopped = 1; };
        sigaction(signal, &action, nullptr);
    }
    bool hasInput = true;  // Without a terminal it just runs.
    while (!stopped) {
        // poll ignores a negative descriptor, so after the end of input this is merely a pause.
        pollfd input{hasInput ? STDIN_FILENO : -1, POLLIN, 0};
        // A signal interrupts the wait with an error, which leads back to the test of `stopped`.
        // The timeout of one second covers a signal that arrives just before the wait.
        if (poll(&input, 1, 1000) <= 0) continue;
        std::string line;
        hasInput = static_cast<bool>(std::getline(std::cin, line));
        if (hasInput && !line.empty() && !server.behave(split(line, " ")))
            std::puts(standin::Server::behaviours());
    }
    return 0;
}
