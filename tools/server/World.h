#pragma once

#include <map>
#include <string>

#include "engine/core/JsonValue.h"
#include "tools/server/Players.h"
#include "tools/server/WebPages.h"

namespace standin {

// Who may play on the stand-in server: accounts with their passwords hashed, logins and sessions. Commands go
// on to the Players. All of it is kept in "server.json" of its folder, with the setting of the clock and what
// the services beside the game save. What can't be saved is refused, and hasn't happened. One thread at a
// time.
class World {
public:
    // While no resources lie in the folder: those of the package are the newest.
    static constexpr const char* DefaultCheckFile = R"({"1":{"w":""}})";

    // `own` holds "servers.json" and the prepared players; `url` is the server's address. All end in a
    // separator.
    World(const std::string& folder, const std::string& own, std::string url);
    ~World();

    struct Call {
        JsonValue command;  // The dotted name, then its arguments.
        std::string uid;    // Who asks.
        std::string sessionId;
        int serial = 0;
        double sentAt = 0;  // By the client's clock.
        Turn::Telling telling = Turn::Telling::Changes;
    };
    // The whole reply: {"err_id": 0, "data": {…}}, or an error id with a reason.
    JsonValue answerLogin(const Call& call);
    JsonValue answerGame(const Call& call);

    // --- The services beside the game; see Visit.
    void answerVisit(Visit& visit, const WebPages::Answer& answer);
    std::string uidOfSession(const std::string& sessionId) const;
    // This and what a visit plays is saved when it ends.
    JsonValue logInVouched(const std::string& name);
    void playInVisit(const std::string& uid, const std::function<void(Turn&)>& work) { act(uid, work, true); }
    const std::string& lastPlayer() const { return m_lastPlayer; }
    // False when it has changed nothing that the client knows.
    bool play(const std::string& uid, const std::function<void(Turn&)>& work, bool isTold = true);
    void look(const std::string& uid, const std::function<void(const Turn&)>& work);

    // --- For scripts and for looking around; no request leads here.
    // Makes the prepared player anew, on the first server. Gives the data of its login; null without one.
    JsonValue prepare(const std::string& pattern);
    // That player as they were left; without a name whoever logged in last.
    JsonValue logInAgain(const std::string& pattern);
    // Changes whoever entered last, as a part of a pattern would. What is told goes with the next reply.
    bool change(const JsonValue& part, bool isTold);
    // The state, with "kept" as one more member.
    JsonValue recordOfLastPlayer() const;
    // To a moment of the calendar; false when the words are none.
    bool setClock(std::string_view words);

private:
    struct Login {
        std::string uid;  // The player's on that server.
        std::string salt;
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
    JsonValue obey(const Call& call);
    void passTime(const std::string& uid);  // What that brings is no secret: the next reply tells it.
    bool act(const std::string& uid, const std::function<void(Turn&)>& work, bool isTold);

    // All that outlasts a restart.
    JsonValue record() const;
    void recall(const JsonValue& record);
    bool write(JsonValue record) const;
    // Refuses when it fails, and then all is as it was after the last time.
    void save();

    std::string m_file;
    std::string m_checkFile;
    std::string m_url;
    JsonValue m_servers;
    JsonValue m_accounts;  // By name: uid, salt, hash, mail.
    Players m_players;
    // By the digest of their ids: the player's "uid", and "last", the serial and reply of the last command.
    JsonValue m_sessions;
    JsonValue m_untold;  // By uid.
    JsonValue m_servicesSaved, m_servicesMemory;
    JsonValue m_lastSaved;
    std::string m_lastAccount, m_lastPlayer;  // Uids.
    std::map<std::string, Login> m_logins;    // By select token.
};

}  // namespace standin
