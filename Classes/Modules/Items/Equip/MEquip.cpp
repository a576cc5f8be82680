/*
 * Answers questions about equipment from two sources: table rows, read by id, and the player's
 * records, read by key, where a record's "eid" leads on to its row. updateData brings the server's
 * news into m_player, and the methods that take a key read from there afresh on each call. The
 * tables are filled in onUpdateFinished, and until then ids lead to no rows. Lists are made by
 * collecting keys or ids, filtering them and passing them to sortByStanding, which measures each
 * entry once before it compares.
 */
#include "Classes/Modules/Items/Equip/MEquip.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "engine/core/Settings.h"

namespace {

// Must stand in the order of PropType, since propOfId turns a position here into that enum: "hp"
// is at 2, which is Hp.
constexpr std::string_view PropKeys[MEquip::PROP_COUNT] = {"attack", "defense", "hp",
                                                           "lucky",  "evasion", "velocity"};
constexpr std::size_t LongestGemId = 10;  // What is longer is the key of a contracted gem.

// An empty or missing object yields an empty name and a null value, so the callers end up with 0
// or their default.
JsonValue::Member firstMemberOf(const JsonValue& object) {
    for (const JsonValue::Member member : object.members()) return member;
    return {{}, Module::JSON_NULL};
}

// A picture that is not among the downloads is replaced by the given stock one from the same
// folder.
std::string equipPicture(const std::string& stem, const char* otherwise) {
    const std::string folder = "download/images/equip/", path = folder + stem + ".png";
    return Picture::exists(path) ? path : folder + otherwise;
}

bool isOfType(int type, int filter) { return filter == MEquip::AllTypes || type == filter; }

// The orders come in pairs, rising before falling.
int signOfOrder(int order) { return order % 2 == 1 ? 1 : -1; }
// Meant for the orders from HpUp on; sort and idSort deal with grade and level before they ask.
int propOfOrder(int order) {
    return order >= MEquip::DefenseUp  ? MEquip::Defense
           : order >= MEquip::AttackUp ? MEquip::Attack
                                       : MEquip::Hp;
}

// What decides an entry's place in a list, read once.
struct Standing {
    // Compared in the order of the fields: rank, then id, then the former place. The place settles
    // full ties, so equal entries keep their order although the sort itself is not stable.
    long long rank;
    // Only a view, which may point into the very list being sorted. The strings must therefore
    // stay put until the sorting is over.
    std::string_view id;
    int place;  // In the list as it was.

    auto operator<=>(const Standing&) const = default;
};

template <class Read>
void sortByStanding(MEquip::Keys& list, Read standingOf) {
    std::vector<Standing> standings;
    standings.reserve(list.size());
    for (const std::string& entry : list) {
        standings.push_back(standingOf(entry));
        standings.back().place = static_cast<int>(standings.size()) - 1;
    }
    std::ranges::sort(standings);
    MEquip::Keys sorted;
    sorted.reserve(list.size());
    // Moving the strings is fine from here on, as no id is compared any more and each place occurs
    // once.
    for (const Standing& standing : standings) sorted.push_back(std::move(list[standing.place]));
    list = std::move(sorted);
}

}  // namespace

MEquip* MEquip::instance() { return Session::manager<MEquip>(); }

void MEquip::onUpdateFinished() {
    m_equips.load();
    m_gems.load();
    Smithy::load();
}

void MEquip::updateData(const JsonValue& data) {
    const JsonValue& equip = data["equip"];
    // A message may carry only some of these fields; what it leaves out keeps its former value.
    if (equip.has("used_num")) m_player.used = equip["used_num"].asInt();
    if (equip.has("max_num")) m_player.max = equip["max_num"].asInt();
    if (!equip.has("equip_list")) return;
    // Runs before the take-over, because it compares the news with the old records. After a login
    // there are none yet, and the first full list is not reported as newly gained.
    if (!m_player.pieces.isNull()) trackEquipInfo(equip["equip_list"]);
    takeOver(m_player.pieces, equip["equip_list"]);
}

int MEquip::propOfId(Id id) {
    const auto found = std::ranges::find(PropKeys, firstMemberOf(row(id)["prop_value"]).name);
    // A property name that is not in PropKeys, or none at all, counts as Attack.
    return found == std::end(PropKeys) ? Attack : static_cast<int>(found - PropKeys);
}

int MEquip::propValueOfId(Id id) { return firstMemberOf(row(id)["prop_value"]).value.asInt(); }

int MEquip::propGrowthValueOfId(Id id) { return firstMemberOf(row(id)["prop_growth"]).value.asInt(); }

