/*
 * Adds to the shared top a title picked by the battle's kind, whose enum value is the child's tag.
 */
#include "Classes/Battle/Panels/BattlePvpPannel.h"

#include "Classes/Battle/Field/BattleManager.h"

const ViewBindings<BattlePvpPannel> BattlePvpPannel::bindings = {
    BattleTop::bindings, {{"m_pNodeTitles", &BattlePvpPannel::m_pNodeTitles}}};

void BattlePvpPannel::onLoaded() {
    BattleTop::onLoaded();
    at(m_pNodeTitles).onlyChild(static_cast<int>(theBattle().getBattlePattern()));
}
