/*
 * Lets the team be changed between two waves and leads on to the next battle. Both kinds of change
 * go first to the shared BattleManager and then to the scene's field, if there is one, so that the
 * picture follows the state. Outside FightStatus::Waiting they do nothing.
 */
#include "Classes/Battle/Scene/HeroExchange.h"

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleFlow.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "engine/Actions.h"

const ViewBindings<HeroExchange> HeroExchange::bindings = {
    {"m_pNodeNext", &HeroExchange::m_pNodeNext},
    {"m_NextBattleMenu", &HeroExchange::m_NextBattleMenu},
    {"onClickToNextBattle", &HeroExchange::onClickToNextBattle},
};

void HeroExchange::open() {
    setVisible(true);
    // Set anew at each opening, so that the slide from the left runs again, 0.3 seconds long.
    m_pNodeNext->setPosition(-800, 0);
    m_pNodeNext->run(act::moveTo(0.3, {}));
}

void HeroExchange::close() {
    setVisible(false);
    m_guide.stop();
}

void HeroExchange::onClickToNextBattle() { m_scene->flow().runToNextBattle(); }

void HeroExchange::switchHero(int backPos, int frontPos) {
    BattleManager& battle = *BattleManager::sharedManager();
    if (battle.getStatus() != FightStatus::Waiting || !battle.isBackTeamExist(backPos)) return;
    battle.switchHero(backPos, frontPos);
    // Looked up after the switch, so that the field gets whoever stands at frontPos now.
    if (BattleField* field = m_scene->getBattleField())
        field->addNewHero(frontPos, battle.getHeroByOnlyId(battle.getHeroOnlyIdByPos(frontPos)));
}

void HeroExchange::exchangeHero(int fromPos, int toPos) {
    BattleManager& battle = *BattleManager::sharedManager();
    if (battle.getStatus() != FightStatus::Waiting || fromPos == toPos) return;
    battle.switchHero(fromPos, toPos);
    if (BattleField* field = m_scene->getBattleField()) field->switch2Hero(fromPos, toPos);
}
