/*
 * Looks up what the player's VIP level allows, requests the player's orders, and asks before
 * leading a player short of diamonds to showView().
 */
#include "Classes/Modules/PayMentVip/MPayMentVip.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

MPayMentVip* MPayMentVip::instance() { return Session::manager<MPayMentVip>(); }

// Reads the row of the present VIP level at every call, so a raised level counts at once.
int MPayMentVip::allowed(const char* what) {
    return instance()->m_levels[MPlayerData::vipLevel()][what].toInt();
}

void MPayMentVip::updateUserData(ForView<> done) { MNetwork::requestFor(done, {"pay.get_user_order"}); }

void MPayMentVip::askPayment() {
    confirm("钻石不足，是否去充值?", [] { instance()->showView(JSON_NULL, nullptr); });
}

void MPayMentVip::showView(const JsonValue&, View*) { notYet("充值"); }
