#include "tools/server/World.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <algorithm>
#include <filesystem>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

namespace {

// Error ids that the client knows; docs/requests.md lists what it does with them.
enum ErrorId {
    UnknownCommand = 1,
    WrongPassword = 100173,
    NameTaken = 100199,
    LoggedInElsewhere = 100337,
    UnknownAccount = 100330,
};

constexpr std::size_t KeptReplies = 16;

std::string hex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}

std::int64_t now() { return static_cast<std::int64_t>(Clock::now()); }

std::string token() { return hex(secureRandomBytes(16).value_or("")); }

std::string hashOf(const std::string& password, const std::string& salt) {
    unsigned char hash[32];
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                      100'000, EVP_sha256(), sizeof hash, hash);
    return hex({reinterpret_cast<const char*>(hash), sizeof hash});
}

JsonValue good(JsonValue data) { return JsonValue::object({{"err_id", 0}, {"data", std::move(data)}}); }

JsonValue bad(int errorId, const std::string& message) {
    return JsonValue::object({{"err_id", errorId}, {"err_msg", message}});
}

// Answers are patterns: "$1" stands for the first argument, "$now" for the time, "$player" for all that is
// known of the player and "$player.player.gold" for a part of it; also in place of a member's name.
struct Pattern {
    const JsonValue& command;
    const JsonValue& player;

    JsonValue valueOf(std::string_view name) const {
        if (name == "now") return now();
        const std::vector<std::string> path = split(name, ".");
        if (path.empty()) return {};
        if (path[0] != "player") return command[leadingInt(path[0])];
        JsonValue value = player;
        for (std::size_t i = 1; i < path.size(); ++i) value = JsonValue(value[path[i]]);
        return value;
    }

    JsonValue fill(const JsonValue& pattern) const {
        if (pattern.isText() && pattern.textView().starts_with('$'))
            return valueOf(pattern.textView().substr(1));
        JsonValue filled = pattern;
        if (pattern.isObject()) {
            filled = JsonValue::object();
            for (const auto& [name, value] : pattern.members())
                filled.set(name.starts_with('$') ? valueOf(name.substr(1)).toText() : std::string(name),
                           fill(value));
        } else if (pattern.isList()) {
            filled = JsonValue::list();
            for (const JsonValue& item : pattern.items()) filled.append(fill(item));
        }
        return filled;
    }
};

// What a change touched, as it is now.
JsonValue changed(const JsonValue& state, const JsonValue& change) {
    if (!change.isObject() || !state.isObject()) return state;
    JsonValue part = JsonValue::object();
    for (const auto& [name, value] : change.members()) part.set(name, changed(state[name], value));
    return part;
}

}  // namespace

World::World(const std::string& folder, const std::string& answersFolder, std::string url)
    : m_file(folder + "server.json"),
      m_checkFile(folder + "resources/check_file.json"),
      m_url(std::move(url)) {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(answersFolder, error)) {
        std::string reason;
        const std::string path = std::filesystem::absolute(entry.path()).string();
        const JsonValue answers = JsonValue::parse(Files::read(path).value_or(""), &reason);
        if (!reason.empty()) logError("Server: %s has %s", path.c_str(), reason.c_str());
        Module::updateData(m_answers, answers);
    }
    if (error) logError("Server: no answers in %s", answersFolder.c_str());
    std::string reason;
    const JsonValue kept = JsonValue::parse(Files::read(m_file).value_or("{}"), &reason);
    if (!reason.empty()) {
        logError("Server: %s has %s; starting anew beside it", m_file.c_str(), reason.c_str());
        std::filesystem::rename(m_file, m_file + ".broken", error);
    }
    m_accounts = kept["accounts"];
    m_players = kept["players"];
}

void World::save() {
    if (!Files::writeSafely(
            m_file, JsonValue::object({{"accounts", m_accounts}, {"players", m_players}}).write(true), 0600))
        logError("Server: accounts and players were not saved");
}

// --- Accounts

JsonValue World::answerLogin(const Call& call) {
    const std::string name = call.command[0].asText();
    if (name == "account.login") return logIn(call.command);
    if (name == "account.register") return enroll(call.command);
    return bad(UnknownCommand, "The login server doesn't know " + name);
}

JsonValue World::logIn(const JsonValue& command) {
    const JsonValue account = m_accounts[command[1].asText()];
    const std::string hash = hashOf(command[2].asText(), account["salt"].asText());
    const std::string expected = account["hash"].asText();
    if (account.isNull()) return good(JsonValue::object({{"error", UnknownAccount}}));
    if (hash.size() != expected.size() || CRYPTO_memcmp(hash.data(), expected.data(), hash.size()) != 0)
        return good(JsonValue::object({{"error", WrongPassword}}));
    return loginResult(account["uid"].asText());
}

