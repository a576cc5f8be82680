/*
 * Stacks two looping animations into a glow that can stand alone or be laid over a button. It
 * leaves itself out while the canvas is dull, and a highlight interrupts the loop of the front
 * layer only.
 */
#include "Classes/ViewBase/Pieces/VWButton.h"

#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

Ref<VWButton> VWButton::create(const std::string& front, const std::string& back) {
    constexpr const char* Folder = "download/animates/button/";
    const Ref<CCHierarchiesSprite> ground = CCHierarchiesSprite::create(Folder, back);
    Ref<VWButton> button = make<VWButton>();
    button->m_front = CCHierarchiesSprite::create(Folder, front);
    if (!ground || !button->m_front) return nullptr;
    button->setTouchEnabled(false);  // Whoever shows it lays a button or an area over it.
    button->setPlacedByAnchor(true);
    button->setSize(ground->size());
    ground->setBlendFunc(LightBlend);
    for (CCHierarchiesSprite* layer : {ground.get(), button->m_front.get()}) {
        layer->setPosition(button->size().middle());
        layer->play("run", {.loops = true});
        button->addChild(layer);
    }
    return button;
}

VWButton* VWButton::layOn(Node* button, const std::string& front, const std::string& back) {
    constexpr int OverTheFaces = 5;
    constexpr float DrawnForWidth = 220;
    const Ref<VWButton> glow = button ? create(front, back) : nullptr;
    if (!glow) return nullptr;
    glow->setAnchor({0.5f, 0.5f});
    glow->setPosition(button->size().middle());
    // A button 330 wide stretches the glow to 1.5. One 110 wide would give 0.5 but keeps 1, so the
    // glow is never narrowed; its height stays as drawn.
    glow->setScale(std::max(1.f, button->size().width / DrawnForWidth), 1);
    button->addChild(glow, OverTheFaces);
    return glow.get();
}

void VWButton::visit(Canvas& canvas) const {
    if (!canvas.isDull()) VWidget::visit(canvas);
}

void VWButton::highLight() {
    // The loop has to be started again once "run1" is over, and at once when "run1" can't be
    // played, or the front layer would stand without its loop.
    const auto glow = [this] { m_front->play("run", {.loops = true}); };
    if (!m_front->play("run1", {.then = glow})) glow();
}
