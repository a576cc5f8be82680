#pragma once

#include <functional>

#include "Classes/ViewBase/LoadView.h"

// The icon of what grows from a seed.
void showYield(Sprite* place, const std::string& seed, float width);

// One field: locked, empty, growing with its time, or ripe. It stands on its middle, and shows what MFarm
// knows.
class FarmField : public Node {
public:
    struct Events {
        std::function<void()> tapped, ripen;
    };

    static Ref<FarmField> create(int field, Events events);
    static const ViewBindings<FarmField> bindings;

    void show();
    void hideRipe() { at(m_pNodeRipe).visible(false); }  // Until the next show().
    void showWatered(int seconds);
    Node* soil() const { return m_pNodeSoil; }  // What the light of the day falls on.
    Node* button() const { return m_pMenuItemField; }

private:
    int m_field = 0;
    Ref<Node> m_pNodeSoil, m_pMenuItemField, m_pMenuItemRipen, m_pMenuItemRipe, m_pNodeRipe;
    Ref<Sprite> m_pSpriteGround, m_pSpritePlant, m_pSpriteYield;
    Ref<Label> m_pLabelName, m_pLabelTime;
};
