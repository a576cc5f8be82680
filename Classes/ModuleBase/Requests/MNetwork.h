#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Classes/ModuleBase/ClientSettings.h"
#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Requests/HCCryptor.h"
#include "Classes/ModuleBase/Requests/RequestHost.h"
#include "Classes/ModuleBase/Session.h"

// What happens when a request ends. By then the player has been told whatever went wrong, and every
// manager has taken its part of a good reply.
struct RequestOutcome {
    // The whole reply: "data", "err_id", and "request", the command as it was sent.
    std::function<void(const JsonValue& reply)> answered;
    // The server refused; the reply has the reason in "err_id".
    std::function<void(const JsonValue& reply)> failed;
    // Last, and once, however it ended: also without any answer, and when the player logged out meanwhile.
    std::function<void()> ended;
    // The few refusals that only the asker understands, and that nobody shows, go to `answered`.
    bool takesErrors = false;
    // An error page or a broken reply counts as no network, so the same request is offered again: for what
    // can't go on without its answer.
    bool insists = false;
    // The reply is the player's whole record: see PlayerRecord.
    bool isWholeRecord = false;
    // It only asks for news, and an answer without data has none.
    bool changesNothing = false;
};

// The one who talks to the servers: signs and enciphers commands, shows that the game waits, tells the player
// what went wrong, with a way on, and hands good replies round. docs/requests.md shows its use.
class MNetwork : public Module {
public:
    static MNetwork* instance() { return Session::manager<MNetwork>(); }
    void setUp(ClientSettings settings, RequestHost host);

    // The dotted name, then the arguments: {"Store.buy", id, 3}.
    struct Command {
        Command(std::initializer_list<JsonValue> parts) : list(JsonValue::list(parts)) {}
        explicit Command(JsonValue parts) : list(std::move(parts)) {}
        JsonValue list;
    };
    static void request(const Command& command, RequestOutcome outcome = {});
    // For a page that only wants to know that it went well.
    static void requestFor(ForView<> answered, const Command& command);
    // For what the game wants to know and the player didn't ask for: nobody sees that it waits, and when it
    // fails nothing is said, unless the login has ended.
    static void requestSilently(const Command& command, RequestOutcome outcome = {});
    // All that `ask` requests is silent. `failed` runs for each such request that ends without a good answer.
    static void silently(const std::function<void()>& ask, std::function<void()> failed = nullptr);
    // The same for what the player has asked for, and hears of.
    static void watched(const std::function<void()>& ask, std::function<void()> failed);
    // Silently, what the server has to hear: asked up to three times, 10 to 20 seconds apart. Of several
    // that wait under one name the last is asked again.
    static void untilHeard(const std::string& what, const std::function<void()>& ask, int tries = 3);
    static void requestLogin(const Command& command, RequestOutcome outcome = {});
    // The router and the pages of the account platform, with what formOf() gives.
    static void requestForm(const std::string& url, const std::string& form, RequestOutcome outcome = {});
    // The reply is the body as a text; with SOAP its content.
    static void requestPost(const std::string& url, const std::string& body, RequestOutcome outcome = {});
    static void requestSoap(const std::string& url, const std::string& envelope, RequestOutcome outcome = {});
    // Into the writable directory. The digest is MD5 in lower case, or empty for no check.
    static void download(const std::string& url, const std::string& file, const std::string& digest,
                         RequestOutcome outcome = {});

    // What to tell the player of a reply with an error that nobody has shown: never nothing.
    static std::string textOfRefusal(const JsonValue& reply);

    static std::string urlencode(std::string_view text);
    using Form = std::vector<std::pair<const char*, std::string>>;
    static std::string formOf(const Form& fields);  // "name=value&…", with the values encoded.

    // Every request still running ends without an answer: no reply to one player may reach the next. To be
    // called before the managers forget theirs.
    void onLogout() override;
    int running() const { return static_cast<int>(m_running.size()); }

private:
    enum class Kind { Form, Download, Game, Login, Soap, Post };
    struct Request;

    static void start(Request request);
    // A game command sets out when every older one has ended: a server may mix up two of one player, and know
    // only the last serial again. A silent one doesn't hold up the others for long.
    void letNextSetOut();
    void holdLineShortly(const Request& request);
    void send(Request& request);
    // Gives the request when it is called; null when it has ended meanwhile, as by a logout.
    std::function<std::shared_ptr<Request>()> findLater(const Request& request);
    void receive(Request& request, const HttpAnswer& answer);
    void readReply(Request& request, const std::string& body);
    void readFile(Request& request, const HttpAnswer& answer);
    void refuse(Request& request, const JsonValue& reply);
    // The server has answered, and nobody can read it. The command may have been carried out, so it is sent
    // once more under its serial: the server does nothing twice, and repeats its answer.
    void lookAgain(Request& request, const RequestHost::Prompt& news);

    // What several requests have to say alike is read once, as one tap may have sent them all; then each of
    // them goes on.
    void tell(const RequestHost::Prompt& news, std::function<void()> goOn = nullptr);
    // Without a text the network is to blame.
    void askToRetry(Request& request, std::string text = {});
    // While the player is seen to wait, also for what is in line; not behind what asks the player.
    void showBusy();
    // The handler, then `ended`; nothing when the player logged out while the reply went round.
    void end(Request& request, const std::function<void(const JsonValue&)>& handler = nullptr,
             const JsonValue& reply = {});

    RequestHost m_host;
    struct Told {
        int newest = 0;  // Of the requests that were under way: a later one is another matter.
        std::string text;
        bool canGiveUp = false;
        std::vector<std::function<void()>> goOn;
    };
    std::shared_ptr<Told> m_told;  // In the prompt that came last, until it has gone.
    std::string m_signatureSalt;
    HCCryptor m_cryptor{""};
    std::map<int, std::shared_ptr<Request>> m_running;  // Held besides while it is worked on.
    int m_lastId = 0;
    int m_lastSerial = 0;
    int m_receiving = 0;      // Whose answer came last.
    int m_newestMerged = 0;   // The last command whose answer the managers have taken.
    double m_recordTurn = 0;  // Seconds for the player's next record, when the last one came too late.
    bool m_isBusy = false;
    struct Manner {
        bool isSilent = false;
        std::function<void()> failed = nullptr;
        bool isReport = false;  // Of what the server has to hear.
    };
    void ask(const std::function<void()>& ask, Manner manner);
    Manner m_manner;  // Of all requests that begin now.
};
