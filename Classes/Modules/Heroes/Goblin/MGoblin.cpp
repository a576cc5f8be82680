#include "Classes/Modules/Heroes/Goblin/MGoblin.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Sprite.h"

namespace {

constexpr int HighestGoblinQuality = 5;

bool passesNatureFilter(int nature, int filter) {
    constexpr int natures[] = {HeroTypes::Fire, HeroTypes::Water, HeroTypes::Wood, HeroTypes::Light,
                               HeroTypes::Dark};
    if (filter == MGoblin::AllNatures) return true;
    return filter >= MGoblin::Fire && filter <= MGoblin::Dark && nature == natures[filter - MGoblin::Fire];
}

using GoblinRank = std::pair<int, int>;  // The lower stands first.

// Equals stay as they stand.
void sortGoblins(MGoblin::Keys& keys, const std::function<GoblinRank(const std::string&)>& rankOf) {
    std::vector<std::pair<GoblinRank, std::string>> ranked;
    for (std::string& key : keys) ranked.emplace_back(rankOf(key), std::move(key));
    std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
    for (std::size_t i = 0; i < keys.size(); ++i) keys[i] = std::move(ranked[i].second);
}

GoblinRank rankOfGoblin(const std::string& key, int order) {
    const int quality = MGoblin::qualityOfKey(key), level = MGoblin::levelOfKey(key);
    switch (order) {
        case MGoblin::QualityUp:
            return {quality, level};
        case MGoblin::QualityDown:
            return {-quality, -level};
        case MGoblin::LevelUp:
            return {level, 0};
        case MGoblin::LevelDown:
            return {-level, 0};
        default:
            return {!MGoblin::isUsing(key), -MGoblin::ratingOfKey(key)};
    }
}

MGoblin::Keys namesOfPresent(const JsonValue& object) {
    MGoblin::Keys names;
    for (const auto& [name, value] : object.members())
        if (!value.isNull()) names.emplace_back(name);
    return names;
}

Element rerollItems(const char* id, const std::string& setting) {
    return {.type = Element::Item, .id = id, .count = GameTerms::valueOfConfig(setting)["detail"].asInt()};
}

// The server ends a step of the guide when the command that does it says so.
MNetwork::Command guidedCommand(std::initializer_list<JsonValue> parts, bool isStepPending) {
    MNetwork::Command command(parts);
    if (MTutorial::isForcingGoblin() && isStepPending) command.list.append(1);
    return command;
}

}  // namespace

MGoblin* MGoblin::instance() { return Session::manager<MGoblin>(); }

bool MGoblin::isAvailable() { return Gates::Spirits.isOpen(); }

void MGoblin::onUpdateFinished() {
    for (Table* table : {&m_goblins, &m_levels, &m_foods}) table->load();
}

void MGoblin::updateData(const JsonValue& data) {
    mergeMember(m_player.goblins, data["spirit"], "list");
    mergeMember(m_player.growthRanges, data["spirit"], "spirit_huanhua");
}

MGoblin::Keys MGoblin::mutableSkillsOfId(Id id) {
    Keys skills;
    for (const goblinRules::PoolSkill& skill : goblinRules::poolOf(row(id))) skills.push_back(skill.id);
    return skills;
}

MGoblin::Keys MGoblin::filterSkillsOfId(Id id, int tierFilter) {
    Keys skills;
    for (const goblinRules::PoolSkill& skill : goblinRules::poolOf(row(id)))
        if (skill.isLeftOutBy(tierFilter)) skills.push_back(skill.id);
    return skills;
}

Element MGoblin::composeOfId(Id id) {
    if (row(id).isNull()) return {};
    return {
        .type = Element::Item, .id = row(id)["compose_id"].asText(), .count = row(id)["compose_num"].asInt()};
}

Color MGoblin::fontColorOfId(Id id) {
    return qualityOfId(id) <= HighestGoblinQuality ? colorOfQuality(qualityOfId(id)) : Color{};
}

Color MGoblin::colorOfTemper(int temper, Id id) {
    constexpr Color plain{66, 237, 255}, wild{255, 130, 0}, inborn{251, 83, 210};
    if (row(id).isNull()) return plain;
    return temper == Wild ? wild : temper == temperOfId(id) ? inborn : plain;
}

std::string MGoblin::nameOfTemper(int temper) {
    const std::string name = nameAmong({"战", "守", "慈", "迅", "怯", "狂"}, temper - Fierce);
    return name.empty() ? MLanguage::getString("未知") : name;
}

std::string MGoblin::pathOf(Id id, const char* ending) {
    return "download/images/spirit/" + std::string(id) + ending + ".png";
}

Ref<Sprite> MGoblin::headOfId(Id id) { return Sprite::create(pathHeadOfId(id)); }
Ref<Sprite> MGoblin::iconOfId(Id id) { return Sprite::create(pathIconOfId(id)); }
Ref<Sprite> MGoblin::imageOfId(Id id) { return Sprite::create(pathImageOfId(id)); }
Ref<Sprite> MGoblin::imageOfKey(Key key) { return imageOfId(typeOf(key)); }
Ref<Sprite> MGoblin::bgOfKey(Key key) { return Sprite::create(pathBgOfTemper(temperOfKey(key))); }

std::string MGoblin::pathBgOfTemper(int temper) {
    return "ui/yaoq/yq_di_y" + (temper > Fierce && temper <= Wild ? std::to_string(temper) : "") + ".png";
}

