/*
 * Sends what changes the player's heroes to the server and keeps the choices made for
 * strengthening. A change goes out as a command through MNetwork, and what has to follow it runs
 * in the handler of the answer, before the caller's `done`. The choices lie in m_choices of the
 * one instance, where the static queries read them: startStren may put a question first,
 * confirmStren sends them, and its answer empties the material places.
 */
#include "Classes/Modules/Heroes/Character/MHero.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Grade 3 is not rare and grade 4 is, while an ExpCard does not count as rare at any grade.
bool isRareHero(MHero::Key key) {
    const int grade = MHero::gradeOfKey(key);  // 0 for one that only a newer table knows.
    return (grade == 0 || grade > 3) && MHero::offOfKey(key) != MHero::ExpCard;
}

// One after the other, once the awakening itself has been seen.
void announceNewTalents(const std::string& key, int awakeLevelBefore) {
    double delay = 0;
    for (const MHero::SkillSlot slot : {MHero::TalentOne, MHero::TalentTwo}) {
        const auto [condition, level] = MHero::unlockOfId(MHero::idOfKey(key), slot);
        // Announces only a talent whose level was crossed just now: one that opens at 3 is told
        // when the hero goes from 2 to 3, but not from 3 to 4.
        if (condition != MHero::AtAwakeLevel || awakeLevelBefore >= level || MHero::awakeLvOfKey(key) < level)
            continue;
        const std::string talent = MSkill::nameOfId(MHero::skillOfKey(key, slot));
        delay += 2;
        VWPopup::showPopup(MLanguage::getString("%1%技能已经开启", {talent}), {}, 3, delay);
    }
}

}  // namespace

MHero* MHero::instance() { return Session::manager<MHero>(); }

void MHero::onUpdateFinished() {
    forgetListed();
    loadTypes();
}

void MHero::onLogout() {
    forgetRoster();
    m_choices = {};
}

// Skips places whose card is not in the roster, so the result can be shorter than MaterialCount
// and its indexes are not place numbers.
MHero::Keys MHero::usedCards() {
    Keys keys;
    for (const std::string& key : instance()->m_choices.materials)
        if (isExist(key)) keys.push_back(key);
    return keys;
}

bool MHero::isInSelCard(Key key) {
    // Empty places hold "", so without the check an empty key would be found among the materials.
    return isSelMainCard(key) || (!key.empty() && std::ranges::count(instance()->m_choices.materials, key));
}

void MHero::setUsedCards(const Keys& keys) {
    // Emptied first, because fewer keys than places overwrite only the front ones; keys beyond
    // MaterialCount are ignored.
    m_choices.materials = {};
    std::copy_n(keys.begin(), std::min<std::size_t>(keys.size(), MaterialCount), m_choices.materials.begin());
}

void MHero::dropUnfitMaterials() {
    for (std::string& material : m_choices.materials)
        if (material == mainCard() || !isExist(material) || isCardUsing(material)) material.clear();
}

void MHero::startStren(ForView<float> done) {
    const Keys materials = usedCards();
    // Captures by value, as the player may answer after this method has returned; if the view has
    // gone by then, nothing is sent.
    const auto goOn = [=, this](bool isAgreed) {
        if (isAgreed && !done.isGone()) confirmStren(done);
    };
    if (std::ranges::any_of(materials, isRareHero))
        ask({.body = "强化材料里包含稀有武将，如果有相同武将可进行【觉醒】。是否继续？"}, goOn);
    else if (std::ranges::any_of(materials, isEquiped))
        ask({.body = "当前选择素材中含有已穿着装备的武将，强化后装备将返还至装备背包，是否继续？",
             .ok = "继续"},
            goOn);
    else
        confirmStren(done);
}

void MHero::confirmStren(ForView<float> done) {
    MNetwork::Command command{"Zerizur.strengthen", mainCard(), JsonValue::listOf(usedCards())};
    if (MTutorial::isForcingHeroStrenth()) command.list.append(1);
    MNetwork::request(command, {.answered = [=, this](const JsonValue& reply) {
                          const JsonValue& luck = reply["data"]["double"];
                          // Comes before `done`, so that whatever reads the choice from there
                          // finds the places empty.
                          clearUsedCards();
                          done(luck.isNumber() ? static_cast<float>(luck.toDouble()) : 1);
                      }});
}

void MHero::awake(const std::string& key, const std::string& material, ForView<> done) {
    MNetwork::Command command{"Zerizur.awake", key, material};
    if (MTutorial::isDriftEnding()) command.list.append(1);
    // The awake level is read before the command goes out, since the roster has already changed
    // when the answer is handled and announceNewTalents needs the old value.
    MNetwork::request(command, {.answered = [=, before = awakeLvOfKey(key)](const JsonValue&) {
                          announceNewTalents(key, before);
                          done();
                      }});
}

void MHero::startEquip(Key key, std::string_view equip, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.equip", key, equip});
}

void MHero::quickUnload(Key key, std::string_view equip, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.unload_equip", key, equip});
}

void MHero::startSell(const Keys& keys, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.sell", JsonValue::listOf(keys)});
}

void MHero::requestPotential(Key key, int times, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.wash", key, times});
}

void MHero::requestPotentialForget(Key key, int beads, ForView<int> done) {
    MNetwork::request({"Zerizur.forget", key, beads}, {.answered = [done](const JsonValue& reply) {
                          done(reply["data"]["add_num"].asInt());
                      }});
}

void MHero::requestLock(Key key, LockType lock, ForView<> done) {
    // The key is copied into a string because the handler runs later, when the caller's text may
    // be gone.
    const auto answered = [this, done, hero = std::string(key)](const JsonValue&) {
        // A material's page can be opened from its chooser, and the material be locked there.
        if (lockTypeOfKey(hero) == Locked) std::ranges::replace(m_choices.materials, hero, "");
        done();
    };
    MNetwork::request({"samurai.lock", key, lock}, {.answered = answered});
}

void MHero::expand(ForView<> done) { MNetwork::requestFor(done, {"Resource.expand", "samurai"}); }
