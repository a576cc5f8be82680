/*
 * Opens the pages and dialogs about friends. Each dialog gets a JSON object describing the player;
 * a bare uid is enough for showApproach(), which picks the dialog by whether they are friends.
 */
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Social/Friend/VFriend.h"
#include "Classes/Modules/Social/Friend/VWFriendMessage.h"
#include "Classes/Modules/Social/Friend/VWFriendResult.h"
#include "Classes/ViewBase/OpenView.h"

void MFriend::openPage(const JsonValue& parameters, View*) { runPage<VFriend>(parameters); }

void MFriend::showApproach(Uid uid) {
    const JsonValue player = JsonValue::object({{"uid", uid}});
    isFriend(uid) ? showDialog<VWFriendMessage>(player) : showFriend(player);
}

void MFriend::showFriend(const JsonValue& player) { showDialog<VWFriendResult>(player); }

void MFriend::offerFriendship(const JsonValue& assistant) {
    const JsonValue& player = assistant["friend_info"];
    // Nothing is offered without a helper or when the helper is a friend already.
    if (assistant.empty() || player["isFriend"].asInt() == 1) return;
    // Renames the helper's fields to the dialog's keys, for example "fid" to "uid" and "sign" to
    // "signature".
    showFriend(JsonValue::object({{"uid", assistant["fid"]},
                                  {"leader_id", assistant["samurai"]["sid"]},
                                  {"leader_lv", assistant["samurai"]["level"]},
                                  {"name", player["name"]},
                                  {"level", player["level"]},
                                  {"signature", player["sign"]}}));
}
