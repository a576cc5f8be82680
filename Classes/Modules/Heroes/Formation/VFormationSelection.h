#pragma once

#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Widgets/Heroes/HeroGrid.h"

// The player picks the hero for one slot, "team" and "index", and the page leaves once the server has agreed.
// A hero who can't take the slot says why. The empty key, in the first cell, empties the slot.
class VFormationSelection : public HeroGrid {
public:
    static Ref<VFormationSelection> createFromCCB() {
        return loadView<VFormationSelection>("formation_selection.ccbi");
    }
    static const ViewBindings<VFormationSelection> bindings;

    void onEnter() override;

private:
    int team() const { return value()["team"].asInt(); }
    int slot() const { return value()["index"].asInt(); }
    MFormation::Placement placementOf(Key key) const { return MFormation::canTakePlace(team(), slot(), key); }
    std::vector<int> orders() const;

    MHero::Keys listKeys() override;
    void fillHero(At cell, Key key) override;
    void onMenuSelect(Key key) override;
    void held(int index) override;
    void onMenuBack() override { fadeAndPop(); }

    void offerSupporter(MHero::Keys& heroes);
    void teachLineup();
    void pointAt(int index, const char* text);

    bool m_teachesSupport = false;
    std::string m_offered;  // In that lesson.
};
