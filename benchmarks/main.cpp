/*
 * Runs the named benchmarks, or all of them, and prints the figures of each as text or as a line
 * of JSON. Benchmark objects enter their functions in the map before main looks names up there.
 * main then starts one child process after another, and the child calls run.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <map>
#include <string_view>

#include "benchmarks/Bench.h"
#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"

namespace {

// A static inside the function comes to life at the first call, so a Benchmark can enter itself
// whichever file is initialized first.
std::map<std::string, Figures (*)()>& cases() {
    static std::map<std::string, Figures (*)()> all;
    return all;
}

void run(const std::string& name, bool asJson) {
    // The name must be known, because the brackets would add a null function for a new one. main
    // checks for that.
    const Figures figures = cases()[name]();
    if (asJson) {
        JsonValue line = JsonValue::object({{"name", name}});
        for (const auto& [figure, value] : figures) line.set(figure, value);
        std::puts(line.write().c_str());
    } else {
        std::printf("%s:", name.c_str());
        for (const auto& [figure, value] : figures) std::printf("  %s %.4g", figure.c_str(), value);
        std::puts("");
    }
    std::fflush(stdout);
}

}  // namespace

Benchmark::Benchmark(const char* name, Figures (*measure)()) { cases()[name] = measure; }

int main(int count, char** arguments) {
    // The resources are found from the program's own place, whatever the working directory is.
    const auto program = std::filesystem::canonical("/proc/self/exe");
    Files::setPackageRoots({program.parent_path() / "../resources"});
    bool asJson = false;
    std::vector<std::string> names;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--json") {
            asJson = true;
        } else if (cases().contains(argument)) {
            names.push_back(argument);
        } else {
            std::fprintf(stderr, "usage: bench [--json] [NAME...]\nnames:");
            for (const auto& [name, measure] : cases()) std::fprintf(stderr, " %s", name.c_str());
            std::fputs("\n", stderr);
            return 2;
        }
    }
    if (names.empty())
        for (const auto& [name, measure] : cases()) names.push_back(name);
    // Each in a process of its own: what one leaves in the atlas and on the heap would count against the
    // next.
    for (const std::string& name : names) {
        const pid_t child = fork();
        // The child leaves main here, or it would go on with the loop and start children itself.
        if (child == 0) return run(name, asJson), 0;
        int status = 1;
        // A child that fails or crashes ends the whole run, and the remaining names are not
        // measured.
        if (child < 0 || waitpid(child, &status, 0) < 0 || status != 0) return 1;
    }
}
