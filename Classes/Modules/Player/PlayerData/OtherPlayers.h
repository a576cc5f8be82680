#pragma once

#include <string>

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

// The other players that replies speak of. Levels and a leader's values are -1 for one that none has named.
class OtherPlayers : public Module {
public:
    static OtherPlayers* instance();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_players = {}; }

    using Uid = const std::string&;
    static bool isUIDExist(Uid uid) { return instance()->m_players.has(uid); }
    // These also answer for the player's own uid.
    static int levelOfUID(Uid uid) {
        return uid == MPlayerData::UID() || isUIDExist(uid) ? anyone(uid)["level"].asInt() : -1;
    }
    static std::string nameOfUID(Uid uid) { return onOneLine(anyone(uid)["name"].textView()); }
    static std::string codeOfUID(Uid uid) { return anyone(uid)["code"].asText(); }
    static std::string leader_cardOfUID(Uid uid) { return anyone(uid)["leader_card"].asText(); }
    static std::string getPlayerTitleOfuid(Uid uid) { return anyone(uid)["title"].asText(); }
    static int strengthOfUID(Uid uid) { return anyone(uid)["strength"].asInt(); }
    static std::string guildOfUID(Uid uid) { return anyone(uid)["clan"]["clan_id"].asText(); }
    static std::string guildNameOfUID(Uid uid);
    static std::string signatureOfUID(Uid uid);
    static std::string leaderOfUID(Uid uid);
    static int leaderLvOfUID(Uid uid);
    static std::string serverIdOfUID(Uid uid);
    static std::string leaderNameOfUID(Uid uid) { return playerCardNameOfUID(uid, leaderOfUID(uid)); }
    static std::string playerCardNameOfUID(Uid uid, const std::string& card);
    // The lineups' leader bears the player's name as long as it is the hero they began with.
    static std::string protagonistNameOfUID(Uid uid);
    static std::string protagonistName() { return protagonistNameOfUID(MPlayerData::UID()); }

    static int arenaBPOfUID(Uid uid) { return other(uid)["strength_5"].asInt(); }
    static int BPOfUID(Uid uid) { return other(uid)["bp"]["num"].asInt(); }
    static int BPMaxOfUID(Uid uid) { return other(uid)["bp"]["max"].asInt(); }
    static long lastVisitOfUID(Uid uid) { return other(uid)["request_time"].asTime(); }
    static std::string activeTimeOfUID(Uid uid);
    static int leaderMaxLvOfUID(Uid uid) { return ofLeader(uid, "max_lv"); }
    static int awakeLvOfUID(Uid uid) { return ofLeader(uid, "awake_lv"); }
    static int hpOfUID(Uid uid) { return ofLeader(uid, "hp"); }
    static int attackOfUID(Uid uid) { return ofLeader(uid, "attack"); }
    static int defenseOfUID(Uid uid) { return ofLeader(uid, "defense"); }
    static int velocityOfUID(Uid uid) { return ofLeader(uid, "velocity"); }
    static int luckyOfUID(Uid uid) { return ofLeader(uid, "lucky"); }
    // Slots count from 1 to 4.
    static const JsonValue& equipDataOfUID(Uid uid, int slot);
    // Of all slots: 0 hp, 1 attack, 2 defense, 3 velocity, 4 lucky.
    static int equipAddProp(Uid uid, int kind);

    // Afterwards the queries about other players know this one's leader.
    static void getLeader(Uid uid, ForView<JsonValue> known);  // Hears the answer's data.

private:
    static const JsonValue& other(Uid uid) { return instance()->m_players[uid]; }
    static const JsonValue& anyone(Uid uid) {
        return uid == MPlayerData::UID() ? MPlayerData::record() : other(uid);
    }
    static int ofLeader(Uid uid, const char* value);

    JsonValue m_players;  // By their uid.
};
