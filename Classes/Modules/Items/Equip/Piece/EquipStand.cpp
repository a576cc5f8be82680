/*
 * Shows one piece large, either on a single fixed page or in a page view that turns through a
 * list. The constructor decides between the two once, by looking for the current entry in the
 * list. After that each turn goes through turnTo, which renews the neighbours, then the name and
 * stars, and last tells the owner. Two helpers carry the list in page parameters, and another
 * shows a piece's wearer.
 */
#include "Classes/Modules/Items/Equip/Piece/EquipStand.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "engine/Sprite.h"
#include "engine/input/Menu.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/UI/scrolling/UIPageView.h"

namespace {

enum StandTag { StandGlow, StandName, StandStars, StandTurning };
enum TurningTag { TurningMenu, TurningLeft, TurningRight };
enum WearerTag { WearerHead, WearerName, WearerGrade };
constexpr Size StandPage{300, 308};
constexpr Vec2 StandPicture{150, 183};  // Within a page, whose foot says "2 / 5".

}  // namespace

Ref<EquipStand> EquipStand::addTo(Node* holder, Form form) {
    const Ref<EquipStand> stand = make<EquipStand>(std::move(form));
    if (holder) holder->addChild(stand);
    return stand;
}

EquipStand::EquipStand(Form form) : m_form(std::move(form)), m_parts(SceneFile::load("equip_stand")) {
    addChild(m_parts);
    const auto found = std::ranges::find(m_form.entries, m_form.current);
    // A current entry that the list doesn't hold is shown alone. Emptying the list makes canTurn()
    // false, which hides the arrows and leads to the single page below.
    if (found == m_form.entries.end())
        m_form.entries.clear();
    else
        makePages(static_cast<int>(found - m_form.entries.begin()));
    at(m_parts, StandTurning).visible(canTurn());
    showName(m_form.current);
    if (canTurn()) return;
    const Ref<Node> page = makePage(m_form.current);
    // The picture sits at (150, 183) within its page, so a page at (-150, -183) brings it to this
    // node's own origin.
    page->setPosition(StandPicture * -1);
    addChild(page);
}

// Entries are keys of owned pieces or plain ids; whatever is looked up by id must pass through
// here first.
std::string EquipStand::idOf(const std::string& entry) const {
    return m_form.areKeys ? MEquip::idOfKey(entry) : entry;
}

void EquipStand::makePages(int first) {
    // The callbacks read m_form when they run, so its list must stay as it is while the pages
    // live.
    const Ref<UIPageView> pages =
        UIPageView::create({.size = StandPage,
                            .count = [this] { return static_cast<int>(m_form.entries.size()); },
                            .make = [this](int page, int) { return makePage(m_form.entries[page]); },
                            .turned = [this](int page, int) { turnTo(page); },
                            .page = first,
                            .fontSize = 20});
    pages->setAnchor({0, 0});
    pages->setPosition(StandPicture * -1);
    addChild(pages);
    // The node tree holds the pages; this weak reference only lets the arrows reach them.
    m_pages = pages;
    wireArrow(TurningLeft, -10, &EquipStand::onMenuLeft);
    wireArrow(TurningRight, 10, &EquipStand::onMenuRight);
}

// The sign of `bob` gives the direction: the left arrow swings by -10, the right one by 10. Where
// the scene has no such menu item, nothing is wired.
void EquipStand::wireArrow(int side, float bob, void (EquipStand::*turn)()) {
    auto* arrow = at(m_parts, StandTurning, TurningMenu, side).as<MenuItem>();
    if (!arrow) return;
    arrow->run(act::bob(0.3, {bob, 0}));
    at(arrow).pressed("slide.mp3", [this, turn] { (this->*turn)(); });
}

void EquipStand::onMenuLeft() { m_pages->toLastPage(); }

void EquipStand::onMenuRight() { m_pages->toNextPage(); }

Ref<Node> EquipStand::makePage(const std::string& entry) const {
    const Ref<Node> page = make<Node>();
    page->addChild(MEquip::imageOfId(idOf(entry)), 0, 0);
    // The picture was added with tag 0, by which it is found again here.
    at(page, 0).place(StandPicture);
    return page;
}

void EquipStand::turnTo(int page) {
    // Each side has an arrow in the menu and a small picture beside it, under the same tag. On
    // page 0 of 5 the left neighbour would be -1, so that side is hidden, while the right one
    // shows entry 1.
    for (const auto& [side, neighbour] : {std::pair{TurningLeft, page - 1}, {TurningRight, page + 1}}) {
        const bool isThere = neighbour >= 0 && neighbour < std::ssize(m_form.entries);
        at(m_parts, StandTurning, TurningMenu, side).visible(isThere);
        const At head = at(m_parts, StandTurning, side).visible(isThere);
        if (isThere) head.picture(MEquip::pictureOfId(idOf(m_form.entries[neighbour])));
    }
    // Settling on the piece already shown renews the neighbours but doesn't call `turned`. Owners
    // must therefore show the first piece themselves.
    if (m_form.entries[page] == m_form.current) return;
    // `current` changes before `turned` is called, so the stand already agrees with the entry that
    // its owner is told.
    m_form.current = m_form.entries[page];
    showName(m_form.current);
    if (m_form.turned) m_form.turned(m_form.current);
}

void EquipStand::showName(const std::string& entry) {
    const std::string id = idOf(entry);
    at(m_parts, StandGlow).color(MEquip::fontColorOfId(id));
    at(m_parts, StandName).text(MEquip::nameOfId(id)).color(MEquip::fontColorOfId(id));
    showStars(at(m_parts, StandStars), MEquip::starnumOfId(id));
}

std::vector<std::string> equipsOf(const JsonValue& parameters) {
    std::vector<std::string> entries;
    for (const JsonValue& entry : parameters["equips"].items()) entries.push_back(entry.asText());
    return entries;
}

// The parameters are taken by value, so the caller's own object doesn't get the list.
JsonValue withEquips(JsonValue parameters, const std::vector<std::string>& entries) {
    parameters.set("equips", JsonValue::listOf(entries));
    return parameters;
}

void showWearer(Node* holder, const std::string& key) {
    const std::string hero = MEquip::statusOfKey(key);
    if (!holder) return;
    // Pages call this at each refresh, so the old plate goes first; a piece that was taken off
    // ends up with an empty holder.
    holder->removeAllChildren();
    if (hero.empty()) return;
    const Ref<Node> plate = SceneFile::load("equip_wearer");
    holder->addChild(plate);
    at(plate, WearerHead).picture(MHero::pathHeadOfId(MHero::idOfKey(hero)));
    at(plate, WearerName).text(MHero::nameOfKey(hero));
    at(plate, WearerGrade).text(MHero::gradeOfKey(hero));
}
