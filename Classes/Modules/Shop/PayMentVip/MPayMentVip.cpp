#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Files.h"

namespace {

// Of all players of this device: [{"uid", "receipt"}].
std::string receiptsFile() { return Files::writableDir() + "receipts.json"; }

}  // namespace

MPayMentVip* MPayMentVip::instance() { return Session::manager<MPayMentVip>(); }

int MPayMentVip::allowed(const char* what) {
    return instance()->m_levels[PlayerVip::vipLevel()][what].toInt();
}

void MPayMentVip::updateUserData(ForView<> done) { MNetwork::requestFor(done, {"pay.get_user_order"}); }

void MPayMentVip::checkReceipts(int first) {
    const JsonValue receipts = JsonValue::parse(Files::read(receiptsFile()).value_or("[]"));
    int place = first;
    while (place < receipts.size() && receipts[place]["uid"].textView() != MPlayerData::UID()) ++place;
    if (place >= receipts.size()) return;

    const auto answered = [place, receipts](const JsonValue& reply) {
        if (!reply["data"]["pay_status"].asBool()) return checkReceipts(place + 1);
        JsonValue others = receipts;
        others.removeItem(place);
        const bool isGone = Files::writeSafely(receiptsFile(), others.write(true), 0600);
        checkReceipts(isGone ? place : place + 1);
        toast("充值已完成");
        updateUserData();
    };
    MNetwork::request({"Pay.apple_pay", receipts[place]["receipt"].asText()}, {.answered = answered});
}

void MPayMentVip::askPayment() {
    confirm("钻石不足，是否去充值?", [] { instance()->showView(JSON_NULL, nullptr); });
}

void MPayMentVip::showView(const JsonValue&, View*) { notYet("充值"); }
