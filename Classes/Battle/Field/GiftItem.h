#pragma once

#include <functional>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/Node.h"

// An award that a fallen enemy has dropped. It lies on the ground until the player picks it up or the wave
// ends, and then flies to a counter of the top panel.
class GiftItem : public Node {
public:
    enum class Counter { Cards, Items, FarmPoints, Coins };

    // What falls of an award: things one by one, a handful at most; all that is counted as one piece.
    static std::vector<Element> piecesOf(const JsonValue& award);

    // Without `picked` it takes no touches.
    explicit GiftItem(Element element, std::function<void(GiftItem&)> picked = nullptr);

    const Element& getElement() const { return m_element; }
    Counter getCollectType() const;

    void throwTo(Vec2 ground, double delay);
    bool hasLanded() const { return m_shadow->isVisible(); }

    bool touchBegan(Touch& touch) override;

private:
    Element m_element;
    std::function<void(GiftItem&)> m_picked;
    Ref<Node> m_shadow;
};
