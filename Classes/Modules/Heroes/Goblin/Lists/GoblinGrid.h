#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// A grid of the player's spirits, with a filter by nature and five orders. An empty key stands for the cell
// that takes a spirit off.
class GoblinGrid : public ChoiceGrid {
protected:
    struct Names {
        const char *title, *cellFile;
        const char *filterKey, *orderKey;  // Of the player's settings.
    };
    static Form formOf(const Names& names);

    const std::vector<std::string>& keys() const { return m_keys; }

    virtual bool offersTakingOff() const { return false; }
    int list() override;
    void fill(At cell, int index) override;

private:
    std::vector<std::string> m_keys;
};
