#include "Classes/Battle/Panels/Heroes/BattleSelectHero.h"

#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Tutorial/VWTutorialNPC.h"
#include "engine/Actions.h"
#include "engine/Easing.h"

const ViewBindings<BattleSelectHero> BattleSelectHero::bindings = {
    {"m_pannel", &BattleSelectHero::m_pannel},
    {"onSelectHeroIn", &BattleSelectHero::onSelectHeroIn},
};

Ref<BattleSelectHero> BattleSelectHero::createPannel(std::function<void(int)> chosen) {
    const Ref<BattleSelectHero> panel = loadView<BattleSelectHero>("battle_select_hero.ccbi");
    if (!panel) return nullptr;
    panel->m_chosen = std::move(chosen);
    panel->fill(4);
    panel->fill(5);
    panel->setTouchEnabled(true);
    return panel;
}

void BattleSelectHero::fill(int pos) {
    enum { Head = 1, Facts };
    enum { Attack = 1, Defense, Hp, Career, Nature };
    const BattleManager& battle = *BattleManager::sharedManager();
    const JsonValue& hero = battle.getHeroByOnlyId(battle.getHeroOnlyIdByPos(pos));
    const std::string card = hero["sid"].asText();
    const At side = at(m_pannel, pos), facts = side.child(Facts);
    side.child(Head, pos).enabled(!card.empty()).child(MenuItem::Normal).picture(MHero::pathHeadOfId(card));
    facts.visible(!card.empty());
    if (card.empty()) return;

    facts.child(Attack).text(MLanguage::getString("攻击：") + std::to_string(hero["attack"].asInt()));
    facts.child(Defense).text(MLanguage::getString("防御：") + std::to_string(hero["defense"].asInt()));
    facts.child(Hp).text(MLanguage::getString("生命：") + std::to_string(hero["hp"].asInt()));
    facts.child(Career).picture(MHero::careerImgOfId(card));
    facts.child(Nature).picture(HeroBar::pictureOfNature(hero["stype"].asInt()));
}

void BattleSelectHero::onEnterFinished() {
    Node::onEnterFinished();
    const act::Timed rise = act::scaleTo(0.3, 1);
    rise->ease(ease::backOut);
    setScale(0.2f);
    run(act::sequence({rise, act::call([this] { showGuideTip(); })}));
}

void BattleSelectHero::showGuideTip() {
    const BattleManager& battle = *BattleManager::sharedManager();
    if (battle.getAutoBattle() || BattleGuideScript::isBackTeamTaught()) return;
    BattleGuideScript::recordGuideShowBackTeam();
    const bool isOnTheLeft = worldBox().middle().x < View::SCREEN_CENTER().x + 100;
    const VWTutorialNPC::Staging staging{
        .npc = isOnTheLeft ? Vec2{1130, 256} : Vec2{200, 256},
        .text = {640, 610},
        .ok = {isOnTheLeft ? 1120.f : 160.f, 540},
        .then = ForView<>(this, [](BattleSelectHero& panel) { panel.m_guide.stop(); })};
    m_guide.start({{.lit = this,
                    .clickable = true,
                    .delay = 0,
                    .speech = VWTutorialNPC::createFromCCB(battle.guide().getGuideShowBackTip2(), staging)}});
}

void BattleSelectHero::onSelectHeroIn(MenuItem& head) {
    if (isLeaving()) return;
    m_chosen(head.tag());
    fill(head.tag());
    dismiss();
}

void BattleSelectHero::dismiss() {
    if (!std::exchange(m_chosen, nullptr)) return;
    m_guide.stop();
    stopActions();
    run(act::sequence({act::scaleTo(0.3, 0.1f), act::remove()}));
}
