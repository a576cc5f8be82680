/*
 * Shows one spirit at a time in a page view and keeps the facts, arrows and ground in step with
 * it. m_keys is the list being turned through and m_key the spirit in view: updatePage() rebuilds
 * the view from both, and turnTo() moves m_key when a page is turned. The feeding and reroll
 * dialogs open for m_key, and when a child closes the pages are built again.
 */
#include "Classes/Modules/Heroes/Goblin/Raise/VGoblin.h"

#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinBag.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"
#include "libs/UI/scrolling/UIPageView.h"

namespace {

// A spirit without an image still gets a page, though an empty one, so that page numbers keep
// matching m_keys.
Ref<Node> makeGoblinPage(const std::string& key, Size size) {
    const Ref<Node> page = make<Node>();
    if (const Ref<Sprite> image = MGoblin::imageOfKey(key)) {
        image->setPosition(size.middle() + Vec2{0, 20});
        image->setScale(0.86f);
        image->run(act::bob(1.2, {0, 10}));
        page->addChild(image);
    }
    return page;
}

}  // namespace

const ViewBindings<VGoblin> VGoblin::bindings = {
    {"m_pNodeBg", &VGoblin::m_pNodeBg},
    {"m_pNodePage", &VGoblin::m_pNodePage},
    {"m_pNodeArrows", &VGoblin::m_pNodeArrows},
    {"m_pFacts", &VGoblin::m_pFacts},
    {"onMenuBack", &VGoblin::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuFeed", &VGoblin::onMenuFeed},
    {"onMenuBaptize", &VGoblin::onMenuBaptize},
    {"onMenuMutate", &VGoblin::onMenuMutate},
    {"onMenuLast", &VGoblin::onMenuLast, PressSound{"slide.mp3"}},
    {"onMenuNext", &VGoblin::onMenuNext, PressSound{"slide.mp3"}},
};

Ref<VGoblin> VGoblin::createFromCCB(const std::string& key) {
    const Ref<VGoblin> page = loadView<VGoblin>("goblin");
    if (page) page->m_key = key;
    return page;
}

void VGoblin::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    updatePage();
    followModel([this] { followSpirits(); });
    // Once the spirit is gone the page closes: the usual way back if it was pushed or other
    // spirits remain, otherwise home, as the bag would have nothing to list.
    leaveWithout([this] { return MGoblin::isGoblinExist(m_key); },
                 [this] { isPushed() || MGoblin::hasGoblin() ? onMenuBack() : goHome("equip"); });
}

// The pages are only made anew for another list: the player may be turning them.
void VGoblin::followSpirits() {
    if (keysToTurn() != m_keys) return updatePage();
    if (m_pFacts) m_pFacts->setFacts(GoblinFacts::ofKey(m_key));
}

// Its dialogs may have changed the spirit's looks.
void VGoblin::onChildExit(View*, const JsonValue&) {
    if (MGoblin::isGoblinExist(m_key)) updatePage();
}

std::vector<std::string> VGoblin::keysToTurn() const {
    const std::vector<std::string> keys = isPushed() ? std::vector{m_key} : VGoblinBag::listedKeys();
    // True if the bag's list, perhaps filtered, lacks a spirit that the player does own. Turning
    // then runs through all of the player's spirits, or this one could not be found among the
    // pages.
    const bool isLeftOut = std::ranges::count(keys, m_key) == 0 && MGoblin::isGoblinExist(m_key);
    return keys.empty() || isLeftOut ? MGoblin::myGoblins(MGoblin::AllNatures, MGoblin::WornFirst) : keys;
}

void VGoblin::updatePage() {
    std::vector<std::string> keys = keysToTurn();
    if (keys.empty() || !m_pNodePage) return;
    // Set before the page view is created, because its callbacks read m_keys whenever they run,
    // not a copy.
    m_keys = std::move(keys);

    const auto found = std::ranges::find(m_keys, m_key);
    // With keys a, b, c and m_key c this is 2; a key that is empty or no longer listed starts at
    // 0.
    const int start = found == m_keys.end() ? 0 : static_cast<int>(found - m_keys.begin());
    const Size size = m_pNodePage->size();
    const Ref<UIPageView> pages =
        UIPageView::create({.size = size,
                            .count = [this] { return static_cast<int>(m_keys.size()); },
                            .make = [=, this](int page, int) { return makeGoblinPage(m_keys[page], size); },
                            .turned = [this](int page, int) { turnTo(m_keys[page]); },
                            .page = start});
    m_pPageView = pages;
    pages->setIndexesInvisible(m_keys.size() > 1);
    m_pNodePage->removeAllChildren();
    pages->addTo(m_pNodePage);
}

void VGoblin::turnTo(const std::string& key) {
    m_key = key;
    // front() and back() need a list that is not empty, which updatePage() ensures. With a single
    // key both arrows are hidden.
    at(m_pNodeArrows, 0).visible(key != m_keys.front());
    at(m_pNodeArrows, 1).visible(key != m_keys.back());
    if (m_pFacts) m_pFacts->setFacts(GoblinFacts::ofKey(key));
    showGround();
}

void VGoblin::showGround() {
    constexpr double fading = 0.2;
    const Ref<Sprite> ground = MGoblin::bgOfKey(m_key);
    if (!ground || !m_pNodeBg) return;
    // The new ground is added after this loop, or it would be faded out and removed with the old
    // ones.
    for (const Ref<Node>& old : m_pNodeBg->children())
        old->run(act::sequence({act::fadeTo(fading, 0), act::remove()}));
    ground->setOpacity(0);
    ground->run(act::fadeIn(fading));
    ground->run(act::spin(40));
    m_pNodeBg->addChild(ground);
}

void VGoblin::onMenuBack() { isPushed() ? popScene() : MGoblin::showGoblinBag(); }

void VGoblin::onMenuFeed() {
    MGoblin::isSated(m_key) ? toast("妖器等级和技能等级已满") : MGoblin::showGoblinFeed(m_key, this);
}

void VGoblin::onMenuBaptize() { MGoblin::showGoblinBaptize(m_key, this); }
void VGoblin::onMenuMutate() { MGoblin::showGoblinMutate(m_key, this); }

void VGoblin::onMenuLast() {
    if (m_pPageView) m_pPageView->toLastPage();
}

void VGoblin::onMenuNext() {
    if (m_pPageView) m_pPageView->toNextPage();
}
