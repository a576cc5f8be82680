#include "Classes/ModuleBase/Requests/MNetwork.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/Envelope.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/work/MainQueue.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "libs/support/Soap.h"

namespace {

constexpr int DownloadAttempts = 4;
constexpr double SilentTurn = 2;         // Seconds that a silent command holds up the others,
constexpr double LongestTurn = 12;       // and the player's record at most.
constexpr int LongestForeignText = 280;  // Characters of a notice in place of a reply: a prompt holds them.

// Each gives what is still to be acknowledged; without a text nothing.
using Prompt = RequestHost::Prompt;

Prompt leaveToAsker(const RequestHost&, const std::string&) { return {}; }

Prompt refuseName(const RequestHost& host, const std::string&) {
    host.toast(host.translate("名字带有敏感字符或已被使用"));
    return {};
}

Prompt restartForVersion(const RequestHost& host, const std::string&) {
    host.confirm(host.translate("有新版本更新，游戏需要重新启动！"), host.logInAgain);
    return {};
}

Prompt offerVersion(const RequestHost& host, const std::string&) {
    host.confirm(formatPrintf(host.translate("新版本%s更新了，是否去下载?"), {host.newestVersion()}),
                 host.openUpgradePage);
    return {};
}

Prompt offerLogin(const RequestHost& host, const std::string& text) {
    host.confirm(text, host.logInAgain);
    return {};
}

Prompt demandLogin(const RequestHost& host, const std::string& text) {
    return {.text = text, .button = host.translate("确定"), .then = host.logInAgain, .endsLogin = true};
}

Prompt showText(const RequestHost& host, const std::string& text) { return {text, host.translate("确定")}; }

// What the player sees of a refusal. All others are shown.
const struct {
    int errorId;
    Prompt (*explain)(const RequestHost& host, const std::string& errorText);
    bool endsLogin = false;  // Then also those who asked for nothing hear of it, once.
} refusals[] = {
    {100179, leaveToAsker},       {100355, leaveToAsker},
    {100358, leaveToAsker},       {100359, leaveToAsker},
    {100366, leaveToAsker},       {100438, leaveToAsker},
    {100199, refuseName},         {100227, refuseName},
    {100338, refuseName},         {100309, restartForVersion, true},
    {100310, offerVersion, true}, {100311, offerLogin, true},
    {100337, demandLogin, true},
};

// A word of the server may be shown; a web page's source or bytes that are no text say nothing to anybody.
bool isReadable(std::string_view text) {
    return !text.empty() && !isWebPage(text) && !trim(text).starts_with('{') && repairUtf8(text) == text &&
           std::none_of(text.begin(), text.end(), [](char c) {
               return static_cast<unsigned char>(c) < ' ' && c != '\n' && c != '\r' && c != '\t';
           });
}

}  // namespace

struct MNetwork::Request {
    Kind kind;
    RequestOutcome outcome;
    JsonValue command;  // What was asked; replies carry it as "request".
    std::string url;
    std::string body;
    std::string file;
    std::string digest;
    Manner manner;

    int id = 0;
    int serial = 0;     // Kept on a retry, so that the server does nothing twice.
    double sentAt = 0;  // By the steady clock: the device's may be set while the answer is on its way.
    int failures = 0;   // Of a download; of others how often the player was asked to try again.
    bool hasLookedAgain = false;
    enum { InLine, OnItsWay, Back, AsksPlayer } stage = InLine;
    bool holdsLine = true;  // The younger commands wait until it has ended.
};

void MNetwork::setUp(ClientSettings settings, RequestHost host) {
    m_cryptor = HCCryptor(std::move(settings.cipherKey));
    m_signatureSalt = std::move(settings.signatureSalt);
    m_host = std::move(host);
    m_told = nullptr;
}

// --- Entries

void MNetwork::request(const Command& command, RequestOutcome outcome) {
    start({.kind = Kind::Game, .outcome = std::move(outcome), .command = command.list});
}

