#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The session with one game server: which one it is, how it is opened, and what it has told of itself.
class MGameServer : public Module {
public:
    static MGameServer* instance();

    // Takes the login result, with the servers that the account may enter, and chooses one: that of the last
    // time, else the first that the login server recommends.
    void openPage(const JsonValue& loginResult, View* owner) override;
    void newSelectServer(int index);
    // Opens a session on the chosen server; tells whether the resources have to be updated first.
    void newChLogin(ForView<bool> opened);
    // Once the player's state was asked for: without it the way on is the server list, whichever page asked.
    static void leaveEntryIfFailed();
    bool isSessionOfChosenServer() const { return m_session.server == m_chosen; }
    // Makes the account's player on this server.
    struct NewPlayer {
        std::string name, hero;
    };
    void newCreateLogin(const NewPlayer& player, ForView<> refused);
    static void showServerList(const JsonValue& parameters = {});
    // Once all tables are read: into the game, or to the making of a player.
    void go();

    static const JsonValue& getLoginResultArray() { return instance()->m_loginResult; }
    static int get_gameServerId() { return instance()->m_chosen; }
    static std::string sessionId();  // Empty: no player on this server yet.
    static std::string playerUid();
    static std::string getSalt();
    static int getServerNum();
    static std::string getServerName();
    static std::string get_select_token();
    static std::string getUid();  // The account's on this server.
    static int get_use_num();
    static JsonValue get_code_num();
    static std::string gameServerGateway();
    static std::string get_upgrade_url();
    static std::string getDownloadSound();
    static JsonValue getSamuraiList();  // Whom a new player may begin with.
    void updateInviteCode(const JsonValue& counts);

private:
    struct GameSession {
        JsonValue data;       // What the server said when it was opened, or the player made.
        JsonValue resources;  // Where its files are; stays when a player is made.
        int server = -1;
    };

    const JsonValue& chosenServer() const { return m_loginResult["game_server"][m_chosen]; }

    JsonValue m_loginResult;
    int m_chosen = 0;
    GameSession m_session;
};
