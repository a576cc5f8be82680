// Friends: requests, messages, and the day's gifts and water. What the others do meanwhile is thrown when the
// player next asks.
#include <algorithm>

#include "engine/core/Text.h"
#include "libs/support/Base64.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Social/Social.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Others.h"

namespace standin {

// Keeps the player's friendships and plays the part of the friends. A record under friend/friend
// holds level, intimacy, messages, the marks of a waiting gift or water, and the times when
// sending is possible again. Before a command, catchUpWithOthers throws what the others did since
// the last one; the command then works on the records, and countWhatWaits renews the counters that
// the client shows. The commands for one friend and those for all share the same steps, such as
// takeGift and sendWater.
bool isFriendOf(const Turn& turn, std::string_view uid) {
    return turn.state["friend"]["friend"][uid]["status"].asInt() == 1;
}

// Gives copies of the uids, so callers can change the records while they go through the list.
std::vector<std::string> friendsOf(const Turn& turn) {
    std::vector<std::string> uids;
    for (const auto& [uid, record] : turn.state["friend"]["friend"].members())
        if (isFriendOf(turn, uid)) uids.emplace_back(uid);
    return uids;
}

namespace {

constexpr calendar::Time ThinkingOver = 20;
constexpr int KeptMessages = 20, LongestMessage = 30, KeptWaterings = 30, MostFound = 10, MostRequests = 5;
constexpr int MostStamina = 500, PotHolds = 12, MorningWater = 3, WaterToGet = 12, WaterToSend = 20;
constexpr int IntimacyOfGift = 10, IntimacyOfWater = 5, FreeStep = 6;

const JsonValue& recordOf(const Turn& turn, std::string_view uid) {
    return turn.state["friend"]["friend"][uid];
}

// Writes even where no record exists, so callers take the uid from namedFriend or friendsOf first.
JsonValue& editFriend(Turn& turn, std::string_view uid, std::string_view member) {
    return turn.edit({"friend", "friend", uid, member});
}

std::string namedFriend(const Turn& turn) {
    Turn::require(isFriendOf(turn, turn.text(1)), "TA还不是你的好友");
    return turn.text(1);
}

bool waits(const Turn& turn, std::string_view uid, const char* what) {
    return recordOf(turn, uid)[what].asInt() == 1;
}

// The members asked for hold the end of the day in which something was last sent. A new friend has
// none yet and is due at once.
bool isDue(const Turn& turn, std::string_view uid, const char* what) {
    return Turn::now() >= Turn::timeOf(recordOf(turn, uid)[what]);
}

// Places by level plus those of the VIP row. befriend does not check this itself, so its callers
// do.
bool hasRoomForFriend(const Turn& turn) {
    const int places = turn.table("json/user_exp.json")[std::to_string(levelOf(turn))]["friend"].asInt();
    return std::ssize(friendsOf(turn)) < places + vipOf(turn)["friend"].asInt();
}

void befriend(Turn& turn, std::string_view uid) {
    // Replaces the whole record: a friend removed and won back begins again at level 1, with no
    // messages and nothing sent today.
    turn.edit({"friend", "friend", uid}) =
        JsonValue::object({{"status", 1}, {"friend_lv", 1}, {"intimacy", 0}});
    turn.remove({"friend", "request", uid});
    others::introduce(turn, uid);
}

void growCloser(Turn& turn, std::string_view uid, int points) {
    Turn::addTo(editFriend(turn, uid, "intimacy"), points);
    const int next = Turn::bounded(recordOf(turn, uid)["friend_lv"]) + 1;
    const JsonValue& row = turn.table("json/friend.json")[std::to_string(next)];
    // Intimacy is a running total and is not reduced on a rise. One call raises one level at most,
    // and at the last level, where the next row is null, the points still add up.
    if (!row.isNull() && recordOf(turn, uid)["intimacy"].asInt() >= row["intimacy"].asInt())
        editFriend(turn, uid, "friend_lv") = next;
}

// --- Requests

void listFriends(Turn& turn) {
    // The lists are already in the state; this just introduces the people in them, leaving out
    // uids that no longer lead to anyone.
    for (const char* list : {"friend", "request"})
        for (const auto& [uid, record] : turn.state["friend"][list].members())
            if (others::find(turn, uid)) others::introduce(turn, uid);
}

void search(Turn& turn) {
    const std::string wanted(trim(turn.text(1)));
    JsonValue found = JsonValue::list();
    for (const Other& other : others::all(turn)) {
        // An empty word finds nobody, although it is contained in any name. Uid and code must
        // match whole, a name in part; after ten hits the rest are passed over.
        if (wanted.empty() || found.size() == MostFound ||
            (other.uid != wanted && other.code != wanted && !contains(other.name, wanted)))
            continue;
        found.append(other.uid);
        others::introduce(turn, other.uid);
    }
    turn.tell("search_result", found);
}

void ask(Turn& turn) {
    const std::string uid = others::of(turn, turn.text(1)).uid;
    Turn::require(!isFriendOf(turn, uid), "TA已经是你的好友了");
    Turn::require(hasRoomForFriend(turn), "好友满了");
    // The other has asked already, so no answer needs to be awaited.
    if (turn.state["friend"]["request"].has(uid)) return befriend(turn, uid);
    Turn::require(!turn.kept["friends_asked"].has(uid), "已经申请过了，请等待对方回应");
    // Kept outside the state of friends; hearAnswers picks it up before a later command, once the
    // time for thinking has passed.
    turn.kept.edit("friends_asked").set(uid, Turn::now());
}

// Every seventh of the others says no.
void hearAnswers(Turn& turn) {
    for (const auto& [uid, asked] : turn.kept["friends_asked"].members()) {
        const std::optional<Other> other = others::find(turn, uid);
        if (Turn::now() < Turn::timeOf(asked) + ThinkingOver) continue;
        // Taken off before the answer is worked out, so it is given once, whatever comes of it.
        turn.kept.edit("friends_asked").remove(uid);
        // Someone who became a friend meanwhile through a request of their own needs no answer and
        // no mail.
        if (!other || isFriendOf(turn, uid)) continue;
        // Numbers 6, 13, 20 and so on decline. The room is checked again, as the list may have
        // filled since the asking; that too is told as a refusal.
        const bool agrees = other->number % 7 != 6 && hasRoomForFriend(turn);
        if (agrees) befriend(turn, uid);
        sendMail(turn, {.text = agrees ? "friend_agreed" : "friend_declined",
                        .values = JsonValue::list({other->name})});
    }
}

void answerRequest(Turn& turn) {
    const std::string uid = turn.text(1);
    Turn::require(turn.state["friend"]["request"].has(uid), "这条申请已经处理过了");
    if (turn.number(2) != 1) return turn.remove({"friend", "request", uid});
    // With a full list the request stays, so it can be accepted after a place is free.
    Turn::require(hasRoomForFriend(turn), "好友满了");
    befriend(turn, uid);
    deeds::raise(turn, "friend_accepted");
}

// --- Messages; the newest stands first.

void addMessage(Turn& turn, std::string_view uid, std::string_view sender, std::string_view text,
                calendar::Time time) {
    JsonValue& messages = editFriend(turn, uid, "msg_list");
    // A new friend's record has no list yet.
    if (!messages.isList()) messages = JsonValue::list();
    // New to the player only when the friend sent it; one's own message is stored as read.
    messages.insert(0, JsonValue::object({{"message", base64_encode(text)},
                                          {"is_new", int{sender == uid}},
                                          {"add_time", time},
                                          {"send", sender}}));
    // Index 20 is the twenty-first message, the oldest, as new ones go in front.
    messages.removeItem(KeptMessages);
}

void write(Turn& turn) {
    const std::string uid = namedFriend(turn), text = base64_decode(turn.text(2));
    // Counted in characters, not bytes, since one Chinese character takes several bytes.
    Turn::require(!text.empty() && countCharacters(text) <= LongestMessage, "留言需要1到30个字");
    addMessage(turn, uid, turn.uid(), text, Turn::now());
}

void readMessages(Turn& turn) {
    const std::string uid = namedFriend(turn);
    for (int i = 0; i < recordOf(turn, uid)["msg_list"].size(); ++i)
        if (recordOf(turn, uid)["msg_list"][i].isObject())
            editFriend(turn, uid, "msg_list").editItem(i).set("is_new", 0);
}

// --- Gifts

bool hasRoomForStamina(Turn& turn) {
    turn.give("energy", 0);
    // Looks at the stamina before the gift, not at the sum, so 499 still allows a gift.
    return turn.state["player"]["energy"]["num"].asInt() < MostStamina;
}

int takeGift(Turn& turn, const std::string& uid) {
    Turn::require(waits(turn, uid, "gift"), "礼物已经领取过了");
    Turn::require(hasRoomForStamina(turn), "您当前的体力已满，无法领取");
    // The friendship's level decides the gift at the moment of taking it, not when it was sent.
    const JsonValue gift = turn.table("json/friend.json")[recordOf(turn, uid)["friend_lv"].toText()]["gift"];
    turn.give(gift);
    editFriend(turn, uid, "gift") = 0;
    return gift["energy"].asInt();
}

void sendGift(Turn& turn, const std::string& uid) {
    Turn::require(isDue(turn, uid, "send"), "今天已经送过礼了");
    // Good until the day turns, so this is once a day for a friend; it counts from the calendar
    // day, not from the hour of sending.
    editFriend(turn, uid, "send") = calendar::Daily.at().end;
    editFriend(turn, uid, "last_gift_time") = Turn::now();
    growCloser(turn, uid, IntimacyOfGift);
    deeds::raise(turn, "gift_sent");
}

void exchangeGifts(Turn& turn) {
    int stamina = 0;
    for (const std::string& uid : friendsOf(turn)) {
        // Asks first what takeGift would require, because a refusal there would end the round for
        // the friends still to come.
        if (waits(turn, uid, "gift") && hasRoomForStamina(turn)) stamina += takeGift(turn, uid);
        if (isDue(turn, uid, "send")) sendGift(turn, uid);
    }
    turn.tell("receiver_num", stamina);
}

// --- Water

int waterOf(const Turn& turn, const char* figure) {
    return Turn::bounded(turn.state["player"]["water"][figure]);
}

bool canTakeWater(const Turn& turn) {
    // Two limits: what the can holds now, and what was taken from friends today. Using water up
    // makes room under the first one only.
    return waterOf(turn, "water_num") < PotHolds && waterOf(turn, "fwater_num") < WaterToGet;
}

bool canSendWater(const Turn& turn, std::string_view uid) {
    // Once a day for a friend, and as long as the day's twenty are not used up.
    return isDue(turn, uid, "send_water") && waterOf(turn, "send_water_times") > 0;
}

void logWatering(Turn& turn, std::string_view uid, const char* type, calendar::Time time) {
    JsonValue& log = turn.kept.edit("water_log");
    log.append(JsonValue::object({{"time", time}, {"id", uid}, {"type", type}}));
    // Here the newest stands last, unlike the messages, so the oldest goes from the front.
    if (log.size() > KeptWaterings) log.removeItem(0);
}

void takeWater(Turn& turn, const std::string& uid) {
    Turn::require(waits(turn, uid, "water"), "营养水已经收取过了");
    // Refused before the mark is cleared, so the water waits until there is room.
    Turn::require(canTakeWater(turn), "水壶已满，或今日收取已达上限");
    turn.add({"player", "water", "water_num"}, 1);
    turn.add({"player", "water", "fwater_num"}, 1);
    editFriend(turn, uid, "water") = 0;
}

void sendWater(Turn& turn, const std::string& uid) {
    Turn::require(canSendWater(turn, uid), "今天不能再给TA浇水了");
    turn.add({"player", "water", "send_water_times"}, -1);
    editFriend(turn, uid, "send_water") = calendar::Daily.at().end;
    editFriend(turn, uid, "last_water_time") = Turn::now();
    growCloser(turn, uid, IntimacyOfWater);
    logWatering(turn, uid, "send_log", Turn::now());
    deeds::raise(turn, "water_sent");
}

void exchangeWater(Turn& turn) {
    for (const std::string& uid : friendsOf(turn)) {
        // Asked anew for each friend, as the last one may have filled the can: with 11 in it, one
        // is taken and the others keep waiting.
        if (waits(turn, uid, "water") && canTakeWater(turn)) takeWater(turn, uid);
        if (canSendWater(turn, uid)) sendWater(turn, uid);
    }
}

void tellWaterLog(Turn& turn) {
    // The log can name people who are no longer friends, whom the client might not know.
    for (const JsonValue& entry : turn.kept["water_log"].items())
        others::introduce(turn, entry["id"].asText());
    turn.tell("log", turn.kept["water_log"]);
}

void renewWater(Turn& turn) {
    if (Turn::now() < Turn::timeOf(turn.state["player"]["water"]["next_update"])) return;
    // The can is filled up to three but not emptied: 0 becomes 3, 7 stays 7. The whole object is
    // replaced, and do_friend_water comes back with countWhatWaits after the command.
    turn.edit({"player", "water"}) =
        JsonValue::object({{"water_num", std::max(MorningWater, waterOf(turn, "water_num"))},
                           {"fwater_num", 0},
                           {"send_water_times", WaterToSend},
                           {"next_update", calendar::Daily.at().end}});
}

// --- What the others do

void receiveRequests(Turn& turn) {
    for (Act act : others::actsSinceLastCommand(turn, "friend request", 10 * calendar::hour, 2)) {
        const Other other = act.dice.pick(others::nearLevel(turn, levelOf(turn), 40));
        // A sixth request is dropped, not put off. Someone who asks again while waiting just gets
        // a new time, which is never later than that person's last visit.
        if (!isFriendOf(turn, other.uid) && turn.state["friend"]["request"].size() < MostRequests)
            turn.edit({"friend", "request", other.uid, "rtime"}) = std::min(act.time, other.lastVisit());
    }
}

void hearFromFriend(Turn& turn, const std::string& uid) {
    // The uid is part of the name, so friends are thrown for separately. Several gifts in a long
    // absence still leave one waiting, as it is a mark and not a count.
    if (!others::actsSinceLastCommand(turn, "gift of " + uid, calendar::day, 1).empty())
        editFriend(turn, uid, "gift") = 1;
    // Here too one water waits, though each act gets its line in the log.
    for (const Act& act : others::actsSinceLastCommand(turn, "water of " + uid, calendar::day, 1)) {
        editFriend(turn, uid, "water") = 1;
        logWatering(turn, uid, "get_log", act.time);
    }
    for (Act act : others::actsSinceLastCommand(turn, "word of " + uid, 3 * calendar::day, 1))
        addMessage(turn, uid, uid, act.dice.pick(turn.table("json/small_talk.json")["messages"]).asText(),
                   act.time);
}

void catchUpWithOthers(Turn& turn) {
    // The day's water comes first, and answers before the friends' acts, so someone who has just
    // agreed can already send something.
    renewWater(turn);
    hearAnswers(turn);
    // Early in the guide no one asks, gives or writes; answers to the player's own requests do
    // come.
    if (turn.state["player"]["guide"]["step"].asInt() < FreeStep) return;
    receiveRequests(turn);
    for (const std::string& uid : friendsOf(turn))
        if (others::find(turn, uid)) hearFromFriend(turn, uid);
}

void countWhatWaits(Turn& turn) {
    int messages = 0, gifts = 0, waters = 0;
    bool canGive = false, canWater = false;
    for (const std::string& uid : friendsOf(turn)) {
        for (const JsonValue& message : recordOf(turn, uid)["msg_list"].items())
            messages += message["is_new"].asInt() == 1;
        gifts += waits(turn, uid, "gift");
        waters += waits(turn, uid, "water");
        canGive |= isDue(turn, uid, "send");
        canWater |= canSendWater(turn, uid);
    }
    // True if water can be sent to someone or if waiting water can be taken; with a full can,
    // waiting water alone does not count.
    canWater |= waters > 0 && canTakeWater(turn);
    turn.edit({"player", "friend_message"}) = messages;
    turn.edit({"player", "friend_gift"}) = gifts;
    turn.edit({"player", "friend_water"}) = waters;
    // Counts the requests directly, as answered ones are removed from the list.
    turn.edit({"player", "friend_request"}) = turn.state["friend"]["request"].size();
    turn.edit({"player", "water", "do_friend_water"}) = int{canWater};
    turn.edit({"friend", "do_friends"}) = int{canGive || gifts > 0};
    turn.edit({"friend", "do_water"}) = int{canWater};
}

// A new player gets the first water at creation; catchUpWithOthers then renews it when a later day
// begins.
const Routine routines[] = {{Routine::Creation, renewWater},
                            {Routine::BeforeCommand, catchUpWithOthers},
                            {Routine::AfterCommand, countWhatWaits}};

const Commands commands = {
    {"Friend.get_list", listFriends},
    {"Friend.search", search},
    {"Friend.add_friend", ask},
    {"Friend.agree_request", answerRequest},
    {"Friend.del_friend",
     [](Turn& turn) {
         // The whole record goes, with messages and any gift or water not yet taken.
         turn.remove({"friend", "friend", namedFriend(turn)});
     }},
    {"Friend.add_message", write},
    {"Friend.find_user_message", readMessages},
    {"Friend.get_gift", [](Turn& turn) { takeGift(turn, namedFriend(turn)); }},
    {"Friend.send_gift", [](Turn& turn) { sendGift(turn, namedFriend(turn)); }},
    {"Friend.do_friends_gift", exchangeGifts},
    {"Player.get_fwater_status", renewWater},
    {"Friend.get_water_list", listFriends},
    {"Friend.get_water", [](Turn& turn) { takeWater(turn, namedFriend(turn)); }},
    {"Friend.send_water", [](Turn& turn) { sendWater(turn, namedFriend(turn)); }},
    {"Friend.do_friends_water", exchangeWater},
    {"Friend.get_log", tellWaterLog},
};

}  // namespace

}  // namespace standin
