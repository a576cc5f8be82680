#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct HttpRequest {
    std::string url;                   // http or https, also after a redirect.
    std::optional<std::string> post;   // The body to post; without one it is a GET.
    std::vector<std::string> headers;  // "Name: value"

    // Where the body of a good answer goes: into this file, complete or not at all; else into memory. For
    // what is needed only on the way: nobody waits until the disk has it.
    std::string file;
    std::size_t limit = 64 << 20;  // The most bytes taken.

    // Seconds; 0 is no limit. Both have a default for all requests.
    std::optional<double> connectTimeout;
    std::optional<double> timeout;  // For everything from sending to the last byte.
    // Nobody knows how long it takes, so `timeout` is for a standstill, and ten seconds by default: it has
    // failed when less than 1 KB a second came for so long.
    bool isDownload = false;

    // Bytes received and expected (0: not known). Comes about once a second also while nothing arrives.
    std::function<void(std::int64_t received, std::int64_t total)> progress;
};

struct HttpAnswer {
    // The server said 200 and everything arrived.
    bool ok() const { return code == 0 && status == 200; }
    // Nobody answered, or fell silent: what else was to come from there won't come either.
    bool wasSilent() const;
    // Its file couldn't be written: most likely the disk is full.
    bool wasUnwritable() const;
    // A response header by name, in any case; empty when absent.
    std::string header(std::string_view name) const;

    int status = -1;      // As the server gave it; -1 when it did not answer.
    std::string body;     // Also that of an error page. Empty when it went into the file.
    std::string headers;  // The lines as they came.
    int code = 0;         // The transfer library's number of what went wrong, shown to players.
    std::string error;    // The same in words; empty when the transfer was complete.
};

// HTTP on a thread of its own. All transfers run at once; answers and progress come on the main
// thread through the MainQueue, in the order in which the transfers end, not that of sending.
class Http {
public:
    using Id = std::uint64_t;
    using Handler = std::function<void(const HttpAnswer&)>;

    // Main thread. The handler runs once, or never when cancelled.
    static Id send(HttpRequest request, Handler handler);
    static void cancel(Id id);

    // Any thread; waits for the answer and reports progress on the calling thread.
    static HttpAnswer fetch(const HttpRequest& request);

    // Before the first request; at first 10 and 20 seconds, and 10 for a download that stands still.
    static void setTimeouts(double connect, double total, int standstill = 10);

    // Where the system has no list of its own: a file with the certificates that https trusts.
    static void setCertificates(std::string file);

    // Ends all transfers for good, also those that workers wait for. Leaving the process does this too.
    static void stop();
    // For another game in the same process. Of what the last one had asked nobody hears any more.
    static void restart();

    // Without what may be secret: names, paths and what is asked.
    static std::string serverOf(const std::string& url);
};
