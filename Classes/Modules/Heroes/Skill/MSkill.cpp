/*
 * Answers questions about skills from one table, which is loaded when an update finishes, together
 * with the combinations derived from it. A figure is a factor that grows with the level, times one
 * of the owner's values. The description builder sets two such figures into the skill's text, if
 * wanted with those of the next level beside them. Questions about a lineup first check its
 * leading places and then go to the combinations.
 */
#include "Classes/Modules/Heroes/Skill/MSkill.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "engine/Sprite.h"
#include "engine/core/Joined.h"

namespace {

// A cell may hold a number or its text. Text that doesn't begin with a number counts as 0, as
// strtof() has it.
float fractionOf(const JsonValue& number) {
    return number.isText() ? std::strtof(number.asText().c_str(), nullptr)
                           : static_cast<float>(number.toDouble());
}

// What a skill's factor multiplies. One that grows with no value is told in per cent.
int scaleOf(const SkillStats& stats, std::string_view name) {
    // The empty name makes a factor of 0.15 read as 15. A name that isn't listed gives 0, and so a
    // figure of 0, which skillDescOfvalue() leaves out.
    const std::pair<std::string_view, int> scales[] = {{"", 100},
                                                       {"hp", stats.hp},
                                                       {"attack", stats.attack},
                                                       {"defense", stats.defense},
                                                       {"Velocity", stats.velocity},
                                                       {"lucky", stats.lucky},
                                                       {"evasion", stats.evasion}};
    for (const auto& [known, scale] : scales)
        if (name == known) return scale;
    return 0;
}

// A hero whose skill is at level 3 is reckoned at level 4 with one extra level; the values are the
// hero's present ones in both cases.
float valueForHero(std::string_view key, std::string_view id, int extraLevels, int which) {
    const int level = MHero::levelOfSkill(key, id) + extraLevels;
    return MSkill::Calculate_xg_new(MHero::skillStatsOfKey(key), id, level, which);
}

void replaceAll(std::string& text, std::string_view what, std::string_view with) {
    // The search goes on behind the inserted text, so a replacement that contains `what` isn't
    // replaced again. `what` must not be empty: it would be found without end.
    for (auto at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
        text.replace(at, what.size(), with);
}

// The first place is written %1%, so "%1%%" shows a percentage and "%1% damage" doesn't. Only the
// first occurrence is looked at.
bool isPercentage(std::string_view description, int which) {
    const std::string place = "%" + std::to_string(which) + "%";
    const auto at = description.find(place);
    return at != description.npos && description.substr(at + place.size()).starts_with('%');
}

// The careers are read from these places without a further check, so this must hold first.
bool canCombine(const std::vector<std::string>& heroIds) {
    return heroIds.size() >= Combinations::Places &&
           std::none_of(heroIds.begin(), heroIds.begin() + Combinations::Places,
                        std::mem_fn(&std::string::empty));
}

}  // namespace

MSkill* MSkill::instance() { return Session::manager<MSkill>(); }

void MSkill::onUpdateFinished() {
    // The combinations are built from the rows, so the table has to be loaded before them.
    m_skills.load();
    m_combinations = Combinations(m_skills.rows());
}

Color MSkill::fontColorOfId(Id id) {
    constexpr int HighestRank = 5;
    const int rank = qualityOfId(id);
    return rank <= HighestRank ? colorOfQuality(rank) : Color{};
}

std::string MSkill::pathIconOfId(Id id) { return joined({"download/images/spirit_skill/", id, ".png"}); }

Ref<Sprite> MSkill::iconOfId(Id id) { return Sprite::create(pathIconOfId(id)); }

void MSkill::effectOfSkill(Id id, std::string& effect1, std::string& effect2) {
    effect1 = skillOfId(id)["effects1"].asText();
    effect2 = skillOfId(id)["effects2"].asText();
}

float MSkill::Calculate_xg_new(const SkillStats& stats, Id id, int level, int which) {
    // The columns exist for two figures; any other number gives 0.
    if (which != 1 && which != 2) return 0;
    const JsonValue& skill = skillOfId(id);
    const std::string column = which == 1 ? "skill_xg1_" : "skill_xg2_";
    // The first column is the factor at level 1, the second what each further level adds. With
    // 0.5, 0.1 and an attack of 200, level 3 gives (0.5 + 2 * 0.1) * 200 = 140.
    const float factor =
        fractionOf(skill[column + "2"]) + static_cast<float>(level - 1) * fractionOf(skill[column + "3"]);
    return factor * static_cast<float>(scaleOf(stats, skill[column + "1"].textView()));
}

float MSkill::skill_xg1OfKey(std::string_view heroKey, Id id, int extraLevels) {
    return valueForHero(heroKey, id, extraLevels, 1);
}

float MSkill::skill_xg2OfKey(std::string_view heroKey, Id id, int extraLevels) {
    return valueForHero(heroKey, id, extraLevels, 2);
}

std::string MSkill::textOfValue(float value) {
    // Rounded to a tenth first, so that 12.04 becomes "12.0" and is then shown as "12", while 12.5
    // keeps its fraction.
    const std::string exact = formatPrintf("%.1f", {value});
    return value > 50 || exact.ends_with('0') ? formatPrintf("%.0f", {value}) : exact;
}

std::string MSkill::skillDescOfvalue(const SkillStats& stats, Id id, int level, bool isMax, bool richText) {
    const std::string description = descOfId(id);
    std::vector<TextArgument> figures;
    for (const int which : {1, 2}) {
        const float value = Calculate_xg_new(stats, id, level, which);
        if (value == 0) continue;  // The second moves up.
        const std::string stat = skillOfId(id)["skill_xg" + std::to_string(which) + "_1"].asText();
        const bool isWhole = stat == "hp" || stat == "attack";  // Life and damage have no tenths.
        const auto textOf = [=](float amount) {
            return isWhole ? formatPrintf("%.0f", {amount}) : textOfValue(amount);
        };
        std::string figure = textOf(value);
        // With `isMax` the bare figure goes in, and a per cent sign in the description itself
        // serves it.
        if (!isMax) {
            figure += MLanguage::getString(richText ? "%</Cya(下一级" : "%(下一级");
            figure += textOf(Calculate_xg_new(stats, id, level + 1, which)) + (richText ? "%)>" : "%)");
            // Both figures got per cent signs above. Where the description has none behind the
            // place they go again: 120%(...140%) becomes 120(...140).
            if (!isPercentage(description, which)) std::erase(figure, '%');
        }
        figures.emplace_back(figure);
    }
    std::string text = MLanguage::getString(description, figures);
    // Each figure has brought its own per cent signs.
    if (!isMax) richText ? replaceAll(text, ">%", ">") : replaceAll(text, ")%", ")");
    return text;
}

CombinationHero MSkill::combinationHeroOfFormation(const std::vector<std::string>& heroIds) {
    return canCombine(heroIds) ? instance()->m_combinations.earnedBy(heroIds) : CombinationHero{};
}

CombinationCareer MSkill::combinationCareerOfFormation(const std::vector<std::string>& heroIds) {
    if (!canCombine(heroIds)) return {};
    std::vector<int> careers;
    // Exactly three go on: earnedBy() compares whole lists, so the career of a fourth hero would
    // keep a combination of three from fitting.
    for (std::size_t place = 0; place < Combinations::Places; ++place)
        careers.push_back(MHero::careerOfId(heroIds[place]));
    return instance()->m_combinations.earnedBy(careers);
}

std::vector<CombinationHero> MSkill::combinationsOfHero(std::string_view heroId) {
    std::vector<CombinationHero> found;
    // The count is the number of copies to insert: 0 leaves the combination out, 1 adds it once.
    for (const CombinationHero& combination : combinations().ofHeroes)
        found.insert(found.end(), std::ranges::count(combination.heroes, heroId), combination);
    return found;
}

void MSkill::upGrade(std::string_view heroKey, int slot) {
    // The request carries the slot's name. The cast checks nothing, so `slot` must be a value of
    // the enum.
    const char* slotName = MHero::nameOfSkillSlot(static_cast<MHero::SkillSlot>(slot));
    MNetwork::request({"Zerizur.upgrade_skill", heroKey, slotName});
}
