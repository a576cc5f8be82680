#pragma once

#include <string>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Module.h"

// Where every battle starts: asks the server for the fight, has fetched what the device lacks for it, and
// opens the scene.
class MBattle : public Module {
public:
    static MBattle* instance();

    // A second call is dropped while the first is on its way.
    void reqBattleInfo(BattleLaunch launch);
    // One of the two with which a new player begins.
    void reqFirstBattle(const std::string& stage);
    // The stage's voices have to be fetched before they can be heard.
    static bool isStageSoundDownload(const std::string& stage);

    // Of the latest drift boss, for its story: who it is, and whether it is still unhurt.
    std::string getStoryMonsterId() const { return boss()["sid"].asText(); }
    bool isFirstPiaoliuBoss() const { return boss()["hp"].asInt64() >= boss()["hp_max"].asInt64(); }

    void onLogout() override { m_reply = nullptr; }

private:
    void open(BattleLaunch launch, const JsonValue& reply);
    const JsonValue& boss() const { return m_reply["data"]["enemy"]["lineup"]["1"]; }

    JsonValue m_reply;
    bool m_isAsking = false;
};
