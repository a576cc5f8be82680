/*
 * Draws an element as a square cell with picture, frame, stars, name and count, and decides what
 * holding or tapping it does. setElement() stores the element and then redraws everything from it;
 * the switches for box and count only run refresh() again. Touches arrive through an area laid
 * over the cell, which asks hasTips() when held and calls press() when tapped. addCells() builds
 * whole rows of such cells, and showAward() fills one that a scene file already holds.
 */
#include "Classes/Widgets/Awards/VWElement.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "engine/At.h"
#include "libs/UI/UITouchTips.h"

namespace {

constexpr float IconWidth = 107, TouchWidth = 119;
// Who can use a piece of equipment.
std::string careersOf(const std::string& id) {
    std::string names;
    bool all = true;
    // Careers count from 1, up to and including the last.
    for (int career = 1; career <= MHero::CAREER_COUNT; ++career) {
        if (MEquip::usableOfCareer(id, career))
            names += (names.empty() ? "" : " ") + MHero::nameOfCareer(career);
        else
            all = false;
    }
    // Usable by all gives one phrase in place of the long list; usable by none gives an empty
    // text.
    return all ? MLanguage::getString("所有职业") : names;
}

}  // namespace

const ViewBindings<VWElement> VWElement::bindings = {
    {"m_pSpriteIcon", &VWElement::m_pSpriteIcon},   {"m_pSpriteBg", &VWElement::m_pSpriteBg},
    {"m_pSpriteBox", &VWElement::m_pSpriteBox},     {"m_pLabelName", &VWElement::m_pLabelName},
    {"m_pLabelCareer", &VWElement::m_pLabelCareer}, {"m_pCount", &VWElement::m_pCount},
    {"m_pLabelDesc", &VWElement::m_pLabelDesc},     {"m_pNodeTips", &VWElement::m_pNodeTips},
    {"m_pStarTab", &VWElement::m_pStarTab},         {"m_pStarBack", &VWElement::m_pStarBack},
};

Ref<VWElement> VWElement::createFromCCB(const Element& element, View* owner) {
    Ref<VWElement> cell = loadView<VWElement>("element.ccbi");
    if (!cell) return nullptr;
    cell->setElement(element);
    cell->setOwner(owner);
    return cell;
}

void VWElement::onLoaded() {
    setTouchEnabled(false);  // Its area takes the touches.
    // The lambdas read the switches at the time of the touch, so a change after loading counts at
    // once.
    const auto area = UITouchTips::createArea({TouchWidth, TouchWidth}, m_pNodeTips,
                                              {.fade = 0.1,
                                               .z = 1000,
                                               .place = [this](Vec2 place) { return placeOfTips(place); },
                                               .isWanted = [this] { return m_showTips && hasTips(); },
                                               .tapped = [this] { press(); }});
    if (m_pSpriteIcon) area->setPosition(m_pSpriteIcon->position());
    addChild(area);
}

void VWElement::setScale(float x, float y) {
    constexpr float Smallest = 0.1f;
    constexpr float Foot = 4, HalfHeight = 13, Hanging = 16;  // Of the tab, on a cell of full size.
    constexpr float FrameLeft = 14;
    // The whole cell shrinks first; what follows undoes that for the count's tab. Only x is looked
    // at.
    VWidget::setScale(x, y);
    auto* tab = at(m_pCount).as<CountTab>();
    if (!tab) return;
    // It grows to the left, as far as the frame does. Below a small picture it hangs down, to leave it to be
    // seen.
    const float shrunk = std::clamp(x, Smallest, 1.f);
    // Cancels the cell's own scale: at 0.5 the tab is doubled and looks full size. The lower bound
    // of 0.1 keeps this from dividing by zero, and above 1 the tab grows with the cell.
    tab->setScale(1 / shrunk);
    // In the cell's units: at full size 4 + 13 = 17, at half size 4 + (13 - 8) / 0.5 = 14, which
    // is 7 as seen.
    tab->setPosition(tab->position().x, Foot + (HalfHeight - Hanging * (1 - shrunk)) / shrunk);
    // The way from the frame to the tab as seen, since the tab isn't shrunk: 100 units at half
    // size leave it 50.
    tab->setRoom((tab->position().x - FrameLeft) * shrunk);
}

void VWElement::setElement(const Element& element) {
    // Comes first, as refresh() and showGrade() read the member and not the parameter.
    m_element = element;
    refresh();
    showGrade(true);
    const Ref<Sprite> icon = element.icon();
    if (m_pSpriteIcon) {
        m_pSpriteIcon->setPictureOf(*icon);
        // Pictures of any size come out 107 wide: one of 214 is halved. One without a width keeps
        // the scale it had.
        if (icon->size().width > 0) m_pSpriteIcon->setScale(IconWidth / icon->size().width);
    }
    const bool isEquip = element.type == Element::Equip;
    const Color color = element.type == Element::Title ? Color{} : element.fontColorOfName();
    at(m_pLabelName).text(element.name()).color(color);
    at(m_pLabelCareer).text(isEquip ? careersOf(element.id) : "").color(color).visible(isEquip);
    at(m_pLabelDesc).text(element.desc());
}

void VWElement::refresh() {
    at(m_pSpriteBg).visible(m_showBox);
    at(m_pSpriteBox).visible(m_showBox);
    auto* tab = at(m_pCount).as<CountTab>();
    if (!tab) return;
    tab->setText(countText());
    // What is owned is looked up only here, so the colour follows a change in stock at the next
    // refresh().
    const bool isShort = m_showOwn && m_element.owned() < m_element.count;
    tab->setColor(isShort ? ShortageColor : Color{});
}

