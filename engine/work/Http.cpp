#include "engine/work/Http.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <strings.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Unzip.h"
#include "engine/work/MainQueue.h"

namespace {

using Clock = std::chrono::steady_clock;

double connectTimeout = 10;
double totalTimeout = 20;
long standstillTimeout = 10;
constexpr long SlowestDownload = 1024;  // Bytes a second.
// A device that changes its network isn't told that its kept connections lead nowhere by now. Who asks on one
// gives it up when there is no receipt for so long; then the library asks once more by itself.
constexpr unsigned PatienceWithKept = 5000;  // Milliseconds.
constexpr long LongestKept = 118;            // Seconds without use; the library's own default.
std::string certificates;

// Plain values, so that a worker may still look at them while the process ends.
std::atomic<bool> stopping = false;
std::atomic<int> fetching = 0;
std::atomic<Clock::time_point> lastBreak = Clock::time_point() - std::chrono::hours(1);

long milliseconds(double seconds) { return static_cast<long>(seconds * 1000); }

bool isSecure(const std::string& url) { return strncasecmp(url.c_str(), "https:", 6) == 0; }

// One exchange with a server, driven by whoever holds its handle.
class Transfer {
public:
    explicit Transfer(HttpRequest request) : m_request(std::move(request)), m_easy(curl_easy_init()) {
        if (!m_request.file.empty()) m_file.emplace(m_request.file);
        for (const std::string& line : m_request.headers)
            m_headers = curl_slist_append(m_headers, line.c_str());
        // Files may come from nearby, but what answers a question has to be today's.
        if (!m_request.post && !m_request.isDownload)
            m_headers = curl_slist_append(m_headers, "Cache-Control: no-cache");
        m_headers = curl_slist_append(m_headers, "Accept-Encoding: identity");

        set(CURLOPT_URL, m_request.url.c_str());
        // A server on this device is none that a proxy could reach.
        for (const char* here : {"127.0.0.1:", "localhost:", "[::1]:"})
            if ((Http::serverOf(m_request.url) + ':').starts_with(here)) set(CURLOPT_PROXY, "");
        set(CURLOPT_ERRORBUFFER, m_error);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        // Tickets and passwords that set out enciphered must not be led on in the clear.
        set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure(m_request.url) ? "https" : "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 10L);
        // As when an operator moves to https: else the library would ask there with a GET.
        set(CURLOPT_POSTREDIR, long{CURL_REDIR_POST_301});
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        set(CURLOPT_SSL_VERIFYHOST, 2L);
        if (!certificates.empty()) set(CURLOPT_CAINFO, certificates.c_str());
        set(CURLOPT_HTTPHEADER, m_headers);
        // HTTP/2 puts several requests on one connection, of which the library repeats only one if that
        // breaks.
        set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
        // Where one connection broke, those that have been idle since before then are dead, too.
        const auto sinceBreak =
            std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - lastBreak.load());
        set(CURLOPT_MAXAGE_CONN, std::clamp<long>(sinceBreak.count(), 1, LongestKept));
        set(CURLOPT_PREREQFUNCTION, &onConnected);
        set(CURLOPT_PREREQDATA, this);
        set(CURLOPT_CONNECTTIMEOUT_MS, connectLimit());
        if (m_request.isDownload) {
            set(CURLOPT_LOW_SPEED_LIMIT, SlowestDownload);
            set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(m_request.timeout.value_or(standstillTimeout)));
        } else {
            set(CURLOPT_TIMEOUT_MS, milliseconds(m_request.timeout.value_or(totalTimeout)));
        }
        // A name that nobody resolves has a thread of its own, for which no other transfer waits.
        set(CURLOPT_QUICK_EXIT, 1L);
        if (m_request.post) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_request.post->size()));
            set(CURLOPT_POSTFIELDS, m_request.post->data());
        }
        set(CURLOPT_HEADERFUNCTION, &onHeader);
        set(CURLOPT_HEADERDATA, this);
        set(CURLOPT_WRITEFUNCTION, &onBody);
        set(CURLOPT_WRITEDATA, this);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &onProgress);
        set(CURLOPT_XFERINFODATA, this);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer() {
        curl_easy_cleanup(m_easy);
        curl_slist_free_all(m_headers);
    }

    CURL* handle() const { return m_easy; }

    HttpAnswer finish(CURLcode result) {
        if (result == CURLE_OPERATION_TIMEDOUT) lastBreak = Clock::now();
        curl_socket_t kept = CURL_SOCKET_BAD;
        curl_easy_getinfo(m_easy, CURLINFO_ACTIVESOCKET, &kept);
        if (kept != CURL_SOCKET_BAD)
            setsockopt(kept, IPPROTO_TCP, TCP_USER_TIMEOUT, &PatienceWithKept, sizeof PatienceWithKept);
        if (const int status = responseCode()) m_answer.status = status;
        if (result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CACERT_BADFILE)
            logError("Can't trust %s: %s", Http::serverOf(m_request.url).c_str(), m_error);
        if (result != CURLE_OK)
            fail(result, *m_error ? m_error : curl_easy_strerror(result));
        else if (m_answer.ok() && m_file && !m_file->finish(SafeFile::Sync::Later))
            failToWrite();
        // Some gateways pack all the same, and some servers only call it packed and mean their character set.
        const bool isInFile = m_file && m_answer.ok();
        if (!m_answer.header("Content-Encoding").empty()) isInFile ? unpackFile() : unpackBody();
        if (m_answer.ok() && m_request.progress && m_received != m_reported)
            m_request.progress(m_received, m_received);
        return std::move(m_answer);
    }

