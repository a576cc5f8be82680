/*
 * Shows an element in one line with small picture, name and count, and lets it be held for a tip.
 * setElement() stores it, writes name and picture and ends in showCount(), which picks between a
 * plain label and a two-coloured text for a shortage. Only one of these two is seen at a time.
 * Scene files may leave out the description and the tips.
 */
#include "Classes/Widgets/Awards/VWElementSmall.h"

#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/At.h"
#include "libs/UI/UITouchTips.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWElementSmall> VWElementSmall::bindings = {
    {"m_pSpriteIcon", &VWElementSmall::m_pSpriteIcon},
    {"m_pSpriteFrame", &VWElementSmall::m_pSpriteFrame},
    {"m_pLabelName", &VWElementSmall::m_pLabelName},
    {"m_pLabelCount", &VWElementSmall::m_pLabelCount},
    {"m_pLabelDesc", &VWElementSmall::m_pLabelDesc, optional},
    {"m_pNodeTips", &VWElementSmall::m_pNodeTips, optional},
};

Ref<VWElementSmall> VWElementSmall::createFromCCB(const Element& element) {
    Ref<VWElementSmall> cell = loadView<VWElementSmall>("element_small.ccbi");
    if (cell) cell->setElement(element);
    return cell;
}

void VWElementSmall::onLoaded() {
    setTouchEnabled(false);  // Its area takes the touches.
    // Kept in a member so that setTouchable() can switch it later; that call needs onLoaded() to
    // have run.
    m_area = UITouchTips::createArea({170, 50}, m_pNodeTips, {.fade = 0.1, .z = 100});
    m_area->setAnchor({0, 0});
    addChild(m_area);
}

void VWElementSmall::setElement(const Element& element) {
    m_element = element;
    const Color color = element.type == Element::Gold ? GoodColor : element.fontColorOfName();
    at(m_pLabelName).text(element.name()).color(color);
    if (m_pLabelDesc) at(m_pLabelDesc).text(element.name()).color(color);
    if (m_pSpriteIcon) {
        const Ref<Sprite> icon = element.iconSmall();
        m_pSpriteIcon->setPictureOf(*icon);
        // The small picture brings its own scale, which is taken over apart from the picture.
        m_pSpriteIcon->setScale(icon->scaleX());
    }
    showCount();
}

void VWElementSmall::showCount() {
    if (!m_pLabelCount) return;
    // The coloured text of the last call is removed and the member cleared, or old ones would pile
    // up and the label would stay hidden.
    if (m_shortage) std::exchange(m_shortage, nullptr)->removeFromParent();
    const std::string count = std::to_string(m_element.count);
    const bool isThing = m_element.type == Element::Card || m_element.type == Element::Equip ||
                         m_element.type == Element::Item;
    const bool isSomething = m_element.type != Element::None;
    // Five give "x5"; zero gives nothing, unless what is owned is to be shown.
    std::string text = isSomething && (m_showOwn || m_element.count != 0) ? 'x' + count : "";
    if (m_showOwn && isThing) {
        const Amount owned = m_element.owned();
        text = std::to_string(owned) + '/' + count;
        // The label has one colour, so 3 of 5 are written as a text of their own, with only the 3
        // in the colour of shortage. With enough, the label says "7/5".
        if (owned < m_element.count) {
            text.clear();
            m_shortage = RichText::createText(RichText::colored(ShortageColor, std::to_string(owned)) +
                                                  RichText::colored(RichText::RICH_CORGRAY, '/' + count),
                                              {.size = 26});
            m_shortage->setAnchor({0, 0.5f});
            m_shortage->setPosition(m_pLabelCount->position());
            // A sibling of the label and not its child, since the label is hidden meanwhile.
            m_pLabelCount->parent()->addChild(m_shortage);
        }
    }
    at(m_pLabelCount).text(text).visible(!m_shortage);
}

void VWElementSmall::setTouchable(bool touchable) { m_area->setTouchEnabled(touchable); }

void VWElementSmall::setShowFrame(bool shown) { at(m_pSpriteFrame).visible(shown); }

void VWElementSmall::setShowName(bool shown) {
    at(m_pLabelName).visible(shown);
    // Without a name above it the count moves up by 7, to the middle of the line.
    if (m_pLabelCount) m_pLabelCount->setPosition(m_pLabelCount->position().x, shown ? 25.8f : 32.8f);
}

void VWElementSmall::setShowOwn(bool shown) {
    m_showOwn = shown;
    // A copy is handed over, so that setElement() doesn't assign the member to itself.
    setElement(Element(m_element));
}

void VWElementSmall::setFontColor(Color color) { at(m_pLabelCount).color(color); }

// Name and count stand side by side at one height without the picture. setShowName() sets the
// count's height too, so a later call of it would move the count again.
void VWElementSmall::setForHuoyue() {
    at(m_pSpriteIcon).visible(false);
    at(m_pLabelName).place({0, 32.8f});
    at(m_pLabelCount).place({120, 32.8f});
}