JsonValue World::enroll(const JsonValue& command) {
    const std::string name = command[1].asText();
    if (name.empty() || m_accounts.has(name)) return bad(NameTaken, "");
    const std::string salt = token(), uid = std::to_string(10001 + m_accounts.size());
    m_accounts.set(name, JsonValue::object({{"uid", uid},
                                            {"salt", salt},
                                            {"hash", hashOf(command[2].asText(), salt)},
                                            {"mail", command[3]}}));
    save();
    return loginResult(uid);
}

JsonValue World::loginResult(const std::string& accountUid) {
    const std::string salt = token();
    JsonValue servers = JsonValue::list();
    for (JsonValue server : m_answers["servers"].items()) {
        const std::string id = server["server_id"].asText(), uid = id + accountUid, selectToken = token();
        std::erase_if(m_logins, [&](const auto& login) { return login.second.uid == uid; });
        m_logins[selectToken] = {uid, salt};
        server.set("game_url", m_url + "s" + id);
        server.set("select_token", selectToken);
        server.set("uid", uid);
        server.set("code_num", JsonValue::object());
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
    const bool isRight = login != m_logins.end() && player["uid"].asText() == login->second.uid &&
                         player["salt"].asText() == login->second.salt && call.uid == login->second.uid;
    return isRight ? login->second.uid : "";
}

JsonValue World::openSession(const std::string& uid) {
    JsonValue data =
        JsonValue::object({{"uid", uid},
                           {"sid", ""},
                           {"zone", 8},
                           {"resources", JsonValue::object({{"hot_version", hotVersion()},
                                                            {"url_new", m_url + "resources/check_file.json"},
                                                            {"url_sound", m_url + "resources/"}})},
                           {"samurai_list_leader", m_answers["leaders"]}});
    if (!m_players.has(uid)) return good(data);  // The client lets the player create one.
    std::erase_if(m_sessions, [&](const auto& session) { return session.second.uid == uid; });
    const std::string sessionId = token();
    m_sessions[sessionId] = {.uid = uid};
    data.set("sid", sessionId);
    return good(data);
}

std::string World::hotVersion() const {
    int newest = 0;
    const JsonValue checkFile = JsonValue::parse(Files::read(m_checkFile).value_or(DefaultCheckFile));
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
    if (m_players.has(uid)) return openSession(uid);  // Asked again: the answer got lost.
    const JsonValue& wanted = call.command[1]["player_data"];
    const std::string name = wanted["name"].asText();
    if (name.empty()) return bad(NameTaken, "");
    for (const auto& [other, player] : m_players.members())
        if (player["player"]["name"].asText() == name) return bad(NameTaken, "");
    JsonValue player = m_answers["new player"];
    Module::updateData(
        player, JsonValue::object({{"player", JsonValue::object({{"uid", uid},
                                                                 {"name", name},
                                                                 {"leader_card", wanted["samurai_key"]},
                                                                 {"create_time", now()}})}}));
    m_players.set(uid, player);
    save();
    return openSession(uid);
}

JsonValue World::answerGame(const Call& call) {
    JsonValue reply = answerCommand(call);
    if (reply["data"].isObject()) reply.edit("data").set("gmt", now());
    return reply;
}

JsonValue World::answerCommand(const Call& call) {
    const std::string name = call.command[0].asText();
    if (name == "game.load") return load(call);
    if (name == "game.create_player") return createPlayer(call);
    const auto found = m_sessions.find(call.sessionId);
    if (found == m_sessions.end() || found->second.uid != call.uid) return bad(LoggedInElsewhere, "");
    auto& replies = found->second.replies;
    // A retry: the answer got lost, not the command.
    if (const auto known = replies.find(call.serial); known != replies.end())
        return JsonValue::parse(known->second);
    const JsonValue reply = answerFromData(call.command, found->second.uid);
    replies[call.serial] = reply.write();
    if (replies.size() > KeptReplies) replies.erase(replies.begin());
    return reply;
}

JsonValue World::answerFromData(const JsonValue& command, const std::string& uid) {
    const std::string name = command[0].asText();
    const JsonValue answer = m_answers[name];
    if (!answer.isObject()) {
        logWarning("Server: no answer to %s", name.c_str());
        return bad(UnknownCommand, "The server doesn't know " + name);
    }
    // What rooms added since the player was made comes from the pattern of a new one.
    JsonValue player = m_answers["new player"];
    Module::updateData(player, m_players[uid]);

    const Pattern before{command, player};
    const JsonValue set = before.fill(answer["set"]), add = before.fill(answer["add"]);
    JsonValue data = JsonValue::object();
    if (set.isObject() || add.isObject()) {
        if (set.isObject()) Module::updateData(player, set);
        if (add.isObject()) Module::mergeData(player, add);
        m_players.set(uid, player);
        save();
        for (const JsonValue& change : {set, add})
            if (change.isObject()) Module::updateData(data, changed(player, change));
    }
    if (answer.has("data")) Module::updateData(data, Pattern{command, player}.fill(answer["data"]));
    return good(data);
}
