/*
 * Runs Http against a small server inside this process, on a free port of the loopback address,
 * whose routes redirect, fail, stall or mislabel their answers. Http::fetch() returns its answer
 * directly, while the handlers of Http::send() run when a test drains MainQueue with
 * runUntilIdle(). Tests of how a process ends run their body in a child process, which finds the
 * server and the folder of its parent through two environment variables.
 */
#include "engine/work/Http.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <httplib.h>
#include <linux/filter.h>
#include <netdb.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/work/MainQueue.h"

// A name server that keeps silent about one name. The transfer library asks here, too.
extern "C" __attribute__((visibility("default"))) int getaddrinfo(const char* name, const char* service,
                                                                  const addrinfo* hints, addrinfo** found) {
    // Ten seconds is longer than the 3 and 8 seconds that the test of this name allows, so a wait
    // for the lookup at either place makes it fail.
    if (name && std::string_view(name) == "nobody.example") {
        std::this_thread::sleep_for(std::chrono::seconds(10));
        return EAI_AGAIN;
    }
    // RTLD_NEXT finds the definition that comes after this one, the one of the system. A plain
    // call by name would come back here without end.
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(name, service, hints, found);
}

namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;

class HttpTest : public testing::Test {
protected:
    HttpTest() {
        // A test sets this variable before it starts a child, so the child's fixture takes the
        // parent's server and starts none. The test unsets it afterwards, or the next fixture
        // would rely on a server that has stopped.
        if (const char* server = std::getenv(kServerOfParent)) {
            m_url = server;
            return;
        }
        // Sends back what the client put into its headers, so that a test can read it from the
        // answer.
        m_server.Get("/hello", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Kind", request.get_header_value("X-Kind"));
            response.set_header("X-Caches", request.get_header_value("Cache-Control"));
            response.set_content("hello", "text/plain");
        });
        m_server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.body, "application/octet-stream");
        });
        m_server.Get("/away", [](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("/hello");
        });
        // Many clients turn a POST into a GET at a 301. The target has a handler for POST alone,
        // so the body comes back only if the method was kept.
        m_server.Post("/moved", [](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("/echo", 301);
        });
        // As from a gateway that packs whatever passes, and from a server that means its character set.
        m_server.Get("/(gzip|UTF-8)", [](const httplib::Request& request, httplib::Response& response) {
            const std::string packing = request.matches[1];
            // The length is given because the data contain zero bytes, at which a plain literal
            // would end.
            const std::string packed("\37\213\b\0\0\0\0\0\0\3\313H\315\311\311\a\0\206\246\0206\5\0\0\0", 25);
            response.set_header("Content-Encoding", packing);
            response.set_content(packing == "gzip" ? packed : "hello", "text/plain");
        });
        // A server must not be able to make the client read a file of the device, so the test
        // expects the 302 itself and no body.
        m_server.Get("/local", [](const httplib::Request&, httplib::Response& response) {
            response.set_redirect("file:///etc/hostname");
        });
        m_server.Get("/broken", [](const httplib::Request&, httplib::Response& response) {
            response.status = 500;
            response.set_content("out of order", "text/plain");
        });
        // Promises 1000 bytes and sends ten in every 50 ms.
        m_server.Get("/slow", [this](const httplib::Request&, httplib::Response& response) {
            // The whole answer would take 100 pieces of 50 ms, five seconds. That leaves time to
            // cancel it or run into a time limit, and m_leaving cuts it short when the test is
            // over.
            response.set_content_provider(1000, "text/plain",
                                          [this](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              std::this_thread::sleep_for(50ms);
                                              return !m_leaving && sink.write("0123456789", 10);
                                          });
        });
        // Sends ten bytes of a thousand and falls silent.
        m_server.Get("/stuck", [this](const httplib::Request&, httplib::Response& response) {
            // The first number is the offset, so the ten bytes go out once. Later calls write
            // nothing and return true while the client is there, which keeps the connection open
            // but silent.
            response.set_content_provider(1000, "text/plain",
                                          [this](std::size_t sent, std::size_t, httplib::DataSink& sink) {
                                              if (sent == 0) return sink.write("0123456789", 10);
                                              std::this_thread::sleep_for(50ms);
                                              return !m_leaving && sink.is_writable();
                                          });
        });
        m_server.set_keep_alive_max_count(1);  // A kept connection would hold up the end of each test.
        // The port is bound before the thread starts, so the number that the system chose is known
        // and m_url is complete before a handler can run.
        m_url = "http://127.0.0.1:" + std::to_string(m_server.bind_to_any_port("127.0.0.1"));
        m_thread = std::thread([this] { m_server.listen_after_bind(); });
        while (!m_server.is_running()) std::this_thread::yield();
        fs::remove_all(m_folder);
    }
    ~HttpTest() override {
        // This comes before stop(), so that answers still on their way end at their next piece and
        // join() need not wait for all their bytes.
        m_leaving = true;
        // No thread means a child process: the server and the folder belong to the parent, which
        // still looks into that folder after the child has ended.
        if (!m_thread.joinable()) return;
        m_server.stop();
        m_thread.join();
        fs::remove_all(m_folder);
    }

    // Plays the main loop. The queue may be busy and yet have nothing to run, while a transfer is
    // still under way, hence the short sleep in place of an end.
    static void runUntilIdle() {
        while (MainQueue::isBusy())
            if (!MainQueue::runOne()) std::this_thread::sleep_for(1ms);
    }

    // As soon as there are so many files, for a busy machine may take its time.
    bool comesToFiles(int wanted) const {
        // Gives up after 1000 looks 10 ms apart, about ten seconds. A folder that doesn't exist
        // yields the end iterator through the error code and counts as zero files.
        for (int i = 0; i < 1000; ++i) {
            std::error_code none;
            if (std::distance(fs::directory_iterator(m_folder, none), {}) == wanted) return true;
            std::this_thread::sleep_for(10ms);
        }
        return false;
    }
    // A process that a test starts asks the server of its parent and works in the same folder.
    static constexpr const char* kServerOfParent = "HTTP_TEST_SERVER";
    static fs::path sharedFolder() {
        static const std::string own = testing::TempDir() + "http_test_" + std::to_string(getpid());
        // The last argument, 0, keeps a value that is already there. The parent sets its own path
        // first, and a child inherits it instead of making one from its own process number.
        setenv("HTTP_TEST_FOLDER", own.c_str(), 0);
        return std::getenv("HTTP_TEST_FOLDER");
    }

    httplib::Server m_server;
    std::thread m_thread;
    // Written by the thread of the test and read by those of the server, hence atomic.
    std::atomic<bool> m_leaving = false;
    std::string m_url;
    fs::path m_folder = sharedFolder();
};

