#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// A grid of the player's equipment. Beside what every grid has, it says how full the store is, and brings the
// button that switches the cards' caption, at the left of the strip below.
class EquipGrid : public ChoiceGrid {
protected:
    // Filter and order are remembered for the device.
    struct Choices {
        std::string title;
        std::string filterKey, orderKey;
        int lastType;  // Of the filter.
        int initialOrder;
    };
    static Form formOf(const Choices& choices);

    void showEquipGrid(Form form);
    const std::vector<std::string>& keys() const { return m_keys; }

    virtual std::vector<std::string> listKeys() = 0;
    int list() override;
    void fill(At cell, int index) override;
    void held(int index) override;  // Its details.

private:
    void showCaptionSwitch();
    void onMenuSwitchSel();

    Ref<Node> m_captionSwitch;
    std::vector<std::string> m_keys;
};
