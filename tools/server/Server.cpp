/*
 * Serves the game's HTTP requests from a pool of worker threads and lets a script spoil the
 * answers. A command is opened from its envelope, noted, put to the World and sealed again under
 * one mutex; a page takes a similar road without envelopes. The finished body then goes to
 * answer(), which takes the mutex again for a moment and does its waiting without it, so that a
 * late answer holds up nobody else. The public methods reach the same World and the same list of
 * faults under that mutex. The constructor must have got as far as starting the thread before
 * anything that needs the World is called.
 */
#include "tools/server/Server.h"

#include <httplib.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <deque>
#include <filesystem>
#include <limits>
#include <list>
#include <map>
#include <mutex>
#include <random>
#include <set>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/OwnFolder.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "tools/driver/Span.h"
#include "tools/server/Commands.h"
#include "tools/server/Envelopes.h"
#include "tools/server/Spoiling.h"
#include "tools/server/WebPages.h"
#include "tools/server/Wording.h"
#include "tools/server/World.h"

namespace standin {

namespace {

using httplib::Request;
using httplib::Response;

constexpr int Threads = 32;  // Silent answers hold one each.
constexpr double LongerThanAnybodyWaits = 600;
constexpr double Patience = 20;  // After which the client gives up.
constexpr std::size_t KeptArrivals = 1000;
constexpr double ShortestTurn = 1.5;  // Seconds: a little less than any command has the server for itself.

enum class Kind { Late, Error, Status, Silent, Slow, Broken, Cut, Empty, Spoil, Reworded, Less, More };

// The words that behave() understands; with hasNumber a number must follow the word. The text of
// behaviours() lists the same words and has to be kept in step.
const struct {
    const char* word;
    Kind kind;
    bool hasNumber;
} kinds[] = {
    {"late", Kind::Late, true},          {"error", Kind::Error, true},    {"status", Kind::Status, true},
    {"silent", Kind::Silent, false},     {"broken", Kind::Broken, false}, {"cut", Kind::Cut, false},
    {"empty", Kind::Empty, false},       {"spoil", Kind::Spoil, true},    {"slow", Kind::Slow, false},
    {"reworded", Kind::Reworded, false}, {"less", Kind::Less, false},     {"more", Kind::More, false},
};

struct Fault {
    Kind kind;
    Span number;
    std::string about;   // Empty: everything.
    std::uint32_t seed;  // Of what each late answer draws.
};

const Commands own = {{Server::AskForChanges, [](Turn&) {}}};

}  // namespace

// What the request handlers share with the public methods. The helpers that look up faults, draw,
// spoil or note arrivals expect the caller to hold the mutex; answer() locks it itself, so calling
// it with the lock held would block for good.
struct Server::Parts {
    // The added slash and the normal form make "data" and "data/" end alike in one slash, so file
    // names can be appended directly.
    Parts(const Options& options, const ClientSettings& settings)
        : folder(std::filesystem::absolute(options.folder + "/").lexically_normal().string()),
          envelopes(settings.cipherKey, settings.signatureSalt) {}

    // The library takes the first route that matches, in the order of registration. The two that
    // match any path must therefore stay last, or they would swallow "/login.do" and the others
    // that are registered before them.
    void addRoutes() {
        http.Post("/router.php", [this](const Request&, Response& response) {
            const JsonValue data =
                JsonValue::object({{"url", url}, {"ver", ""}, {"login_server", url + "login.do"}});
            answer("router", JsonValue::object({{"result", 1}, {"data", data}}).write(), response);
        });
        http.Post("/login.do", [this](const Request& request, Response& response) {
            answerCommand(request, response, &World::answerLogin);
        });
        http.Post(R"(/s\d+/server.do)", [this](const Request& request, Response& response) {
            answerCommand(request, response, &World::answerGame);
        });
        http.Get("/resources/(.+)", [this](const Request& request, Response& response) {
            const std::string name = request.matches[1];
            const auto path = Files::safePath(folder + "resources", name);
            // The server's own folder comes first, then "served", then the built-in check file, so
            // a file in the folder replaces one that comes with the server. A name for which
            // safePath() gives no path is not read from there.
            auto bytes = path ? Files::read(*path) : std::nullopt;
            // Some come with the server.
            if (const auto own = Files::safePath("served", name); !bytes && own) bytes = Files::read(*own);
            if (!bytes && name == "check_file.json") bytes = World::DefaultCheckFile;
            response.status = bytes ? 200 : 404;
            // Faults know a file by the last part of its path: "/resources/a/b.zip" is looked up
            // as "b.zip". Without bytes an empty body goes out with the 404.
            answer(std::filesystem::path(name).filename().string(), std::move(bytes).value_or(""), response);
        });
        const auto page = [this](const Request& request, Response& response) {
            answerPage(request, response);
        };
        http.Get("/(.+)", page);
        http.Post("/(.+)", page);
    }

