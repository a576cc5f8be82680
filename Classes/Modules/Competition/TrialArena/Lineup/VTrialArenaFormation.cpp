/*
 * Shows the trial lineup on slot cards and lets the player change heroes, choose a leader or look
 * at details. Facts for a card are put together from the hero type's best values, the lent
 * equipment and the shared bonuses, and loadFormations redraws all cards from the model. A touch
 * on a card has two meanings: normally it opens the picker for that slot, but in leader mode it
 * names the leader. The mode ends when the lineup is loaded again.
 */
#include "Classes/Modules/Competition/TrialArena/Lineup/VTrialArenaFormation.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/TrialArena/Lineup/VTrialArenaFormationSelection.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

SlotCard::Facts trialFactsOf(int slot) {
    // An empty slot gives an empty id, which runs through the same lookups as a hero's.
    const std::string id = MTrialArena::heroInFormation(slot);
    const HeroFacts best = HeroFacts::ofType(id);
    SlotCard::Facts facts{.slot = slot,
                          .id = id,
                          .level = best.level,
                          .values = trialRules::equipmentOf(MHero::careerOfId(id)),
                          .isLeader = slot == MTrialArena::leader()};
    // The values start as the lent equipment for the hero's career, and the hero's own are added:
    // 50 from equipment and 200 from the hero show as 250.
    for (const MHero::Prop prop : MHero::GrowingProps) facts.values[prop] += best.values[prop];
    // Slots past the main ones get no bonuses.
    if (slot < MFormation::MainSlotCount) facts.bonuses = MTrialArena::enhancement();
    return facts;
}

}  // namespace

const ViewBindings<VTrialArenaFormation> VTrialArenaFormation::bindings = {
    {"m_pNodeHeros", &VTrialArenaFormation::m_pNodeHeros},
    {"m_pNodeCombinationGlow", &VTrialArenaFormation::m_pNodeCombinationGlow},
    {"m_pNodeLeaderHint", &VTrialArenaFormation::m_pNodeLeaderHint},
    {"m_pLabelStrength", &VTrialArenaFormation::m_pLabelStrength},
    {"m_pLabelCost", &VTrialArenaFormation::m_pLabelCost},
    {"m_pWMenu", &VTrialArenaFormation::m_pWMenu},
    {"onMenuLeader", &VTrialArenaFormation::onMenuLeader},
    {"onMenuCombination", &VTrialArenaFormation::onMenuCombination},
    {"onMenuBack", &VTrialArenaFormation::onMenuBack, PressSound{"higher.mp3"}},
};

void VTrialArenaFormation::onLoaded() {
    if (m_pWMenu) m_pWMenu->setCityVisible(false);
    // m_cards has room for five, so SlotCount must not grow beyond that without it.
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const Ref<SlotCard> card = m_cards[slot] = SlotCard::createFromCCB();
        card->slotButton().pressed([this, slot] { onMenuSelect(slot); });
        card->detailButton().pressed([this, slot] { onButtonDetail(slot); });
        if (Node* place = at(m_pNodeHeros, slot).node()) place->addChild(card);
    }
    playEffect(m_pNodeCombinationGlow, {.folder = "download/animates/formation/",
                                        .name = "skill_scons",
                                        .blend = LightBlend,
                                        .loops = true});
}

void VTrialArenaFormation::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    loadFormations();
    // Marks the slot that the player came from, after the cards have been filled.
    select(value()["index"].asInt());
}

void VTrialArenaFormation::loadFormations() {
    long long cost = 0;
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const SlotCard::Facts hero = trialFactsOf(slot);
        // A reference into the map, so a portrait made here is kept and used again at the next
        // load. For an empty slot the entry stays null.
        Ref<Node>& portrait = m_portraits[hero.id];
        if (!portrait && !hero.id.empty()) portrait = MHero::formationImageOfId(hero.id);
        m_cards[slot]->show(hero, portrait);
        cost += MHero::costOfId(hero.id);
    }
    at(m_pLabelStrength).text(MTrialArena::strength());
    at(m_pLabelCost).text(cost);
    at(m_pNodeCombinationGlow).visible(MTrialArena::isCombinationAvailable());
    // Each reload leaves leader mode, which is how a successful choice ends it.
    setLeaderMode(false);
}

void VTrialArenaFormation::select(int chosen) {
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) m_cards[slot]->setSelected(slot == chosen);
}

void VTrialArenaFormation::setLeaderMode(bool choosing) {
    m_isChoosingLeader = choosing;
    at(m_pNodeLeaderHint).visible(choosing);
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot) m_cards[slot]->setDimmed(choosing);
}

void VTrialArenaFormation::onMenuLeader() {
    bool hasCandidate = false;
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        hasCandidate |= !MTrialArena::heroInFormation(slot).empty();
    // A second press cancels the choice. The first one starts it only if some main slot has a
    // hero, as otherwise no touch could complete it.
    setLeaderMode(!m_isChoosingLeader && hasCandidate);
}

void VTrialArenaFormation::chooseLeader(int slot) {
    const std::string id = MTrialArena::heroInFormation(slot);
    // A touch on a slot that cannot lead is ignored, and the mode stays on for another try.
    if (slot >= MFormation::MainSlotCount || id.empty()) return;
    // Cards and popup wait for the answer, so that loadFormations already finds the new leader.
    // The id is copied into the callback, which tells of the hero that was touched.
    MTrialArena::setLeader(slot, {this, [slot, id](VTrialArenaFormation& page) {
                                      page.loadFormations();
                                      page.select(slot);
                                      const std::string skill = MHero::leaderSkillDescOfId(id);
                                      // A hero without a leader skill still gets the popup, with
                                      // the word for none.
                                      const std::string told =
                                          skill.empty() ? MLanguage::getString("无") : skill;
                                      VWPopup::showPopup(MLanguage::getString("主将技:") + told, {}, 5);
                                  }});
}

void VTrialArenaFormation::onMenuSelect(int slot) {
    if (m_isChoosingLeader) return chooseLeader(slot);
    select(slot);
    // The picker gets the slot and its present hero, along with this page's own way back, so that
    // the way is not lost when the player returns.
    runPage<VTrialArenaFormationSelection>(
        JsonValue::object({{"index", slot}, {"hero", MTrialArena::heroInFormation(slot)}}), wayBack());
}

void VTrialArenaFormation::onButtonDetail(int slot) {
    // Details stay shut while a leader is being chosen.
    if (!m_isChoosingLeader) MHero::instance()->showHeroDetailOfId(MTrialArena::heroInFormation(slot));
}

void VTrialArenaFormation::onMenuCombination() {
    MFormation::instance()->showCombination(MFormation::TrialTeam);
}

void VTrialArenaFormation::onMenuBack() {
    // Without a way back from the caller, the trial arena's main view is the place to go.
    leaveBy(wayBack().orElse([] { MTrialArena::instance()->showView(); }));
}
