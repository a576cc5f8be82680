#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The trial arena's own page: the player's standing, the opponents on offer, and the ways to all else.
class VTrialArena : public VScene {
public:
    static Ref<VTrialArena> createFromCCB() { return loadView<VTrialArena>("trial_arena"); }
    static const ViewBindings<VTrialArena> bindings;

    void onEnter() override;

private:
    std::string music() const override { return Music::City; }

    void revalidate();
    void onMenuSelect(int rank);
    void onMenuBack();
    void onMenuCollectin();
    void onMenuBoss();
    void onMenuData();
    void onMenuRecord();
    void onMenuRule();
    void onMenuFormation();

    Ref<Label> m_pLabelRank, m_pLabelStrength, m_pLabelArenaCoin;
    Ref<Node> m_pNodeTable, m_pNodeEmpty, m_pMenuItemCollection;
    Ref<UITable> m_fighters;
};
