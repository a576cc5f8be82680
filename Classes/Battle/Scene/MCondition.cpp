/*
 * Answers from eight tables how battles look and sound and what is said around them.
 * onUpdateFinished loads the tables; after that the getters turn a row into a path, a sound name
 * or an EffectArt, and put a default where a cell is missing. getStoryCard names the speakers, so
 * that BattleNeeds can have their figures fetched. Only envEffectOfList and showPiaoliuStory put
 * something on the screen themselves.
 */
#include "Classes/Battle/Scene/MCondition.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Widgets/Story/StoryPannel.h"
#include "engine/Director.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

namespace {

// Empty stays empty; otherwise a missing sound would become the file name ".mp3".
std::string soundOf(const JsonValue& name) { return name.textView().empty() ? "" : name.asText() + ".mp3"; }

// Tables write these as integers or as texts.
int numberOr(const JsonValue& value, int otherwise) {
    // Both 2 and "2" give 2; a missing cell gives `otherwise`.
    return value.isInt() || value.isText() ? value.toInt() : otherwise;
}

std::string partOr(const std::vector<std::string>& parts, std::size_t index) {
    return index < parts.size() ? parts[index] : "";
}

// The table counts y from the top.
Vec2 sceneryPlace(const std::string& text) {
    // "100,200" gives x 100 and a y 200 below the top. A text without exactly two parts gives the
    // upper left corner.
    const auto parts = split(text, ",");
    const float top = Director::DesignSize.height;
    if (parts.size() != 2) return {0, top};
    return {std::strtof(parts[0].c_str(), nullptr), top - std::strtof(parts[1].c_str(), nullptr)};
}

// Searches nested objects for "chara_id_1" and gathers its values in the order of their first
// mention. A value that contains "player" stands for the player's own leader card.
void addSpeakers(const JsonValue& lines, std::vector<std::string>& cards) {
    for (const auto& [key, value] : lines.members()) {
        if (key != "chara_id_1") {
            addSpeakers(value, cards);
            continue;
        }
        std::string card = value.asText();
        if (contains(card, "player")) card = MPlayerData::leader_card();
        if (!card.empty() && std::ranges::find(cards, card) == cards.end()) cards.push_back(card);
    }
}

// Keeps whole lines under their old keys, so that addSpeakers sees one stage's part of the table.
JsonValue linesWith(const JsonValue& table, const std::string& part) {
    JsonValue lines = JsonValue::object();
    for (const auto& [key, line] : table.members())
        if (contains(key, part)) lines.set(key, line);
    return lines;
}

// What the keys of a drift map's dialogue begin with.
std::string piaoliuStory(const std::string& map, int step, bool atStart) {
    // Map "m" at step 3 gives "m_3_S" before and "m_3_E" after; the lines are numbered behind
    // that, from "_01".
    return map + "_" + std::to_string(step) + (atStart ? "_S" : "_E");
}

}  // namespace

MCondition* MCondition::instance() { return Session::manager<MCondition>(); }

void MCondition::onUpdateFinished() {
    // Before any table is read: what proves spoilt from then on waits for the next login's update.
    ResConfig::sharedResConfig()->detectResource(MUpdate::instance()->isRepairPutOff());
    for (Table* table :
         {&m_skills, &m_openings, &m_endings, &m_buffs, &m_randomMaps, &m_scenery, &m_blows, &m_driftStories})
        table->load();
    theBattle().forgetFormula();
}

// An empty code, as partOr gives for a missing part, ends up with 770.
Blend MCondition::blendOf(std::string_view code) {
    if (code == "n") return {};
    return {code == "c" ? 768 : 770, 1};
}

// The "alpha" cell holds one code for the cast and one for the hit. "c;n" gives the cast 768 and
// the hit the default blend; with "c" alone the hit gets 770.
EffectArt MCondition::skillEffect(std::string_view skill, const char* column, std::size_t blendIndex) const {
    const JsonValue& row = m_skills[skill];
    return {effects::SkillFolder, row[column].asText(),
            blendOf(partOr(split(row["alpha"].textView(), ";"), blendIndex))};
}

std::string MCondition::getSkillCastSound(std::string_view skill) const {
    return soundOf(m_skills[skill]["soundeffect1"]);
}

std::string MCondition::getSkillOnSound(std::string_view skill) const {
    return soundOf(m_skills[skill]["soundeffect2"]);
}

int MCondition::getSkillRangeType(std::string_view skill) const {
    return numberOr(m_skills[skill]["skill_range"], 1);
}

// A missing or unknown number counts as 2, which is OnEach.
MCondition::Spread MCondition::getSkillOnEffectType(std::string_view skill) const {
    const int type = numberOr(m_skills[skill]["alpha_num"], 2);
    return type == 0 ? Spread::ThriceEach : type == 1 ? Spread::Once : Spread::OnEach;
}