TEST_F(HttpTest, answersSayWhatTheServerSaid) {
    // A body of "-" accepts whatever came: the slow answer is cut off after 0.2 s, and how many of
    // its pieces have arrived by then depends on the machine.
    struct Case {
        HttpRequest request;
        bool ok;
        int status;
        std::string body;
    };
    // The four bytes include a zero and one that is no valid UTF-8, so a body treated as a C
    // string would come back as "a".
    const std::string binary("a\0b\xff", 4);
    // Status and success are separate. Without an answer from a server the status is -1, while
    // "hello" with a limit of 4 has status 200 and still fails, as its five bytes are too many.
    // The empty post must remain a POST, since /echo answers nothing else.
    for (const Case& expected : {
             Case{{.url = m_url + "/hello"}, true, 200, "hello"},
             Case{{.url = m_url + "/echo", .post = binary}, true, 200, binary},
             Case{{.url = m_url + "/echo", .post = ""}, true, 200, ""},
             Case{{.url = m_url + "/away"}, true, 200, "hello"},
             Case{{.url = m_url + "/moved", .post = binary}, true, 200, binary},
             Case{{.url = m_url + "/local"}, false, 302, ""},
             Case{{.url = "file:///etc/hostname"}, false, -1, ""},
             Case{{.url = m_url + "/broken"}, false, 500, "out of order"},
             Case{{.url = m_url + "/hello", .limit = 4}, false, 200, ""},
             Case{{.url = m_url + "/slow", .timeout = 0.2}, false, 200, "-"},
             Case{{.url = "http://127.0.0.1:1/"}, false, -1, ""},
         }) {
        const HttpAnswer answer = Http::fetch(expected.request);
        EXPECT_EQ(answer.ok(), expected.ok) << expected.request.url << answer.error;
        EXPECT_EQ(answer.status, expected.status) << expected.request.url;
        // A 500 is a full answer from the server and so leaves the error empty, although ok() is
        // false. The error is for transfers that failed themselves.
        EXPECT_EQ(answer.error.empty(), expected.ok || expected.status == 500) << expected.request.url;
        EXPECT_TRUE(answer.body == expected.body || expected.body == "-") << expected.request.url;
    }
    const HttpAnswer answer = Http::fetch({.url = m_url + "/hello", .headers = {"X-Kind: cat"}});
    // Header names match in any case but only as a whole: X-Kin is the beginning of X-Kind and
    // finds nothing.
    EXPECT_EQ(answer.header("x-kind"), "cat");
    EXPECT_EQ(answer.header("X-Kin"), "");
    EXPECT_EQ(answer.header("X-Caches"), "no-cache") << "yesterday's would be none";
    // A download doesn't ask the caches on its way to stand aside, unlike the plain request above.
    EXPECT_EQ(Http::fetch({.url = m_url + "/hello", .isDownload = true}).header("X-Caches"), "");
}

