#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Tables/Table.h"

// What the parts of MGuild share: its tables, what it knows, and its one way of asking. For their sources
// only.
struct GuildState {
    // All that ends when the player leaves a guild.
    struct Membership {
        std::string id;
        JsonValue guild;
        JsonValue ranks;  // The rankings' members of the replies, by their names there.
        JsonValue guardGuilds, guardMembers;
        JsonValue war, defender;
        long warList = 0;  // The number of the request that brought `war`; later ones have higher numbers.
        std::map<std::string, JsonValue> messages;
        std::map<std::string, std::set<std::string>> threads;  // Ids of messages, by board.
    };
    struct Player {
        Membership member;
        JsonValue guilds;  // Every guild that was met, by id.
        std::vector<std::string> found;
        JsonValue guardCalendar, seasons, offers;
        bool isGuardShown = false;
    };

    static GuildState& get();
    static Player& player() { return get().m_player; }
    // Empty as soon as the player's record names another guild, or none: most replies pass MGuild by.
    static const Membership& member();
    static const JsonValue& own() { return member().guild; }

    // `answered` gets the reply's data, after it has been merged.
    static void ask(const MNetwork::Command& command,
                    std::function<void(const JsonValue& data)> answered = nullptr,
                    std::function<void()> ended = nullptr);
    static void askFor(ForView<> done, const MNetwork::Command& command);

    // The names of an object's members; a null one has been deleted.
    static std::vector<std::string> idsOf(const JsonValue& object);
    // The same, from the lowest key up.
    template <class Key>
    static std::vector<std::string> sorted(const std::vector<std::string>& ids, Key keyOf) {
        std::multimap<decltype(keyOf(ids[0])), std::string> byKey;
        for (const std::string& id : ids) byKey.emplace(keyOf(id), id);
        std::vector<std::string> inOrder;
        for (auto& [key, id] : byKey) inOrder.push_back(std::move(id));
        return inOrder;
    }

    void merge(const JsonValue& data);
    void forget() { m_player = {}; }

    Table levels{"json/guard_lv.json"}, guards{"json/guard.json"}, badges{"json/guild_badge.json"};
    Table warTerms{"json/guildpk.json"}, warScores{"json/guildpk_score.json"};

private:
    void mergeOwn(JsonValue news);
    void mergeMessage(const std::string& id, const JsonValue& news);

    Player m_player;
};
