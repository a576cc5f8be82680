/*
 * Holds the player's spirits and growth ranges as the server reports them, and sends the commands
 * that make, wear, feed and reroll spirits. updateData() merges news into both, and onLogout()
 * forgets both, so the next player starts empty. The commands take a callback that runs with the
 * answer; exchange() also passes on the key of what was made, and feed() tells of fixed skills
 * that rose. Commands that a guide step waits for are marked by guidedCommand().
 */
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"

namespace {

Element rerollItems(const char* id, const std::string& setting) {
    return {.type = Element::Item, .id = id, .count = GameTerms::valueOfConfig(setting)["detail"].asInt()};
}

// The server ends a step of the guide when the command that does it says so.
MNetwork::Command guidedCommand(std::initializer_list<JsonValue> parts, bool isStepPending) {
    MNetwork::Command command(parts);
    // The extra 1 goes last, and only when the guide is at the very step that this command
    // completes; at other times the command stays as it was built.
    if (MGoblin::isForcingGoblin() && isStepPending) command.list.append(1);
    return command;
}

// The lists for equipment and spirits are there even when empty, while "item" comes only with the
// first item. Three of item a and the spirit s give an empty "equip", "spirit" with s, and "item"
// with a set to 3.
JsonValue mealOf(const GoblinMaterials& materials) {
    JsonValue meal = JsonValue::object({{"equip", JsonValue::list()}, {"spirit", JsonValue::list()}});
    for (const auto& [type, key, count] : materials) {
        if (type == Element::Item) meal.edit("item").set(key, count);
        if (type == Element::Equip) meal.edit("equip").append(key);
        if (type == Element::Spirit) meal.edit("spirit").append(key);
    }
    return meal;
}

struct FixedSkill {
    std::string id;
    int level;
};

// The order is fixed, so the same index means the same skill before and after a feeding.
std::array<FixedSkill, 2> fixedSkillsOf(const std::string& key) {
    return {{{MGoblin::skill1OfKey(key), MGoblin::levelOfSkill1OfKey(key)},
             {MGoblin::skill2OfKey(key), MGoblin::levelOfSkill2OfKey(key)}}};
}

// One after the other, once the feeding has been shown.
void tellOfRisenSkills(const std::string& key, const std::array<FixedSkill, 2>& before) {
    constexpr double stay = 2, turn = 3;
    double delay = 0;
    const auto after = fixedSkillsOf(key);
    for (std::size_t i = 0; i < after.size(); ++i) {
        if (after[i].level == before[i].level) continue;
        const std::string text =
            MLanguage::getString("%1%妖器的%2%成功提升到%3%级",
                                 {MGoblin::nameOfKey(key), MSkill::nameOfId(after[i].id), after[i].level});
        // The delay grows only for a skill that rose. If both did, they speak at 3 and 6 seconds,
        // and the first, which stays for 2, is gone before the second; if only the second did, it
        // speaks at 3.
        VWPopup::showPopup(text, {}, stay, delay += turn);
    }
}

}  // namespace

// In the exchange step the player is forced only if an exchange is possible, so one who lacks the
// fragments isn't held there.
bool MGoblin::isForcingGoblin() {
    return Gates::Spirits.isOpen() &&
           (MTutorial::isGoblinExchange() ? canExchange() : MTutorial::isGoblinEquip());
}

MGoblin* MGoblin::instance() { return Session::manager<MGoblin>(); }

bool MGoblin::isAvailable() { return Gates::Spirits.isOpen(); }

void MGoblin::onUpdateFinished() {
    loadTypes();
    loadFoods();
}

void MGoblin::updateData(const JsonValue& data) {
    mergeRoster(data["spirit"]);
    mergeMember(m_growthRanges, data["spirit"], "spirit_huanhua");
}

void MGoblin::onLogout() {
    forgetRoster();
    m_growthRanges = {};
}

Element MGoblin::costOfBaptize(Key key) {
    // The price depends on the quality: a spirit of quality 4 reads the setting
    // "spirit_growreset_4".
    return rerollItems(goblinRules::GrowthItem, "spirit_growreset_" + std::to_string(qualityOfKey(key)));
}

Element MGoblin::costOfMutate(int tierFilter) {
    return rerollItems(goblinRules::SkillItem, "spirit_rndskillcost_" + std::to_string(tierFilter));
}

MGoblin::Range MGoblin::rangeOf(std::string_view value) {
    const JsonValue& ends = instance()->m_growthRanges[value];
    // Whatever isn't a list of exactly two ends, such as a value the server hasn't sent, gives the
    // default range.
    return ends.isList() && ends.size() == 2 ? Range{ends[0].asInt(), ends[1].asInt()} : Range{};
}

// The keys held before are noted when the request is made. If the player had a and b and the reply
// names a and c, then a drops out and c is handed on; if nothing new remains, the callback gets an
// empty key.
void MGoblin::exchange(Id id, ForView<std::string> done) {
    // The reply may also name those that the player had.
    const auto answered = [done, known = myGoblins()](const JsonValue& reply) {
        Keys keys = namesOfPresent(reply["data"]["spirit"]["list"]);
        std::erase_if(keys, [&](const std::string& key) { return std::ranges::count(known, key) > 0; });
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

void MGoblin::feed(Key key, const GoblinMaterials& materials, ForView<> done) {
    const std::string fed(key);
    // The levels are taken before the request goes out, as the roster will hold the new ones when
    // the answer is handled. The callback comes first, so the page can show the feeding before the
    // popups follow.
    const auto answered = [=, before = fixedSkillsOf(fed)](const JsonValue&) {
        done();
        tellOfRisenSkills(fed, before);
    };
    MNetwork::request({"Spirit.feed", key, mealOf(materials)}, {.answered = answered});
}

void MGoblin::baptize(Key key, ForView<> done) { MNetwork::requestFor(done, {"Spirit.huanhua", key}); }

void MGoblin::mutate(Key key, int tierFilter, ForView<> done) {
    MNetwork::Command command{"Spirit.linbian", key};
    // Without a filter the argument is left out and not sent as 0.
    if (tierFilter > 0) command.list.append(tierFilter);
    MNetwork::requestFor(done, command);
}
