/*
 * Turns messages into single lines and hands them to the sink when one is set, else to standard
 * error. The formatted functions and logOnce() meet in write(), which checks the level and
 * delivers under the one mutex that guards the shared state. The sink runs while that mutex is
 * held, so it must neither log nor change the log settings itself.
 */
#include "engine/core/Log.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <string>
#include <unordered_set>

namespace {

struct LogState {
    std::mutex mutex;
    LogLevel level = LogLevel::Info;
    std::function<void(LogLevel, std::string_view)> sink;
    std::unordered_set<std::string> saidOnce;
};

// Never destroyed: other threads may still have something to say while the process ends.
LogState& state() {
    static LogState* const state = new LogState;
    return *state;
}

void toStandardError(LogLevel level, std::string_view line) {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char clock[16];
    std::strftime(clock, sizeof clock, "%H:%M:%S", &local);
    // The letters stand in the order of LogLevel, so a new level needs its letter at the same
    // place.
    std::fprintf(stderr, "%s %c %.*s\n", clock, "DIWE"[static_cast<int>(level)],
                 static_cast<int>(line.size()), line.data());
}

void write(LogLevel level, std::string line) {
    for (char& c : line)
        if (c == '\n' || c == '\r') c = ' ';
    LogState& log = state();
    std::lock_guard lock(log.mutex);
    if (level < log.level) return;
    if (log.sink)
        log.sink(level, line);
    else
        toStandardError(level, line);
}

void writeFormatted(LogLevel level, const char* format, va_list arguments) {
    // Measuring uses up the arguments, so the second pass needs a copy made before the first.
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    // The length leaves out the closing null, which goes into the string's own: "%d" with 42
    // measures 2 and writes 3. A failed measurement gives an empty line.
    std::string line(length > 0 ? length : 0, '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, again);
    va_end(again);
    write(level, std::move(line));
}

}  // namespace

#define DEFINE_LOG(name, level)                   \
    void name(const char* format, ...) {          \
        va_list arguments;                        \
        va_start(arguments, format);              \
        writeFormatted(level, format, arguments); \
        va_end(arguments);                        \
    }
DEFINE_LOG(logDebug, LogLevel::Debug)
DEFINE_LOG(logInfo, LogLevel::Info)
DEFINE_LOG(logWarning, LogLevel::Warning)
DEFINE_LOG(logError, LogLevel::Error)
#undef DEFINE_LOG

void logOnce(LogLevel level, std::string_view line) {
    std::unique_lock lock(state().mutex);
    if (!state().saidOnce.emplace(line).second) return;
    // write() takes the same mutex, which can't be locked twice by one thread.
    lock.unlock();
    write(level, std::string(line));
}

void setLogLevel(LogLevel level) {
    std::lock_guard lock(state().mutex);
    state().level = level;
}

void setLogSink(std::function<void(LogLevel, std::string_view)> sink) {
    std::lock_guard lock(state().mutex);
    state().sink = std::move(sink);
}

void checkFailed(const char* condition, const char* file, int line) {
    logError("%s:%d: broken promise: %s", file, line, condition);
#ifndef NDEBUG
    std::abort();
#endif
}
