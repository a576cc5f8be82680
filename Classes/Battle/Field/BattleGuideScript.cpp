/*
 * Hands out a stage's dialogues by wave, round and unit, and decides when single tips are due.
 * loadGuide() must run first: it fills the script and the flags that take() checks. The dialogues
 * then leave through take(), which removes them from this copy, while lessons already taught are
 * kept in the device's settings and outlast the battle.
 */
#include "Classes/Battle/Field/BattleGuideScript.h"

#include <algorithm>
#include <utility>

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/core/Settings.h"

namespace {

constexpr const char* ElementsTaught = "Wuxing_Guide";
constexpr const char* BackRowTaught = "back_hero_guide";

void markTaught(const char* lesson) { Settings::device().keep(lesson, true); }

// "dungeon_1_5_10_1" is a wave of "dungeon_1_5_10", not of "dungeon_1_5_1".
bool isWaveOf(std::string_view key, const std::string& stage) {
    // The rest after the stage must be digits only: for "dungeon_1_5" the key "dungeon_1_5_10_1"
    // leaves "10_1", which is refused.
    if (!key.starts_with(stage + "_")) return false;
    key.remove_prefix(stage.size() + 1);
    return !key.empty() && std::ranges::all_of(key, [](char c) { return c >= '0' && c <= '9'; });
}

std::string roundKey(int round) { return "round_" + std::to_string(round); }

}  // namespace

JsonValue BattleGuideScript::readFile() {
    JsonValue script;
    Table::loadJsonFile("config/battle_guide.json", script);
    return script;
}

void BattleGuideScript::loadGuide(const std::string& stage, bool isStageNew) {
    // Read afresh, because take() has removed the talks already heard from the old copy.
    m_script = readFile();
    m_stage = stage;
    m_isTutorial = m_isTalkMode = false;
    if (stage.empty()) return;
    for (const auto& [key, wave] : m_script.members()) {
        if (!isWaveOf(key, stage)) continue;
        const bool onlyTalks = wave["type"].textView() == "talk";
        m_isTalkMode = onlyTalks && isStageNew;
        m_isTutorial |= !onlyTalks;
    }
    // Only ever switched on: a later stage that is not listed leaves it set.
    for (const auto& [name, taught] : m_script["wuxing_guide"]["guanka"].members())
        m_teachesElements |= taught.textView() == stage;
}

JsonValue BattleGuideScript::take(int wave, const std::string& key) {
    const std::string section = m_stage + "_" + std::to_string(wave);
    if (!(m_isTutorial || m_isTalkMode) || !m_script[section].has(key)) return {};
    // Copied before the removal below, which makes a second request for the same key return null.
    JsonValue talk = m_script[section][key];
    m_script.edit(section).remove(key);
    return talk;
}

// It stands under round 0, in a wave that says it has one.
JsonValue BattleGuideScript::takeOpeningTalk(int wave) {
    const JsonValue& script = m_script[m_stage + "_" + std::to_string(wave)];
    return script["battle_begin"].isNull() ? JsonValue() : take(wave, roundKey(0));
}

JsonValue BattleGuideScript::takeRoundTalk(Moment now) { return take(now.wave, roundKey(now.round)); }

JsonValue BattleGuideScript::takeHeroTalk(Moment now, const std::string& heroId, TeamType team, int pos) {
    // A talk for this very unit goes before one for its place, as "round_2_" plus the id. If both
    // exist, the second stays in the script and comes with the next request in that round.
    if (JsonValue talk = take(now.wave, roundKey(now.round) + "_" + heroId); !talk.isNull()) return talk;
    return take(now.wave,
                roundKey(now.round) + "_hero" + std::to_string(static_cast<int>(team)) + std::to_string(pos));
}

void BattleGuideScript::noteImmunity() {
    if (!m_teachesElements || Settings::device().getBool(ElementsTaught)) return;
    // Marked as soon as the tip is due, so further immunities earn no second one.
    markTaught(ElementsTaught);
    m_isElementTipDue = true;
}

std::string BattleGuideScript::takeWuxingTip() {
    return std::exchange(m_isElementTipDue, false) ? m_script["wuxing_guide"]["action_end"]["des"].asText()
                                                   : "";
}

bool BattleGuideScript::isGuideShowBackTeam(int pos) const {
    const BattleManager& battle = theBattle();
    if (battle.getBattlePattern() != Battle_Pattern::Campaign || isBackTeamTaught()) return false;
    if (!battle.isBackTeamExist(4) && !battle.isBackTeamExist(5)) return false;
    // Only the first occupied front place gets the hint: with heroes at 2 and 3, it is true for 2
    // and false for 3.
    for (int front = 1; front <= 3; ++front)
        if (battle.isBackTeamExist(front)) return front == pos;
    return false;
}

bool BattleGuideScript::isBackTeamTaught() { return Settings::device().getBool(BackRowTaught); }

void BattleGuideScript::recordGuideShowBackTeam() { markTaught(BackRowTaught); }
