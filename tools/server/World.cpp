/*
 * Holds the server's accounts, sessions, players and clock, and answers logins, game commands and
 * services from them. A login yields one token for each game server; game.load trades a token for
 * a session, which the ordinary commands then need. After a command that succeeds, save writes
 * everything to one file. If that fails, accounts, sessions and players go back to the last saved
 * record and the command is refused, so that memory and file agree. Changes that a client hasn't
 * heard of wait in m_untold for its next reply.
 */
#include "tools/server/World.h"

#include <algorithm>
#include <filesystem>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/Secrets.h"
#include "tools/server/commands/Tasks/Invitations.h"

namespace standin {

namespace {

// Error ids that the client knows; docs/requests.md lists what it does with them.
enum ErrorId {
    UnknownCommand = 1,
    WrongPassword = 100173,
    LoggedInElsewhere = 100337,
    UnknownAccount = 100330,
};

JsonValue good(JsonValue data) { return JsonValue::object({{"err_id", 0}, {"data", std::move(data)}}); }

JsonValue bad(int errorId, const std::string& message) {
    return JsonValue::object({{"err_id", errorId}, {"err_msg", message}});
}

// The reply of some work that may refuse.
JsonValue attempt(const JsonValue& command, const std::function<JsonValue()>& work) {
    try {
        return work();
    } catch (const Turn::Refusal& refusal) {
        // The log gets the command's name and the reason but not the arguments, among which a
        // password may be.
        logInfo("Server: refused %s: %s", command[0].asText().c_str(), refusal.reason.c_str());
        return bad(refusal.errorId, refusal.reason);
    }
}

// A missing file gives null, and the world starts empty. One that isn't a JSON object does too,
// but is set aside first, or the next save would overwrite what might still be rescued from it.
JsonValue readSaved(const std::string& file) {
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return {};
    std::string reason;
    JsonValue saved = JsonValue::parse(Files::read(file).value_or(""), &reason);
    if (saved.isObject()) return saved;
    logError("Server: %s can't be understood: %s", file.c_str(), reason.c_str());
    Files::setAside(file);
    return {};
}

bool hasLostAccounts(const std::string& file) {
    std::error_code error;
    return std::filesystem::exists(file + ".broken", error);
}

// Made-up time begins at the same moment in each process: there the server goes on from where it stopped.
void resumeClock(const JsonValue& clock) {
    // The offset has to be 0 first, so that calendar::now() below is the bare clock. If the server
    // stopped at 5000 and the bare clock says 2000, the offset becomes 3000 and time goes on from
    // 5000. A real clock just gets its old offset back, so the time while the server was down
    // counts as passed.
    calendar::setOffset(0);
    const bool hasStoodStill = clock.has("now") && (Clock::isMadeUp() || clock["made_up"].asBool());
    calendar::setOffset(hasStoodStill ? Turn::timeOf(clock["now"]) - calendar::now()
                                      : clock["offset"].asInt64());
}

}  // namespace

World::World(const std::string& folder, const std::string& own, std::string url)
    : m_file(folder + "server.json"),
      m_checkFile(folder + "resources/check_file.json"),
      m_url(std::move(url)),
      m_servers(JsonValue::parse(Files::read(own + "servers.json").value_or(""))),
      m_players(own + "players/", {}) {
    const JsonValue saved = readSaved(m_file);
    recall(saved);
    resumeClock(saved["clock"]);
    // Taken after the clock is resumed, so that it holds the right offset. save compares with this
    // record and falls back on it, so it has to be there before the first command.
    m_lastSaved = record();
    if (m_servers.empty()) logError("Server: no list of servers in %s", own.c_str());
}

World::~World() {
    // Made-up time stands still until the next start.
    if (Clock::isMadeUp() && !m_players.all().empty()) write(record());
    // Comes after the write, which still needs the offset. The offset belongs to the process, not
    // to this object, and would otherwise last beyond it.
    calendar::setOffset(0);
}

// What outlasts a restart. The current time is left out and added by write: with it, save would
// find a difference each time the clock had moved. Login tokens and the services' memory aren't
// part of it, so a restart drops them.
JsonValue World::record() const {
    return JsonValue::object({{"accounts", m_accounts},
                              {"games", m_players.all()},
                              {"sessions", m_sessions},
                              {"untold", m_untold},
                              {"services", m_servicesSaved},
                              {"clock", JsonValue::object({{"offset", calendar::offset()}})}});
}

// Leaves the clock's offset, the login tokens and the services' memory as they are.
void World::recall(const JsonValue& record) {
    m_accounts = record["accounts"];
    m_players.recall(record["games"]);
    m_sessions = record["sessions"];
    m_untold = record["untold"];
    m_servicesSaved = record["services"];
}

bool World::write(JsonValue record) const {
    record.edit("clock").set("now", calendar::now());
    record.edit("clock").set("made_up", Clock::isMadeUp());
    // The mode 0600 lets only the owner of the file read and write it, as it holds salts and
    // password hashes.
    return Files::writeSafely(m_file, record.write(), 0600);
}

void World::save() {
    const JsonValue all = record();
    // Nothing to write after a command that changed nothing.
    if (all == m_lastSaved) return;
    if (write(all)) {
        m_lastSaved = all;
        return;
    }
    // Brings back the last record that reached the file, which also drops the reply noted for a
    // retry. The refusal then passes up through answerCommand to the attempt in answerGame, or to
    // the catch in answerVisit.
    recall(m_lastSaved);
    Turn::refuse("服务器无法保存，刚才的操作没有生效。请检查磁盘空间。");
}

bool World::setClock(std::string_view words) {
    const auto moment = calendar::momentOf(words);
    if (!moment) return false;
    // calendar::now() already contains the offset, so only the distance is added: with an offset
    // of 100, a time of 5100 and a wanted 9100, the new offset is 4100.
    calendar::setOffset(calendar::offset() + *moment - calendar::now());
    m_lastSaved = record();
    write(m_lastSaved);
    return true;
}

// --- Accounts

JsonValue World::answerLogin(const Call& call) {
    const std::string name = call.command[0].asText();
    if (name == "account.login") return logIn(call.command);
    // enroll saves, and a failed save throws a Refusal, which attempt turns into an error reply.
    if (name == "account.register") return attempt(call.command, [&] { return enroll(call.command); });
    return bad(UnknownCommand, "The login server doesn't know " + name);
}

// A wrong name or password is no error of the request: the reply has err_id 0, and the id stands
// in its data as "error". Only a save file that was once set aside gives an unknown account a
// refusal with words, since the account may have been in it.
JsonValue World::logIn(const JsonValue& command) {
    const JsonValue account = m_accounts[command[1].asText()];
    const std::string hash = secrets::hashOfPassword(command[2].asText(), account["salt"].asText());
    if (account.isNull() && hasLostAccounts(m_file))
        return bad(Turn::Refused, "服务器的存档曾经损坏，在那之前的账号需要重新注册。");
    if (account.isNull()) return good(JsonValue::object({{"error", UnknownAccount}}));
    if (!secrets::areSame(hash, account["hash"].textView()))
        return good(JsonValue::object({{"error", WrongPassword}}));
    return loginResult(account["uid"].asText());
}

JsonValue World::enroll(const JsonValue& command) {
    const std::string name = command[1].asText();
    if (name.empty() || command[2].textView().empty()) return bad(Turn::Refused, "请输入账号和密码");
    if (m_accounts.has(name)) return bad(Players::NameTaken, "");
    // Uids follow the number of accounts: the first is 10001, the third 10003. So no account may
    // ever be removed, or the next one would get a uid that is in use.
    const std::string salt = secrets::fresh(), uid = std::to_string(10001 + m_accounts.size());
    m_accounts.set(name, JsonValue::object({{"uid", uid},
                                            {"salt", salt},
                                            {"hash", secrets::hashOfPassword(command[2].asText(), salt)},
                                            {"mail", command[3]}}));
    save();
    return loginResult(uid);
}

// Prepares the choice of a game server. The uid of a player is the server's id followed by the
// account's uid: server "1" and account "10001" make "110001". Each server gets its own token,
// which uidOf later looks up.
JsonValue World::loginResult(const std::string& accountUid) {
    m_lastAccount = accountUid;
    const std::string salt = secrets::fresh();
    JsonValue servers = JsonValue::list();
    for (JsonValue server : m_servers["servers"].items()) {
        const std::string id = server["server_id"].asText(), uid = id + accountUid,
                          selectToken = secrets::fresh();
        // Only the newest login of a player counts; its older tokens stop working here.
        std::erase_if(m_logins, [&](const auto& login) { return login.second.uid == uid; });
        m_logins[selectToken] = {uid, salt};
        server.set("game_url", m_url + "s" + id);
        server.set("select_token", selectToken);
        server.set("uid", uid);
        server.set("code_num", JsonValue::object());
        // Only an existing player can be looked at; for others the empty object set above stays.
        if (m_players.has(uid))
            look(uid, [&](const Turn& turn) { server.set("code_num", invitationsOf(turn)); });
        servers.append(server);
    }
    return good(JsonValue::object({{"uid", accountUid},
                                   {"salt", salt},
                                   {"error", 0},
                                   {"current", JsonValue::object()},
                                   {"game_server", servers}}));
}

// --- Players

std::string World::uidOf(const Call& call) const {
    const JsonValue& parameters = call.command[1];
    const auto login = m_logins.find(parameters["select_token"].asText());
    const JsonValue& player = parameters["player_data"];
    // The token must be known, and the uid and salt sent with it, as well as the uid of the call
    // itself, must fit the login. The test for end() has to come first, as the others read the
    // entry.
    const bool isRight = login != m_logins.end() && player["uid"].asText() == login->second.uid &&
                         player["salt"].asText() == login->second.salt && call.uid == login->second.uid;
    return isRight ? login->second.uid : "";
}

// Gives the player a new session and ends the old ones. Without a player yet, the reply has an
// empty "sid" and nothing is stored.
JsonValue World::openSession(const std::string& uid) {
    JsonValue data =
        JsonValue::object({{"uid", uid},
                           {"sid", ""},
                           {"zone", calendar::Zone},
                           {"resources", JsonValue::object({{"hot_version", hotVersion()},
                                                            {"url_new", m_url + "resources/check_file.json"},
                                                            {"url_sound", m_url + "resources/"}})},
                           {"samurai_list_leader", m_servers["leaders"]}});
    if (!m_players.has(uid)) return good(data);  // The client lets the player create one.
    // A copy, because the loop removes from m_sessions while it goes through the members.
    const JsonValue sessions = m_sessions;
    for (const auto& [digest, session] : sessions.members())
        if (session["uid"].textView() == uid) m_sessions.remove(digest);
    const std::string sessionId = secrets::fresh();
    // Only a digest of the session id is stored; the id itself goes to the client alone.
    m_sessions.set(secrets::digestOf(sessionId), JsonValue::object({{"uid", uid}}));
    // Otherwise the first reply in the new session would bring changes from before it.
    m_untold.remove(uid);
    // Comes before the id is handed out: when saving fails, the client gets no session that the
    // server has forgotten.
    save();
    m_lastPlayer = uid;
    data.set("sid", sessionId);
    return good(data);
}

std::string World::hotVersion() const {
    int newest = 0;
    const JsonValue checkFile = JsonValue::parse(Files::read(m_checkFile).value_or(DefaultCheckFile));
    // Compared as numbers: as texts, "3" would come after "12".
    for (const auto& [version, package] : checkFile.members()) newest = std::max(newest, leadingInt(version));
    return std::to_string(newest);
}

JsonValue World::load(const Call& call) {
    const std::string uid = uidOf(call);
    return uid.empty() ? bad(LoggedInElsewhere, "") : openSession(uid);
}

JsonValue World::createPlayer(const Call& call) {
    const std::string uid = uidOf(call);
    if (uid.empty()) return bad(LoggedInElsewhere, "");
    // Has to come before the checks of the name, which on a second request would meet the player's
    // own.
    if (m_players.has(uid)) return openSession(uid);  // Asked again: the answer got lost.
    const JsonValue& wanted = call.command[1]["player_data"];
    const std::string name = Turn::nameFrom(wanted["name"]);
    m_players.requireFreeName(name);
    const JsonValue& leader = wanted["samurai_key"];
    const auto leaders = m_servers["leaders"].items();
    // Only leaders from the list that openSession sends may be chosen.
    Turn::require(std::ranges::find(leaders, leader) != leaders.end(), "请选择一位武将");
    m_players.create({.uid = uid, .name = name, .leader = leader.asText()});
    // Also saves the new player; if that fails, the recall in save removes the player again.
    return openSession(uid);
}

JsonValue World::answerGame(const Call& call) {
    JsonValue reply = attempt(call.command, [&] { return answerCommand(call); });
    // Set outside the stored reply, so that a retry gets the present time and not that of the
    // first answer. A refusal has no data and gets no time.
    if (reply["data"].isObject()) reply.edit("data").set("gmt", Turn::now());
    return reply;
}

JsonValue World::answerCommand(const Call& call) {
    const std::string name = call.command[0].asText();
    // These three come before the session check, since a client has no session yet when it asks
    // them.
    if (name == "game.load") return load(call);
    if (name == "game.create_player") return createPlayer(call);
    if (name == "game.get_random_name") return good(m_players.randomNames());
    if (call.uid.empty() || uidOfSession(call.sessionId) != call.uid) return bad(LoggedInElsewhere, "");
    const std::string session = secrets::digestOf(call.sessionId);
    // A retry: the answer got lost, not the command.
    if (const JsonValue& last = m_sessions[session]["last"]; last[0] == call.serial) return last[1];
    // Has an attempt of its own inside that of answerGame, so that a refusal becomes a reply too
    // and is remembered for a retry. A refusal from save below goes to the outer one.
    const JsonValue reply = attempt(call.command, [&] { return obey(call); });
    m_sessions.edit(session).set("last", JsonValue::list({call.serial, reply}));
    if (reply["err_id"] == 0) save();  // With its reply, so that a retry after a restart does nothing twice.
    return reply;
}

JsonValue World::obey(const Call& call) {
    const std::string name = call.command[0].asText(), &uid = call.uid;
    const Commands::Answer* answer = Commands::find(name);
    if (!answer) {
        logWarning("Server: no answer to %s", name.c_str());
        return bad(UnknownCommand, "The server doesn't know " + name);
    }
    JsonValue changes;
    try {
        changes = m_players.play(uid, call.command, *answer, call.telling);
    } catch (const Turn::Refusal&) {
        // The exception leaves m_untold in place, so these changes reach the client with its next
        // successful reply.
        passTime(uid);  // What fell due before the command is not undone with it.
        throw;
    }
    // Copied before the entry is removed. The waiting news is older than the command's changes, so
    // those are laid over it.
    JsonValue data = m_untold[uid];
    m_untold.remove(uid);
    if (data.empty()) return good(changes);
    Module::updateData(data, changes);
    return good(data);
}

// --- Services

void World::answerVisit(Visit& visit, const WebPages::Answer& answer) {
    // Copied rather than moved, so that after a refusal the stored value is still whole. The
    // memory is moved, and has to be given back at the end on either path.
    visit.saved = m_servicesSaved;
    visit.memory = std::move(m_servicesMemory);
    try {
        answer(visit);
        m_servicesSaved = std::move(visit.saved);
        // Stays inside the try, so that a failed save also ends with the status 400.
        save();
    } catch (const Turn::Refusal& refusal) {
        // Undoes what the visit did to players and accounts before it was refused. The services'
        // memory isn't undone.
        recall(m_lastSaved);
        visit.status = 400;
        visit.reply = refusal.reason;
    }
    m_servicesMemory = std::move(visit.memory);
}

std::string World::uidOfSession(const std::string& sessionId) const {
    return m_sessions[secrets::digestOf(sessionId)]["uid"].asText();
}

JsonValue World::logInVouched(const std::string& name) {
    // An account with a hash was registered with a password under this very name, and a login
    // through a service must not take it over.
    Turn::require(!m_accounts[name].has("hash"), "账号已被占用");
    // Made without a hash or salt. Nothing is saved here; for a visit, answerVisit does that once
    // the page has answered.
    if (!m_accounts.has(name))
        m_accounts.set(name, JsonValue::object({{"uid", std::to_string(10001 + m_accounts.size())}}));
    return loginResult(m_accounts[name]["uid"].asText())["data"];
}

bool World::play(const std::string& uid, const std::function<void(Turn&)>& work, bool isTold) {
    // The result tells whether the work itself changed anything; what fell due with time doesn't
    // count.
    const bool hasNews = act(uid, work, isTold);
    save();
    return hasNews;
}

void World::passTime(const std::string& uid) {
    // Plays a command that does nothing, so that only what fell due by now happens. Its changes
    // are kept for the client.
    const JsonValue meanwhile = m_players.play(uid, {}, [](Turn&) {});
    Module::updateData(m_untold.edit(uid), meanwhile);
}

bool World::act(const std::string& uid, const std::function<void(Turn&)>& work, bool isTold) {
    Turn::require(m_players.has(uid), "找不到这位玩家");
    // Runs first, so that `changes` below holds the effects of the work alone, while those of time
    // are told even when `isTold` is false.
    passTime(uid);
    const JsonValue changes = m_players.play(uid, {}, work);
    if (isTold) Module::updateData(m_untold.edit(uid), changes);
    return !changes.empty();
}

void World::look(const std::string& uid, const std::function<void(const Turn&)>& work) {
    // The Turn is dropped afterwards and nothing is stored. Unlike act, this doesn't check that
    // the player exists.
    work(m_players.turnOf(m_players.all()[uid]));
}

// --- Prepared players

JsonValue World::prepare(const std::string& pattern) {
    const JsonValue& prepared = m_servers["prepared"][pattern];
    if (prepared.isNull()) return {};
    // Sets m_lastPlayer, which the next statement reads.
    logInAgain(pattern);  // For the uid.
    m_players.create(
        {.uid = m_lastPlayer, .name = prepared["name"].asText(), .leader = prepared["leader"].asText()},
        pattern);
    // Logs in a second time because loginResult adds the invitations only for a player who exists,
    // and this one has just been made.
    return logInAgain(pattern);
}

JsonValue World::logInAgain(const std::string& pattern) {
    const std::string account =
        pattern.empty() ? m_lastAccount : m_servers["prepared"][pattern]["account"].toText();
    if (account.empty()) return {};
    // Must be put together as loginResult does it, from the server's id and then the account, or
    // the uid would match no login. A prepared player lives on the first server of the list.
    if (!pattern.empty()) m_lastPlayer = m_servers["servers"][0]["server_id"].asText() + account;
    return loginResult(account)["data"];
}

// False for an unknown player, for a part that is refused and for a failed save alike.
bool World::change(const JsonValue& part, bool isTold) {
    try {
        play(
            m_lastPlayer, [&](Turn& turn) { Players::applyPart(turn, part); }, isTold);
        return true;
    } catch (const Turn::Refusal&) {
        return false;
    }
}

JsonValue World::recordOfLastPlayer() const {
    JsonValue record = m_players.all()[m_lastPlayer]["state"];
    // Added to a copy of the state, so the stored player has no such member.
    record.set("kept", m_players.all()[m_lastPlayer]["kept"]);
    return record;
}

}  // namespace standin
