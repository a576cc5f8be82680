#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/SPBoss/SuperBoss.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class BossHealth;
class BossPortrait;
class QuickBonus;

// The super boss "boss_id": what is left of it and of its time, and the ways to attack and to call for help.
// Its parameters travel through the battle and back.
class VSPBoss : public VScene {
public:
    static Ref<VSPBoss> createFromCCB() { return loadView<VSPBoss>("spboss.ccbi"); }
    static const ViewBindings<VSPBoss> bindings;
    VSPBoss();
    ~VSPBoss() override;

    void onEnter() override;

private:
    std::string music() const override { return Music::City; }
    void onSceneWillBeReplaced() override;
    SuperBoss boss() const { return SuperBoss::of(value()["boss_id"].asText()); }
    void revalidate();
    long nextNews(long asked) const;
    SuperBoss::Status knownStatus() const;  // Escaped only once the server has said no other.
    void showStatus(SuperBoss::Status status);
    void attack();
    void showReports(int tab);
    void onMenuStart();
    void onMenuShare();
    void onMenuRank();
    void onMenuReuslt();
    void onMenuReport();
    void onMenuSituation();
    void onMenuDrift();
    void onMenuBack();

    Ref<BossPortrait> m_pBoss;
    Ref<BossHealth> m_pWSPBossHP;
    Ref<QuickBonus> m_pNodeExtraAward;
    Ref<Node> m_pNodeStatus, m_pNodeTimer;
    Ref<Sprite> m_pSpriteStamp;
    Ref<Label> m_pLabelSpecialPoint, m_pLabelRank, m_pLabelEscapeRemain, m_pLabelCombo, m_pLabelComboRemain;
    Ref<Label> m_pLabelSPGain, m_pLabelSPCost, m_pLabelShare;
    Ref<UIMenuItemImage> m_pMenuItemStart, m_pMenuItemShare, m_pMenuItemReport;
    int m_shownStatus = -1;
    long m_toldAt = ServerClock::nowTime();
};
