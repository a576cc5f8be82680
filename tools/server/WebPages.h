#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/server/Turn.h"

struct ClientSettings;

namespace standin {

class World;

// One call of a service that stands beside the game: the chat, the channel, the store, the account platform.
// It comes over plain HTTP from whoever likes, or from a script. Turn::refuse ends it with the status 400,
// and undoes what it did to `saved` and to players.
class Visit {
public:
    explicit Visit(World& world) : m_world(world) {}

    // --- What was asked
    JsonValue fields;  // Of the address and the form, as texts; and of a body that is a JSON object.
    std::string body;
    std::vector<std::string> words;  // Of a script's step, after its own.

    // --- What all services and visitors share. Each service keeps to a member of its own.
    JsonValue saved;   // Outlasts a restart.
    JsonValue memory;  // Doesn't.

    // --- The players
    std::string uidOfSession(const std::string& sessionId) const;  // Empty when it is no one's.
    const std::string& lastPlayer() const;                         // Whom a script plays.
    // The data of a login, for a user whom this service has checked; the first one makes the account.
    JsonValue logIn(const std::string& service, const std::string& user);
    // As a command of that player; the client is told of the changes with its next reply.
    void play(const std::string& uid, const std::function<void(Turn&)>& work);
    // Changes nothing: for tables, other players, and a look at this one.
    void look(const std::string& uid, const std::function<void(const Turn&)>& work);

    // --- The answer
    void answer(const JsonValue& value) { reply = value.write(); }
    std::string reply;
    int status = 200;

private:
    World& m_world;
};

// Pages by their paths, "chat/login", for GET and POST alike. The server's faults know them by these names.
struct WebPages {
    using Answer = std::function<void(Visit&)>;
    WebPages(std::initializer_list<std::pair<const char*, Answer>> pages);
    static const Answer* find(std::string_view path);
};

// What a script may ask of an area: {"chat", …} is the step `server chat WORDS`. It fails by refusing.
struct ScriptWords {
    ScriptWords(std::initializer_list<std::pair<const char*, WebPages::Answer>> words);
    static const WebPages::Answer* find(std::string_view word);
};

// Tells the client where a service is. `url` is the server's, and ends in "/".
struct WebAddress {
    using Writing = void (*)(ClientSettings&, const std::string& url);
    WebAddress(Writing writing);
    static void writeAll(ClientSettings& settings, const std::string& url);
};

}  // namespace standin
