/*
 * Declares the page of the war in progress, loaded from guild_versus.ccbi. The badge, name and win
 * fields come in pairs, the second of each ending in Enemy, so that both guilds are on view, while
 * separate private handlers lead on to the formation, strategy, schedule, award and rule.
 */
#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The war that is being fought: the score, the combo, and the enemy's five defenders to attack.
class VGuildVersus : public GuildPage {
public:
    static Ref<VGuildVersus> createFromCCB() { return loadView<VGuildVersus>("guild_versus.ccbi"); }
    static const ViewBindings<VGuildVersus> bindings;

private:
    void build() override;
    void showWar();
    void showDefender(At card, const std::string& uid);
    void updateCombo();
    void onMenuFormation();
    void onMenuStrategy();
    void onMenuSchedule();
    void onMenuAward();
    void onMenuRule();

    Ref<Sprite> m_pSpriteBadge, m_pSpriteBadgeEnemy;
    Ref<Label> m_pLabelGuildName, m_pLabelGuildNameEnemy, m_pLabelWin, m_pLabelWinEnemy, m_pLabelTime,
        m_pLabelRemainTimes, m_pLabelCombo, m_pLabelComboCountdown;
    Ref<Bar> m_pSpriteProgress;
    Ref<Node> m_pNodeList;
};