void MNetwork::requestFor(ForView<> answered, const Command& command) {
    request(command, {.answered = [answered = std::move(answered)](const JsonValue&) { answered(); }});
}

void MNetwork::requestSilently(const Command& command, RequestOutcome outcome) {
    silently([&] { request(command, std::move(outcome)); });
}

void MNetwork::silently(const std::function<void()>& ask, std::function<void()> failed) {
    instance()->ask(ask, {.isSilent = true, .failed = std::move(failed)});
}

void MNetwork::untilHeard(const std::string& what, const std::function<void()>& ask, int tries) {
    const auto failed = [=] {
        instance()->m_host.doubt();  // It may have heard all the same.
        if (tries < 2) return;
        const auto pause = static_cast<double>(randomInt(10, 20));
        Director::instance().scheduler().start(*instance(), {.name = what, .times = 1, .first = pause},
                                               [=](double) { untilHeard(what, ask, tries - 1); });
    };
    instance()->ask(ask, {.isSilent = true, .failed = failed, .isReport = true});
}

void MNetwork::watched(const std::function<void()>& ask, std::function<void()> failed) {
    instance()->ask(ask, {.isSilent = instance()->m_manner.isSilent, .failed = std::move(failed)});
}

void MNetwork::ask(const std::function<void()>& ask, Manner manner) {
    Manner outer = std::exchange(m_manner, std::move(manner));
    ask();
    m_manner = std::move(outer);
}

void MNetwork::requestLogin(const Command& command, RequestOutcome outcome) {
    start({.kind = Kind::Login, .outcome = std::move(outcome), .command = command.list});
}

void MNetwork::requestForm(const std::string& url, const std::string& form, RequestOutcome outcome) {
    start({.kind = Kind::Form,
           .outcome = std::move(outcome),
           .command = JsonValue::list({url, form}),
           .url = url,
           .body = form});
}

void MNetwork::requestPost(const std::string& url, const std::string& body, RequestOutcome outcome) {
    start({.kind = Kind::Post, .outcome = std::move(outcome), .url = url, .body = body});
}

void MNetwork::requestSoap(const std::string& url, const std::string& envelope, RequestOutcome outcome) {
    start({.kind = Kind::Soap, .outcome = std::move(outcome), .url = url, .body = envelope});
}

void MNetwork::download(const std::string& url, const std::string& file, const std::string& digest,
                        RequestOutcome outcome) {
    start(
        {.kind = Kind::Download, .outcome = std::move(outcome), .url = url, .file = file, .digest = digest});
}

void MNetwork::start(Request request) {
    MNetwork& self = *instance();
    request.id = ++self.m_lastId;
    if (request.kind == Kind::Game) request.serial = ++self.m_lastSerial;
    request.manner = self.m_manner;
    const auto running = std::make_shared<Request>(std::move(request));
    self.m_running[running->id] = running;
    running->kind == Kind::Game ? self.letNextSetOut() : self.send(*running);
    self.showBusy();
}

// --- There and back

void MNetwork::letNextSetOut() {
    for (const auto& [id, request] : m_running) {
        if (request->kind != Kind::Game) continue;
        if (request->stage == Request::InLine) return send(*std::shared_ptr(request));
        if (request->holdsLine) return;
    }
}

void MNetwork::holdLineShortly(const Request& request) {
    Node* const overlay = Director::instance().overlay();  // Its seconds are real, also in a fast battle.
    if (!overlay) return;
    const double turn =
        request.outcome.isWholeRecord ? std::max(SilentTurn, std::exchange(m_recordTurn, 0)) : SilentTurn;
    overlay->once(turn, "line", [this, running = findLater(request)] {
        const auto asked = running();
        if (!asked) return;
        asked->holdsLine = false;
        letNextSetOut();
    });
}

