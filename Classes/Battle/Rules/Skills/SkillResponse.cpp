/*
 * Turns the script's answer, sorted by effect, into entries sorted by unit. ResponseWriter goes
 * through the sections in a fixed order and writes each into the entry of its side and position.
 * Sections name units in three ways: by tags that start with a side's letter, by position keys, or
 * by bare numbers. What comes out is what dealSkillResult later reads, so the names and shapes of
 * the effects must match there.
 */
#include "Classes/Battle/Rules/Skills/SkillResponse.h"

#include "Classes/Battle/Rules/Effect.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// "a3" gives 3, and a lone "a" gives 0. Callers treat 0 differently: setEffects skips it,
// getValuePos makes it 1.
int secondDigit(std::string_view key) { return key.size() < 2 ? 0 : leadingInt(key.substr(1, 1)); }

// A script has one name for gaining and losing a stat.
JsonValue renamed(JsonValue section, bool isHelpful) {
    // isHelpful picks which of the effects that share a script name is meant: the gain for the
    // buff section, the loss for the debuff section.
    for (const Effect& effect : Effect::all()) {
        if (effect.inScript.empty() || effect.isHelpful != isHelpful || section[effect.inScript].isNull())
            continue;
        section.set(effect.name, section[effect.inScript]);
        section.remove(effect.inScript);
    }
    return section;
}

// Writes the sections of a result into the entries. An entry for an empty position is never delivered.
class ResponseWriter {
public:
    ResponseWriter(TeamType casterTeam, Teams& teams) : m_team(casterTeam), m_teams(teams) {}

    // Where two sections write the same effect, the later one wins.
    SkillResponse write(const JsonValue& result) {
        for (const auto& [tag, amount] : result["add_energy"].members())
            setByTag(tag, "add_energy", JsonValue::object({{"value", scriptInt(amount)}}));
        setAmounts(result["add_hp"], m_team, "add_hp");
        setEffects(renamed(result["buff"], true), Section::Buff);
        setEffects(renamed(result["debuff"], false), Section::Debuff);
        setEffects(result["effect"], Section::Effect);
        for (const auto& [key, times] : result["hit_times"].members())
            entry(m_team, key).set("hit_times", times);
        for (const auto& [tag, unused] : result["pure"].members()) setByTag(tag, "pure", JsonValue::object());
        // Bare positions of the caster's side: 3 becomes the key "p3".
        for (const JsonValue& pos : result["revive"].items())
            entry(m_team, keyOf(scriptInt(pos))).set("revive", JsonValue::object({{"value", 1}}));
        for (const auto& [stat, values] : result["set_attr"].members())
            for (const auto& [key, value] : values.members())
                entry(m_team, key).edit("set_attr").set(stat, scriptInt(value));
        // The one section without tags that goes to the side opposite the caster.
        setAmounts(result["skill_dmg"], getOtherTeam(m_team), "skill_dmg");
        // Has to come last, as it rewrites heals that the sections above have written. Only the
        // presence of "vampire" counts, not its content.
        if (result.has("vampire")) markHealsAsStolen();
        // The response is moved out, so a writer is good for one write.
        return std::move(m_response);
    }

private:
    enum class Section { Buff, Debuff, Effect };

    static std::string keyOf(int pos) { return "p" + std::to_string(pos); }
    JsonValue& entry(TeamType team, std::string_view key) { return m_response.side(team).edit(key); }

    // "a3" is position 3 of the caster's side, "b3" of the other.
    void setByTag(std::string_view tag, std::string_view effect, JsonValue record) {
        // Tags with another first letter are ignored. The letters are relative: when the monsters
        // cast, "a3" is written to monsterTeam as "p3".
        if (!tag.starts_with('a') && !tag.starts_with('b')) return;
        const TeamType team = tag.starts_with('a') ? m_team : getOtherTeam(m_team);
        entry(team, keyOf(secondDigit(tag))).set(effect, std::move(record));
    }

    // These never reach the friend.
    void setAmounts(const JsonValue& section, TeamType team, std::string_view effect) {
        for (const auto& [key, amount] : section.members())
            if (m_teams.getHero(team, getValuePos(key))) entry(team, key).set(effect, scriptInt(amount));
    }

    void setEffects(const JsonValue& effects, Section section) {
        for (const auto& [name, records] : effects.members()) {
            for (const auto& [tag, given] : records.members()) {
                // Position 0 is nobody, but an entry for it would be delivered to position 1.
                if (given.isNull() || secondDigit(tag) == 0) continue;
                // A plain value such as 1 still brings the effect, with a record that holds
                // nothing but "helpful".
                JsonValue record = given.isObject() ? given : JsonValue::object();
                // What comes in the "effect" section counts as not helpful, like a debuff.
                record.set("helpful", section == Section::Buff ? 1 : 0);
                // Under the name "add_hp" it would take the place of the unit's direct heal, which
                // applyEffect handles in another way.
                setByTag(tag, section == Section::Effect && name == "add_hp" ? "buf_add_hp" : name,
                         std::move(record));
            }
        }
    }

    // A heal of 120 becomes an object of type "vampire" with the value 120; healBySkill tells the
    // two shapes apart by that type. Entries without a heal stay as they are.
    void markHealsAsStolen() {
        for (const auto& [key, effects] : m_response.side(m_team).members()) {
            if (!effects.has("add_hp")) continue;
            JsonValue stolen =
                JsonValue::object({{"type", "vampire"}, {"value", effects["add_hp"].asInt32()}});
            entry(m_team, key).set("add_hp", std::move(stolen));
        }
    }

    TeamType m_team;
    Teams& m_teams;
    SkillResponse m_response;
};

}  // namespace

SkillResponse SkillResponse::of(const JsonValue& result, TeamType casterTeam, Teams& teams) {
    return ResponseWriter(casterTeam, teams).write(result);
}

int getValuePos(std::string_view key) { return std::max(secondDigit(key), 1); }

}  // namespace rules