std::string MCondition::bufOfIcon(std::string_view key) const {
    const std::string name = m_buffs[key]["buff"].asText();
    return name.empty() ? "" : "download/images/condition_icon/" + name + ".png";
}

EffectArt MCondition::bufOfEffect(std::string_view key) const {
    const JsonValue& row = m_buffs[key];
    EffectArt art{effects::SkillFolder, row["efficiency"].asText(), blendOf(row["alpha"].textView())};
    // Particles lie in a folder of their own, and only the name tells which kind it is.
    if (art.isParticles()) art.folder = "download/particles/";
    return art;
}

// Careers outside 1 to 4 count as 1, and ranges other than 2 count as 1, so career 7 with range 0
// looks for "1" and "1". The first fitting row wins; without one the callers get JSON_NULL and
// read from it as from a row.
const JsonValue& MCondition::blow(int career, int range) const {
    const std::string wantedCareer = std::to_string(career >= 1 && career <= 4 ? career : 1);
    const std::string_view wantedRange = range == 2 ? "2" : "1";
    for (const auto& [key, row] : m_blows.rows().members())
        if (row["chara"].textView() == wantedCareer && row["range"].textView() == wantedRange) return row;
    return JSON_NULL;
}

EffectArt MCondition::attackEffect(int career, int range) const {
    return {"download/animates/battle/action_effect/", blow(career, range)["effect"].asText(), blendOf("c")};
}

std::string MCondition::attackSound(int career, int range) const {
    return soundOf(blow(career, range)["sound"]);
}

std::vector<std::string> MCondition::getStoryCard(const std::string& stage) const {
    std::vector<std::string> cards;
    // Every key contains the empty text, so without this return an empty stage would gather the
    // speakers of the whole guide script.
    if (stage.empty()) return cards;
    if (isStoryExist(stage)) addSpeakers(linesWith(m_openings.rows(), stage), cards);
    if (isStoryEndExist(stage)) addSpeakers(linesWith(m_endings.rows(), stage), cards);
    // The guide script is searched even when the stage has no story of its own.
    addSpeakers(linesWith(BattleGuideScript::readFile(), stage), cards);
    return cards;
}

bool MCondition::isPiaoliuStoryExist(const std::string& map, int step, bool atStart) const {
    return m_driftStories.has(piaoliuStory(map, step, atStart) + "_01");
}

std::string MCondition::getPiaoliuRandomMapStr() const {
    // Counts down to the chosen row: with three rows and a 2, the first lowers it to 1 and the
    // second to 0, which is taken. The maximum keeps the range valid for an empty table, where the
    // loop does not run and the result is empty.
    int left = randomInt(1, std::max(1, m_randomMaps.rows().size()));
    for (const auto& [key, row] : m_randomMaps.rows().members())
        if (--left == 0) return row["map_n"].asText();
    return {};
}

std::vector<EnvItem> MCondition::getSceneEnvir(std::string_view background) const {
    const JsonValue& row = m_scenery[background];
    // Names, places and blends are parallel lists, matched by their position.
    const auto places = split(row["coordi"].textView(), ";"), blends = split(row["alpha"].toText(), ";");
    std::vector<EnvItem> items;
    for (const std::string& name : split(row["effect"].textView(), ";")) {
        // Each name adds exactly one item, so the size so far is the position of this name.
        const std::size_t index = items.size();
        EnvItem item{{"download/background/effect/", name, blendOf(partOr(blends, index))}, {}};
        // Particles get this blend whatever the table says.
        if (item.art.isParticles()) item.art.blend = blendOf("c");
        // Weather has no place: it falls from the top.
        if (index == 0 || index < places.size()) item.place = sceneryPlace(partOr(places, index));
        items.push_back(std::move(item));
    }
    return items;
}

void MCondition::envEffectOfList(std::string_view background, Node* parent) const {
    // Rises with each item, particles included, though these are drawn at 2. An animation,
    // particles and another animation get 21, 2 and 23.
    int z = 21;
    for (const EnvItem& item : getSceneEnvir(background)) {
        effects::loop(parent, item.art,
                      {.place = item.place, .stretch = 2, .pause = 0.4, .z = item.art.isParticles() ? 2 : z});
        ++z;
    }
}

void MCondition::showPiaoliuStory(const std::string& map, int step, bool atStart, Node* parent,
                                  std::function<void()> ended) const {
    std::vector<StoryMsg> lines = StoryLines::ofStory(m_driftStories.rows(), piaoliuStory(map, step, atStart),
                                                      StoryLines::Moment::Beginning);
    // Must call `ended` itself, as no panel is created that could do so later.
    if (lines.empty()) return ended();
    StoryPannel::create({.lines = std::move(lines), .ended = std::move(ended), .keepsMusic = true})
        ->addTo(parent);
}
