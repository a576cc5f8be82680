#include "Classes/Battle/Scene/BattleEvent.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "engine/Director.h"

void postBattleNews(int id, CArray arguments) {
    // The dialogs of an older battle give their last answers as it is cleared away.
    if (Director::instance().isClearingAway()) return;
    arguments.add(theBattle().getBattleNumber());
    ccevent::CLooper::sharedLooper()->postEvent(id, std::move(arguments));
}

bool BattleListener::handleEvent(int id, const CArray& arguments) {
    const auto found = m_handlers.find(id);
    if (found == m_handlers.end() || m_owner.isGone()) return false;
    const BattleManager& battle = theBattle();
    if (!battle.hasEnded() && arguments.getInt(arguments.getSize() - 1) == battle.getBattleNumber())
        found->second(arguments);
    return false;
}
