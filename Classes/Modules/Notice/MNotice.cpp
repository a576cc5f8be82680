/*
 * Feeds a bar on the overlay with announcements from a fixed table and from the server's list. One
 * second after startUpdateNotice(), and then every 60 seconds, the bar gets the texts that are
 * due. takeTurn() counts the showings by notice id and so limits their number and spacing.
 */
#include "Classes/Modules/Notice/MNotice.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Notice/VNotice.h"
#include "engine/Director.h"

MNotice* MNotice::instance() { return Session::manager<MNotice>(); }

void MNotice::startUpdateNotice() {
    Node* overlay = Director::instance().overlay();
    if (!overlay) return;
    // A repeated start replaces the bar instead of adding a second.
    if (instance()->m_bar) instance()->m_bar->removeFromParent();
    const Ref<VNotice> bar = make<VNotice>();
    instance()->m_bar = bar;
    overlay->addChild(bar, -1);  // Below the signs of waiting.
    // A bare pointer, since the bar holds these timers itself and a Ref in them would keep it
    // alive.
    const auto check = [bar = bar.get()] { bar->showNotice(instance()->takeDueNotices()); };
    bar->once(1, "first check", check);
    bar->every(60, "check", check);
}

std::vector<std::string> MNotice::takeDueNotices() {
    std::vector<std::string> texts;
    for (const auto& [order, notice] : m_fixed.rows().members())
        if (MGameServer::isAvailable(notice) && takeTurn(notice)) texts.push_back(notice["word"].asText());
    for (const JsonValue& notice : m_fromServer.items())
        if (notice["expire_t"].asInt64() >= MGameServer::nowTime() && takeTurn(notice))
            texts.push_back(notice["content"].asText());
    return texts;
}

// True also books the showing, so callers ask this last, after availability or expiry. An interval
// of 60 refuses a distance of exactly 60 and passes 61.
bool MNotice::takeTurn(const JsonValue& notice) {
    Showings& shown = m_showings[notice["id"].toText()];
    if (shown.count >= notice["times"].toInt()) return false;
    if (MGameServer::durationAfter(shown.last) <= notice["interval"].toInt()) return false;
    shown = {shown.count + 1, MGameServer::nowTime()};
    return true;
}
