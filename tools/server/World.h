#pragma once

#include <map>
#include <string>

#include "engine/core/JsonValue.h"

// What the stand-in server knows and answers: accounts with their passwords hashed, the state of every
// player, and the answers to all commands, most of them data; docs/requests.md shows how to add one.
// Accounts and players are kept in "server.json" of its folder. One thread at a time.
class World {
public:
    // While no resources lie in the folder: those of the package are the newest.
    static constexpr const char* DefaultCheckFile = R"({"1":{"w":""}})";

    // `url` is the server's own address, ending in a separator.
    World(const std::string& folder, const std::string& answersFolder, std::string url);

    struct Call {
        JsonValue command;  // The dotted name, then its arguments.
        std::string uid;    // Who asks.
        std::string sessionId;
        int serial = 0;
    };
    // The whole reply: {"err_id": 0, "data": {…}}, or an error id with a reason.
    JsonValue answerLogin(const Call& call);
    JsonValue answerGame(const Call& call);

private:
    struct Login {
        std::string uid;  // The player's on that server.
        std::string salt;
    };
    struct Session {
        std::string uid;                     // Of the player.
        std::map<int, std::string> replies;  // The latest, by serial.
    };

    JsonValue logIn(const JsonValue& command);
    JsonValue enroll(const JsonValue& command);
    JsonValue loginResult(const std::string& accountUid);
    JsonValue load(const Call& call);
    JsonValue createPlayer(const Call& call);
    JsonValue openSession(const std::string& uid);
    // Of the resources that are handed out: the greatest key of their check file.
    std::string hotVersion() const;
    // The uid that a token was given for, on one of the servers; empty when it is no one's.
    std::string uidOf(const Call& call) const;
    JsonValue answerCommand(const Call& call);
    JsonValue answerFromData(const JsonValue& command, const std::string& uid);
    void save();

    std::string m_file;
    std::string m_checkFile;
    std::string m_url;
    JsonValue m_answers;
    JsonValue m_accounts;                       // By name: uid, salt, hash, mail.
    JsonValue m_players;                        // By uid.
    std::map<std::string, Login> m_logins;      // By select token.
    std::map<std::string, Session> m_sessions;  // By session id.
};