void MNetwork::send(Request& request) {
    HttpRequest http{.url = request.url, .isDownload = request.kind == Kind::Download};
    if (request.kind == Kind::Game || request.kind == Kind::Login) {
        const bool toGame = request.kind == Kind::Game;
        const RequestHost::Session session = m_host.session();
        if (toGame && !session.isLoggedIn) {
            // A page that the logout sends away may still want to save something.
            logInfo("Nobody is logged in to ask %s", request.command[0].asText().c_str());
            request.stage = Request::Back;
            request.holdsLine = false;
            return MainQueue::post([this, running = findLater(request)] {
                if (const auto asked = running()) end(*asked);
            });
        }
        const Envelope envelope{.sessionId = session.sessionId,
                                .uid = toGame ? session.gameUid : session.loginUid,
                                .hotVersion = session.hotVersion,
                                .serial = toGame ? std::optional(request.serial) : std::nullopt,
                                .command = request.command,
                                .time = Clock::now()};
        request.sentAt = Clock::steady();
        http.url = toGame ? session.gameServer : session.loginServer;
        http.post = m_cryptor.encryptStringData(envelope.write(m_signatureSalt));
        if (!http.post) return receive(request, {});
        logDebug("Asking %s", request.command[0].asText().c_str());  // Arguments may be secrets.
    } else if (request.kind != Kind::Download) {
        http.post = request.body;
    }
    request.stage = Request::OnItsWay;
    showBusy();
    if (request.kind == Kind::Game && request.manner.isSilent) holdLineShortly(request);
    m_host.send(std::move(http), [this, running = findLater(request)](const HttpAnswer& answer) {
        if (const auto asked = running()) receive(*asked, answer);
    });
}

std::function<std::shared_ptr<MNetwork::Request>()> MNetwork::findLater(const Request& request) {
    return [self = Weak<MNetwork>(this), id = request.id]() -> std::shared_ptr<Request> {
        if (!self) return nullptr;
        const auto found = self->m_running.find(id);
        return found == self->m_running.end() ? nullptr : found->second;
    };
}

void MNetwork::receive(Request& request, const HttpAnswer& answer) {
    m_receiving = request.id;
    request.stage = Request::Back;
    showBusy();
    const bool cameWhole = answer.code == 0 && answer.status > 0;
    if (request.kind == Kind::Download && cameWhole) return readFile(request, answer);
    if (!cameWhole) return askToRetry(request);
    if (answer.ok()) return readReply(request, answer.body);
    const std::string text = "Response Code: " + std::to_string(answer.status);
    // What nobody waits for isn't sent again at once: the server may have too much to do.
    if (request.outcome.insists || request.manner.isSilent) return askToRetry(request, text);
    lookAgain(request, {text, m_host.translate("确定")});
}

