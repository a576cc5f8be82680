// The other players who lend their leader for a battle. They keep pace with the player.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Campaign/Stages.h"

namespace {

const char* const assistantsFile = "json/assistants.json";

JsonValue leaderAt(const Turn& turn, const std::string& sid, int playerLevel) {
    const JsonValue& hero = turn.row("json/samurai_list.json", sid);
    const int level = std::min(playerLevel, hero["max_lv"].toInt());
    JsonValue leader = JsonValue::object(
        {{"sid", sid}, {"level", level}, {"max_lv", hero["max_lv"].toInt()}, {"awake_lv", 0}});
    for (const std::string value : {"hp", "attack", "defense", "velocity", "lucky"})
        leader.set(value, hero[value].toInt() + hero[value + "_growth"].toInt() * (level - 1));
    return leader;
}

JsonValue userOf(const Turn& turn, std::string_view uid) {
    const JsonValue& assistant = turn.row(assistantsFile, uid);
    const int level = levelOf(turn) + assistant["ahead"].asInt();
    const JsonValue leader = leaderAt(turn, assistant["sid"].asText(), level);
    return JsonValue::object({{"name", assistant["name"]},
                              {"sign", assistant["sign"]},
                              {"code", assistant["code"]},
                              {"level", level},
                              {"leader", leader},
                              {"leader_card", "card_4101"},
                              {"strength", leader["hp"].asInt() + 4 * leader["attack"].asInt()},
                              {"request_time", Turn::now() - 600 * level}});
}

bool isFriend(const Turn& turn, std::string_view uid) {
    return turn.state["friend"]["friend"][uid]["status"].asInt() == 1;
}

void listAssistants(Turn& turn) {
    JsonValue offered;
    for (const auto& [uid, assistant] : turn.table(assistantsFile).members()) {
        const int friendship = turn.state["friend"]["friend"][uid]["friend_lv"].asInt();
        offered.set(
            uid, JsonValue::object({{"isFriend", isFriend(turn, uid) ? 1 : 0}, {"friend_lv", friendship}}));
        introduce(turn, uid);
    }
    turn.tell("friend", JsonValue::object({{"assist", offered}}));
}

// Nobody else plays here who could think it over: whoever is asked agrees at once.
void befriend(Turn& turn) {
    const std::string uid = turn.text(1);
    Turn::require(turn.table(assistantsFile).has(uid), "找不到这位玩家");
    Turn::require(!isFriend(turn, uid), "TA已经是你的好友了");
    turn.state.edit("friend").edit("friend").set(uid, JsonValue::object({{"status", 1}, {"friend_lv", 1}}));
}

const Commands commands = {{"Friend.assist_list", listAssistants}, {"Friend.add_friend", befriend}};

}  // namespace

void introduce(Turn& turn, std::string_view uid) {
    const JsonValue user = userOf(turn, uid);
    turn.edit({"userlist", uid}) = user;
    turn.tellWhole({"userlist", uid});
}

JsonValue assistantOf(const Turn& turn, const std::string& uid) {
    if (uid.empty()) return {};
    const JsonValue user = userOf(turn, uid);
    const JsonValue info = JsonValue::object({{"name", user["name"]},
                                              {"level", user["level"]},
                                              {"atime", user["request_time"]},
                                              {"sign", user["sign"]},
                                              {"isFriend", isFriend(turn, uid) ? 1 : 0}});
    return JsonValue::object({{"fid", uid}, {"friend_info", info}, {"samurai", user["leader"]}});
}
