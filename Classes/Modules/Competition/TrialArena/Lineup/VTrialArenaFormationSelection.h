#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// The collected hero types, to pick one for the trial lineup's slot "index", in which "hero" stands now.
class VTrialArenaFormationSelection : public ChoiceGrid {
public:
    static Ref<VTrialArenaFormationSelection> createFromCCB() {
        return loadView<VTrialArenaFormationSelection>("trial_arena_formation_selection");
    }
    static const ViewBindings<VTrialArenaFormationSelection> bindings;

    void onEnter() override;

private:
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void held(int index) override;
    void onMenuBack() override;

    std::vector<std::string> m_heroes;  // The empty id is the cell that clears the slot.
};
