#pragma once

#include "Classes/Modules/Heroes/Goblin/Lists/GoblinGrid.h"

// All the player's spirits; a tap leads to the page of one.
class VGoblinBag : public GoblinGrid {
public:
    static Ref<VGoblinBag> createFromCCB() { return loadView<VGoblinBag>("goblin_bag"); }
    // As the player has last filtered and ordered it.
    static std::vector<std::string> listedKeys();

    void onEnter() override;

    static const ViewBindings<VGoblinBag> bindings;

private:
    static Form form();

    void tapped(int index) override;
    void onMenuBack() override;
    void onMenuExchange();
};
