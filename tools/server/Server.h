#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/ClientSettings.h"
#include "engine/core/JsonValue.h"

namespace standin {

// A game server small enough to live inside the client: router, login server, game servers and resource
// files, over HTTP. It speaks the real protocol and follows made-up time. One who plays alone, a test or a
// scripted run may also tell it to misbehave.
class Server {
public:
    struct Options {
        std::string folder;  // Keeps accounts and players; files below "resources" are handed out.
        std::string address = "127.0.0.1";
        int port = 0;  // 0: any that is free.
    };
    // Takes key and salt from the settings, and writes its own addresses there.
    Server(const Options& options, ClientSettings& settings);
    ~Server();

    bool isRunning() const;
    std::string url() const;

    // "late 3", "late 0.05..0.3" (for each answer another time), "error 100179", "status 500", "spoil 7",
    // "empty" (no data), "silent", "broken" or "cut" (the connection ends too early), "reworded", "less" or
    // "more" (see docs/driver.md), then the command, page or file that it is about, or nothing for all;
    // "normal" ends all of it. False when it isn't understood. Main thread.
    bool behave(const std::vector<std::string>& words);
    // What "normal" is from now on.
    bool behaveUsually(const std::vector<std::string>& words);
    static const char* behaviours();
    // How many late answers are ready, and wait for nothing but the clock. Any thread.
    int heldAnswers() const;

    // See World. Any thread.
    JsonValue prepare(const std::string& pattern);
    JsonValue logInAgain(const std::string& pattern);
    bool change(const JsonValue& part, bool isTold);
    JsonValue recordOfLastPlayer();
    bool setClock(const std::string& words);

    // --- For scripts. Any thread.
    // The arguments of each time that this command or page has arrived since forgetArrivals(). Those of a
    // page or an account may be secrets: they are not kept.
    std::vector<JsonValue> arrivalsOf(const std::string& name) const;
    void forgetArrivals();
    // Does what an area has taught it under the first word (see ScriptWords). Gives why it failed, or an
    // empty text; none for an unknown word.
    std::optional<std::string> obey(const std::vector<std::string>& words);
    // See Foe.
    struct Launch {
        BattleLaunch battle;   // Without a kind nobody plays, or it has no foe.
        bool hasNews = false;  // For the client, before it launches.
    };
    Launch launchOf(int kind);

    // A command that does nothing: its reply brings what change() has to tell.
    static constexpr const char* AskForChanges = "standin.changes";

private:
    struct Parts;
    std::unique_ptr<Parts> m;
};

}  // namespace standin