TEST_F(HttpTest, whatComesPackedIsReadAndSoIsWhatIsOnlyCalledPacked) {
    const std::string file = m_folder / "pack.zip";
    // Both ways out are tried, into memory and into a file, as each has to unpack. UTF-8 is no
    // packing, so its body has to pass unchanged instead of failing.
    for (const char* const packing : {"gzip", "UTF-8"}) {
        EXPECT_EQ(Http::fetch({.url = m_url + "/" + packing}).body, "hello") << packing;
        EXPECT_TRUE(Http::fetch({.url = m_url + "/" + packing, .file = file}).ok()) << packing;
        EXPECT_EQ(Files::read(file), "hello") << packing;
    }
}

TEST_F(HttpTest, aProxyIsAskedForAllButThisDevice) {
    // An exception list from the environment of the machine could otherwise let a far name bypass
    // the proxy.
    setenv("no_proxy", "", 1);
    setenv("http_proxy", m_url.c_str(), 1);
    const std::string port = m_url.substr(m_url.rfind(':'));
    for (const std::string& here : {m_url, "http://localhost" + port})
        EXPECT_EQ(Http::fetch({.url = here + "/hello"}).body, "hello") << here;
    // Neither name can be resolved, so a status above 0 proves that the fixture's server answered
    // as the proxy. The second begins with localhost and must not be taken for this device because
    // of that.
    for (const char* far : {"http://game.invalid/hello", "http://localhost.game.invalid/hello"})
        EXPECT_GT(Http::fetch({.url = far}).status, 0) << far << ": only the proxy can have heard that name";
    unsetenv("http_proxy");
}

TEST_F(HttpTest, aFileIsCompleteOrNotThere) {
    const std::string file = m_folder / "deep/pack.zip";
    // The body of a failed request goes into the answer, where it can explain the failure, and not
    // into the file.
    EXPECT_EQ(Http::fetch({.url = m_url + "/broken", .file = file}).body, "out of order");
    EXPECT_FALSE(Http::fetch({.url = m_url + "/slow", .file = file, .timeout = 0.2}).ok());
    EXPECT_FALSE(Http::fetch({.url = m_url + "/hello", .file = file, .limit = 4}).ok());
    // The folder is made even though all three requests failed, but neither a file nor a part of
    // one stays in it.
    EXPECT_TRUE(fs::is_empty(m_folder / "deep"));

    std::int64_t received = 0;
    const auto progress = [&](std::int64_t now, std::int64_t) { received = now; };
    EXPECT_TRUE(Http::fetch({.url = m_url + "/hello", .file = file, .progress = progress}).ok());
    EXPECT_EQ(received, 5);
    std::string content;
    std::getline(std::ifstream(file), content);
    EXPECT_EQ(content, "hello");

    // This path leads through pack.zip, a file, so the folders it needs can't be made. That has to
    // come back as an error in the answer.
    const HttpAnswer blocked = Http::fetch({.url = m_url + "/hello", .file = file + "/below/a/file"});
    EXPECT_FALSE(blocked.ok());
    EXPECT_FALSE(blocked.error.empty());
}

