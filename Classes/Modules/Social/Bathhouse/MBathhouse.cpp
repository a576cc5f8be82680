/*
 * Governs the stay in the spring, which the game's server counts, and the chat room that goes with
 * it. Entering asks the server first and shows the page on its answer; leaving notes the stay as
 * over on the device, asks the server to end it and moves on without waiting. The start of the
 * stay ties this together: compared with the noted one, it tells a running stay from one whose end
 * is still to be reported. The rest prepares what the chat shows of other players and friends.
 */
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Bathhouse/BathhousePoints.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

constexpr int LongestChatName = 12;
// When the stay began that the player left last: of its end the server may not have heard.
constexpr const char* StayLeft = "spring_left";

// What the others in the room learn about the player. Their userInfo() reads the same keys, so
// both must change together.
JsonValue playerInfo() {
    return JsonValue::object({{"name", MPlayerData::name()},
                              {"leader_id", MHero::idOfKey(MFormation::leader())},
                              {"leader_lv", MHero::levelOfKey(MFormation::leader())},
                              {"level", MPlayerData::level()},
                              {"title", MPlayerData::getPlayerTitle()},
                              {"invite_code", MPlayerData::getCode()},
                              {"guild_id", MPlayerData::myGuildId()},
                              {"guild_name", MPlayerData::clan_name()}});
}

// The guild's id comes with the line and proves nothing alone, so the sender must also be among
// the members. The player's own lines pass without that list.
bool isComrade(const std::string& guild, const std::string& sender) {
    return MGuild::hasGuild() && guild == MPlayerData::myGuildId() &&
           (sender == MPlayerData::UID() || MGuild::isGuildMember(sender));
}

void goToKitchenDoor() { MFarm::instance()->showView(JsonValue::object({{"sub", "kitchen"}}), nullptr); }

// The reply names the guild's members, by which its lines are told from others.
void requestStay(const char* command, std::function<void()> then, std::function<void()> ended = {}) {
    const auto answered = [then](const JsonValue& reply) {
        // The members are stored before then() opens the page, so the first lines of the guild can
        // already be recognised.
        MGuild::instance()->updateData(reply["data"]);
        then();
    };
    MNetwork::request({command}, {.answered = answered, .ended = std::move(ended)});
}

}  // namespace

MBathhouse* MBathhouse::instance() { return Session::manager<MBathhouse>(); }

bool MBathhouse::isAvailable() { return Gates::Bathhouse.isOpen(); }

bool MBathhouse::isOpen() { return BathhousePoints::roomOfBathhouse() != 0; }

void MBathhouse::enterBathhouse(const std::string& boast, const WayBack& back) {
    if (!instance()->isAvailable()) return toast(Gates::Bathhouse.prompt());
    if (!isOpen()) return toast("温泉暂未开放");
    // Holds back finishLeaving() while the request is under way: a late end of the last stay could
    // otherwise end the new one.
    instance()->m_isEntering = true;
    const auto entered = [=] {
        // Some servers say only that it went well, here and on the way out.
        if (BathhousePoints::timeOfBathhouse() == 0)
            BathhousePoints::setTimeOfBathhouse(ServerClock::nowTime());
        // Forgets the stay left before. If the server still counts from the same start,
        // isStaying() would otherwise take the new stay for one already left.
        PlayerSettings::setIntegerForKey(StayLeft, 0);
        showRoom(boast, back);
    };
    requestStay("player.chat_energy_set", entered, [] {
        instance()->m_isEntering = false;
        finishLeaving();  // Who was refused may still have the last stay to end.
    });
}

// The page doesn't wait for the server, which pays out the stay's points even when its answer is lost.
void MBathhouse::leaveBathhouse(const WayBack& way) {
    // Noted before finishLeaving(), which sends nothing as long as isStaying() holds.
    PlayerSettings::setIntegerForKey(StayLeft, static_cast<int>(BathhousePoints::timeOfBathhouse()));
    finishLeaving();
    room().leave();
    // Remembered before the way is taken, to see afterwards whether it led anywhere. If this view
    // is still in place, the player is sent home.
    Node* const spring = viewInFront();
    way.orElse(goToKitchenDoor)();
    // The stay is over, whether or not the next page opens.
    if (spring) ifStillHere(*spring, [] { goHome(); });
}

