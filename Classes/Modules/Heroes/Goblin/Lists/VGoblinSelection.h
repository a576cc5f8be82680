#pragma once

#include "Classes/Modules/Heroes/Goblin/Lists/GoblinGrid.h"
#include "Classes/ViewBase/Guide.h"

// Picks the spirit that the hero {"hero": key} is to wear, or takes it off, and then leads to the hero's
// page.
class VGoblinSelection : public GoblinGrid {
public:
    static Ref<VGoblinSelection> createFromCCB() { return loadView<VGoblinSelection>("goblin_selection"); }

    void onEnter() override;

    static const ViewBindings<VGoblinSelection> bindings;

private:
    std::string hero() const { return value()["hero"].asText(); }
    bool offersTakingOff() const override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void held(int index) override;
    void onMenuBack() override;
    void teach();
    void didSelectGoblin(const std::string& key);
    void turnToHero();

    Ref<Label> m_pLabelPrompt;
    Guide m_guide;
};