TEST_F(HttpTest, aStandstillIsToldEverySecondAndEndsTheDownload) {
    Http::setTimeouts(10, 0.1, 3);
    std::vector<std::int64_t> received;
    const auto progress = [&](std::int64_t now, std::int64_t) { received.push_back(now); };
    const HttpAnswer answer =
        Http::fetch({.url = m_url + "/stuck", .isDownload = true, .progress = progress});
    EXPECT_FALSE(answer.ok());
    EXPECT_TRUE(answer.wasSilent());
    // Ten bytes arrive and no more, so a repeated 10 can only come from reports made during the
    // silence. The upper bound shows that they come about once a second and not at each turn of
    // the transfer.
    EXPECT_GE(std::count(received.begin(), received.end(), 10), 2);
    EXPECT_LE(received.size(), 5u);
    // The timeouts hold for all requests of the process, so the short ones must not stay for the
    // tests that follow.
    Http::setTimeouts(10, 20);
}

TEST_F(HttpTest, answersComeOnTheMainThreadAndNeverAfterCancelling) {
    std::string heard;
    // The name is copied into the handler, because the parameter is gone when the handler runs.
    // The string is shared by reference and collects the order of the calls.
    const auto note = [&](const char* name) { return [&heard, name](const HttpAnswer&) { heard += name; }; };
    const Http::Id slow = Http::send({.url = m_url + "/slow", .file = m_folder / "slow"}, note("slow"));
    const Http::Id ready = Http::send({.url = m_url + "/hello"}, note("ready"));
    // Time enough for the short answer to arrive. It still may not be heard, since nothing has run
    // the queue yet.
    std::this_thread::sleep_for(200ms);
    EXPECT_EQ(heard, "");
    Http::cancel(ready);  // Its answer already waits in the queue.
    Http::cancel(slow);
    runUntilIdle();
    EXPECT_EQ(heard, "");
    Http::send(
        {.url = m_url + "/hello", .progress = [&](std::int64_t, std::int64_t) { heard += "progress "; }},
        note("last"));
    runUntilIdle();
    EXPECT_EQ(heard, "progress last");
    // A cancelled transfer may need a moment to remove its unfinished file, so the test waits for
    // the empty folder instead of looking once.
    EXPECT_TRUE(comesToFiles(0));
}

// What a handler owns may end a request of its own.
TEST_F(HttpTest, theNextGameHearsNothingOfWhatTheLastOneAsked) {
    bool isHeard = false;
    for (int i = 0; i < 3; ++i) {
        const Http::Id other =
            Http::send({.url = m_url + "/slow"}, [&](const HttpAnswer&) { isHeard = true; });
        // A shared_ptr calls its deleter even for a null pointer, so this one cancels the other
        // request when its last copy goes. That copy lies in the handler below, so Http::cancel()
        // is called in the middle of restart(), while it drops the handlers.
        const std::shared_ptr<void> owner(nullptr, [other](void*) { Http::cancel(other); });
        Http::send({.url = m_url + "/hello"}, [&, owner](const HttpAnswer&) { isHeard = true; });
    }
    Http::restart();
    runUntilIdle();
    EXPECT_FALSE(isHeard);
}

