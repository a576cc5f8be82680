#pragma once

#include <functional>
#include <string_view>

enum class LogLevel { Debug, Info, Warning, Error };

// One line an event, printf-like with checked formats. Downloaded text is an argument, never the format.
void logDebug(const char* format, ...) __attribute__((format(printf, 1, 2)));
void logInfo(const char* format, ...) __attribute__((format(printf, 1, 2)));
void logWarning(const char* format, ...) __attribute__((format(printf, 1, 2)));
void logError(const char* format, ...) __attribute__((format(printf, 1, 2)));

// For what would otherwise repeat every frame: says it the first time only. Any thread.
void logOnce(LogLevel level, std::string_view line);

// Lines below this level are dropped. Starts at Info.
void setLogLevel(LogLevel level);

// Receives every line that passes the level, in place of standard error; null restores that. Any thread.
void setLogSink(std::function<void(LogLevel, std::string_view)> sink);

// A broken promise inside our own code: logs file and line, and stops the process in debug and test builds.
#define CHECK(condition) ((condition) ? (void)0 : checkFailed(#condition, __FILE__, __LINE__))
void checkFailed(const char* condition, const char* file, int line);
