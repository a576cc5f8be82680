/*
 * Puts a notice bar on the director's overlay and starts its checks, first removing the bar of an
 * earlier call so that two never run side by side.
 */
#include "Classes/Modules/Town/Notice/MNotice.h"
#include "Classes/Modules/Town/Notice/VNotice.h"
#include "engine/Director.h"

void MNotice::startUpdateNotice() {
    Node* overlay = Director::instance().overlay();
    if (!overlay) return;
    if (instance()->m_bar) instance()->m_bar->removeFromParent();
    const Ref<VNotice> bar = make<VNotice>();
    instance()->m_bar = bar;
    overlay->addChild(bar, -1);  // Below the signs of waiting.
    // The bare pointer is on purpose: a Ref held by the bar's own timers would keep the bar alive.
    const auto check = [bar = bar.get()] { bar->showNotice(instance()->takeDueNotices()); };
    bar->once(1, "first check", check);
    bar->every(60, "check", check);
}