private:
    static constexpr std::size_t LongestErrorPage = 1 << 20;

    template <class T>
    void set(CURLoption option, T value) {
        curl_easy_setopt(m_easy, option, value);
    }

    // The library reads 0 as its own default of five minutes.
    long connectLimit() const {
        const double seconds = m_request.connectTimeout.value_or(connectTimeout);
        return seconds > 0 ? milliseconds(seconds) : 24 * 3600 * 1000L;
    }

    int responseCode() const {
        long status = 0;
        curl_easy_getinfo(m_easy, CURLINFO_RESPONSE_CODE, &status);
        return static_cast<int>(status);
    }

    // The first thing that went wrong is the one to tell.
    void fail(CURLcode code, const std::string& error) {
        if (m_answer.code != 0) return;
        m_answer.code = code;
        m_answer.error = error;
    }

    void unpackBody() {
        if (auto body = unpacked(m_answer.body, m_request.limit)) m_answer.body = std::move(*body);
    }

    void unpackFile() {
        // Most are only called packed, and may be too large to be read whole.
        std::ifstream start(m_request.file, std::ios::binary);
        if (start.get() != 0x1f || start.get() != 0x8b) return;
        const auto packed = Files::read(m_request.file);
        const auto content = packed ? unpacked(*packed, m_request.limit) : std::nullopt;
        if (content && !Files::writeSafely(m_request.file, *content)) failToWrite();
    }

    void failToWrite() { fail(CURLE_WRITE_ERROR, "cannot write " + m_request.file); }

    std::size_t take(const char* data, std::size_t size) {
        const bool isForFile = m_file && responseCode() == 200;
        // What a server says in place of a file may be longer than that would be.
        const std::size_t limit = m_file && !isForFile ? LongestErrorPage : m_request.limit;
        if ((m_taken += size) > limit) {
            fail(CURLE_FILESIZE_EXCEEDED, "the answer is longer than " + std::to_string(limit));
            return 0;
        }
        if (isForFile) {
            if (m_file->write({data, size})) return size;
            failToWrite();
            return 0;
        }
        m_answer.body.append(data, size);
        return size;
    }

    // Before each request, also one that the library sends again by itself: that must not go out on another
    // kept connection. A redirect looks the same, and costs others a new connection.
    static int onConnected(void* self, char*, char*, int, int) {
        Transfer& transfer = *static_cast<Transfer*>(self);
        if (std::exchange(transfer.m_isSent, true)) lastBreak = Clock::now();
        transfer.set(CURLOPT_FRESH_CONNECT, 1L);
        return CURL_PREREQFUNC_OK;
    }

    static std::size_t onHeader(const char* data, std::size_t, std::size_t size, void* self) {
        std::string& headers = static_cast<Transfer*>(self)->m_answer.headers;
        const std::string_view line(data, size);
        if (line.starts_with("HTTP/")) headers.clear();  // The answer after a redirect begins anew.
        if (headers.size() < 256 << 10) headers += line;
        return size;
    }

    static std::size_t onBody(const char* data, std::size_t, std::size_t size, void* self) {
        return static_cast<Transfer*>(self)->take(data, size);
    }

    // The library calls this for every piece, and at least once a second.
    static int onProgress(void* self, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
        return static_cast<Transfer*>(self)->goOn(total, received) ? 0 : 1;
    }

    bool goOn(std::int64_t total, std::int64_t received) {
        const Clock::time_point now = Clock::now();
        m_received = received;
        // Told on are at most ten pieces a second, and every second of a standstill.
        const auto pause = std::chrono::milliseconds(received != m_reported ? 100 : 1000);
        if (m_request.progress && now - m_lastReport >= pause) {
            m_lastReport = now;
            m_reported = received;
            m_request.progress(received, total);
        }
        return !stopping;
    }

    HttpRequest m_request;
    CURL* m_easy;
    curl_slist* m_headers = nullptr;
    char m_error[CURL_ERROR_SIZE] = "";
    std::optional<SafeFile> m_file;
    HttpAnswer m_answer;
    bool m_isSent = false;
    std::size_t m_taken = 0;
    std::int64_t m_received = 0;
    std::int64_t m_reported = 0;
    Clock::time_point m_lastReport = Clock::now();
};

