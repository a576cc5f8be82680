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

// A hero's page that the player comes back to keeps the way by which it was first reached, and its mode.
JsonValue withManner(JsonValue parameters, const char* transition, bool viewOnly) {
    if (parameters["transType"].textView().empty()) parameters.set("transType", transition);
    if (viewOnly) parameters.set("viewOnly", true);
    return parameters;
}

// Says why not.
bool isPotentialOpen() {
    if (!Gates::Potential.isOpen()) toast(Gates::Potential.prompt());
    return Gates::Potential.isOpen();
}

}  // namespace

void MHero::showHeroBag(const JsonValue& parameters) {
    if (parameters["from"].textView() == "element") return pushPage<VHeroBag>(parameters, true);
    runPage<VHeroBag>();
}

void MHero::showHeroBagAndSell() { runPage<VHeroBag>(JsonValue::object({{"sell", true}})); }

void MHero::showHeroDetailOfId(Id id, const JsonValue& parameters, bool isGuided) {
    pushPage<VHeroBaseDetail>(parameters, true, id, isGuided);
}

void MHero::showHeroDetailOfKey(Key key, const JsonValue& parameters, bool viewOnly) {
    const JsonValue all = withManner(parameters, "push", viewOnly);
    pushPage<VHero>(all, true, key, all["viewOnly"].asBool());
}

void MHero::turnToHeroDetail(Key key, const JsonValue& parameters, bool viewOnly) {
    const JsonValue all = withManner(parameters, "replace", viewOnly);
    runPage<VHero>(all, key, all["viewOnly"].asBool());
}

void MHero::showHeroSkillOfKey(Key key) { turnToHeroDetail(key, JsonValue::object({{"showSkill", true}})); }

void MHero::showFriendLeader(const std::string& uid) {
    if (const auto page = VHero::createFromCCBOfUID(uid)) page->pushScene({}, true);
}

void MHero::showHero(Id id) { showDialog<VWHeroShow>({}, id); }

void MHero::showSelection(const JsonValue& parameters) { pushPage<VHeroSelEquip>(parameters, true); }

void MHero::showSelectPotentialHero() {
    if (isPotentialOpen()) runPage<VHeroPotentialSelection>();
}

void MHero::showHeroPotentialOfKey(Key key, bool isFromHeroPage) {
    if (isPotentialOpen()) runPage<VHeroPotential>({}, key, isFromHeroPage);
}

void MHero::pushHeroPotentialOfKey(Key key, bool isFromHeroPage) {
    pushPage<VHeroPotential>({}, true, key, isFromHeroPage);
}

void MHero::showHeroPotPreviewOfKey(Key key) { showDialog<VWPotential>({}, key); }

void MHero::showPotentialTutorial() {
    if (VHero* page = VScene::running<VHero>()) page->potentialTutorialContinue();
}

void MHero::chooseMainCard(Key key) {
    m_choices.mainCard = key;
    dropUnfitMaterials();  // They may be left from a visit long ago.
}

void MHero::enterStren() {
    clearUsedCards();
    chooseMainCard({});
    showSelectStrenHero();
}

void MHero::showSelectStrenHero() { runPage<VStrenHeroSelection>(); }

void MHero::showHeroStrengthOfKey(Key key) {
    m_choices.isQuickStren = false;
    chooseMainCard(key);
    runPage<VHeroStrength>();
}

void MHero::pushHeroStrengthOfKey(Key key) {
    chooseMainCard(key);
    pushPage<VHeroStrength>({}, true);
}

void MHero::quickShowStrengthOfkey(const JsonValue& parameters) {
    m_choices.quickParameters = parameters;
    m_choices.isQuickStren = true;
    clearUsedCards();
    chooseMainCard(parameters["hero"].textView());
    runPage<VHeroStrength>();
}

void MHero::endQuickStren() { turnToHeroDetail(mainCard(), m_choices.quickParameters); }

void MHero::showSelectUsedCard(int place) {
    if (const auto page = VStrenUsedCardSelection::createWithSingleSel(place)) page->pushScene({}, true);
}

void MHero::showSelectAllUsed(const JsonValue& parameters) {
    const bool isExpedition = parameters["from"].textView() == "VExploration";
    const auto page = isExpedition ? VStrenUsedCardSelection::createForExpedition()
                                   : VStrenUsedCardSelection::createWithAllSel();
    if (page) isExpedition ? page->runScene() : page->pushScene({}, true);
}

void MHero::showAwakeSelection(const JsonValue& parameters) {
    if (awakeHeros(AllHeroes, ByDefault).empty()) return toast("没有可觉醒的武将");
    runPage<VHeroAwakeSelection>(parameters);
}

void MHero::showAwake(Key key) { runPage<VHeroAwake>({}, key, VHeroAwake::Changeable); }
void MHero::showAwakeHero(Key key) { runPage<VHeroAwake>({}, key, VHeroAwake::Fixed); }
void MHero::pushAwakeHero(Key key) { pushPage<VHeroAwake>({}, true, key, VHeroAwake::Fixed); }
