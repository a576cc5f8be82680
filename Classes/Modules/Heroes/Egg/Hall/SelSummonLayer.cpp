/*
 * Lays out one cell for each scroll id in a dialog and passes the id of a pressed one to the
 * handler given at creation. The cells are rebuilt at each entry, so the counts follow the bag.
 */
#include "Classes/Modules/Heroes/Egg/Hall/SelSummonLayer.h"

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "libs/UI/UITool.h"

const ViewBindings<SelSummonLayer> SelSummonLayer::bindings = {
    {"m_pNodeScrolls", &SelSummonLayer::m_pNodeScrolls},
    {"onMenuCloseSel", &SelSummonLayer::exit},
};

Ref<SelSummonLayer> SelSummonLayer::createFromCCB(Use use) {
    const Ref<SelSummonLayer> picker = loadView<SelSummonLayer>("selLayer");
    if (picker) picker->m_use = std::move(use);
    return picker;
}

// Also when the reveal has gone, and with it some scrolls.
void SelSummonLayer::onEnter() {
    enum { Picture, Count, Menu, Name };
    constexpr float step = 230;
    VWidget::onEnter();
    if (!m_pNodeScrolls) return;
    // Old cells must go first, because the position of a new one comes from the number of
    // children: 0, 230, 460, 690.
    m_pNodeScrolls->removeAllChildren();
    for (const std::string id : MEgg::ScrollIds) {
        const Ref<Node> cell = SceneFile::load("selLayer_cell");
        if (!cell) return;
        at(cell).place({step * static_cast<float>(m_pNodeScrolls->childCount()), 0});
        showFramed(at(cell, Picture), MItem::pictureOfId(id), MItem::qualityOfId(id));
        at(cell, Name).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
        at(cell, Count).text("x" + std::to_string(MBag::countOfId(id)));
        at(cell, Menu, 0).pressed([=, this] { m_use(id); });
        // A kind that has run out is dimmed but can still be pressed; the handler has to deal with
        // it.
        if (MBag::countOfId(id) == 0) UITool::setOpacityWith(cell, 125);
        m_pNodeScrolls->addChild(cell);
    }
}
