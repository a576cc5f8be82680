#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/ViewBase/VScene.h"

// The bosses of the trial arena with the player's best attempts: the guilds' on one tab, the super bosses of
// a chosen kind on the other. Its parameter is the first tab.
class VTrialArenaBoss : public VScene {
public:
    static Ref<VTrialArenaBoss> createFromCCB() { return loadView<VTrialArenaBoss>("trial_arena_boss"); }
    static const ViewBindings<VTrialArenaBoss> bindings;

    void onEnter() override;

private:
    std::string music() const override { return Music::City; }

    void revalidate();
    void fill(At row, const std::string& trial) const;
    void onMenuBack() {
        leaveBy([] { MTrialArena::instance()->showView(); });
    }
    void onMenuType();

    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pMenuItemType;
    Ref<Label> m_pLabelName;
    Ref<UITable> m_table;
    MTrialArena::BossTab m_tab = MTrialArena::SPTab;
    std::vector<MTrialArena::SPTrial> m_kinds;
    ListChoice m_kind;
    MTrialArena::Ids m_trials;
};
