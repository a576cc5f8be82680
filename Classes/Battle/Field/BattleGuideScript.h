#pragma once

#include <string>

#include "Classes/Battle/Rules/Kinds.h"
#include "engine/core/JsonValue.h"

// What guides say in a battle, from "config/battle_guide.json": dialogues at a round's start, before a
// unit acts and at a wave's end, and a few single tips. Each dialogue is handed out once.
class BattleGuideScript {
public:
    // Where the battle stands.
    struct Moment {
        int wave = 0;
        int round = 0;
    };

    static JsonValue readFile();

    void loadGuide(const std::string& stage, bool isStageNew);
    // The stage has a script that leads the player's hand: it is fought as the first tutorial battle.
    bool isTutorial() const { return m_isTutorial; }
    // The stage's script only talks, and the player has not heard it yet.
    bool isTalkMode() const { return m_isTalkMode; }

    // Each is null when there is none, or no more.
    JsonValue takeOpeningTalk(int wave);
    JsonValue takeRoundTalk(Moment now);
    JsonValue takeHeroTalk(Moment now, const std::string& heroId, TeamType team, int pos);
    JsonValue takeEndTalk(int wave) { return take(wave, "round_end"); }

    // An element has stopped a blow. Once certain stages have been met, the first time on this device earns
    // a tip, be it in a later battle.
    void noteImmunity();
    // Empty unless it is due.
    std::string takeWuxingTip();

    std::string getGuideStr(std::string_view key) const { return m_script[key].asText(); }
    std::string getGuideShowBackTip1() const { return m_script["show_support_hero"]["des1"].asText(); }
    std::string getGuideShowBackTip2() const { return m_script["show_support_hero"]["des2"].asText(); }
    // The back row is still to be shown to the player, at the hero of this position.
    bool isGuideShowBackTeam(int pos) const;
    static bool isBackTeamTaught();
    static void recordGuideShowBackTeam();

private:
    JsonValue take(int wave, const std::string& key);

    JsonValue m_script;
    std::string m_stage;
    bool m_isTutorial = false;
    bool m_isTalkMode = false;
    bool m_teachesElements = false;
    bool m_isElementTipDue = false;
};
