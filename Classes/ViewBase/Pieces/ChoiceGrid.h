#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/ViewBase/VScene.h"

// A page that is a grid to choose from: a bag, a chooser, a handbook. It brings the ground, the title, the
// way back, the buttons for filter and order, and the touches of its cells (choice_grid.ccbi). What derives
// from it says what is listed and how a cell looks; its own scene file holds only what else it has, mostly in
// the strip below the grid. Only the cells in sight exist, however long the list is.
class ChoiceGrid : public VScene {
public:
    std::string music() const override { return m_form.music; }

protected:
    struct Form {
        std::string title;
        std::string ground = "bag";                // Of ui/grounds/.
        std::string emptyPicture = "things";       // Of ui/empty/,
        std::string emptyText = "这里什么也没有";  // and what will come there.
        std::string cellFile;                      // As large as a cell, and without a button;
        std::function<Ref<Node>()> makeCell;       // or what makes one.
        ListChoice::Form filter, order;            // One without names has no button.
        bool ordersByStars = false;                // The order is a second filter, and bears a star.
        Rect area{105, 130, 1070, 485};
        Size cell{214, 160};
        int columns = 5;
        bool canHold = false;  // A long press goes to held(), and is no tap.
        bool showsCoins = false;
        std::string music = Music::City;
        std::string backSound = "higher.mp3";
        std::string choiceSound = "click.mp3";  // Of the buttons for filter and order.
    };

    using VScene::VScene;

    // At the first entry. Again for another tab: the page then starts afresh.
    void showGrid(Form form);
    void relist();                            // The data changed: the grid stays where it is.
    void relistFromTop();                     // It is another list.
    void refresh();                           // Only what the cells show changed.
    void showCount(const std::string& text);  // Of how many the player holds, beside the way back.
    void showCount(int held, int places);

    // For guides: the list as they need it, with nothing stored; the cell to light; a grid that stands still.
    void chooseForNow(int filter, int order);
    Node* buttonAt(int index) const;  // Null while it is out of sight.
    void setScrolling(bool scrolls);
    // When the cells have come in. Nothing can be opened before, which would then lie over what is lit.
    void guideOnceSettled(std::function<void()> guide);

    int filter() const { return m_filter.value(); }
    int order() const { return m_order.value(); }

    // Works out the entries for filter() and order(); gives their number.
    virtual int list() = 0;
    // Cells serve again: it sets all that differs between two.
    virtual void fill(At cell, int index) = 0;
    virtual void tapped(int index) = 0;
    virtual void held(int /*index*/) {}
    // Such a cell is framed; with Ticked it also bears a tick.
    enum Mark { Unmarked, Framed, Ticked };
    virtual Mark markOf(int /*index*/) const { return Unmarked; }
    virtual void onMenuBack() = 0;
    // The player has picked another filter or order.
    virtual void onChoiceChanged() { relistFromTop(); }
    // After a reply, as followModel() says. A page with picks or sums brings them up to date here too.
    virtual void onModelChanged() { relist(); }

private:
    void showFrame();
    void onMenuFilter();
    void onMenuOrder();
    void takeList();
    Ref<Node> makeCell();
    void fillCell(At cell, int index);

    Form m_form;
    ListChoice m_filter, m_order;
    Ref<Node> m_frame;
    Ref<UITable> m_table;
    int m_count = 0;
};

// The entries that the player has ticked, by key and in the order of ticking.
class Picks {
public:
    explicit Picks(int most) : m_most(most) {}

    // False when it would be one too many.
    bool toggle(const std::string& key);
    void dropIf(const std::function<bool(const std::string&)>& isGone) { std::erase_if(m_keys, isGone); }
    void clear() { m_keys.clear(); }
    bool has(const std::string& key) const;
    const std::vector<std::string>& keys() const { return m_keys; }
    int count() const { return static_cast<int>(m_keys.size()); }

private:
    int m_most;
    std::vector<std::string> m_keys;
};
