#pragma once

#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// All heroes of the handbook; those that the player never had lie under a cover. For {"from": "trial_arena"}
// only those that can fight there, and each bears a mark the first time that it is shown.
class VHeroCollection : public ChoiceGrid {
public:
    static Ref<VHeroCollection> createFromCCB() { return loadView<VHeroCollection>("heroCollection"); }

    void onEnter() override;
    void onExit() override;

    static const ViewBindings<VHeroCollection> bindings;

private:
    bool isForTrial() const { return value()["from"].textView() == "trial_arena"; }
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void onMenuBack() override;

    std::vector<std::string> m_ids;
    // They keep their mark for this visit, however often their cell is filled.
    std::vector<std::string> m_new;
};

// All equipment of the handbook, and on a second tab all spirits.
class VEquipCollection : public ChoiceGrid {
public:
    static Ref<VEquipCollection> createFromCCB() { return loadView<VEquipCollection>("equipCollection"); }

    void onEnter() override;

    static const ViewBindings<VEquipCollection> bindings;

private:
    void showTab();
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void onMenuBack() override;
    void onMenuGoblin();

    Ref<UIMenuItemImage> m_pMenuItemGoblin;
    std::vector<std::string> m_ids;
    bool m_showsSpirits = false;
};
