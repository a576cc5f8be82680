#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

// The player as the server knows them: level, currencies and what waits for them. What is missing reads as 0
// or empty. Beside it stand PlayerPoints, PlayerVip, OtherPlayers, GameTerms and Gates.
class MPlayerData : public Module, public MUpdateDependency {
public:
    static MPlayerData* instance();
    void onUpdateFinished() override;
    // Posts "gold" and "level_up" when these have changed.
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override;

    // --- Levels; -1 for one that the table lacks.
    static Amount expOfLevel(int level) { return ofLevel(level, "user_exp"); }
    static int friendOfLevel(int level) { return bounded(ofLevel(level, "friend")); }
    static int leadershipOfLevel(int level) { return bounded(ofLevel(level, "cost")); }
    // What the present level has brought, each as "rich text|explanation".
    static std::vector<std::string> getUserLevelInfo();

    // --- The player
    // For the managers of other rooms, whose members ride in it too.
    static const JsonValue& record() { return instance()->m_player.record; }
    static std::string UID() { return record()["uid"].toText(); }  // Empty before the login.
    static std::string name() { return record()["name"].asText(); }
    static std::string getPlayerSign() { return record()["sign"].asText(); }
    static std::string getPlayerTitle() { return record()["title"].asText(); }
    static long getCreateTime() { return record()["create_time"].asTime(); }
    static std::string leader_card() { return record()["leader_card"].asText(); }
    static int leader_card_type();  // 1 to 4.

    static int level() { return record()["level"].asInt(); }
    static Amount expInTotal() { return record()["exp"].asAmount(); }
    static Amount exp() { return expInTotal() - expOfLevel(level()); }  // Within the level.
    static Amount expOfUpgrade();                                       // 0 at the top.
    static float progressOfExp();                                       // Per cent.
    static int leadership();                                            // What a lineup may cost.
    static int maxNumOfFriend();
    static int strength() { return record()["strength"].asInt(); }
    static int smithy() { return record()["smithy"].asInt(); }

    static Amount gold() { return record()["gold"].asAmount(); }  // Diamonds.
    static bool isGoldNull() { return record()["gold"].isNull(); }
    static Amount coin() { return record()["coin"].asAmount(); }
    static Amount fetter() { return record()["fetter"].asAmount(); }
    static Amount friendship() { return record()["friendship"].asAmount(); }
    static Amount farmPoint() { return record()["farmpoint"].asAmount(); }
    static Amount guildPoint() { return record()["guild_point"].asAmount(); }

    static std::string myGuildId() { return record()["clan"]["clan_id"].asText(); }
    static std::string clan_name() { return record()["clan"]["clan_name"].asText(); }
    static long timeOfGuard() { return record()["clan"]["guard_attack_time"].asTime(); }
    static bool hasApplyGuild(const std::string& guildId);

    static int failingOfTower() { return record()["tower_attacked"].asInt(); }
    static int countOfAward() { return record()["inbox_num"].asInt(); }
    static int countOfSystemMessage() { return record()["inbox_content_num"].asInt(); }
    static int countOfMessage() { return record()["friend_message"].asInt(); }
    static int countOfGifts() { return record()["friend_gift"].asInt(); }
    static int countOfWater() { return record()["friend_water"].asInt(); }
    static int countOfApply() { return record()["friend_request"].asInt(); }
    static int countOfGuildForum() { return record()["clan_message"].asInt(); }
    static int countOfGuildApply() { return record()["clan_request"].asInt(); }

    static std::string getCode() { return record()["code"].asText(); }  // To invite others with.
    static std::string getUseCode() { return record()["use_code"].asText(); }
    static int getuser_code_reward() { return record()["use_code_reward"].asInt(); }
    static int continue_login() { return record()["continue_login"].asInt(); }
    static int accumulate_login() { return record()["accumulate_login"].asInt(); }
    static int continue_login_reward() { return record()["continue_login_reward"].asInt(); }
    static int getBuyCash() { return record()["buy_cash"].asInt(); }
    static const JsonValue& getCashArray() { return record()["cash"]; }
    static const JsonValue& getPresentArray() { return record()["present"]; }

    static long getFreeCapsule() { return instance()->m_player.freeSummonAt; }
    static void setFreeCapsule(long time) { instance()->m_player.freeSummonAt = time; }
    static int getFreeDiamondCD();  // Seconds until the next free summon.

    // --- Requests
    void sync();                                         // Asks for the record after an absence.
    static void randomName(ForView<JsonValue> offered);  // With the reply's data.
    static void setPlayerSign(const std::string& text, ForView<> done = {});

    // --- Pages
    // At the login: asks for the player's record; the first page of the game follows.
    void init();
    static void showCard(const std::string& uid = {});  // Without a uid the player's own.
    static void showCreation();
    // The page that the game begins with: see FirstScene.h.
    static void showCheckInOrVcity();
    // True from the moment the player's record has come until the logout, or until they enter anew.
    bool isInGame() const { return m_player.isInGame; }
    void enterGame();

private:
    struct Player {
        JsonValue record;
        long freeSummonAt = 0;
        bool isInGame = false;
    };

    static Amount ofLevel(int level, const char* column);
    static void begin();
    void mergeRecord(const JsonValue& changes);

    Table m_levels{"json/user_exp.json"};
    Player m_player;
};