std::string VWElement::countText() const {
    if (m_element.type == Element::None) return "";
    const std::string count = shortCount(m_element.count);
    // With 3 owned of 5 this gives "3/5"; a currency falls through to the bare "5".
    if (m_showOwn && !m_element.isCurrency()) return shortCount(m_element.owned()) + '/' + count;
    return m_element.count > 1 || m_oneShow || m_showOwn ? count : "";
}

void VWElement::setSpriteIconVisible(bool visible) {
    at(m_pSpriteIcon).visible(visible);
    // The stars go with the picture, but the frame still shows the element's grade.
    showGrade(visible);
}

// Only a hero has stars; all else is told by its frame.
void VWElement::showGrade(bool withStars) {
    const int stars = withStars ? m_element.starNum() : 0;
    showStars(at(m_pStarBack).visible(stars > 0), stars);
    at(m_pStarTab).visible(stars > 0);
    // The strip behind the stars grows by 20 a star plus 12 for its ends: 72 for three.
    if (m_pStarTab) m_pStarTab->setSize({20.f * static_cast<float>(stars) + 12, 24});
    at(m_pSpriteBox).picture(pathOfFrame(std::max(m_element.starNum(), m_element.quality())));
}

void VWElement::setGray(bool gray) {
    if (m_pSpriteIcon) m_pSpriteIcon->setShade(gray ? Shade::Grey : Shade::Normal);
}

// Heroes have a page of their own, and some cells lead elsewhere.
bool VWElement::hasTips() const {
    return m_element.type != Element::None && m_element.type != Element::Card &&
           m_element.touchAction != Element::ToHeroBag && m_element.touchAction != Element::ToEquipBag &&
           m_element.touchAction != Element::ToDropSources;
}

// Above the cell; below it where the page ends, and never beyond its sides.
Vec2 VWElement::placeOfTips(Vec2 place) const {
    constexpr float Leftmost = 181, Rightmost = 1140, Height = 280;
    // The page is 720 high. Tips at 440 just fit above; at 500 they would end at 780, so they go
    // below the cell. The last term lowers them further for a small cell: by 140 at half size.
    if (place.y + Height > 720) place.y = toWorld(Vec2{0, -360}).y - (1 - scaleY()) * Height;
    return {std::clamp(place.x, Leftmost, Rightmost), place.y};
}

void VWElement::press() {
    if (!m_showTips) return;
    const JsonValue wanted = JsonValue::object({{"from", "element"}, {"eid", m_element.id}});
    switch (m_element.touchAction) {
        case Element::ToHeroBag:
            // With no free one to choose, a toast takes the place of the bag. Equipment below is
            // treated alike.
            if (MHero::countOfId(m_element.id, true) == 0) return toast("您没有所需要的空闲的武将");
            return MHero::instance()->showHeroBag(wanted);
        case Element::ToEquipBag:
            if (MEquip::freeNum(m_element.id) == 0) return toast("您没有所需要的空闲的装备");
            return EquipPages::showEquipBag(wanted);
        case Element::ToDropSources:
            return showDropSources();
        default:
            // Without a special action only a hero answers a tap; other elements are told by
            // holding them.
            if (m_element.type != Element::Card) return;
            MHero::instance()->showHeroDetailOfId(
                m_element.id,
                JsonValue::object({{"combination", false},
                                   {"only_back", true},
                                   {"others", m_element.touchAction == Element::ToTipsOfOthers}}));
    }
}

void VWElement::showDropSources() {
    EquipPages::showSourcesOf(m_element.id, m_wayBack);
    // Last, as this cell may go with its owner's dialog. An owner that is no VWidget, or none at
    // all, is left alone.
    if (auto* dialog = dynamic_cast<VWidget*>(owner())) dialog->exit();
}

void showAward(At row, const Element& element) {
    if (auto* cell = row.child(0).as<VWElement>()) {
        cell->setShowTips(false);
        cell->setElement(element);
    }
    row.child(1).text(element.name());
    row.child(2).text(element.desc());
    row.child(3).picture(element.tag());
}

void addCells(Node* node, const std::vector<Element>& elements, const CellRow& row) {
    constexpr float CellWidth = 146;  // A cell stays on its middle as it grows smaller.
    // The empty case must end here: size() - 1 is unsigned and would wrap to a huge width.
    if (!node || elements.empty()) return;
    // A cell scaled to 0.5 leaves 36.5 free on either side of its middle; the margin accounts for
    // that.
    const float margin = (1 - row.scale) * CellWidth / 2, room = node->size().width;
    // From the first cell's visible edge to the last one's: three at full size and a step of 120
    // take 240 + 146 = 386.
    const float width = row.step * static_cast<float>(elements.size() - 1) + CellWidth * row.scale;
    // The visible left edge. Those 386 centred on 600 begin at 107; a row wider than the node
    // begins at 0.
    const float left = row.isCentred ? std::max(0.f, (room - width) / 2) : row.first.x + margin;
    // Ten cells take 1226, so on a node 800 wide all shrinks to about 0.65. A node without a width
    // sets no limit.
    const float shrink = room > 0 ? std::min(1.f, (room - left) / width) : 1, scale = row.scale * shrink;
    // Back from the visible edge to the cell's own position, with the final scale. A row that
    // neither shrinks nor is centred lands on first.x again.
    Vec2 place{left - (1 - scale) * CellWidth / 2, row.first.y};
    for (const Element& element : elements) {
        const Ref<VWElement> cell = VWElement::createFromCCB(element);
        if (!cell) return;
        cell->setPosition(place);
        cell->setScale(scale);
        node->addChild(cell);
        // The step shrinks by the same factor as the cells, so their spacing keeps its proportion.
        place.x += row.step * shrink;
    }
}