    void answerPage(const Request& request, Response& response) {
        const std::string path = request.matches[1];
        const WebPages::Answer* page = WebPages::find(path);
        // An unknown page leaves here with the 404 and no body. It is neither noted nor touched by
        // faults.
        response.status = 404;
        if (!page) return;
        std::string body;
        {
            const std::lock_guard lock(mutex);
            noteArrival(JsonValue::list({path}));
            Visit visit(*world);
            visit.body = request.body;
            if (const JsonValue sent = JsonValue::parse(request.body); sent.isObject()) visit.fields = sent;
            // Parameters are laid over the fields of a JSON body. A body that is no JSON object
            // still reaches the page as visit.body.
            for (const auto& [name, value] : request.params) visit.fields.set(name, value);
            // With an error ordered the world isn't asked at all, so the visit changes nothing
            // there.
            if (const Fault* error = find(Kind::Error, path))
                visit.answer(JsonValue::object({{"error", static_cast<int>(error->number.least)}}));
            else
                world->answerVisit(visit, *page);
            response.status = visit.status;
            body = std::move(visit.reply);
        }
        answer(path, std::move(body), response);
    }

    // The one of the last time, if it is free: the client may have noted addresses here.
    int bind(const Options& options) {
        const std::string note = folder + "port";
        const int wanted = options.port != 0 ? options.port : leadingInt(Files::read(note).value_or(""));
        if (wanted != 0 && http.bind_to_port(options.address.c_str(), wanted)) return wanted;
        // A port that was asked for is never replaced by another: if it is taken, the start fails.
        // Only a noted port gives way to any free one, which is then noted for the next time.
        if (options.port != 0) return -1;
        const int port = http.bind_to_any_port(options.address.c_str());
        (void)Files::writeSafely(note, std::to_string(port));
        return port;
    }

    // The first item is the name and becomes the key; the rest is kept as arguments, so ["x", 5]
    // is stored as [5] under "x". The 1001st arrival of a name pushes out its oldest.
    void noteArrival(JsonValue command) {
        std::deque<JsonValue>& latest = arrivals[command[0].asText()];
        command.removeItem(0);
        latest.push_back(std::move(command));
        if (latest.size() > KeptArrivals) latest.pop_front();
    }

    void answerCommand(const Request& request, Response& response,
                       JsonValue (World::*ask)(const World::Call&)) {
        std::string name, body;
        std::list<World::Call>::iterator turn;
        {
            const std::lock_guard lock(mutex);  // Values of one thread may end up in the world of all.
            World::Call call;
            const std::string wrong = envelopes.open(request.body, ask == &World::answerLogin, call);
            // A request that can't be opened ends here, before it takes a turn or is noted, and no
            // fault applies to it.
            if (!wrong.empty()) {
                logWarning("Server: refused a request: %s", wrong.c_str());
                response.status = 400;
                return response.set_content(wrong, "text/plain");
            }
            name = call.command[0].asText();
            turn = takeTurn(call);
            noteArrival(Commands::find(name) ? call.command : JsonValue::list({name}));
            if (find(Kind::Less, name)) call.telling = Turn::Telling::Less;
            if (find(Kind::More, name)) call.telling = Turn::Telling::More;
            const Fault* const error = find(Kind::Error, name);
            // An ordered error takes the place of the world's reply: the command is noted as
            // arrived but not carried out.
            JsonValue reply = error ? JsonValue::object({{"err_id", static_cast<int>(error->number.least)}})
                                    : (world.get()->*ask)(call);
            spoil(name, reply);
            // This comes after spoil(), so "empty" wins when both are ordered. Only gmt is left of
            // the data, while the reply's other members stay. These changes are made before
            // sealing; "broken" halves the text after it.
            if (find(Kind::Empty, name))
                reply.set("data", JsonValue::object({{"gmt", reply["data"]["gmt"]}}));
            body = envelopes.seal(find(Kind::Reworded, name) ? reworded(reply) : reply.write());
        }
        answer(name, std::move(body), response);
        const std::lock_guard lock(mutex);
        // The turn lasts until answer() has done its waiting, so a late answer counts as still
        // being given. Erasing from a list leaves the iterators of other requests valid, which a
        // vector wouldn't.
        answering.erase(turn);
    }

