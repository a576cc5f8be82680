/*
 * Draws one slot of a feeding, either empty and blinking or with its material, and lets the player
 * set the count of an item. The cell owns its copy of the material; the stepper writes the count
 * into it and then tells the dialog, which reads it back through material().
 */
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinFeedCell.h"

#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

const ViewBindings<VWGoblinFeedCell> VWGoblinFeedCell::bindings = {
    {"m_pSpriteIcon", &VWGoblinFeedCell::m_pSpriteIcon},
    {"m_pSpriteSelection", &VWGoblinFeedCell::m_pSpriteSelection},
    {"m_pLabelName", &VWGoblinFeedCell::m_pLabelName},
    {"m_pLabelEmpty", &VWGoblinFeedCell::m_pLabelEmpty},
    {"m_pLabelCount", &VWGoblinFeedCell::m_pLabelCount},
    {"m_pMenuItemSelect", &VWGoblinFeedCell::m_pMenuItemSelect},
    {"m_pMenuItemSub", &VWGoblinFeedCell::m_pMenuItemSub},
    {"m_pMenuItemAdd", &VWGoblinFeedCell::m_pMenuItemAdd},
    {"m_pNodeCount", &VWGoblinFeedCell::m_pNodeCount},
    {"onMenuSelect", &VWGoblinFeedCell::onMenuSelect},
};

Ref<VWGoblinFeedCell> VWGoblinFeedCell::createFromCCB(const GoblinMaterial& material, Handlers handlers) {
    const Ref<VWGoblinFeedCell> cell = loadView<VWGoblinFeedCell>("goblin_feed_cell");
    if (!cell) return nullptr;
    cell->m_material = material;
    cell->showMaterial();
    cell->m_handlers = std::move(handlers);  // Who is told only of what the player does.
    return cell;
}

void VWGoblinFeedCell::showMaterial() {
    const bool isItem = m_material.type == Element::Item;
    at(m_pLabelEmpty).visible(m_material.isEmpty());
    at(m_pNodeCount).visible(!m_material.isEmpty());
    at(m_pLabelCount).text(m_material.count);
    at(m_pMenuItemSub).visible(isItem);
    at(m_pMenuItemAdd).visible(isItem);
    if (m_material.isEmpty()) {
        // With no count to set, the whole slot leads to the materials.
        if (m_pMenuItemSelect)
            m_pMenuItemSelect->setSize(
                {size().width - 2 * m_pMenuItemSelect->position().x, m_pMenuItemSelect->size().height});
        at(m_pSpriteSelection).run(act::blink());
        return;
    }
    const Element thing = m_material.element();
    showFramed(at(m_pSpriteIcon), m_material.picture(), m_material.quality());
    at(m_pLabelName).text(thing.name()).color(thing.fontColorOfName());
    // Anything but an item has no count to set; its two buttons were hidden above.
    if (!isItem) return;

    // Kept aside because counted() overwrites m_material.count, and it may run before setCount()
    // is reached.
    const int wanted = m_material.count;
    const auto counted = [this](int count) {
        m_material.count = count;
        at(m_pLabelCount).text(count);
        // Not set yet while createFromCCB() shows the material, hence the test.
        if (m_handlers.counted) m_handlers.counted();
    };
    // A function, not a fixed number, so the limit can follow the bag: with 5 held the count goes
    // up to 5 and then wraps around.
    const auto range = [id = m_material.key] {
        return UIStepper::Range{.highest = MBag::countOfId(id), .wraps = true};
    };
    UIStepper::create(m_pMenuItemSub, m_pMenuItemAdd, range, counted)->setCount(wanted);
}

void VWGoblinFeedCell::playAnimate() {
    if (m_material.isEmpty() || !m_pSpriteIcon) return;
    // There is nothing left to count, and the bag would say so.
    for (Node* button : {m_pMenuItemSub.get(), m_pMenuItemAdd.get()})
        if (button) button->removeFromParent();
    m_pSpriteIcon->run(act::scaleTo(0.9, 0));
    // The effect is added to the cell and not to the icon, which would shrink it along with
    // itself.
    playEffect(
        this,
        {.folder = "download/animates/spirit/", .name = "feeding_1", .place = m_pSpriteIcon->position()});
}