int MEquip::propValueAtLevel(Id id, int level) {
    // The table's value is that of level 1. With 50 and a growth of 6, level 10 gives 50 + 6 * 9 =
    // 104.
    return bounded(propValueOfId(id) + boundedProduct(propGrowthValueOfId(id), level - 1));
}

std::string MEquip::propTextOfId(Id id, int value) {
    return nameOfProp(propOfId(id)) + "+" + std::to_string(value);
}

std::vector<int> MEquip::careersOfId(Id id) {
    std::vector<int> careers;
    // The careers are the member names of "limit", not its values, which is also what
    // usableOfCareer looks up.
    for (const JsonValue::Member career : row(id)["limit"].members())
        careers.push_back(leadingInt(career.name));
    return careers;
}

int MEquip::limitCareerOfId(Id id, int index) {
    const std::vector<int> careers = careersOfId(id);
    return index >= 0 && index < std::ssize(careers) ? careers[index] : 0;
}

std::string MEquip::pictureOfId(Id id) { return equipPicture(id, "equip_1101.png"); }

Ref<Sprite> MEquip::headOfId(Id id) { return Sprite::create(pictureOfId(id)); }

Ref<Sprite> MEquip::imageOfId(Id id) {
    return Sprite::create(equipPicture(row(id)["picture"].asText(), "equip_1_1001.png"));
}

// With LevelsPerSmithy at 5, a smithy of level 12 allows pieces up to level 60.
int MEquip::levelCap() { return boundedProduct(LevelsPerSmithy, MPlayerData::smithy()); }

Color MEquip::fontColorOfId(Id id) { return colorOfQuality(starnumOfId(id)); }

std::string MEquip::backPicOfId(Id id) { return plateOfQuality(starnumOfId(id)); }

Ref<Sprite> MEquip::headOfKey(Key key) { return headOfId(idOfKey(key)); }

int MEquip::statOfPiece(const JsonValue& record, int prop) { return record[PropKeys[prop]].asInt(); }

Amount MEquip::sellPriceOfKey(Key key) {
    const Amount value = record(key)["value"].asAmount();
    // Adding 4 before the division rounds up: a value of 101 gives 408 / 5 = 81, while 100 gives
    // exactly 80.
    Amount price = row(idOfKey(key))["sell"].asAmount() + (value * 4 + 4) / 5;  // 80 %, rounded up.
    for (const Gem& gem : gemsOfKey(key))
        if (!gem.isContracted()) price += MItem::priceOfId(gem.id);
    return price;
}

std::string MEquip::gemIdInEquip(Key key, int hole) {
    return record(key)["hole"][std::to_string(hole)].asText();
}

EquipHole MEquip::holeOfKey(Key key, int hole) {
    if (hole > holeNumOfKey(key)) return {EquipHole::Absent};
    // Has to come before the content is read as a gem, since "lock" is short enough to pass for a
    // gem's id.
    if (isHoleLock(key, hole)) return {EquipHole::Locked};
    const std::string content = gemIdInEquip(key, hole);
    if (content.empty()) return {EquipHole::Empty};
    Gem gem{.id = content, .equipKey = key, .hole = hole};
    // A plain gem's content is its id. A contracted one is stored by key, from which MBag gives
    // the id and the rate.
    if (content.size() > LongestGemId) {
        gem.id = MBag::getGemIDOfKey(content);
        gem.key = content;
        gem.rate = MBag::getGemRateOfKey(content);
    }
    return {EquipHole::Filled, gem};
}

Gems MEquip::gemsOfKey(Key key) {
    Gems gems;
    // Asking for a hole that the piece lacks is harmless: it reads as Absent and is passed over.
    for (int number = 1; number <= HoleCount; ++number)
        if (const EquipHole hole = holeOfKey(key, number); hole.state == EquipHole::Filled)
            gems.push_back(hole.gem);
    return gems;
}

bool MEquip::ishasGemInEquip(Key key) {
    for (int hole = 1; hole <= holeNumOfKey(key); ++hole)
        if (!gemIdInEquip(key, hole).empty()) return true;
    return false;
}

Gems MEquip::getGemsOnEquip(bool contracted) {
    Gems gems;
    for (Key key : myEquips())
        for (const Gem& gem : gemsOfKey(key))
            if (gem.isContracted() == contracted) gems.push_back(gem);
    return gems;
}

Amount MEquip::gemUnloadFee(const std::string& gemId) {
    // The fee depends on the gem's quality alone, which picks the row of the gem table.
    return instance()->m_gems[MItem::qualityOfId(gemId)]["gem_getout"]["coin"].asAmount();
}