// What the main thread keeps of each request, so that handlers, and what they own, never leave it.
struct Waiting {
    Http::Handler handler;
    std::function<void(std::int64_t, std::int64_t)> progress;
    MainQueue::Busy busy;
};

std::map<Http::Id, Waiting>& waiting() {
    static auto* const waiting = new std::map<Http::Id, Waiting>;  // Answers may come until the very end.
    return *waiting;
}

// Of the answers that have arrived the one that was asked for first is told first, whichever won the race.
class Arrivals {
public:
    static Arrivals& instance() {
        static auto* const arrivals = new Arrivals;
        return *arrivals;
    }

    void add(Http::Id id, HttpAnswer answer) {
        const std::lock_guard lock(m_mutex);
        m_answers.emplace(id, std::move(answer));
        MainQueue::post([this] { tellOldest(); });
    }

private:
    void tellOldest() {
        std::unique_lock lock(m_mutex);
        std::erase_if(m_answers, [](const auto& each) { return !waiting().contains(each.first); });
        if (m_answers.empty()) return;
        const auto oldest = m_answers.extract(m_answers.begin());
        lock.unlock();
        waiting().extract(oldest.key()).mapped().handler(oldest.mapped());
    }

    std::mutex m_mutex;
    std::map<Http::Id, HttpAnswer> m_answers;
};

// Hands progress to the main thread, the newest in one piece: a slow frame must not pile it up.
std::function<void(std::int64_t, std::int64_t)> progressFor(Http::Id id) {
    struct News {
        std::atomic<bool> onTheWay = false;
        std::atomic<std::int64_t> received = 0, total = 0;
    };
    return [id, news = std::make_shared<News>()](std::int64_t received, std::int64_t total) {
        news->received = received;
        news->total = total;
        if (news->onTheWay.exchange(true)) return;
        MainQueue::post([=] {
            news->onTheWay = false;
            const auto found = waiting().find(id);
            if (found == waiting().end()) return;
            const auto progress = found->second.progress;  // It may cancel its own request.
            progress(news->received, news->total);
        });
    };
}

class TransferThread {
public:
    TransferThread() {
        curl_global_init(CURL_GLOBAL_DEFAULT);  // Before the thread, and so taken down after it.
        m_multi = curl_multi_init();
#if CURL_AT_LEAST_VERSION(8, 20, 0)
        curl_multi_setopt(m_multi, CURLMOPT_QUICK_EXIT, 1L);  // Else its end waits for lost names.
#endif
        start();
    }
    ~TransferThread() {
        stop();
        curl_multi_cleanup(m_multi);
    }

    void add(Http::Id id, HttpRequest request) {
        std::lock_guard lock(m_mutex);
        m_added.emplace(id, std::move(request));
        curl_multi_wakeup(m_multi);
    }

    void cancel(Http::Id id) {
        std::lock_guard lock(m_mutex);
        m_added.erase(id);
        m_cancelled.push_back(id);
        curl_multi_wakeup(m_multi);
    }

    void restart() {
        stop();
        m_added.clear();
        m_cancelled.clear();
        stopping = false;
        start();
    }

    void stop() {
        stopping = true;
        curl_multi_wakeup(m_multi);
        if (m_thread.joinable()) m_thread.join();
        while (const int count = fetching) fetching.wait(count);
    }

private:
    void start() {
        m_thread = std::thread([this] { run(); });
    }

