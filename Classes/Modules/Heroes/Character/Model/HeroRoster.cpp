/*
 * Keeps the player's heroes as JSON records in one session-wide bag and answers questions about
 * them by key. Server changes enter through mergeRoster, which updates the records, drops the list
 * of looked-up rows and then reports progress to the trackers by comparing old and new records.
 * Reads go to the records directly, or through allListed, which builds its list on demand. Since
 * that list holds references into the records, it must be cleared with every change to them.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroRoster.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

HeroRoster::Bag& HeroRoster::bag() {
    struct Owner : Module {
        Bag bag;
    };
    return Session::manager<Owner>()->bag;
}

void HeroRoster::mergeRoster(const JsonValue& changes) {
    if (changes.has("used_num")) bag().used = changes["used_num"].asInt();
    if (changes.has("max_num")) bag().places = changes["max_num"].asInt();

    // Taken before the merge: while the roster is still null, the heroes that arrive are the ones
    // already owned, and tracking them would report each as newly created.
    const bool isFirst = bag().heroes.isNull();
    if (Module::isWholeRecord() && changes.has("samurai")) dropAllBut(changes["samurai"]);
    for (const auto& [key, change] : changes["samurai"].members()) {
        // Cleared before the record changes, because the listed entries refer to records that the
        // next lines remove or edit.
        forgetListed();
        // A value that isn't an object means that the hero has gone.
        if (key.empty() || !change.isObject()) {
            bag().heroes.remove(key);
            continue;
        }
        // A copy, not a reference, since trackChanges needs the old values after the edit.
        const JsonValue before = bag().heroes[key];
        Module::takeOver(bag().heroes.edit(key), change);
        if (!isFirst) trackChanges(std::string(key), before);
    }
}

void HeroRoster::dropAllBut(const JsonValue& known) {
    // Iterates over a copy, so that removing from the bag can't disturb the loop or the keys it
    // hands out.
    const JsonValue before = bag().heroes;
    for (const auto& [key, record] : before.members())
        if (!known.has(key)) bag().heroes.remove(key);
    forgetListed();
}

// The roster has changed already.
void HeroRoster::trackChanges(const std::string& key, const JsonValue& before) {
    const std::string nature = natureNameOfKey(key), name = nameOfKey(key);
    // For a new hero the old levels all read as 0, so its first level is reported as a level-up as
    // well.
    if (before.isNull()) MVantorix::trackPartnerCreate(key, nature, name);
    if (awakeLvOfKey(key) > before["awake_lv"].asInt())
        MVantorix::trackPartnerAdvanced(key, nature, name, awakeLvOfKey(key));
    if (levelOfKey(key) > before["level"].asInt())
        MVantorix::trackPartnerLevelUp(key, nature, name, levelOfKey(key));

    // A skill that goes from 0 to 3 is reported once, as learned; from 3 to 5 it is reported as a
    // level-up to 5.
    for (const SkillSlot slot : {ActiveSkill, TalentOne, TalentTwo}) {
        const int level = skillLvOfKey(key, slot),
                  earlier = before["skill"][nameOfSkillSlot(slot)]["level"].asInt();
        if (level <= earlier) continue;
        const std::string skill = MSkill::nameOfId(mySkillOfKey(key, slot));
        earlier == 0 ? MVantorix::trackLearnSkill(key, skill)
                     : MVantorix::trackSkillLevelUp(key, skill, level);
    }
    // Reports a piece only where the slot was empty before; swapping one piece for another goes
    // unreported. A value of a single character doesn't count as a piece.
    for (const auto& [slot, piece] : recordOf(key)["equip"].members())
        if (piece.textView().size() > 1 && before["equip"][slot].textView().empty())
            MVantorix::trackUseEquipment(piece.asText(), MEquip::nameOfKey(piece.asText()));
}

HeroRoster::Listed HeroRoster::listedHero(Key key, const JsonValue& record) {
    const Id id = record["sid"].textView();
    return {key, id, record, heroOfId(id)};
}

// An empty list doubles as the mark for "not built yet", so an empty roster is simply walked again
// at each call.
const std::vector<HeroRoster::Listed>& HeroRoster::allListed() {
    std::vector<Listed>& listed = bag().listed;
    if (!listed.empty()) return listed;
    listed.reserve(allRecords().size());
    for (const auto& [key, record] : allRecords().members()) listed.push_back(listedHero(key, record));
    return listed;
}

HeroRoster::Keys HeroRoster::myHeros() {
    Keys keys;
    keys.reserve(allRecords().size());
    for (const auto& [key, record] : allRecords().members()) keys.emplace_back(key);
    return keys;
}

int HeroRoster::countOfId(Id id, bool freeOnly) {
    int count = 0;
    for (const auto& [key, record] : allRecords().members())
        count += record["sid"].textView() == id && (!freeOnly || statusOf(key, record) == Free);
    return count;
}

bool HeroRoster::hasCat() {
    for (const auto& [key, record] : allRecords().members())
        if (offOfId(record["sid"].textView()) == ExpCard) return true;
    return false;
}

// The comparison is strict, so among equally awakened copies the first key wins: awake levels 2,
// 4, 4 give the second. Without any copy the answer is "".
std::string HeroRoster::leaderKey() {
    const std::string leader = MPlayerData::leader_card();
    Key best;
    for (const auto& [key, record] : allRecords().members())
        if (record["sid"].textView() == leader && (best.empty() || awakeLvOfKey(key) > awakeLvOfKey(best)))
            best = key;
    return std::string(best);
}

std::string HeroRoster::usedEquipOfKey(Key key, int slot) {
    return recordOf(key)["equip"][std::to_string(slot)].asText();
}

bool HeroRoster::isEquiped(Key key) {
    for (int slot = 1; slot <= EquipSlotCount; ++slot)
        if (!usedEquipOfKey(key, slot).empty()) return true;
    return false;
}

std::string HeroRoster::goblinOfKey(Key key) { return MGoblin::goblinOfHero(key); }

int HeroRoster::statusOfKey(Key key) { return statusOf(key, recordOf(key)); }

// Any status but InLineup is passed on as it is. InLineup is believed while the player has a
// guild; without one, the teams are searched, leaving out the guild's lineup, so a hero that
// stands only there counts as Free.
int HeroRoster::statusOf(Key key, const JsonValue& record) {
    if (record.isNull()) return Free;
    if (const int status = record["status"].asInt(); status != InLineup) return status;
    if (MGuild::hasGuild()) return InLineup;
    // Teams count from 0 but lineups from 1, hence the added 1: team 5 is lineup 6, the guild's.
    for (int team = 0; team < MFormation::TeamCount; ++team)
        if (heroRules::isLineupInUse(team + 1, false) && MFormation::isInTeamOfKey(team, key))
            return InLineup;
    return Free;
}

std::string HeroRoster::mySkillOfKey(Key key, SkillSlot slot) {
    return recordOf(key)["skill"][nameOfSkillSlot(slot)]["name"].asText();
}

int HeroRoster::skillLvOfKey(Key key, SkillSlot slot) {
    return recordOf(key)["skill"][nameOfSkillSlot(slot)]["level"].asInt();
}

// Compares the hero's level or awake level with the one its type demands. With a condition of
// level 30, a hero of level 29 fails and one of level 30 passes. It doesn't check whether the
// skill has been learned.
bool HeroRoster::isSkillActive(Key key, SkillSlot slot) {
    const auto [condition, level] = unlockOfId(typeOf(key), slot);
    return condition == Always || (condition == AtLevel ? levelOfKey(key) : awakeLvOfKey(key)) >= level;
}

Ref<Sprite> HeroRoster::imageOfKey(Key key) { return imageOfId(typeOf(key)); }
Ref<Sprite> HeroRoster::headOfKey(Key key) { return headOfId(typeOf(key)); }
Ref<Node> HeroRoster::formationImageOfKey(Key key) { return formationImageOfId(typeOf(key)); }
Ref<CCHierarchiesSprite> HeroRoster::frontOfKey(Key key) { return frontOfId(typeOf(key)); }