    // Another server may mix up two commands of one player, so none may come while one that the client waits
    // for is being answered. What counts is when they set out: in made-up time one may be long on its way.
    std::list<World::Call>::iterator takeTurn(const World::Call& call) {
        // Commands of one session sent at 10.0 and 11.2 get a warning, at 10.0 and 11.5 none. The
        // same serial is left out, as is a command that isn't registered. It is only a warning:
        // the call takes its turn all the same.
        for (const World::Call& older : answering)
            if (Commands::find(call.command[0].asText()) && older.sessionId == call.sessionId &&
                older.serial != call.serial && std::abs(call.sentAt - older.sentAt) < ShortestTurn)
                logWarning("Server: %s came while %s was being answered", call.command[0].asText().c_str(),
                           older.command[0].asText().c_str());
        return answering.insert(answering.end(), call);
    }

    // Each command has draws of its own: which of two requests arrives first doesn't matter.
    std::uint32_t draw(std::uint32_t seed, const std::string& name) {
        // The name and its running count are mixed into the seed. With seed 7 and name "a" the
        // first draw gives (7 * 31 + 97) * 31 + 49 = 9783, the second 9784. Late and spoilt
        // answers of one name share the count, and "normal" doesn't reset it.
        for (const char letter : name + std::to_string(++draws[name])) seed = seed * 31 + letter;
        return seed;
    }

    // The way into the game is spoilt only when it is named.
    void spoil(const std::string& name, JsonValue& reply) {
        const Fault* fault = find(Kind::Spoil, name);
        if (!fault || (fault->about.empty() && !Commands::find(name))) return;
        // The number of "spoil" is itself the seed; the seed field of the fault serves late
        // answers only. As text 7 is "7.000000", of which the leading 7 is read.
        const auto seed = static_cast<std::uint32_t>(leadingInt(std::to_string(fault->number.least)));
        reply.set("data", spoilt(reply["data"], draw(seed, name)));
    }

