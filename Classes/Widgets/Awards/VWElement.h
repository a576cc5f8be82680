#pragma once

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The square cell of an award, a price or a material. Held it tells what it shows, or it leads to where that
// can be seen, chosen or won. Scene files hold empty ones, that setElement() fills.
class VWElement : public VWidget {
public:
    static Ref<VWElement> createFromCCB(const Element& element = {}, View* owner = nullptr);

    void setElement(const Element& element);
    const Element& element() const { return m_element; }

    void setShowTips(bool shown) { m_showTips = shown; }  // False: it can't be pressed at all.
    // The count is only written above 1, unless told so:
    void setOneShow(bool shown = true) { m_oneShow = shown, refresh(); }
    // "owned/count", or of a currency the price alone; in red where there isn't enough.
    void setShowOwn(bool shown) { m_showOwn = shown, refresh(); }
    void setShowBox(bool shown) { m_showBox = shown, refresh(); }
    void setSpriteIconVisible(bool visible);
    void setGray(bool gray = true);
    // Its owner makes way for the sources of an item, and comes back this way.
    void setWayBack(WayBack way) { m_wayBack = std::move(way); }

    // A small cell keeps a count that can be read.
    using VWidget::setScale;
    void setScale(float x, float y) override;

    void onLoaded();

    static const ViewBindings<VWElement> bindings;

private:
    void refresh();
    void showGrade(bool withStars);
    std::string countText() const;
    bool hasTips() const;
    Vec2 placeOfTips(Vec2 place) const;
    void press();
    void showDropSources();

    Ref<Sprite> m_pSpriteIcon;
    Ref<Sprite> m_pSpriteBg;
    Ref<Sprite> m_pSpriteBox;
    Ref<Label> m_pLabelName;
    Ref<Label> m_pLabelCareer;
    Ref<Node> m_pCount;
    Ref<Label> m_pLabelDesc;
    Ref<Node> m_pNodeTips;
    Ref<Node> m_pStarBack, m_pStarTab;
    Element m_element;
    WayBack m_wayBack;
    bool m_showTips = true;
    bool m_oneShow = false;
    bool m_showOwn = false;
    bool m_showBox = true;
};

// A row of an award list: the cell, its name, what it is, and the picture of its kind stand below it with
// the tags 0 to 3.
void showAward(At row, const Element& element);

// Cells side by side on a node of the page. Where the node has a width, many of them move closer and grow
// smaller, so that all are seen on it.
struct CellRow {
    Vec2 first;
    float step = 120;
    float scale = 1;
    bool isCentred = false;  // On the node's width; else they begin at its left.
};
void addCells(Node* node, const std::vector<Element>& elements, const CellRow& row);
