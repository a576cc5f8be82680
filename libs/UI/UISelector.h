#pragma once

#include <vector>

#include "libs/UI/CellRuler.h"
#include "libs/UI/ScrollPane.h"

class UISelector;

enum class UISelectorEnum { Vertical, Horizontal };

class UISelectorCell : public Node {
public:
    static Ref<UISelectorCell> create() { return make<UISelectorCell>(); }

    int row = 0;
};

class UISelectorDelegate {
public:
    virtual ~UISelectorDelegate() = default;
    virtual int UISelector_numberOfCells(UISelector* selector) = 0;
    // Along the strip: the width of a cell where it is horizontal.
    virtual float UISelector_heigthOfCell(UISelector* selector) = 0;
    virtual Ref<UISelectorCell> UISelector_cellForRow(UISelector* selector, int row) = 0;
    // How near the cell is to the line, from 0 to 1, at every move. `side`: on or above it, or left of it.
    virtual void UISelector_selectingProgress(UISelector* selector, UISelectorCell* cell, float progress,
                                              bool side) = 0;
    virtual void UISelector_didSelectCellAtRow(UISelector* selector, int row) = 0;
};

// A strip of equal cells under a line that stands still; the cell on the line is selected. It always comes to
// rest with a cell on the line, and a tap brings a cell there. Row 0 is at the top, or at the right.
class UISelector : public ScrollPane {
public:
    // The line is a share of the view, from the bottom or from the left. Of a horizontal strip the bounds are
    // the farthest places of its right end, as shares of the view's width, or -1; and cells once made may be
    // kept.
    UISelector(UISelectorDelegate* delegate, Size size, float linePosition, UISelectorEnum direction,
               float maxPosition = -1, float minPosition = -1, bool keepCells = false);
    static Ref<UISelector> create(UISelectorDelegate* delegate, Size size, float linePosition,
                                  UISelectorEnum direction, float maxPosition = -1, float minPosition = -1,
                                  bool keepCells = false) {
        return make<UISelector>(delegate, size, linePosition, direction, maxPosition, minPosition, keepCells);
    }

    void setFactor(float factor) { m_factor = factor; }  // Of the finger's way.
    void setAlignDuration(double seconds) { axis().rules().settleSeconds = seconds; }
    void setForceDuration(double seconds) { m_forceSeconds = seconds; }
    void setAlbum(bool album) { m_album = album; }  // A horizontal strip goes on by one cell with each drag.
    void enableScroll(bool enabled) { m_enabled = enabled; }

    // After the data changed; also at every entry to the stage.
    void revalidate();
    int selectedRow() const { return m_selected; }
    UISelectorCell* cellAt(int row) const;
    void select(int row);              // At once.
    void scrollToCell(int row);        // Gliding; told at the end.
    void scrollToCellAt(float place);  // What lies there along the view.

    void onEnter() override;
    bool touchBegan(Touch& touch) override;

protected:
    void place() override;
    void drag(Vec2 way, double now) override;
    void letGo() override;
    void tapped(Touch& touch) override;
    void settled(bool byProgram) override;

private:
    bool isUpright() const { return m_direction == UISelectorEnum::Vertical; }
    ScrollAxis& axis() { return isUpright() ? m_y : m_x; }
    float length() const { return isUpright() ? size().height : size().width; }
    double edge() { return length() * m_line + m_extent / 2 + axis().position(); }  // Where row 0 begins.
    void showCells();
    void tellProgress();

    Weak<UISelectorDelegate> m_delegate;
    UISelectorEnum m_direction;
    float m_line, m_maxPosition, m_minPosition;
    bool m_keepCells;
    std::vector<Ref<UISelectorCell>> m_cells;  // Null: not in sight.
    CellRuler m_ruler;
    float m_extent = 0;  // Of a cell.
    int m_selected = 0;
    float m_factor = 1;
    double m_forceSeconds = 0.2;
    bool m_album = false;
    bool m_enabled = true;
};