void MNetwork::readReply(Request& request, const std::string& body) {
    if (request.kind == Kind::Post) return end(request, request.outcome.answered, body);
    if (request.kind == Kind::Soap) return end(request, request.outcome.answered, soap2json(body));

    const bool isForm = request.kind == Kind::Form;
    const std::string text = isForm ? body : m_cryptor.decryptDataToString(body);
    JsonValue reply = JsonValue::parse(text);
    // A name that the server cut in the middle of a character must not keep anyone out.
    if (reply.isNull()) reply = JsonValue::parse(repairUtf8(text));
    if (isForm && reply["result"].asInt() != 1) return askToRetry(request, reply["err_msg"].asText());
    // A reply is enciphered, says how it went, or has nothing beside its data: any other object is from
    // somebody on the way.
    const bool isForeign =
        !isForm && text == body && !reply.has("err_id") && reply.size() > (reply.has("data") ? 1 : 0);
    if (!reply.isObject() || isForeign) {
        if (request.outcome.insists) return askToRetry(request);
        return lookAgain(request,
                         {.text = isReadable(text) ? std::string(firstCharacters(text, LongestForeignText))
                                                   : m_host.translate("网络连接失败！"),
                          .button = m_host.translate("确定"),
                          .isPlain = true});
    }
    JsonValue data = reply["data"];
    reply.set("request", request.command);
    if (isForm) return end(request, request.outcome.answered, reply);
    if (reply["err_id"].asInt() != 0) return refuse(request, reply);

    m_host.learnClock(static_cast<long>(Clock::now() - (Clock::steady() - request.sentAt)), data);
    // Any answer may bring the time: with that alone it is one without data.
    for (const char* ofClock : {"gmt", "zone"}) data.remove(ofClock);
    reply.set("data", data);
    if (request.kind == Kind::Game && request.id < m_newestMerged) {
        // It may take back what has changed since, and is as good as lost. Whoever taps on and on over a slow
        // network would never get the record, so the next one has more time, if that can be enough.
        const double took = Clock::steady() - request.sentAt;
        if (request.outcome.isWholeRecord && took < LongestTurn)
            m_recordTurn = std::min(LongestTurn, 1.5 * took);
        m_host.doubt();
        return end(request);
    }
    m_host.merge(data, request.outcome.isWholeRecord);
    // One without data hasn't said what the player has changed: only the whole record puts that right. After
    // each record pages ask anew for their lists, silently: that mustn't call for the next one.
    const bool saysNothing = data.empty() && request.kind == Kind::Game && !request.outcome.isWholeRecord &&
                             !request.outcome.changesNothing &&
                             (!request.manner.isSilent || request.manner.isReport);
    if (saysNothing) m_host.doubt();
    if (request.kind == Kind::Game) m_newestMerged = request.id;
    end(request, request.outcome.answered, reply);
    Notifications::post("update_data");
}

void MNetwork::lookAgain(Request& request, const RequestHost::Prompt& news) {
    // Too late once a younger command may have set out: the server may know only the last serial again.
    const bool isLast =
        request.kind != Kind::Game || !request.holdsLine || std::exchange(request.hasLookedAgain, true);
    if (!isLast) {
        const auto sendAgain = [this, running = findLater(request)] {
            if (const auto asked = running()) send(*asked);
        };
        if (request.manner.isSilent) return sendAgain();
        request.stage = Request::AsksPlayer;
        return tell(news, sendAgain);
    }
    if (!request.manner.isSilent) tell(news);
    if (request.kind == Kind::Game) m_host.doubt();
    end(request);
}

std::string MNetwork::textOfRefusal(const JsonValue& reply) {
    const RequestHost& host = instance()->m_host;
    const int errorId = reply["err_id"].asInt();
    std::string text = host.errorText(errorId);
    if (text.empty()) text = reply["err_msg"].asText();
    return text.empty() ? host.translate("操作失败") + " (" + std::to_string(errorId) + ")" : text;
}

void MNetwork::refuse(Request& request, const JsonValue& reply) {
    const int errorId = reply["err_id"].asInt();
    const auto* const row = std::find_if(std::begin(refusals), std::end(refusals),
                                         [&](const auto& refusal) { return refusal.errorId == errorId; });
    const auto explain = row == std::end(refusals) ? showText : row->explain;
    // Told once: many requests may meet the same end of a login, while nobody looks and at each return.
    const bool endsLogin = row != std::end(refusals) && row->endsLogin;
    if (endsLogin ? !m_host.isEndingLogin() : !request.manner.isSilent)
        if (const Prompt news = explain(m_host, textOfRefusal(reply)); !news.text.empty()) tell(news);
    // The server may have carried out an earlier try, whose answer was lost.
    if (request.failures > 0 || request.hasLookedAgain) m_host.doubt();
    const bool isAnswer = explain == leaveToAsker && request.outcome.takesErrors;
    end(request, isAnswer ? request.outcome.answered : request.outcome.failed, reply);
}

