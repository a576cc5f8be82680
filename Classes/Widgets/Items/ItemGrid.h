#pragma once

#include <string>

#include "Classes/Modules/Items/Item/Gem.h"
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// A grid of stacks of items, eight to a row, above a panel that tells of the selected one (item_panel.ccbi).
// The right end of that strip is left to the page's own buttons.
class ItemGrid : public ChoiceGrid {
protected:
    void showItemGrid(Form form);
    void select(int index);
    int selected() const { return m_selected; }  // -1: none.

    virtual int count() const = 0;
    virtual ItemStack stackAt(int index) const = 0;
    virtual std::string keyAt(int index) const { return stackAt(index).id; }  // By which it stays selected.
    virtual std::string descAt(int index) const;
    virtual void showSelected() {}  // What the page adds to the panel.

    void fill(At cell, int index) override;
    void tapped(int index) override { select(index); }
    Mark markOf(int index) const override { return index == m_selected ? Framed : Unmarked; }
    void onChoiceChanged() override;
    void onModelChanged() override;

    static constexpr int BadgeTag = 3;  // Of a cell; hidden unless the page shows it.

private:
    int findSelected() const;
    void showPanel();

    Ref<Node> m_panel;
    int m_selected = 0;
    std::string m_selectedKey;
};
