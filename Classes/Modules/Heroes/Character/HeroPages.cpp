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
#include "Classes/ViewBase/Toolbox.h"

namespace {

void runHeroPage(Ref<VScene> page, const JsonValue& parameters = {}) {
    if (page) page->runScene(parameters);
}

void pushHeroPage(Ref<VScene> page, const JsonValue& parameters = {}) {
    if (page) page->pushScene(parameters, true);
}

// A hero's page that the player comes back to keeps the way by which it was first reached, and its mode.
JsonValue withManner(JsonValue parameters, const char* transition, bool viewOnly) {
    if (parameters["transType"].textView().empty()) parameters.set("transType", transition);
    if (viewOnly) parameters.set("viewOnly", true);
    return parameters;
}

}  // namespace

void MHero::showHeroBag(const JsonValue& parameters) {
    if (parameters["from"].textView() == "element")
        return pushHeroPage(VHeroBag::createFromCCB(), parameters);
    runHeroPage(VHeroBag::createFromCCB());
}

void MHero::showHeroBagAndSell() {
    runHeroPage(VHeroBag::createFromCCB(), JsonValue::object({{"sell", true}}));
}

void MHero::showHeroDetailOfId(Id id, const JsonValue& parameters, bool isGuided) {
    pushHeroPage(VHeroBaseDetail::createFromCCB(id, isGuided), parameters);
}

void MHero::showHeroDetailOfKey(Key key, const JsonValue& parameters, bool viewOnly) {
    const JsonValue all = withManner(parameters, "push", viewOnly);
    pushHeroPage(VHero::createFromCCB(key, all["viewOnly"].asBool()), all);
}

void MHero::turnToHeroDetail(Key key, const JsonValue& parameters, bool viewOnly) {
    const JsonValue all = withManner(parameters, "replace", viewOnly);
    runHeroPage(VHero::createFromCCB(key, all["viewOnly"].asBool()), all);
}

void MHero::showHeroSkillOfKey(Key key) { turnToHeroDetail(key, JsonValue::object({{"showSkill", true}})); }

void MHero::showFriendLeader(const std::string& uid) { pushHeroPage(VHero::createFromCCBOfUID(uid)); }

void MHero::showHero(Id id) {
    if (const auto picture = VWHeroShow::createFromCCB(id)) picture->show();
}

void MHero::showSelection(const JsonValue& parameters) {
    pushHeroPage(VHeroSelEquip::createFromCCB(), parameters);
}

void MHero::showSelectPotentialHero() { runHeroPage(VHeroPotentialSelection::createFromCCB()); }

void MHero::showHeroPotentialOfKey(Key key, bool isFromHeroPage) {
    runHeroPage(VHeroPotential::createFromCCB(key, isFromHeroPage));
}

void MHero::pushHeroPotentialOfKey(Key key, bool isFromHeroPage) {
    pushHeroPage(VHeroPotential::createFromCCB(key, isFromHeroPage));
}

void MHero::showHeroPotPreviewOfKey(Key key) {
    if (const auto summary = VWPotential::createFromCCB(key)) summary->show();
}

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

void MHero::showSelectStrenHero() { runHeroPage(VStrenHeroSelection::createFromCCB()); }

void MHero::showHeroStrengthOfKey(Key key) {
    m_choices.isQuickStren = false;
    chooseMainCard(key);
    runHeroPage(VHeroStrength::createFromCCB());
}

void MHero::pushHeroStrengthOfKey(Key key) {
    chooseMainCard(key);
    pushHeroPage(VHeroStrength::createFromCCB());
}

void MHero::quickShowStrengthOfkey(const JsonValue& parameters) {
    m_choices.quickParameters = parameters;
    m_choices.isQuickStren = true;
    clearUsedCards();
    chooseMainCard(parameters["hero"].textView());
    runHeroPage(VHeroStrength::createFromCCB());
}

void MHero::endQuickStren() { turnToHeroDetail(mainCard(), m_choices.quickParameters); }

void MHero::showSelectUsedCard(int place) {
    pushHeroPage(VStrenUsedCardSelection::createWithSingleSel(place));
}

void MHero::showSelectAllUsed(const JsonValue& parameters) {
    if (parameters["from"].textView() == "VExploration")
        return runHeroPage(VStrenUsedCardSelection::createForExpedition());
    pushHeroPage(VStrenUsedCardSelection::createWithAllSel());
}

void MHero::showAwakeSelection(const JsonValue& parameters) {
    if (awakeHeros(AllHeroes, ByDefault).empty()) return toast("没有可觉醒的武将");
    runHeroPage(VHeroAwakeSelection::createFromCCB(), parameters);
}

void MHero::showAwake(Key key) { runHeroPage(VHeroAwake::createFromCCB(key, VHeroAwake::Changeable)); }
void MHero::showAwakeHero(Key key) { runHeroPage(VHeroAwake::createFromCCB(key, VHeroAwake::Fixed)); }
void MHero::pushAwakeHero(Key key) { pushHeroPage(VHeroAwake::createFromCCB(key, VHeroAwake::Fixed)); }