    void run() {
        while (!stopping) {
            takeOrders();
            int running = 0;
            curl_multi_perform(m_multi, &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(m_multi, &left))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            curl_multi_poll(m_multi, nullptr, 0, m_transfers.empty() ? 60'000 : 500, nullptr);
        }
        while (!m_transfers.empty()) remove(m_transfers.begin()->first);
    }

    void takeOrders() {
        std::map<Http::Id, HttpRequest> added;
        std::vector<Http::Id> cancelled;
        {
            std::lock_guard lock(m_mutex);
            added.swap(m_added);
            cancelled.swap(m_cancelled);
        }
        for (const Http::Id id : cancelled) remove(id);
        for (auto& [id, request] : added) {
            const auto& transfer =
                m_transfers.emplace(id, std::make_unique<Transfer>(std::move(request))).first->second;
            curl_multi_add_handle(m_multi, transfer->handle());
        }
    }

    void finish(CURL* easy, CURLcode result) {
        for (const auto& [id, transfer] : m_transfers) {
            if (transfer->handle() != easy) continue;
            Arrivals::instance().add(id, transfer->finish(result));
            return remove(id);
        }
    }

    void remove(Http::Id id) {
        const auto found = m_transfers.find(id);
        if (found == m_transfers.end()) return;
        curl_multi_remove_handle(m_multi, found->second->handle());
        m_transfers.erase(found);
    }

    CURLM* m_multi;
    std::thread m_thread;
    std::map<Http::Id, std::unique_ptr<Transfer>> m_transfers;  // The thread's own.

    std::mutex m_mutex;  // For the orders below.
    std::map<Http::Id, HttpRequest> m_added;
    std::vector<Http::Id> m_cancelled;
};

TransferThread& transfers() {
    static TransferThread transfers;
    return transfers;
}

}  // namespace

bool HttpAnswer::wasSilent() const {
    return code == CURLE_OPERATION_TIMEDOUT || code == CURLE_COULDNT_CONNECT ||
           code == CURLE_COULDNT_RESOLVE_HOST;
}

bool HttpAnswer::wasUnwritable() const { return code == CURLE_WRITE_ERROR; }

std::string HttpAnswer::header(std::string_view name) const {
    for (std::size_t start = 0, end; (end = headers.find('\n', start)) != std::string::npos;
         start = end + 1) {
        const std::string_view line(headers.data() + start, end - start);
        if (line.size() <= name.size() || line[name.size()] != ':') continue;
        if (strncasecmp(line.data(), name.data(), name.size()) != 0) continue;
        const std::size_t from = line.find_first_not_of(" \t", name.size() + 1);
        const std::size_t to = line.find_last_not_of(" \t\r");
        return from == std::string_view::npos || to < from ? ""
                                                           : std::string(line.substr(from, to - from + 1));
    }
    return "";
}

Http::Id Http::send(HttpRequest request, Handler handler) {
    static Id lastId = 0;
    const Id id = ++lastId;
    auto progress = std::exchange(request.progress, nullptr);
    if (progress) request.progress = progressFor(id);
    waiting().emplace(id, Waiting{std::move(handler), std::move(progress), {}});
    transfers().add(id, std::move(request));
    return id;
}

void Http::cancel(Id id) {
    // Taken out first: what the handler owned may cancel requests of its own.
    if (const auto dropped = waiting().extract(id)) transfers().cancel(id);
}

HttpAnswer Http::fetch(const HttpRequest& request) {
    transfers();
    HttpAnswer answer{.code = CURLE_ABORTED_BY_CALLBACK, .error = "stopped"};
    ++fetching;  // First, so that stop() either waits for this transfer or keeps it from starting.
    if (!stopping) {
        Transfer transfer(request);
        answer = transfer.finish(curl_easy_perform(transfer.handle()));
    }
    --fetching;
    fetching.notify_all();
    return answer;
}

std::string Http::serverOf(const std::string& url) {
    const std::size_t mark = url.find("//"), begin = mark == url.npos ? 0 : mark + 2;
    const std::string server = url.substr(begin, url.find_first_of("/?#", begin) - begin);
    return server.substr(server.rfind('@') + 1);
}

void Http::setTimeouts(double connect, double total, int standstill) {
    connectTimeout = connect;
    totalTimeout = total;
    standstillTimeout = standstill;
}

void Http::setCertificates(std::string file) { certificates = std::move(file); }

void Http::stop() { transfers().stop(); }

void Http::restart() {
    // Taken out first: what the handlers own may cancel requests of its own.
    std::exchange(waiting(), {}).clear();
    transfers().restart();
}
