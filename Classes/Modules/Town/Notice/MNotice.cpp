/*
 * Picks the notices that are due and counts each one it hands out. Rows of the table pass by their
 * hours, the server's by their expiry; both then go through takeTurn, which keeps count and time
 * by id in m_showings.
 */
#include "Classes/Modules/Town/Notice/MNotice.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

MNotice* MNotice::instance() { return Session::manager<MNotice>(); }

std::vector<std::string> MNotice::takeDueNotices() {
    std::vector<std::string> texts;
    // takeTurn must stand last: it counts a showing, and a notice outside its hours may not use
    // one up.
    for (const auto& [order, notice] : m_fixed.rows().members())
        if (ServerClock::isAvailable(notice) && takeTurn(notice)) texts.push_back(notice["word"].asText());
    for (const JsonValue& notice : m_fromServer.items())
        if (notice["expire_t"].asTime() >= ServerClock::nowTime() && takeTurn(notice))
            texts.push_back(notice["content"].asText());
    return texts;
}

bool MNotice::takeTurn(const JsonValue& notice) {
    // An id met for the first time gets a fresh entry here, with count 0 and last 0.
    Showings& shown = m_showings[notice["id"].toText()];
    if (shown.count >= notice["times"].toInt()) return false;
    // A pause just as long as the interval is still too short.
    if (ServerClock::durationAfter(shown.last) <= notice["interval"].toInt()) return false;
    shown = {shown.count + 1, ServerClock::nowTime()};
    return true;
}
