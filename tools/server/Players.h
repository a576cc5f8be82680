#pragma once

#include <functional>
#include <string>

#include "tools/server/Turn.h"

namespace standin {

// The game on the stand-in server: every player, how one is made, and what a command does to one.
// Who may ask is the World's business. One thread at a time.
class Players {
public:
    struct Identity {
        std::string uid, name, leader;
    };

    static constexpr int NameTaken = 100199;  // The error id.

    // `patterns` has a folder for each prepared player; `saved` is as all() gave it.
    Players(std::string patterns, JsonValue saved)
        : m_patterns(std::move(patterns)), m_all(std::move(saved)) {}
    void recall(JsonValue saved) { m_all = std::move(saved); }

    bool has(const std::string& uid) const { return m_all.has(uid); }
    void requireFreeName(std::string_view name);
    JsonValue randomNames();  // A list of some that nobody has; others each time.
    const JsonValue& all() const { return m_all; }

    // A new player, with what the pattern has beyond that. Takes the place of one with the same uid.
    void create(const Identity& identity, const std::string& pattern = "new");
    // Gives the reply's data; throws a Turn::Refusal, and then nothing has changed.
    JsonValue play(const std::string& uid, const JsonValue& command, const std::function<void(Turn&)>& answer,
                   Turn::Telling telling = Turn::Telling::Changes);

    // For a look at the player and the world: what is done to it is not kept.
    Turn turnOf(const JsonValue& player, const JsonValue& command = {}) {
        return {player, command, m_library};
    }

    // A part of a pattern: members of the state, beside "kept" for the server's own and "award" to be given.
    // Objects are merged, and null takes a member away. "@null" is a null that stays; "@-3d", "@now" and any
    // other moment of the calendar are that time.
    static void applyPart(Turn& turn, JsonValue part);

private:
    bool isNameTaken(std::string_view name);
    void applyPattern(Turn& turn, const std::string& pattern) const;

    std::string m_patterns;
    JsonValue m_all;  // By uid.
    Library m_library;
    JsonValue m_nameGiver;  // Keeps the seed of the random names.
};

}  // namespace standin
