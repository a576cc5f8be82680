#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Adventure/Drift/Encounter.h"

// What a player can ask for on the walk through a sub-area. Each reply is what they meet next.
struct DriftWalk {
    std::string area, subArea;
    std::function<void(const Encounter&)> met;
    ForView<> failed;  // However it came to nothing.

    void go() const;  // A step, or the sub-area's award where that waits.
    void takeAward() const;
    void openChest(const std::string& key) const;  // "master_key", the chest's own key, or "energy".
    void playGame() const;
    void playGameEnd(const JsonValue& award) const;
    void takeFeverAward() const;

private:
    // `read` says what was met; how far that has moved the player is the same for all.
    void ask(JsonValue command, std::function<Encounter(const JsonValue& data)> read) const;
};
