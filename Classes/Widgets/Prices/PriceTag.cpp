/*
 * Shows a price as icon and figure and, where the parent is a MenuItem, arranges the tag beside
 * the button's caption. setPrice() goes in a fixed order: icon, figure within roomForFigure(), the
 * tag's own size, then shareButton(), which needs that size. Before it runs, the tag must stand on
 * its button, and the caption, child 0, must have its text.
 */
#include "Classes/Widgets/Prices/PriceTag.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/Sprite.h"
#include "engine/input/Menu.h"
#include "engine/text/Label.h"

namespace {

constexpr float PriceHeight = 36;

}  // namespace

PriceTag::PriceTag() : m_icon(make<Sprite>()), m_figure(make<Label>("", 26)) {
    setAnchor({0.5f, 0.5f});
    setZ(1);
    m_icon->setPosition(PriceHeight / 2, PriceHeight / 2);
    m_figure->setAnchor({0, 0.5f});
    addChild(m_icon);
    addChild(m_figure, 0, 0);
}

void PriceTag::setPrice(const Element& price) {
    setVisible(price.type != Element::None);
    const Ref<Sprite> icon = price.count > 0 ? price.iconSmall() : nullptr;
    const bool hasIcon = icon && icon->size().width > 0;
    m_icon->setVisible(hasIcon);
    if (hasIcon) {
        m_icon->setPictureOf(*icon);
        m_icon->setScale(PriceHeight / std::max(icon->size().width, icon->size().height));
    }
    const Amount owned = price.owned();
    // A negative balance stands for one that isn't counted, so the price passes as payable.
    const bool canBePaid = owned < 0 || owned >= price.count;
    const float indent = hasIcon ? PriceHeight + 4 : 0;
    m_figure->setRoom(roomForFigure(indent), Label::Holds::Numbers);
    at(m_figure)
        .style(canBePaid || dynamic_cast<MenuItem*>(parent()) ? "name" : "name,bad")
        .text(price.count > 0 ? exactCount(price.count) : MLanguage::getString("免费"))
        .place({indent, PriceHeight / 2});
    // Only after the text is set is the figure's width known.
    setSize({indent + m_figure->size().width, PriceHeight});
    shareButton(canBePaid);
}

// An exact price stands there wherever it fits.
float PriceTag::roomForFigure(float indent) const {
    constexpr float Alone = 130, Margins = 40, Gap = 10;
    const auto* button = dynamic_cast<const MenuItem*>(parent());
    if (!button) return Alone;
    const auto* caption = dynamic_cast<const Label*>(button->child(0));
    const float words = caption && caption->size().width > 0 ? caption->size().width + Gap : 0;
    // A button 200 wide with a caption of 60 and an icon leaves 200 - 40 - 70 - 40 = 50. Where
    // nothing is left the room is still 1.
    return std::max(1.f, button->size().width - Margins - words - indent);
}

void PriceTag::shareButton(bool canBePaid) {
    auto* button = dynamic_cast<MenuItem*>(parent());
    if (!button) return;
    button->setReady(canBePaid);
    const Vec2 middle = button->size().middle() + Vec2{0, 2};
    auto* caption = dynamic_cast<Label*>(button->child(0));
    const float words = caption && caption->size().width > 0 ? caption->size().width + 10 : 0;
    // Caption, gap and tag are centred as one group: with widths of 60 and 80 the tag moves 35 to
    // the right and the caption 45 to the left. Beside a hidden tag the caption takes the middle.
    setPosition(middle + Vec2{words / 2, 0});
    if (words > 0) caption->setPosition(middle - Vec2{isVisible() ? (size().width + 10) / 2 : 0, 0});
}
