#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/ChoiceGrid.h"

// A grid of the player's spirits, with a filter by nature and five orders. An empty key stands for the cell
// that takes a spirit off.
class GoblinGrid : public ChoiceGrid {
protected:
    // Filter and order are remembered for the player under this stem.
    static Form formOf(const std::string& title, const std::string& stem);

    const std::vector<std::string>& keys() const { return m_keys; }

    virtual bool offersTakingOff() const { return false; }
    int list() override;
    void fill(At cell, int index) override;

private:
    std::vector<std::string> m_keys;
};
