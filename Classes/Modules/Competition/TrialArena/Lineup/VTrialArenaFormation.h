#pragma once

#include <map>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Heroes/SlotCard.h"

// The trial lineup: hero types at their best, with the equipment that they are lent. Every change goes to the
// server at once. Its parameters pass through the picker and back, "index" being the slot.
class VTrialArenaFormation : public VScene {
public:
    static Ref<VTrialArenaFormation> createFromCCB() {
        return loadView<VTrialArenaFormation>("trial_arena_formation");
    }
    static const ViewBindings<VTrialArenaFormation> bindings;

    void onLoaded();
    void onEnter() override;

private:
    std::string music() const override { return Music::City; }

    void loadFormations();
    void select(int slot);
    void setLeaderMode(bool choosing);
    void chooseLeader(int slot);
    void onMenuSelect(int slot);
    void onButtonDetail(int slot);
    void onMenuLeader();
    void onMenuCombination();
    void onMenuBack();

    Ref<Node> m_pNodeHeros, m_pNodeCombinationGlow, m_pNodeLeaderHint;
    Ref<VWMenu> m_pWMenu;
    Ref<Label> m_pLabelStrength, m_pLabelCost;
    std::array<Ref<SlotCard>, 5> m_cards;
    std::map<std::string, Ref<Node>> m_portraits;
    bool m_isChoosingLeader = false;
};
