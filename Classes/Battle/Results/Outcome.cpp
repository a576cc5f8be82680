/*
 * Packs the end of a battle into one JSON value and answers the result screens' questions from it.
 * parametersOf writes the keys that the accessors read back, so a key must change on both sides at
 * once. Most answers come from the reply's "data", some from what was noted before the battle, and
 * a few from the live modules. Accessors that return a reference point into the Outcome itself,
 * which therefore has to outlive their use.
 */
#include "Classes/Battle/Results/Outcome.h"

#include <algorithm>
#include <cmath>

#include "Classes/Battle/Scene/BattleExit.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

using Kind = Battle_Pattern;

JsonValue Outcome::parametersOf(const Parts& parts) {
    return JsonValue::object({{"kind", int(parts.kind)},
                              {"launch", parts.launch.parameters},
                              {"team", parts.launch.team},
                              {"limited", parts.launch.kind == &MLevel::LimitFight},
                              {"reply", parts.reply},
                              {"corps", parts.corps},
                              {"boss", parts.boss},
                              {"level", parts.levelBefore},
                              {"exp", parts.expBefore}});
}

bool Outcome::isDuel() const {
    return kind() == Kind::Arena || kind() == Kind::TowerOwner || kind() == Kind::TrialFight;
}

std::vector<Outcome::Hero> Outcome::heroes() const {
    const JsonValue& corps = m_parts["corps"];
    std::vector<Hero> heroes;
    // The lineup maps a place to a key, and "samurai" maps that key to the hero. Places whose key
    // leads to no "sid" are left out, so the result may have gaps in its places.
    for (const auto& [place, key] : corps["lineup"].members())
        if (const JsonValue& hero = corps["samurai"][key.textView()]; !hero["sid"].textView().empty())
            heroes.push_back({leadingInt(place), key.asText(), hero["sid"].asText(), hero["level"].asInt()});
    return heroes;
}

std::string Outcome::leaderId() const {
    const JsonValue& corps = m_parts["corps"];
    // Three steps: the leader's place, the key at that place, then the hero's id.
    return corps["samurai"][corps["lineup"][corps["leader"].toText()].textView()]["sid"].asText();
}

int Outcome::stars() const {
    if (kind() == Kind::GuildStage) return 3;
    // A tower boss has its stars directly in the data, other kinds have them under their stage.
    const JsonValue& won = kind() == Kind::TowerBoss ? data() : data()["guanka"][stage()];
    // Of a stage that was won as well before there may be nothing new to say.
    return won.has("star") ? won["star"].asInt() : MLevel::starOfStage(stage());
}

std::vector<Element> Outcome::loot() const {
    std::vector<Element> loot = Element::elementsOfData(award());
    // Of a hero, coins, 0 gold and an item, only the item remains.
    std::erase_if(loot, [](const Element& prize) {
        if (prize.type == Element::Gold) return prize.count <= 0;
        return prize.type != Element::Equip && prize.type != Element::Item;
    });
    return loot;
}

JsonValue Outcome::finds() const {
    JsonValue finds = JsonValue::object();
    for (const char* kind : {"card", "equip", "item", "gold"})
        if (const JsonValue& part = award()[kind]; !part.isNull() && part != JsonValue(0))
            finds.set(kind, part);
    return finds;
}

Amount Outcome::expGained() const {
    // Never below zero: from 900 to 1250 is 350, while a lower figure in the reply gives 0.
    return std::max<Amount>(0, data()["player"]["exp"].asAmount() - m_parts["exp"].asAmount());
}

// Compares with the player's level at the time of the call, not with one from the reply.
int Outcome::levelsGained() const { return std::max(0, MPlayerData::level() - m_parts["level"].asInt()); }

std::optional<Outcome::Ranks> Outcome::arenaRanks() const {
    // Decided by the request that was answered, not by the kind of battle.
    if (m_parts["reply"]["request"][0].textView() != "Arena.fight") return {};
    return Ranks{data()["old_rank"].toInt(), data()["new_rank"].toInt()};
}

int Outcome::guildScore() const { return data()["clan_battle_data"][MGuild::guildId()]["star"].asInt(); }

Outcome::Health Outcome::bossHealth() const {
    if (kind() == Kind::ChessBoss) {
        const std::string board = launch()["chess_id"].asText();
        return {MChess::hpOfBoss(board), MChess::hpMaxOfBoss(board)};
    }
    if (kind() != Kind::DriftBoss)
        return {data()["spboss_info"]["hp"].asInt64(), data()["spboss_info"]["hp_max"].asInt64()};
    const JsonValue& left = data()["boss_hp"];
    // A fraction is rounded up, so a boss left with 0.3 shows 1 and not 0.
    return {left.isDouble() ? std::llround(std::ceil(left.asDouble())) : left.toAmount(),
            data()["boss_max_hp"].asInt64()};
}

void Outcome::leave() const { leaveBattle({isWon() ? BattleEnd::Won : BattleEnd::Lost, m_parts["reply"]}); }

void Outcome::leaveAfterLoot() const {
    leaveBattle({.outcome = BattleEnd::Won, .reply = m_parts["reply"], .hadLoot = true});
}
