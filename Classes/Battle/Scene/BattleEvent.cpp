#include "Classes/Battle/Scene/BattleEvent.h"

#include "engine/Node.h"

bool BattleListener::handleEvent(int id, const CArray& arguments) {
    const auto found = m_handlers.find(id);
    if (found != m_handlers.end() && !m_owner.isGone()) found->second(arguments);
    return false;
}
