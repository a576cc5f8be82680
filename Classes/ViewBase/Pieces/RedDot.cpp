/*
 * Gives a button its red dot on the first call and finds the same one among its children
 * afterwards. Even a first call with nothing to show adds the dot, unseen.
 */
#include "Classes/ViewBase/Pieces/RedDot.h"

#include "engine/At.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

namespace {

constexpr float DotHeight = 34;  // Of its picture.

RedDot* dotOn(At button) {
    Node* holder = button.node();
    if (!holder) return nullptr;
    for (const Ref<Node>& child : holder->children())
        if (auto* known = dynamic_cast<RedDot*>(child.get())) return known;
    const Ref<RedDot> dot = make<RedDot>();
    dot->setPosition(holder->size().width - 10, holder->size().height - 10);
    holder->addChild(dot, 2);
    return dot.get();
}

}  // namespace

RedDot::RedDot() : m_ground(NineSlice::create("ui/kit/dot.png")), m_figure(make<Label>("", 20)) {
    addChild(m_ground);
    addChild(m_figure, 0, 0);
    setVisible(false);
}

void RedDot::setCount(int count) {
    constexpr int Most = 99;
    setVisible(count > 0);
    show(count > Most ? std::to_string(Most) + '+' : std::to_string(count), DotHeight);
}

void RedDot::setLit(bool lit) {
    setVisible(lit);
    // An empty figure leaves the ground 34 wide, scaled by 24/34, about 0.7.
    show("", 24);
}

void RedDot::show(const std::string& figure, float height) {
    m_figure->setText(figure);
    // The ground never gets narrower than it is high: a figure 30 wide makes it 46 wide, one of 10
    // leaves it at 34.
    m_ground->setSize({std::max(DotHeight, m_figure->size().width + 16), DotHeight});
    m_ground->setScale(height / DotHeight);
}

void showDotCount(At button, int count) {
    if (RedDot* dot = dotOn(button)) dot->setCount(count);
}

void showDot(At button, bool lit) {
    if (RedDot* dot = dotOn(button)) dot->setLit(lit);
}
