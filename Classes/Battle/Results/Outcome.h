#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "engine/core/JsonValue.h"

// How a battle ended, as every result screen gets it for its parameters. The one place
// that knows how the battle's last reply spells things.
class Outcome {
public:
    struct Parts {
        Battle_Pattern kind = Battle_Pattern::Campaign;
        BattleLaunch launch;
        JsonValue reply;   // The last one, whole.
        JsonValue corps;   // The player's side in the last wave.
        std::string boss;  // Who stood in front on the other side, if a monster.
        int levelBefore = 0;
        Amount expBefore = 0;
    };
    static JsonValue parametersOf(const Parts& parts);
    explicit Outcome(JsonValue parameters) : m_parts(std::move(parameters)) {}

    Battle_Pattern kind() const { return Battle_Pattern(m_parts["kind"].asInt()); }
    const JsonValue& launch() const { return m_parts["launch"]; }
    int team() const { return m_parts["team"].asInt(); }
    bool isLimited() const { return m_parts["limited"].asBool(); }  // A stage of limited time.
    std::string stage() const { return launch()["stage"].asText(); }
    std::string battlefield() const { return launch()["background"].asText(); }  // Its picture.
    bool isDuel() const;  // Against another player's lineup.

    struct Hero {
        int place;  // From 1.
        std::string key, id;
        int level;  // As it went into the battle.
    };
    std::vector<Hero> heroes() const;
    std::string leaderId() const;

    bool isWon() const { return data()["win"].asInt() == 1; }
    int stars() const;
    const JsonValue& award() const { return data()["award"]; }
    // The things and diamonds of it. Heroes are revealed one by one, and all else is counted.
    std::vector<Element> loot() const;
    // What the award has besides the figures on the result's page: heroes and loot.
    JsonValue finds() const;
    Amount expGained() const;
    int levelsGained() const;
    struct Ranks {
        int before, after;
    };
    std::optional<Ranks> arenaRanks() const;  // Only of a fight for a rank.
    int guildScore() const;

    int freeRevives() const { return data()["free_num"].toInt(); }
    Amount reviveCost() const { return freeRevives() > 0 ? 0 : data()["cost"].toAmount(); }
    const JsonValue& teamScores() const { return data(); }  // Among much else.
    struct Health {
        long long left, whole;
    };
    Health bossHealth() const;
    std::string bossId() const { return m_parts["boss"].asText(); }

    // On to the page that follows the battle.
    void leave() const;
    void leaveAfterLoot() const;

private:
    const JsonValue& data() const { return m_parts["reply"]["data"]; }

    JsonValue m_parts;
};
