/*
 * Gives the rest of the game one place from which to open the hero pages, so that callers need not
 * know the view classes. Pages are either pushed over the present one or run in its place, and
 * smaller views open as dialogs. Some ways are checked first and answer with a toast instead of a
 * page. The strengthening pages take no hero as argument: they share m_choices, which has to be
 * set before they are run.
 */
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwake.h"
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwakeSelection.h"
#include "Classes/Modules/Heroes/Character/Bag/VHeroBag.h"
#include "Classes/Modules/Heroes/Character/Detail/VHero.h"
#include "Classes/Modules/Heroes/Character/Detail/VHeroBaseDetail.h"
#include "Classes/Modules/Heroes/Character/Detail/VHeroSelEquip.h"
#include "Classes/Modules/Heroes/Character/Detail/VWHeroShow.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Potential/VHeroPotential.h"
#include "Classes/Modules/Heroes/Character/Potential/VHeroPotentialSelection.h"
#include "Classes/Modules/Heroes/Character/Potential/VWPotential.h"
#include "Classes/Modules/Heroes/Character/Strengthen/VHeroStrength.h"
#include "Classes/Modules/Heroes/Character/Strengthen/VStrenHeroSelection.h"
#include "Classes/Modules/Heroes/Character/Strengthen/VStrenUsedCardSelection.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Says why not.
bool isPotentialOpen() {
    if (!Gates::Potential.isOpen()) toast(Gates::Potential.prompt());
    return Gates::Potential.isOpen();
}

}  // namespace

void MHero::showHeroBag(const JsonValue& parameters) {
    // Only this origin gets the bag laid over its page, with the parameters passed on; from
    // elsewhere the bag replaces the page and the parameters are not used.
    if (parameters["from"].textView() == "element") return pushPage<VHeroBag>(parameters, true);
    runPage<VHeroBag>();
}

void MHero::showHeroBagAndSell() { runPage<VHeroBag>(JsonValue::object({{"sell", true}})); }

void MHero::showHeroDetailOfId(Id id, const JsonValue& parameters, bool isGuided) {
    pushPage<VHeroBaseDetail>(parameters, true, id, isGuided);
}

void MHero::showHeroDetailOfKey(Key key, HeroVisit visit) {
    // The visit is taken by value, so marking it here leaves the caller's own untouched.
    // turnToHeroDetail runs the page instead and passes the visit as it is.
    visit.liesOver = true;
    pushPage<VHero>({}, true, key, visit);
}

void MHero::turnToHeroDetail(Key key, const HeroVisit& visit) { runPage<VHero>({}, key, visit); }

void MHero::showHeroSkillOfKey(Key key) { turnToHeroDetail(key, {.showsSkills = true}); }

void MHero::showFriendLeader(const std::string& uid) {
    // If the page could not be created, the player stays where he is.
    if (const auto page = VHero::createFromCCBOfUID(uid)) page->pushScene({}, true);
}

void MHero::showHero(Id id) { showDialog<VWHeroShow>({}, id); }

void MHero::showSelection(Key key, int slot, const WayBack& heroPage) {
    pushPage<VHeroSelEquip>(JsonValue::object({{"sid", key}, {"type", slot}}), true, heroPage);
}

void MHero::showSelectPotentialHero() {
    if (isPotentialOpen()) runPage<VHeroPotentialSelection>();
}

// The gate is asked here as well as before the selection, because this page can be opened for a
// hero directly.
void MHero::showHeroPotentialOfKey(Key key, const WayBack& back) {
    if (isPotentialOpen()) runPage<VHeroPotential>({}, back, key);
}

void MHero::showHeroPotPreviewOfKey(Key key, const WayBack& heroPage) {
    showDialog<VWPotential>({}, key, heroPage);
}

void MHero::showPotentialTutorial() {
    // Goes on only if the hero's page is the one running; on any other page the call does nothing.
    if (VHero* page = VScene::running<VHero>()) page->potentialTutorialContinue();
}

// The card is stored before the materials are sifted, since dropUnfitMaterials gets no argument
// and has to go by what is stored.
void MHero::chooseMainCard(Key key) {
    m_choices.mainCard = key;
    dropUnfitMaterials();  // They may be left from a visit long ago.
}

// A fresh start: materials and main card are both emptied before the selection opens.
// showSelectStrenHero by itself keeps what has been chosen.
void MHero::enterStren() {
    clearUsedCards();
    chooseMainCard({});
    showSelectStrenHero();
}

void MHero::showSelectStrenHero() { runPage<VStrenHeroSelection>(); }

// Forgets any way back left by quickShowStrengthOfkey. Materials already chosen are kept, apart
// from those that chooseMainCard drops.
void MHero::showHeroStrengthOfKey(Key key) {
    m_choices.back = {};
    chooseMainCard(key);
    runPage<VHeroStrength>();
}

// Coming from a hero's page, it keeps the way back there and begins without materials, whatever an
// earlier visit had chosen.
void MHero::quickShowStrengthOfkey(Key key, WayBack heroPage) {
    m_choices.back = std::move(heroPage);
    clearUsedCards();
    chooseMainCard(key);
    runPage<VHeroStrength>();
}

void MHero::showSelectUsedCard(int place) {
    if (const auto page = VStrenUsedCardSelection::createWithSingleSel(place)) page->pushScene({}, true);
}

void MHero::showSelectAllUsed() {
    if (const auto page = VStrenUsedCardSelection::createWithAllSel()) page->pushScene({}, true);
}

// Run in place of the present page, unlike the two selections above, which are pushed over it.
void MHero::chooseForExpedition() {
    if (const auto page = VStrenUsedCardSelection::createForExpedition()) page->runScene();
}

void MHero::showAwakeSelection(const JsonValue& parameters) {
    // Asks for all heroes, so the toast appears only when there is none at all to awaken, and an
    // empty selection is not opened.
    if (awakeHeros(AllHeroes, ByDefault).empty()) return toast("没有可觉醒的武将");
    runPage<VHeroAwakeSelection>(parameters);
}

// Opened this way the page is Changeable and gets no way back; showAwakeHero hands one over and
// opens it as Fixed.
void MHero::showAwake(Key key) { runPage<VHeroAwake>({}, key, VHeroAwake::Changeable); }
void MHero::showAwakeHero(Key key, const WayBack& back) {
    runPage<VHeroAwake>({}, back, key, VHeroAwake::Fixed);
}
