#pragma once

#include <functional>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/Patience.h"

// All that the server knows of the player, in one reply. It replaces what the managers know, which every
// other reply only changes. It comes at the login and after an absence; and, without a word to the player,
// when the day has turned or the managers may be out of date. What pages have asked for follows it: see
// keepAsking().
class PlayerRecord : public Module {
public:
    static PlayerRecord* instance() { return Session::manager<PlayerRecord>(); }
    // Seconds over which players ask for the new day, so that not everybody does in the same one.
    static inline int spread = 30;

    void load(std::function<void()> answered, std::function<void()> ended);  // At the login.
    void reload();                                                           // Once at a time.
    // What is known may be out of date: an answer stayed unclear, or came after a younger one.
    void doubt() { m_state.isInDoubt = true; }
    bool isInDoubt() const { return m_state.isInDoubt; }
    // Fetches it if that is due. Pages ask this all the time.
    void keepUpToDate();
    int edition() const { return m_state.edition; }  // Rises with each that has come.
    // Seconds from the turn of the day until this player asks for what shows only as red dots.
    int lag() const { return m_state.lag; }

    void onLogout() override { m_state = {}; }

private:
    struct State {
        int edition = 0;
        long turnsAt = 0;
        int lag = 0;
        bool isInDoubt = false;
        bool isReloading = false;
        Patience patience;
    };

    RequestOutcome taking(std::function<void()> answered, std::function<void()> ended);

    State m_state;
};