    // As it was told to: late, broken, or not at all.
    void answer(const std::string& name, std::string body, Response& response) {
        double until = 0;
        bool isCut = false, isSlow = false;
        {
            const std::lock_guard lock(mutex);
            if (const Fault* fault = find(Kind::Status, name))
                response.status = static_cast<int>(fault->number.least);
            if (const Fault* fault = find(Kind::Late, name)) {
                // The generator gives 32 bits, and the factor brings them to a share from 0 up to
                // but not including 1: 2147483648 becomes 0.5. The same seed, name and count give
                // the same delay again.
                const double share = std::mt19937(draw(fault->seed, name))() * 0x1p-32;
                until = Clock::steady() + fault->number.at(share);
                heldUntil.insert(until);
            }
            isCut = find(Kind::Cut, name) != nullptr;
            if (find(Kind::Silent, name)) {
                // The client's patience counts real time. In made-up time its end is made up here.
                isCut = Clock::isMadeUp();
                // This replaces the time of a late answer. In made-up time the wait is 20 seconds,
                // counts among the held answers and ends in a cut; in real time it is 600 seconds
                // and isn't counted.
                until = Clock::steady() + (isCut ? Patience : LongerThanAnybodyWaits);
                if (isCut) heldUntil.insert(until);
            }
            isSlow = find(Kind::Slow, name) != nullptr;
            // Half of the bytes, rounded down: 101 leave 50. The announced length is that of the
            // shortened body, so for HTTP the answer is complete.
            if (find(Kind::Broken, name)) body.resize(body.size() / 2);
        }
        waitUntil(until);
        constexpr const char* type = "application/octet-stream";
        if (isCut)
            response.set_content_provider(body.size() + 1, type,
                                          [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
        else if (isSlow)
            response.set_content_provider(
                body.size(), type, [this, body](std::size_t sent, std::size_t, httplib::DataSink& sink) {
                    // The library calls this again until the whole length is sent, so 30 bytes
                    // take about 30 seconds. It runs after answer() has returned, which is why the
                    // body is captured as a copy.
                    waitUntil(Clock::steady() + 1);
                    return !isStopping && sink.write(&body[sent], 1);
                });
        else {
            response.body = std::move(body);  // An update may have hundreds of megabytes.
            response.set_header("Content-Type", type);
        }
    }

    // Short sleeps instead of one long one: the steady clock may be made up and move at another
    // pace than real time, and a stop has to be noticed soon.
    void waitUntil(double time) const {
        while (Clock::steady() < time && !isStopping)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }

    // The first match counts, and behave() puts new faults in front. After "late 3" and then "late
    // 1 x", x waits 1 second and the others 3; in the opposite order x waits 3 too. A fault
    // without a name passes over AskForChanges. The pointer holds only while the mutex is held.
    const Fault* find(Kind kind, const std::string& name) const {
        const auto found = std::find_if(faults.begin(), faults.end(), [&](const Fault& fault) {
            return fault.kind == kind && (fault.about.empty() ? name != AskForChanges : fault.about == name);
        });
        return found == faults.end() ? nullptr : &*found;
    }

    std::string folder;
    OwnFolder ownFolder;
    std::string url;
    Envelopes envelopes;
    std::mutex mutex;  // For all that answers are made of.
    std::unique_ptr<World> world;
    // `usual` is what "normal" brings back: nothing, until behaveUsually() has been called.
    std::vector<Fault> faults, usual;
    std::map<std::string, std::deque<JsonValue>> arrivals;  // The latest arguments, by command or page.
    std::map<std::string, int> draws;
    std::list<World::Call> answering;
    std::multiset<double> heldUntil;  // Of the late answers, by the steady clock.
    // Atomic, because waiting answers read it without the mutex.
    std::atomic<bool> isStopping = false;
    httplib::Server http;
    std::thread thread;
};

// The order matters: the folder is claimed before bind() reads and writes the port note in it, the
// port makes the url, and the url goes to the world, the settings and the routes before the thread
// starts. An early return leaves no thread and no world, and isRunning() tells so.
Server::Server(const Options& options, ClientSettings& settings)
    : m(std::make_unique<Parts>(options, settings)) {
    m->http.new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    m->http.set_keep_alive_max_count(1);  // A kept connection would hold up the end.
    m->http.set_payload_max_length(64 << 20);
    m->http.set_tcp_nodelay(true);
    // The library would let a second server listen at the same port, and each get a part of the requests.
    m->http.set_socket_options([](socket_t socket) {
        const int yes = 1;
        // This replaces the library's own choice of options. With SO_REUSEADDR a restarted server
        // can take its noted port again while old connections are still closing.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (m->ownFolder.claim(m->folder) != OwnFolder::Claim::Granted) return;
    const int port = m->bind(options);
    if (port < 0) {
        logError("Server: can't listen at %s, port %d", options.address.c_str(), options.port);
        return;
    }
    m->url = "http://" + options.address + ":" + std::to_string(port) + "/";
    m->world = std::make_unique<World>(m->folder, SERVER_FILES, m->url);
    settings.routerUrl = m->url + "router.php";
    settings.passwordUrl = m->url + "basic/web/";
    WebAddress::writeAll(settings, m->url);
    m->addRoutes();
    // The thread uses the bare pointer to Parts, so the destructor joins it before they go. The
    // loop below waits until the library listens, so that the url works as soon as the constructor
    // returns.
    m->thread = std::thread([parts = m.get()] { parts->http.listen_after_bind(); });
    while (!m->http.is_running()) std::this_thread::yield();
    logInfo("Server: %s", m->url.c_str());
}

Server::~Server() {
    // Set before stop(), or answers in waitUntil() would keep their workers, and so the join, for
    // up to 600 seconds.
    m->isStopping = true;
    m->http.stop();
    if (m->thread.joinable()) m->thread.join();
}

bool Server::isRunning() const { return m->thread.joinable(); }

std::string Server::url() const { return m->url; }

bool Server::behave(const std::vector<std::string>& words) {
    const std::lock_guard lock(m->mutex);
    if (words.size() == 1 && words[0] == "normal") return m->faults = m->usual, true;
    for (const auto& [word, kind, hasNumber] : kinds) {
        // The place of the optional name: 2 in "late 3 x", 1 in "silent x". A line with fewer
        // words than that, or more than one beyond it, isn't understood.
        const std::size_t about = hasNumber ? 2 : 1;
        if (words.empty() || words[0] != word || words.size() < about || words.size() > about + 1) continue;
        const auto number = hasNumber ? Span::read(words[1]) : std::optional(Span{});
        if (!number) return false;
        const bool isDrawn = number->most > number->least;
        // Only a range needs chance: "late 0.05..0.3" draws a seed here once, and each answer then
        // draws its own time from it. "late 3" keeps seed 0.
        const int seed = isDrawn ? randomInt(0, std::numeric_limits<int>::max()) : 0;
        m->faults.insert(m->faults.begin(), {kind, *number, words.size() > about ? words[about] : "",
                                             static_cast<std::uint32_t>(seed)});
        return true;
    }
    return false;
}

// The whole current list becomes the usual one, with faults ordered earlier. After "late 1" given
// here and "silent" given to behave(), "normal" leaves "late 1".
bool Server::behaveUsually(const std::vector<std::string>& words) {
    if (!behave(words)) return false;
    m->usual = m->faults;
    return true;
}

int Server::heldAnswers() const {
    const std::lock_guard lock(m->mutex);
    // Times that have come, this very moment included, are dropped at each call. At 10, of 9, 10
    // and 12 only 12 is left, and the result is 1.
    m->heldUntil.erase(m->heldUntil.begin(), m->heldUntil.upper_bound(Clock::steady()));
    return static_cast<int>(m->heldUntil.size());
}

JsonValue Server::prepare(const std::string& pattern) {
    const std::lock_guard lock(m->mutex);
    // detached() has to run while the lock is held: the result goes to the caller's thread, while
    // other threads go on using the world. The other methods that hand out values do the same, and
    // change() does it for the value coming in.
    return m->world->prepare(pattern).detached();
}

JsonValue Server::logInAgain(const std::string& pattern) {
    const std::lock_guard lock(m->mutex);
    return m->world->logInAgain(pattern).detached();
}

bool Server::change(const JsonValue& part, bool isTold) {
    const std::lock_guard lock(m->mutex);
    return m->world->change(part.detached(), isTold);
}

JsonValue Server::recordOfLastPlayer() {
    const std::lock_guard lock(m->mutex);
    return m->world->recordOfLastPlayer().detached();
}

bool Server::setClock(const std::string& words) {
    const std::lock_guard lock(m->mutex);
    return m->world->setClock(words);
}

// Oldest first, and at most the latest 1000. A name that never arrived gives an empty list.
std::vector<JsonValue> Server::arrivalsOf(const std::string& name) const {
    const std::lock_guard lock(m->mutex);
    std::vector<JsonValue> found;
    for (const JsonValue& arguments : m->arrivals[name]) found.push_back(arguments.detached());
    return found;
}

void Server::forgetArrivals() {
    const std::lock_guard lock(m->mutex);
    m->arrivals.clear();
}

std::optional<std::string> Server::obey(const std::vector<std::string>& words) {
    const WebPages::Answer* answer = words.empty() ? nullptr : ScriptWords::find(words[0]);
    // An unknown word is told apart from a refusal, so that the caller can try the words
    // elsewhere, as with those of behave().
    if (!answer) return std::nullopt;
    const std::lock_guard lock(m->mutex);
    Visit visit(*m->world);
    visit.words.assign(words.begin() + 1, words.end());
    m->world->answerVisit(visit, *answer);
    return visit.status == 200 ? "" : "refused: " + visit.reply;
}

Server::Launch Server::launchOf(int kind) {
    const std::lock_guard lock(m->mutex);
    Launch launch;
    try {
        if (const Foe* foe = Foe::find(kind)) {
            JsonValue whom;
            // The lambda's result is taken out through `whom`. If it stays null, battle keeps no
            // kind, though hasNews may be true. A refusal thrown on the way is logged, and the
            // launch goes back without a foe.
            launch.hasNews = m->world->play(m->world->lastPlayer(),
                                            [&](Turn& turn) { whom = foe->wanted(turn).detached(); });
            if (!whom.isNull()) launch.battle = {&foe->kind, whom};
        }
    } catch (const Turn::Refusal& refusal) {
        logWarning("Server: no foe of kind %d: %s", kind, refusal.reason.c_str());
    }
    return launch;
}

const char* Server::behaviours() {
    return "late SECONDS or late LEAST..MOST, error ID, status CODE, spoil SEED, empty, silent, slow, "
           "broken, cut, reworded, less or more, then a command (none: all); or normal";
}

}  // namespace standin