// With a start of 1000 and 0 noted the player is staying. Once 1000 is noted too, the stay counts
// as left, although the start remains until the server has confirmed the end.
bool MBathhouse::isStaying() {
    const long began = BathhousePoints::timeOfBathhouse();
    return began > 0 && began != PlayerSettings::getIntegerForKey(StayLeft);
}

void MBathhouse::finishLeaving() {
    MNetwork::untilHeard("end of stay", [] {
        // Tested inside the repeated step rather than before it, so a stay begun in the meantime
        // is not ended by a request left over from the last.
        if (BathhousePoints::timeOfBathhouse() > 0 && !isStaying() && !instance()->m_isEntering)
            requestStay("player.chat_energy_leave", [] {
                // The answer may come after the player has entered again; the start of that new
                // stay must not be wiped.
                if (!isStaying()) BathhousePoints::setTimeOfBathhouse(0);
            });
    });
}

ChatRoom& MBathhouse::room() {
    std::unique_ptr<ChatRoom>& room = instance()->m_room;
    // Made on first use and kept from then on, with the address of the chat known at that time.
    // isComrade() is handed over so the room can check lines that name a guild.
    if (!room) room = std::make_unique<ChatRoom>(ChatKit::create(instance()->m_chatUrl), isComrade);
    return *room;
}

void MBathhouse::enter(ChatRoom::Events events) {
    // Without a stay the chat isn't entered, and none of the events is called.
    if (BathhousePoints::timeOfBathhouse() == 0) return;
    room().enter({.uid = MPlayerData::UID(),
                  .session = MGameServer::sessionId(),
                  .appKey = BathhousePoints::appKeyOfBathhouse(),
                  .profile = playerInfo(),
                  .room = BathhousePoints::roomOfBathhouse()},
                 std::move(events));
}

std::string MBathhouse::textOfFailure(int code) {
    if (code == ChatKit::RoomFull) return MLanguage::getString("温泉人数已满!");
    const bool isNetwork =
        code == ChatKit::NoService || code == ChatKit::NoAnswer || code == ChatKit::ConnectionLost;
    // The text for the network has no place for the code; the other one shows it.
    return MLanguage::getString(isNetwork ? "网络连接失败！" : "系统错误,错误码:%1%", {code});
}

// The profile is what the other player's own game has said, so nothing in it is taken as it comes:
// texts are cut to a length and their bytes corrected, and numbers are read as integers. A missing
// level becomes part of the result like any other.
JsonValue MBathhouse::userInfo(const std::string& uid) {
    const JsonValue said = room().profileOf(uid);
    JsonValue info = JsonValue::object(
        {{"uid", uid}, {"level", said["level"].asInt()}, {"leader_lv", said["leader_lv"].asInt()}});
    for (const char* key : {"name", "leader_id", "title", "invite_code", "guild_id", "guild_name"}) {
        std::string text(
            firstCharacters(said[key].textView(), key == std::string_view("name") ? LongestChatName : 32));
        MTool::correctUtfBytes(text);
        info.set(key, text);
    }
    // The server's word on who that is counts more than their own.
    if (const std::string known = OtherPlayers::nameOfUID(uid); !known.empty())
        info.set("name", known);
    else if (info["name"].textView().empty())
        info.set("name", uid);
    // An id that leads to no hero or title here is emptied, so those who show the player don't
    // look for one that doesn't exist.
    if (MHero::nameOfId(info["leader_id"].asText()).empty()) info.set("leader_id", "");
    if (MTitle::iconOfId(info["title"].asText()).empty()) info.set("title", "");
    return info;
}

std::vector<std::string> MBathhouse::friends() {
    std::vector<std::string> uids = MFriend::friends();
    // False sorts before true, so those present come first, and within each group the uids are
    // compared as text: with "30" and "4" present and "12" away the order is "30", "4", "12". The
    // uid also keeps rows from changing places between two refreshes.
    std::ranges::sort(uids, {},
                      [](const std::string& uid) { return std::pair(!room().isPresent(uid), uid); });
    return uids;
}
