/*
 * Fills the question of whether to pay a cost: its icon in two places, the price, the balance and
 * what would remain. ask() sets the texts first, then moves the arrow and the remainder behind the
 * balance, and finally stores the answer to call.
 */
#include "Classes/Widgets/Prices/VWCost.h"

#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<VWCost> VWCost::bindings = {
    {"m_pNodeIcon", &VWCost::m_pNodeIcon},       {"m_pLabelValue", &VWCost::m_pLabelValue},
    {"m_pLabelFrom", &VWCost::m_pLabelFrom},     {"m_pSpriteTo", &VWCost::m_pSpriteTo},
    {"m_pLabelTo", &VWCost::m_pLabelTo},         {"m_pMenuItemCancel", &VWCost::m_pMenuItemCancel},
    {"onMenuCancel", &VWCost::onMenuNo, silent},
};

void VWCost::ask(const Element& cost, Answer answer) {
    const Ref<Sprite> icon = cost.iconSmall();
    for (const int place : {0, 1}) {
        auto* sprite = at(m_pNodeIcon, place).as<Sprite>();
        if (!sprite || !icon) continue;
        sprite->setPictureOf(*icon);
        // Setting the picture alone would lose the scale that the small icon came with.
        sprite->setScale(icon->scaleX());
    }
    const Amount owned = cost.owned();
    at(m_pLabelValue).text(cost.count);
    // A negative balance isn't counted: it reads "---", and arrow and remainder are hidden.
    const bool isCounted = owned >= 0;
    isCounted ? at(m_pLabelFrom).text(owned) : at(m_pLabelFrom).text("---");
    at(m_pSpriteTo).visible(isCounted);
    at(m_pLabelTo).visible(isCounted).text(owned - cost.count);
    // With 50 owned and a cost of 80 the remainder reads -30, in the colour of a shortage.
    if (owned < cost.count) at(m_pLabelTo).color(ShortageColor);
    if (m_pLabelFrom && m_pSpriteTo && m_pLabelTo) {
        constexpr Vec2 Gap{25, 0};
        // Follows the width of the balance just written: from x 100 and 60 wide, the arrow stands
        // at 185 and the remainder at 210.
        m_pSpriteTo->setPosition(m_pLabelFrom->position() + Vec2{m_pLabelFrom->size().width, 0} + Gap);
        m_pLabelTo->setPosition(m_pSpriteTo->position() + Gap);
    }
    setAnswer(std::move(answer));
}
