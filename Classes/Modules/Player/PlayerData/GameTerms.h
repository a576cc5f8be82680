#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/core/Text.h"

// The terms on which everybody plays: prices and measures, the publisher's switches, the words for errors.
// What is missing reads as 0 or empty. The levels at which features open are in Gates.h.
class GameTerms : public Module {
public:
    static void load();

    // --- Prices and measures
    static const JsonValue& valueOfConfig(std::string_view key);  // {"detail", "des"}
    static const JsonValue& detail(std::string_view key) { return valueOfConfig(key)["detail"]; }
    static Amount costOfBagExpand() { return detail("all_001").asAmount(); }
    static int costOfLeagueBattle() { return detail("all_002").asInt(); }
    static int bagCapsOfBagExpand() { return detail("all_005").asInt(); }
    static int heroCapsOfBagExpand() { return detail("all_006").asInt(); }
    static int DefendNextBossBP() { return detail("all_008").asInt(); }
    static int cdOfFreeDiamond() { return detail("gacha_001").asInt(); }
    static int getAutoLv() { return detail("auto_fight_lv").toInt(); }
    static int getAutoVipLv() { return detail("auto_fight_vip").toInt(); }
    static Amount costOfGuild() { return detail("gn_guild").asAmount(); }
    static const JsonValue& tower_begin() { return detail("tower_begin"); }
    static const JsonValue& tower_end() { return detail("tower_end"); }
    static const JsonValue& timesOfTower_Rob() { return detail("rob_begin"); }

    // --- The publisher's switches; "1" takes a feature away, but for sharing.
    static std::string vipOfStem() { return stem("vip"); }
    static std::string first_payOfStem() { return stem("first_pay"); }
    static std::string inviteOfStem() { return stem("invite"); }
    static std::string huodongOfStem() { return stem("huodong"); }
    static std::string ykOfStem() { return stem("yk"); }
    static bool isSwitchedOff(const std::string& stem) { return leadingInt(stem) == 1; }
    static bool WeChatStem() { return stem("share") == "1"; }

    // What the server's error id says to the player; empty when the table has no word for it.
    static std::string errorOfId(int id);
    static void loadErrorJson();
    // What to read while an update comes: {"hint_01": {"hint": "…"}, …}.
    static JsonValue getHintJson();
    static void loadHintJson();

private:
    static GameTerms* instance();
    static std::string stem(const char* name);

    Table m_config{"json/allcontrol.json"};
    Table m_switches{"json/stem.json"};
    JsonValue m_errors;
    JsonValue m_hints;
};