void MNetwork::readFile(Request& request, const HttpAnswer& answer) {
    const bool isRight = answer.ok() && (request.digest.empty() ||
                                         CMD5Checksum::GetMD5OfString(answer.body) == request.digest);
    if (!isRight) {
        if (++request.failures < DownloadAttempts) return send(request);
        if (!answer.ok()) return end(request, request.outcome.failed);
        return askToRetry(request, "文件校验失败！");
    }
    const auto path = Files::safePath(Files::writableDir(), request.file);
    if (!path || !Files::writeSafely(*path, answer.body)) return askToRetry(request, "写入文件失败！");
    end(request, request.outcome.answered, true);
}

// --- The player

void MNetwork::askToRetry(Request& request, std::string text) {
    if (request.manner.isSilent) {
        if (request.kind == Kind::Game) m_host.doubt();  // The server may have carried it out.
        return end(request);
    }
    if (text.empty()) text = m_host.translate("网络连接失败！");
    const auto sendAgain = [this, running = findLater(request)] {
        const auto asked = running();
        if (!asked) return;
        if (asked->kind != Kind::Login) return send(*asked);
        // The login server may have moved.
        end(*asked);
        m_host.askRouter();
    };
    // What fails each time must not lock the player in.
    const bool isStubborn = request.kind == Kind::Game && ++request.failures > 1;
    request.stage = Request::AsksPlayer;
    tell({.text = text, .button = m_host.translate("重试"), .canGiveUp = isStubborn}, sendAgain);
}

void MNetwork::tell(const RequestHost::Prompt& news, std::function<void()> goOn) {
    showBusy();  // The sign would lie over the prompt.
    const bool isTold = m_told && m_receiving <= m_told->newest && m_told->text == news.text &&
                        m_told->canGiveUp == news.canGiveUp;
    if (!isTold) m_told = std::make_shared<Told>(m_lastId, news.text, news.canGiveUp);
    if (goOn) m_told->goOn.push_back(std::move(goOn));
    if (isTold) return;
    RequestHost::Prompt prompt = news;
    prompt.then = [this, own = m_told, then = news.then] {
        if (m_told == own) m_told = nullptr;
        for (const auto& each : own->goOn) each();
        if (then) then();
    };
    m_host.prompt(prompt);
}

void MNetwork::showBusy() {
    bool isBusy = false, asksPlayer = false;
    for (const auto& [id, request] : m_running) {
        const bool isSeen = !request->manner.isSilent && request->kind != Kind::Download;
        asksPlayer |= request->kind == Kind::Game && request->stage == Request::AsksPlayer;
        isBusy |= isSeen &&
                  (request->stage == Request::OnItsWay || (request->stage == Request::InLine && !asksPlayer));
    }
    if (std::exchange(m_isBusy, isBusy) != isBusy) m_host.showBusy(isBusy);
}

void MNetwork::end(Request& request, const std::function<void(const JsonValue&)>& handler,
                   const JsonValue& reply) {
    const auto keep = m_running.extract(request.id);
    if (!keep) return;
    const bool isAnswered = !reply.isNull() && reply["err_id"].asInt() == 0;
    // What follows from something that nobody asked for, nobody has asked for either.
    if (handler) ask([&] { handler(reply); }, request.manner);
    if (!isAnswered && request.manner.failed) request.manner.failed();
    if (request.outcome.ended) request.outcome.ended();
    letNextSetOut();
    showBusy();
}

void MNetwork::onLogout() {
    const auto running = m_running;
    for (const auto& [id, request] : running) request->stage = Request::Back;  // None sets out any more.
    showBusy();
    for (const auto& [id, request] : running) end(*request);
    // Whoever asks again whenever a request ends is still the old player.
    m_running.clear();
    showBusy();
    m_told = nullptr;
}

std::string MNetwork::urlencode(std::string_view text) { return percentEncoded(text); }

std::string MNetwork::formOf(const Form& fields) {
    std::string form;
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + std::string(name) + '=' + urlencode(value);
    return form;
}
