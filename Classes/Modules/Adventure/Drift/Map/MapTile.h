#pragma once

#include <string>

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/ViewBase/LoadView.h"

// A sub-area on the map, around its middle: under clouds until it is completed or a boss has been seen there.
class MapTile : public Node {
public:
    static constexpr Vec2 MarkerPlace{40, 30};

    static Ref<MapTile> create(const std::string& area, int index, std::function<void()> tapped);
    static const ViewBindings<MapTile> bindings;

    void setSelected(bool selected) { at(m_pSpriteSelected).visible(selected); }
    // What differs from before comes and goes within these seconds.
    void show(MDrift::Marks marks, double seconds);
    void bringBossFrom(const MapTile& other);  // After show(): it jumps over from there.
    Node* button() const { return m_pMenuItemSelect; }

private:
    void showBoss(int boss, double seconds);
    void showFlag(bool completed, double seconds);

    Ref<Sprite> m_pSpriteLand, m_pSpriteSelected;
    Ref<Label> m_pLabelNumber;
    Ref<Node> m_pNodeClouds;
    Ref<UIMenuItemImage> m_pMenuItemSelect;
    Weak<Node> m_boss, m_flag;
    MDrift::Marks m_marks;
    int m_lastBoss = 0;
};
