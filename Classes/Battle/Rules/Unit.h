#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/Battle/Rules/Skills/SkillInfo.h"
#include "Classes/Battle/Rules/Step.h"
#include "engine/core/Text.h"

namespace rules {

enum Stat { Attack, Defense, Velocity, Lucky, Evasion };
constexpr int statCount = 5;

// What units and spirits have in common: a place, the values of their record, and skills.
struct Fighter {
    Fighter(TeamType side, int position, const JsonValue& values, SkillSet::Owner owner);

    TeamType team;
    int pos;
    JsonValue record;  // As the reply gave it: the "award" is here too.
    std::string sid;
    int style;                         // The element: 1 fire, 2 water, 3 wood, 6 light, 7 dark.
    int occupation;                    // The career, 1 to 4.
    std::array<int, statCount> stats;  // Without buffs.
    SkillSet skills;
    JsonValue dumpAtLoad;  // What the formula script sees of it.
};

// A unit's companion. Nothing hurts or changes it. The leader's gathers power for an ultimate.
struct Spirit : Fighter {
    Spirit(TeamType side, int position, const JsonValue& values);

    int power;
    int fullPower;
};

// One fighter on the field, and what follows from its values and buffs. The rules change it.
struct Unit : Fighter {
    Unit(TeamType side, int position, const JsonValue& values);

    UnitState state() const;
    bool isDoctor() const { return occupation == 4; }
    bool isMonster() const { return contains(sid, "monster_"); }
    bool isCanAction() const { return !isDead || isAttrExist("zombie"); }
    bool isOnSliented() const { return isAttrExist("seal_skill"); }
    bool isOnColded() const { return isAttrExist("cold"); }
    bool isSilenced() const { return isOnSliented() || isOnColded(); }
    bool isEnergyFull() const { return energy == energyMax; }
    // Null also when it would cost no energy, and so be cast for ever.
    const SkillInfo* getCastableUltimate() const { return energyMax < 1 ? nullptr : skills.getBiSkill(); }
    // The ultimate may be ordered now.
    bool isCastSkill() const;
    bool isSpiritAtWork() const { return spirit && isLeader && spirit->skills.getBiSkill(); }
    bool isSpiritReady() const { return !isDead && isSpiritAtWork() && spirit->power >= spirit->fullPower; }

    int getHp() const { return isAttrExist("zombie") ? -1 : hp; }
    bool isHpFull() const { return hp == hpMax; }
    double getHpPercent() const;
    // With buffs, and never below 0.
    int getStat(Stat stat) const;

    bool isAttrExist(std::string_view name) const { return getBufOfList(name) || isGiftAttrExist(name); }
    bool isGiftAttrExist(std::string_view name) const;
    const Buffer* getBufOfList(std::string_view name) const;
    std::int64_t getGiftAttr(std::string_view name) const;
    std::int64_t getAllBufValue(std::string_view name) const;
    std::string_view getRoundSkill(int round) const;

    // For the formula script: the values of this moment, and those at load.
    JsonValue getInfoToJson() const;
    JsonValue getDefaultToJson() const;

    UnitIndex index = nobody;
    std::string onlyKey;
    bool isLeader = false;
    bool isFriend = false;
    int fightTimes;  // 0 in its first fight.
    std::optional<Spirit> spirit;

    int hp;
    int hpMax;
    int energy;
    int energyMax;
    bool isDead;
    bool hasGainedEnergy = false;  // In this step.
    bool isCastBiSkill = false;    // The player has ordered the ultimate.
    std::vector<Buffer> buffers;   // Timed; one of a name.
    std::vector<Buffer> giftAttrs;
    std::vector<PassvieBuffer> passives;
    std::map<int, std::string> skillRecord;  // The turn skill of each round.
};

}  // namespace rules