SkillStats MGoblin::statsOfKey(Key key) {
    return {hpOfKey(key),       attackOfKey(key), defenseOfKey(key),
            velocityOfKey(key), luckyOfKey(key),  evasionOfKey(key)};
}

bool MGoblin::hasHighestSkills(Key key) {
    return std::min(levelOfSkill1OfKey(key), levelOfSkill2OfKey(key)) >= goblinRules::HighestSkillLevel;
}

int MGoblin::expOfLevel(int level, int quality) {
    return goblinRules::expOfLevel(instance()->m_levels.rows(), level, quality);
}

int MGoblin::exp(Key key) { return expInTotalOfKey(key) - expOfLevel(levelOfKey(key), qualityOfKey(key)); }

int MGoblin::expOfUpgrade(Key key) {
    const int level = levelOfKey(key), quality = qualityOfKey(key);
    return std::max(0, expOfLevel(level + 1, quality) - expOfLevel(level, quality));
}

float MGoblin::progressOfExp(Key key) {
    const int needed = expOfUpgrade(key);
    return needed == 0 ? 100 : static_cast<float>(100.0 * exp(key) / needed);
}

int MGoblin::levelOfKey(Key key, int expInTotal) {
    return goblinRules::levelOfExp(instance()->m_levels.rows(), row(typeOf(key)), expInTotal);
}

MGoblin::Keys MGoblin::myGoblins() { return namesOfPresent(records()); }
MGoblin::Keys MGoblin::allIds() { return namesOfPresent(instance()->m_goblins.rows()); }

MGoblin::Keys MGoblin::myGoblins(int filter, int order) {
    Keys keys = myGoblins();
    std::erase_if(keys, [=](Key key) { return !passesNatureFilter(natureOfKey(key), filter); });
    sortGoblins(keys, [=](const std::string& key) { return rankOfGoblin(key, order); });
    return keys;
}

MGoblin::Keys MGoblin::allGoblins(int filter, int order) {
    Keys ids = allIds();
    std::erase_if(ids, [=](Id id) { return !passesNatureFilter(natureOfId(id), filter); });
    const int sign = order == QualityUp ? 1 : order == QualityDown ? -1 : 0;
    sortGoblins(ids, [=](Id id) { return GoblinRank{sign * qualityOfId(id), 0}; });
    return ids;
}

MGoblin::Keys MGoblin::exchanges() {
    Keys ids = allIds();
    sortGoblins(ids, [](Id id) { return GoblinRank{!canExchange(id), -qualityOfId(id)}; });
    return ids;
}

std::string MGoblin::goblinOfHero(std::string_view heroKey) {
    if (heroKey.empty()) return {};  // Else it would be the first that nobody wears.
    for (const auto& [key, goblin] : records().members())
        if (goblin["equip"].textView() == heroKey) return std::string(key);
    return {};
}

bool MGoblin::hasIdleGoblin() { return !std::ranges::all_of(myGoblins(), isUsing); }

bool MGoblin::canExchange() {
    return std::ranges::any_of(allIds(), [](Id id) { return canExchange(id); });
}

bool MGoblin::canExchange(Id id) {
    const Element fragments = composeOfId(id);
    return fragments.owned() >= fragments.count;
}

int MGoblin::countOfId(Id id) { return static_cast<int>(std::ranges::count(myGoblins(), id, typeOf)); }

std::string MGoblin::nameOfFilter(int filter) {
    return nameAmong({"全部", "火属性", "水属性", "木属性", "光属性", "暗属性"}, filter);
}

std::string MGoblin::nameOfOrder(int order) {
    return nameAmong({"默认", "品质升序", "品质降序", "等级升序", "等级降序"}, order);
}

Element MGoblin::costOfBaptize(Key key) {
    return rerollItems(goblinRules::GrowthItem, "spirit_growreset_" + std::to_string(qualityOfKey(key)));
}

Element MGoblin::costOfMutate(int tierFilter) {
    return rerollItems(goblinRules::SkillItem, "spirit_rndskillcost_" + std::to_string(tierFilter));
}

MGoblin::Range MGoblin::rangeOf(std::string_view value) {
    const JsonValue& ends = instance()->m_player.growthRanges[value];
    return ends.isList() && ends.size() == 2 ? Range{ends[0].asInt(), ends[1].asInt()} : Range{};
}

void MGoblin::exchange(Id id, ForView<std::string> done) {
    const auto answered = [done](const JsonValue& reply) {
        const Keys keys = namesOfPresent(reply["data"]["spirit"]["list"]);
        done(keys.empty() ? "" : keys.front());
    };
    MNetwork::request(guidedCommand({"Spirit.exchange", id}, MTutorial::isGoblinExchange()),
                      {.answered = answered});
}

void MGoblin::equip(std::string_view heroKey, Key key, ForView<> done) {
    MNetwork::requestFor(done,
                         guidedCommand({"Spirit.equip_spirit", heroKey, key}, MTutorial::isGoblinEquip()));
}

void MGoblin::unequip(std::string_view heroKey, Key key, ForView<> done) {
    MNetwork::requestFor(done, {"Spirit.remove_spirit", heroKey, key});
}

void MGoblin::baptize(Key key, ForView<> done) { MNetwork::requestFor(done, {"Spirit.huanhua", key}); }

void MGoblin::mutate(Key key, int tierFilter, ForView<> done) {
    MNetwork::Command command{"Spirit.linbian", key};
    if (tierFilter > 0) command.list.append(tierFilter);
    MNetwork::requestFor(done, command);
}
