#pragma once

#include <algorithm>
#include <chrono>
#include <ctime>
#include <string>
#include <utility>
#include <vector>

// One named case of ./bench. A file in this folder defines it at its top level:
//     const Benchmark stage("stage", [] { return Figures{{"cpu_ms", ...}, {"draw_calls", ...}}; });
using Figures = std::vector<std::pair<std::string, double>>;

struct Benchmark {
    Benchmark(const char* name, Figures (*measure)());
};

// For what happens only once: this thread's own time, whatever else the machine is doing.
template <class Work>
double cpuMs(Work&& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    const double start = now();
    work();
    return now() - start;
}

// The shortest of several runs: what the work takes when nothing else disturbs it.
template <class Work>
double shortestMs(int runs, Work&& work) {
    using Clock = std::chrono::steady_clock;
    double shortest = 1e300;
    for (int i = 0; i < runs; ++i) {
        const auto start = Clock::now();
        work();
        shortest =
            std::min(shortest, std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    return shortest;
}