TEST_F(HttpTest, onlyCertificatesOfTheListAreTrusted) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"),
                               -1, -1, 0);
    // The certificate names itself as its issuer and is signed with its own key. No other
    // authority vouches for it, so it is accepted through the list or not at all.
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    fs::create_directories(m_folder);
    // One file serves three purposes: the server reads its certificate and its key from it, and
    // the client later takes it as its list.
    const std::string list = m_folder / "certificates.pem";
    std::FILE* const file = std::fopen(list.c_str(), "w");
    PEM_write_X509(file, certificate);
    PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
    std::fclose(file);
    X509_free(certificate);
    EVP_PKEY_free(key);

    httplib::SSLServer server(list.c_str(), list.c_str());
    server.Get("/", [](const httplib::Request&, httplib::Response& response) {
        response.set_content("secret", "text/plain");
    });
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
    const std::string address = "127.0.0.1:" + std::to_string(port);
    std::string log;
    setLogSink([&](LogLevel, std::string_view line) { log += line; });
    // The address carries a user and a query on purpose. The line in the log has to begin with
    // host and port alone, as the other parts may be private.
    const HttpAnswer refused = Http::fetch({.url = "https://me:my@" + address + "/?ticket=7"});
    // The sink writes to a local string, so it has to go before that string does.
    setLogSink(nullptr);
    EXPECT_EQ(refused.status, -1);
    EXPECT_NE(refused.error.find("certificate"), std::string::npos) << refused.error;
    EXPECT_TRUE(log.starts_with("Can't trust " + address + ": ")) << log;

    Http::setCertificates(list);
    EXPECT_EQ(Http::fetch({.url = "https://" + address + "/"}).body, "secret");
    Http::setCertificates("");
    server.stop();
    thread.join();
}

TEST_F(HttpTest, aNameThatNobodyResolvesHoldsUpNobody) {
    // In this style the child runs the program anew up to this test instead of going on from a
    // bare fork, which would copy a process with a running server thread but not that thread.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    setenv(kServerOfParent, m_url.c_str(), 1);
    // Runs in the child. Each round sends a request that can't be resolved and one that can; the
    // first gives up after 0.1 s though its lookup takes ten. Five rounds thus need little more
    // than half a second of the three allowed, and each adds the h of "hello". The exit code
    // carries the result to the parent.
    const auto ask = [this] {
        Http::Id lost =
            Http::send({.url = "http://nobody.example/", .timeout = 0.3}, [](const HttpAnswer&) {});
        std::this_thread::sleep_for(100ms);
        Http::cancel(lost);
        std::string heard;
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < 5; ++i) {
            lost = Http::send({.url = "http://nobody.example/", .timeout = 0.1}, [](const HttpAnswer&) {});
            Http::send({.url = m_url + "/hello"}, [&](const HttpAnswer& answer) { heard += answer.body[0]; });
            runUntilIdle();
        }
        std::exit(heard == "hhhhh" && std::chrono::steady_clock::now() - start < 3s ? 0 : 1);
    };
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EXIT(ask(), testing::ExitedWithCode(0), "");
    // Less than the ten seconds of the lookup, so the child can't have waited for it when it
    // ended.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 8s) << "nor does it hold up the end";
    unsetenv(kServerOfParent);
}