int MEquip::countOfId(Id id, bool onlyFree) {
    int count = 0;
    for (const auto& [key, piece] : player().pieces.members())
        if (!key.empty() && !piece.isNull() && piece["eid"].textView() == id)
            count += !onlyFree || piece["status"].textView().empty();
    return count;
}

MEquip::Keys MEquip::myEquips() {
    Keys keys;
    keys.reserve(player().pieces.size());
    // Null entries stand for no piece, in keeping with isExist. The keys are copied, so the list
    // outlives a change of the records.
    for (const auto& [key, piece] : player().pieces.members())
        if (!key.empty() && !piece.isNull()) keys.emplace_back(key);
    return keys;
}

MEquip::Keys MEquip::myEquips(int filter, int order) {
    Keys keys = myEquips();
    if (filter != AllTypes) std::erase_if(keys, [&](Key key) { return typeOfKey(key) != filter; });
    sort(keys, order);
    return keys;
}

MEquip::Keys MEquip::strenEquips(int filter, int order) {
    Keys keys = myEquips(filter, order);
    std::erase_if(keys, [](Key key) { return typeOfKey(key) == Treasure; });
    return keys;
}

MEquip::Keys MEquip::allEquips(int filter, int order) {
    Keys ids;
    for (const JsonValue::Member equip : instance()->m_equips.rows().members())
        if (const std::string id(equip.name); handbookOfId(id) && isOfType(typeOfId(id), filter))
            ids.push_back(id);
    idSort(ids, order);
    return ids;
}

MEquip::Keys MEquip::getEquipsDetailArray() {
    const Settings& settings = Settings::device();
    return myEquips(settings.getInt(BagFilterKey), settings.getInt(BagOrderKey));
}

void MEquip::sort(Keys& keys, int order) {
    // An order out of range, such as a stale setting, leaves the keys as they came.
    if (order < WornFirst || order >= OrderCount) return;
    const MEquip& self = *instance();
    sortByStanding(keys, [&](Key key) {
        const JsonValue& piece = self.m_player.pieces[key];
        const std::string_view id = piece["eid"].textView();
        long long measure = order <= GradeDown   ? self.m_equips[id]["quality"].asInt()
                            : order <= LevelDown ? piece["level"].asInt()
                                                 : statOfPiece(piece, propOfOrder(order));
        // WornFirst ranks by falling grade, and this bonus exceeds any grade. A worn piece of 2
        // stars gets -(2^32 + 2) and so stands before a free one of 6 stars with -6.
        if (order == WornFirst && !piece["status"].textView().empty()) measure += 1LL << 32;
        return Standing{signOfOrder(order) * measure, id};
    });
}

void MEquip::idSort(Keys& ids, int order) {
    // A kind has neither wearer nor level, so these orders leave the ids in the table's order.
    if (order <= WornFirst || order == LevelUp || order == LevelDown || order >= OrderCount) return;
    sortByStanding(ids, [&](Id id) {
        // A kind whose main property is another one measures 0, so it comes last when falling and
        // first when rising.
        const int measure = order <= GradeDown ? starnumOfId(id) : getTypeValueById(id, propOfOrder(order));
        return Standing{signOfOrder(order) * measure, id};
    });
}

std::string MEquip::nameOfFilter(int filter) {
    return filter == AllTypes ? MLanguage::getString("全部") : EquipGem::nameOfEquipType(filter);
}

std::string MEquip::nameOfOrder(int order) {
    // The texts stand in the sequence of the Order enum; a new order needs its text at the same
    // position.
    return nameAmong({"默认", "品级升序", "品级降序", "等级升序", "等级降序", "血量升序", "血量降序",
                      "攻击升序", "攻击降序", "防御升序", "防御降序"},
                     order);
}

std::string MEquip::nameOfProp(int prop) {
    return nameAmong({"攻击", "防御", "生命", "幸运", "闪避", "速度"}, prop);
}

std::string MEquip::careerPicture(int career) { return HeroTypes::iconOfCareer(career); }

int MEquip::getHeroSelEquipOrder(int type) {
    // The array has a place for each type from 0 to Treasure; others read as GradeDown and are
    // ignored when set. It lies outside m_player, so onLogout leaves it alone.
    return type >= 0 && type <= Treasure ? instance()->m_heroSelEquipOrder[type] : GradeDown;
}

void MEquip::setHeroSelEquipOrder(int type, int order) {
    if (type >= 0 && type <= Treasure) instance()->m_heroSelEquipOrder[type] = order;
}
