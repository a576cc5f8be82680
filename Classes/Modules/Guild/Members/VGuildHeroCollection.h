#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// The heroes of the player's handbook. With {"chooses": true} a tap makes one the guild's portrait.
class VGuildHeroCollection : public ChoiceGrid {
public:
    static Ref<VGuildHeroCollection> createFromCCB() {
        return loadView<VGuildHeroCollection>("guild_heroCollection.ccbi");
    }
    static const ViewBindings<VGuildHeroCollection> bindings;

    void onEnter() override;

private:
    bool isChoosing() const;
    int list() override;
    void fill(At cell, int index) override;
    Mark markOf(int index) const override;
    void tapped(int index) override;
    void held(int index) override;
    void onMenuBack() override;

    std::vector<std::string> m_heroes;
};