// As after a change from Wi-Fi to the mobile network: a connection that has answered leads nowhere by then.
TEST_F(HttpTest, keptConnectionsThatAreDeadHoldUpARequestOnlyOnce) {
    const int door = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&address), size), 0);
    // The port was left at 0 for the system to choose, and this reads back which one it took.
    ASSERT_EQ(getsockname(door, reinterpret_cast<sockaddr*>(&address), &size), 0);
    ASSERT_EQ(listen(door, 10), 0);
    // Of what else comes to a connection that has answered it hears nothing. A new one may have the same
    // port.
    constexpr std::uint32_t Flags = 13, SynOrRst = 6, Everything = ~0u;
    // Loads the byte with the TCP flags and tests it against 6, which is SYN (2) or RST (4). A SYN
    // gives 2 & 6 = 2 and passes whole. Data usually carry PSH and ACK, 24, and 24 & 6 = 0 skips
    // to the last line, which keeps 0 bytes and so drops the packet without a word to the sender.
    static sock_filter beginningsAndEnds[] = {
        BPF_STMT(BPF_LD | BPF_B | BPF_ABS, Flags), BPF_JUMP(BPF_JMP | BPF_JSET | BPF_K, SynOrRst, 0, 1),
        BPF_STMT(BPF_RET | BPF_K, Everything), BPF_STMT(BPF_RET | BPF_K, 0)};
    static const sock_fprog taken{.len = std::size(beginningsAndEnds), .filter = beginningsAndEnds};
    // A trial on the listening socket, made before the thread exists: a skip returns from the
    // test, and destroying a thread that was not joined would end the whole process.
    if (setsockopt(door, SOL_SOCKET, SO_ATTACH_FILTER, &taken, sizeof taken) != 0 && errno == EPERM)
        GTEST_SKIP() << "this kernel lets only root filter";
    // The door itself has to work unfiltered, for the ACK that completes a handshake has neither
    // flag and would be dropped.
    setsockopt(door, SOL_SOCKET, SO_DETACH_FILTER, &taken, sizeof taken);
    std::thread server([door] {
        std::vector<int> guests;
        std::size_t answered = 0;
        // Guests one and two get no answer until the third is there, then all three get theirs.
        // From the fourth on each is answered at once. The loop ends when accept() fails after the
        // shutdown below.
        for (int guest; (guest = accept(door, nullptr, nullptr)) >= 0;) {
            guests.push_back(guest);
            // The first three wait for each other, so that each request has a connection of its own.
            for (; guests.size() >= 3 && answered < guests.size(); ++answered) {
                char request[1000];
                recv(guests[answered], request, sizeof request, 0);
                // The filter is set before the answer goes out, so the connection is already deaf
                // when the client reads the answer and keeps it for the next request.
                EXPECT_EQ(setsockopt(guests[answered], SOL_SOCKET, SO_ATTACH_FILTER, &taken, sizeof taken),
                          0);
                constexpr std::string_view answer = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello";
                send(guests[answered], answer.data(), answer.size(), MSG_NOSIGNAL);
            }
        }
        for (const int guest : guests) close(guest);
    });

    std::string heard;
    const auto ask = [&] {
        Http::send({.url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port))},
                   [&](const HttpAnswer& answer) { heard += answer.ok() ? "h" : answer.error; });
    };
    // Leaves up to three kept connections, all of them dead. The request after them may lose time
    // on one, but has to go on with a new connection instead of trying the others in turn.
    for (int i = 0; i < 3; ++i) ask();
    runUntilIdle();
    const auto start = std::chrono::steady_clock::now();
    ask();
    runUntilIdle();
    EXPECT_EQ(heard, "hhhh");
    EXPECT_LT(std::chrono::steady_clock::now() - start, 9s);
    // The shutdown wakes the thread from accept(). The socket is closed after the join, because
    // the thread uses it until then.
    shutdown(door, SHUT_RDWR);
    server.join();
    close(door);
}

TEST_F(HttpTest, theProcessEndsCleanlyWithTransfersInFlight) {
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    setenv(kServerOfParent, m_url.c_str(), 1);
    // One transfer belongs to the queue and one blocks a detached thread when exit() begins to
    // take the process down. Waiting for one file makes sure that the first has really started
    // writing.
    EXPECT_EXIT(
        {
            Http::send({.url = m_url + "/slow", .file = m_folder / "slow"}, [](const HttpAnswer&) {});
            std::thread([url = m_url + "/slow"] { Http::fetch({.url = url}); }).detach();
            std::exit(comesToFiles(1) ? 0 : 1);
        },
        testing::ExitedWithCode(0), "");
    unsetenv(kServerOfParent);
    // The parent looks into the folder it shares with the child: the unfinished file has to be
    // gone although the process ended in the middle of it.
    EXPECT_TRUE(comesToFiles(0));
}

}  // namespace
