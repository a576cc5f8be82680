/*
 * Keeps friends, applicants and helpers as the server reports them, and sends the requests that
 * change them. updateData() stores each report; the getters derive order, counts and texts from
 * those records when asked. The requests don't alter the records themselves, so a view sees a
 * change only once new data has been stored. Message texts travel in Base64 both ways.
 */
#include "Classes/Modules/Social/Friend/MFriend.h"

#include <algorithm>
#include <tuple>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "libs/support/Base64.h"

namespace {

// What is only to be collected comes first, then both, then what is only to be sent, then neither.
int groupOfExchange(bool waits, bool canSend) { return waits ? canSend : 3 - canSend; }

// Lower stands first.
std::tuple<int, int, std::string> rankOfFriend(const std::string& uid, MFriend::Order order) {
    // The third case orders by messages: new ones from a followed friend give 0, new ones from
    // another 1, no news but followed 2, neither 3.
    const int group =
        order == MFriend::ByGift ? groupOfExchange(MFriend::giftOfFriend(uid), MFriend::canGiveOfFriend(uid))
        : order == MFriend::ByWater ? groupOfExchange(MFriend::canGetWater(uid), MFriend::canSendWater(uid))
                                    : 2 * (MFriend::countOfNewMessage(uid) == 0) + !MFriend::isFollowing(uid);
    // The friendship is negated so that the higher one comes first within a group; the uid settles
    // ties.
    return {group, -MFriend::amityOfFriend(uid), uid};
}

}  // namespace

void MFriend::updateData(const JsonValue& data) {
    const JsonValue& news = data["friend"];
    mergeMember(m_player.friends, news, "friend");
    mergeMember(m_player.requests, news, "request");
    // Replaced as a whole, unlike the merged members above, so helpers of an earlier list don't
    // linger. The tests with has() keep the old value when a report doesn't mention it.
    if (news.has("assist")) m_player.assistants = news["assist"];
    if (news.has("do_friends")) m_player.canGiveAll = news["do_friends"].asInt() == 1;
    if (news.has("do_water")) m_player.canWaterAll = news["do_water"].asInt() == 1;
}

MFriend::Uids MFriend::friends(Order order) {
    std::vector<std::tuple<int, int, std::string>> ranked;
    for (const auto& [uid, record] : instance()->m_player.friends.members())
        if (isFriend(std::string(uid))) ranked.push_back(rankOfFriend(std::string(uid), order));
    std::ranges::sort(ranked);
    Uids uids;
    // Access by type works only while the rank holds a single string.
    for (auto& rank : ranked) uids.push_back(std::move(std::get<std::string>(rank)));
    return uids;
}

// Counts by the same test as friends(), not by the number of records, since a record alone doesn't
// make a friend. whyNoRequest() compares this with the limit.
int MFriend::countOfFriends() {
    int count = 0;
    for (const auto& [uid, record] : instance()->m_player.friends.members())
        count += isFriend(std::string(uid));
    return count;
}

int MFriend::countOfNewMessage(Uid uid) {
    int count = 0;
    for (const JsonValue& message : recordOf(uid)["msg_list"].items())
        count += message["is_new"].asInt() == 1;
    return count;
}

std::vector<MFriend::Message> MFriend::messagesOf(Uid uid) {
    std::vector<Message> messages;
    for (const JsonValue& message : recordOf(uid)["msg_list"].items()) {
        // Undoes the encoding of sendMessage(). The decoded bytes needn't be valid UTF-8, so they
        // are corrected before the text is used.
        std::string text = base64_decode(message["message"].textView());
        MTool::correctUtfBytes(text);
        messages.push_back({message["send"].toText(), text, textOfAge(message["add_time"].asTime())});
    }
    // The server's last message becomes the first.
    std::ranges::reverse(messages);
    return messages;
}

MFriend::Uids MFriend::applicants() {
    Uids uids;
    for (const auto& [uid, request] : instance()->m_player.requests.members())
        if (!request.isNull()) uids.emplace_back(uid);
    return uids;
}

std::string MFriend::timeOfApply(Uid uid) {
    return textOfAge(instance()->m_player.requests[uid]["rtime"].asTime());
}

// "send" is the moment from which a gift may be sent again: at 1000 it is possible from 1000 on,
// not at 999.
bool MFriend::canGiveOfFriend(Uid uid) { return ServerClock::nowTime() >= recordOf(uid)["send"].asTime(); }

int MFriend::giftFromFriend(Uid uid) {
    // The size depends on the level of the friendship, looked up in a table, not on the friend's
    // record.
    return instance()->m_friendships[levelOfFriendship(uid)]["gift"]["energy"].asInt();
}

int MFriend::countOfGifts() { return static_cast<int>(std::ranges::count_if(friends(), giftOfFriend)); }

std::string MFriend::giftTimeOfFriend(Uid uid) { return textOfAge(recordOf(uid)["last_gift_time"].asTime()); }

// Works like canGiveOfFriend(), with a time of its own for water.
bool MFriend::canSendWater(Uid uid) { return ServerClock::nowTime() >= recordOf(uid)["send_water"].asTime(); }

std::string MFriend::waterTimeOfFriend(Uid uid) {
    return textOfAge(recordOf(uid)["last_water_time"].asTime());
}

void MFriend::getFriends() { MNetwork::request({"Friend.get_list"}); }

void MFriend::find(const std::string& name, ForView<Uids> found) {
    MNetwork::request({"Friend.search", name}, {.answered = [found](const JsonValue& reply) {
                          Uids uids;
                          for (const JsonValue& uid : reply["data"]["search_result"].items())
                              uids.push_back(uid.toText());
                          found(uids);
                      }});
}

// Returns the first reason that applies, or null if a request may be sent. With 50 friends and a
// limit of 50 the list is full, and this is told even for the player's own uid.
const char* MFriend::whyNoRequest(Uid uid) {
    if (isFriend(uid)) return "TA已经是你的好友了";
    if (countOfFriends() >= MPlayerData::maxNumOfFriend()) return "好友满了";
    return uid == MLoginServer::playerUid() ? "你不能添加自己为好友" : nullptr;
}

void MFriend::apply(Uid uid, ForView<> sent) { MNetwork::requestFor(sent, {"Friend.add_friend", uid}); }

// The braces turn the answer into 1 or 0, so the command carries a number and not a boolean.
void MFriend::accept(Uid uid, bool agrees) { MNetwork::request({"Friend.agree_request", uid, int{agrees}}); }

void MFriend::remove(Uid uid) { MNetwork::request({"Friend.del_friend", uid}); }

void MFriend::getGift(Uid uid, ForView<> collected) {
    MNetwork::requestFor(collected, {"Friend.get_gift", uid});
}

void MFriend::sendGift(Uid uid) { MNetwork::request({"Friend.send_gift", uid}); }

void MFriend::oneButtonGift(ForView<int> stamina) {
    MNetwork::request({"Friend.do_friends_gift"}, {.answered = [stamina](const JsonValue& reply) {
                          // The reply's "receiver_num" is passed on as the stamina; nothing is
                          // computed here.
                          stamina(reply["data"]["receiver_num"].asInt());
                      }});
}

void MFriend::sendMessage(Uid uid, const std::string& text, ForView<> sent) {
    // Encoded to match messagesOf(), which decodes every text it reads.
    MNetwork::requestFor(sent, {"Friend.add_message", uid, base64_encode(text)});
}

void MFriend::refeshMessage(Uid uid, ForView<> ended) {
    MNetwork::request({"Friend.find_user_message", uid}, {.ended = ended, .changesNothing = true});
}
