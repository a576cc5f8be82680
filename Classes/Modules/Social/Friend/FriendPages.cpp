#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Social/Friend/VWFriendResult.h"
#include "Classes/ViewBase/NotYet.h"

void MFriend::showView(const JsonValue&, View*) { notYet("好友"); }

void MFriend::showApproach(const std::string& uid) {
    if (isFriend(uid)) return notYet("好友留言");
    VWFriendResult::createFromCCB()->show(JsonValue::object({{"uid", uid}}));
}

void MFriend::offerFriendship(const JsonValue& assistant) {
    const JsonValue& player = assistant["friend_info"];
    if (assistant.empty() || player["isFriend"].asInt() == 1) return;
    VWFriendResult::createFromCCB()->show(JsonValue::object({{"uid", assistant["fid"]},
                                                             {"leader_id", assistant["samurai"]["sid"]},
                                                             {"leader_lv", assistant["samurai"]["level"]},
                                                             {"name", player["name"]},
                                                             {"level", player["level"]},
                                                             {"signature", player["sign"]}}));
}
