#pragma once

#include <functional>
#include <vector>

#include "engine/At.h"
#include "libs/UI/scrolling/CellRuler.h"
#include "libs/UI/scrolling/ScrollPane.h"

enum class UISelectorEnum { Vertical, Horizontal };

// A strip of equal cells under a line that stands still; the cell on the line is selected. It always comes to
// rest with a cell on the line, and a tap brings a cell there. Row 0 is at the top, or at the right.
//     m_selector = UISelector::create({
//         .size = {632, 239}, .cell = 160, .count = [this] { return m_heroes.size(); },
//         .make = [this](int row) { return headOf(m_heroes[row]); },
//         .moved = [](At cell, int, float nearness, bool) { cell.scale(1 + 0.4f * nearness); },
//         .chosen = [this](int row) { showHero(row); }});
class UISelector : public ScrollPane {
public:
    struct Strip {
        Size size;
        float cell = 100;   // Length of each, along the strip.
        float line = 0.5f;  // Share of the view, from the bottom or from the left.
        // The line goes from one end of the view to the other instead, and the strip always fills the view; a
        // short one stands still in its middle.
        bool lineTravels = false;
        UISelectorEnum direction = UISelectorEnum::Horizontal;
        std::function<int()> count;
        std::function<Ref<Node>(int row)> make;
        // At every move: how near the cell is to the line, from 0 to 1, and on which side of it: true for
        // above and for left.
        std::function<void(At cell, int row, float nearness, bool side)> moved;
        std::function<void(int row)> chosen;
        // Of a horizontal strip: the farthest places of its right end, as shares of the view's width, or -1;
        // and whether cells once made are kept.
        float maxPosition = -1, minPosition = -1;
        bool keepsCells = false;
    };

    explicit UISelector(Strip strip);
    static Ref<UISelector> create(Strip strip) { return make<UISelector>(std::move(strip)); }

    void setFactor(float factor) { m_factor = factor; }  // Of the finger's way.
    void setForceDuration(double seconds) { m_forceSeconds = seconds; }
    void setAlbum(bool album) { m_album = album; }  // A horizontal strip goes on by one cell with each drag.
    void enableScroll(bool enabled) { m_enabled = enabled; }

    // After the data changed; also at every entry to the stage.
    void revalidate();
    int selectedRow() const { return m_selected; }
    // What `make` gave for it; none while it is out of sight.
    At cellAt(int row) const;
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
    bool isUpright() const { return m_strip.direction == UISelectorEnum::Vertical; }
    ScrollAxis& axis() { return isUpright() ? m_y : m_x; }
    float length() const { return isUpright() ? size().height : size().width; }
    bool standsStill() { return m_strip.lineTravels && m_ruler.length() <= length(); }
    double edge();  // Where row 0 begins.
    void showCells();
    void tellProgress();

    Strip m_strip;
    std::vector<Ref<Node>> m_cells;  // Null: not in sight.
    CellRuler m_ruler;
    int m_selected = 0;
    float m_factor = 1;
    double m_forceSeconds = 0.2;
    bool m_album = false;
    bool m_enabled = true;
};
