/*
 * Runs the page on which one hero's potential is raised or erased. The mode picks a row of
 * potentialModes and with it the item that is counted, the texts and the effects; showMode() and
 * showPotential() redraw the page from MHero and MBag. A press is checked against the hero's state
 * and the items owned, then sent as a request. The answer leads to playChange(), which runs the
 * bars to the new values and holds off further presses until they have settled. While
 * Lessons::Potential is in its Begun phase, a guide leads the player to the first use.
 */
#include "Classes/Modules/Heroes/Character/Potential/VHeroPotential.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"

namespace {

// By mode.
constexpr struct {
    // Indexed by m_mode, so the rows must stay in the order of Mode: Training, then Erasing. The
    // two effects play on the hero's picture and at the tip of each bar that moves.
    const char *name, *item, *stock, *pictureEffect, *barEffect;
} potentialModes[] = {
    {"潜力增加", heroRules::Potion, "持有秘药：", "potential/potential_3", "potential/potential_1"},
    {"潜力返还", heroRules::BloodBead, "持有血珠：", "potential/potential_5", "potential/potential_4"},
};

}  // namespace

const ViewBindings<VHeroPotential> VHeroPotential::bindings = {
    {"m_pTitle", &VHeroPotential::m_pTitle},
    {"m_HeroPic", &VHeroPotential::m_HeroPic},
    {"m_pSpriteMed", &VHeroPotential::m_pSpriteMed},
    {"m_pSpriteBlo", &VHeroPotential::m_pSpriteBlo},
    {"m_pSpriteSelect", &VHeroPotential::m_pSpriteSelect},
    {"m_pNodeTabs", &VHeroPotential::m_pNodeTabs},
    {"m_pNodeTutorial", &VHeroPotential::m_pNodeTutorial},
    {"m_pNodeTutorial08", &VHeroPotential::m_pNodeTutorial08},
    {"m_pMenuItemUseOne", &VHeroPotential::m_pMenuItemUseOne},
    {"m_pMenuItemUseTen", &VHeroPotential::m_pMenuItemUseTen},
    {"m_pMenuItemForgetOne", &VHeroPotential::m_pMenuItemForgetOne},
    {"m_pMenuItemForgetAll", &VHeroPotential::m_pMenuItemForgetAll},
    {"m_pMenuItemChoose", &VHeroPotential::m_pMenuItemChoose},
    {"m_pHpBarBack", &VHeroPotential::m_pHpBarBack},
    {"m_pAttBarBack", &VHeroPotential::m_pAttBarBack},
    {"m_pDefBarBack", &VHeroPotential::m_pDefBarBack},
    {"m_Pot_hp", &VHeroPotential::m_Pot_hp},
    {"m_Pot_attack", &VHeroPotential::m_Pot_attack},
    {"m_Pot_defense", &VHeroPotential::m_Pot_defense},
    {"m_Hero_Ori_hp", &VHeroPotential::m_Hero_Ori_hp},
    {"m_Hero_Ori_attack", &VHeroPotential::m_Hero_Ori_attack},
    {"m_Hero_Ori_defense", &VHeroPotential::m_Hero_Ori_defense},
    {"m_Hero_Pot_hp", &VHeroPotential::m_Hero_Pot_hp},
    {"m_Hero_Pot_attack", &VHeroPotential::m_Hero_Pot_attack},
    {"m_Hero_Pot_defense", &VHeroPotential::m_Hero_Pot_defense},
    {"m_Pot_string", &VHeroPotential::m_Pot_string},
    {"m_Potential_Num", &VHeroPotential::m_Potential_Num},
    {"onMenuUse", &VHeroPotential::onMenuUse},
    {"onMenuForget", &VHeroPotential::onMenuForget},
    {"onMenuBack", &VHeroPotential::onMenuBack, PressSound{"back.mp3"}},
    {"onMenuChoose", &VHeroPotential::onMenuChoose},
};

Ref<VHeroPotential> VHeroPotential::createFromCCB(std::string_view key) {
    const auto page = loadView<VHeroPotential>("potential.ccbi");
    if (!page) return nullptr;
    // onEnter() reads everything by this key, so it has to be set before the page is shown.
    page->m_heroKey = key;
    return page;
}

// The show calls run on each entry, so a page that is returned to has fresh numbers. What follows
// the check is set up once; a second pass would add another row of tabs.
void VHeroPotential::onEnter() {
    VHeroPage::onEnter();
    showHero();
    showMode();
    showPotential();
    if (!isFirstEntry()) return;
    leaveWithout([this] { return MHero::isExist(m_heroKey); }, [this] { leaveHeroPage(); });
    // The hero can be changed here only when no way back was given, that is, when the page wasn't
    // opened on behalf of another one.
    offerHeroChange(m_pMenuItemChoose, m_pSpriteSelect, !wayBack());
    if (m_pNodeTabs)
        m_pNodeTabs->addChild(
            Tabs::create({.names = {potentialModes[Training].name, potentialModes[Erasing].name},
                          .chosen = [this](int mode) { onMenuSwitchSel(mode); }}));
    if (Lessons::Potential.isInPhase(Lessons::Begun)) startLesson();
}

int VHeroPotential::itemsOwned() const { return MBag::countOfId(potentialModes[m_mode].item); }

// The price of one use depends on the hero: at 3 potions a use, ten uses take 30.
int VHeroPotential::potionsFor(int uses) const {
    return boundedProduct(uses, MHero::potentialNumOfKey(m_heroKey));
}

// LargeAction is only a mark here, not an amount. Tag 1 costs one bead, but tag 10 costs whatever
// bloodNumOfKey() answers, say 37, and not 10.
int VHeroPotential::beadsFor(int action) const {
    return action == LargeAction ? MHero::bloodNumOfKey(m_heroKey) : action;
}

void VHeroPotential::showHero() {
    if (!MHero::isExist(m_heroKey)) return;
    if (m_pTitle) m_pTitle->setHero(HeroFacts::ofKey(m_heroKey));
    HeroPoses::show(m_HeroPic, MHero::idOfKey(m_heroKey));
}

void VHeroPotential::showMode() {
    at(m_pSpriteMed).visible(m_mode == Training);
    at(m_pSpriteBlo).visible(m_mode == Erasing);
    at(m_Pot_string).text(MLanguage::getString(potentialModes[m_mode].stock));
    at(m_Potential_Num).text(itemsOwned());
    const bool isDone =
        m_mode == Training ? MHero::isPotentialFullOfKey(m_heroKey) : MHero::isPotentialNoneOfKey(m_heroKey);
    // Called for all four buttons whatever the mode, because this is also what hides the pair of
    // the other mode. A button is ready only while there is something left to do and the items
    // owned cover its cost, which is written on its first child.
    const auto offer = [=, this](Node* button, Mode mode, int cost) {
        at(button).visible(mode == m_mode).ready(!isDone && itemsOwned() >= cost).child(0).text(cost);
    };
    offer(m_pMenuItemUseOne, Training, potionsFor(1));
    offer(m_pMenuItemUseTen, Training, potionsFor(LargeAction));
    offer(m_pMenuItemForgetOne, Erasing, beadsFor(1));
    offer(m_pMenuItemForgetAll, Erasing, beadsFor(LargeAction));
}

// propOfKey() already contains the potential, so it is taken off for the base figure: a total of
// 1200 with 120 of potential shows as 1080 and "+120".
void VHeroPotential::showPotential() {
    Label* const bases[] = {m_Hero_Ori_hp, m_Hero_Ori_attack, m_Hero_Ori_defense};
    Label* const extras[] = {m_Hero_Pot_hp, m_Hero_Pot_attack, m_Hero_Pot_defense};
    updatePotentialNum(m_heroKey);
    for (const MHero::Prop prop : MHero::GrowingProps) {
        const int extra = MHero::extraOfKey(m_heroKey, prop);
        at(bases[prop]).text(MHero::propOfKey(m_heroKey, prop) - extra);
        at(extras[prop]).text("+" + std::to_string(extra));
    }
}

void VHeroPotential::onMenuSwitchSel(int mode) {
    m_mode = mode;
    showMode();
}

void VHeroPotential::onMenuUse(Node& button) {
    if (m_isBusy) return;
    const int uses = button.tag();
    // The lesson ends here unless the answer comes: it must not wait on potions or on the network.
    const bool isGuided = m_guide.isRunning();
    // isGuided has to be read before this, since it asks whether the guide is running. The answer
    // comes later and needs to know whether to play the closing steps.
    m_guide.stop();
    Lessons::Potential.setPhase({});
    if (MHero::isPotentialFullOfKey(m_heroKey)) return toast("武将潜力已满");
    if (itemsOwned() < potionsFor(uses)) return toast("秘药数量不足");
    const auto trained = [isGuided](VHeroPotential& page) {
        page.playChange([isGuided, &page] {
            if (isGuided) page.endLesson();
        });
    };
    MHero::instance()->requestPotential(m_heroKey, uses, {this, trained});
}

void VHeroPotential::onMenuForget(Node& button) {
    if (m_isBusy) return;
    const int beads = beadsFor(button.tag());
    if (MHero::isPotentialNoneOfKey(m_heroKey)) return toast("这个武将现在还没有潜力哦~");
    if (itemsOwned() < beads) return toast("血珠数量不足");
    // potions comes with the answer: it is what the erasing gave back. The toast waits until the
    // bars have settled.
    const auto erased = [](VHeroPotential& page, int potions) {
        page.playChange([potions] { toast(MLanguage::getString("通过潜力消除获得了%1%秘药。", {potions})); });
    };
    MHero::instance()->requestPotentialForget(m_heroKey, beads, {this, erased});
}

// Called once MHero has the new values while the bars still stand at the old ones; that difference
// is what gets animated. The stock and the costs are redrawn at once, the figures only when the
// bars arrive.
void VHeroPotential::playChange(std::function<void()> then) {
    constexpr double Seconds = 1.5;
    const auto& mode = potentialModes[m_mode];
    m_isBusy = true;
    showMode();
    MSound::playSound("strengthen.mp3");
    if (m_HeroPic) playHeroEffect(m_HeroPic, mode.pictureEffect, m_HeroPic->size().middle());
    for (const MHero::Prop prop : MHero::GrowingProps) {
        Bar* bar = barOf(prop);
        const float cap = static_cast<float>(MHero::extraMaxOfKey(m_heroKey, prop));
        // A cap of 0 gives an empty bar instead of a division by zero, and a value above its cap
        // fills the bar and no more. 120 of 350 gives 0.343, so a bar at 30 percent runs to 34.3.
        const float share = cap > 0 ? std::min(1.f, MHero::extraOfKey(m_heroKey, prop) / cap) : 0;
        // A bar that already stands at its target gets neither effect nor sparks. The small
        // tolerance absorbs float rounding, which an exact comparison would take for a change.
        if (!bar || std::abs(100 * share - bar->percent()) < 0.001f) continue;
        playHeroEffect(bar, mode.barEffect, {bar->size().width * share, bar->size().height / 2});
        runPotentialBar(*bar, share, Seconds);
    }
    // Waits just as long as the bars run. showPotential() then writes the final figures and sets
    // the bars by them, and the page takes presses again before then() goes on, perhaps with the
    // end of the lesson.
    once(Seconds, "settle", [this, then] {
        m_isBusy = false;
        showPotential();
        then();
    });
}

// The first step moves on by its own speech. The second has no such way on: it lasts until the lit
// button is pressed and onMenuUse() stops the guide.
void VHeroPotential::startLesson() {
    m_guide.start({
        {.lit = m_pNodeTutorial08,
         .speech = guideSays("yd_qianneng_08", {.ok = {600, 450}, .then = [this] { m_guide.next(); }})},
        {.lit = m_pMenuItemUseTen,
         .clickable = true,
         .pointer = GuideStep::Down,
         .seat = 3,
         .speech = guideSays("yd_qianneng_04")},
    });
}

// Both steps move on by their speech, so the player needs to press nothing on the page itself. The
// last one lights nothing.
void VHeroPotential::endLesson() {
    const auto next = [this] { m_guide.next(); };
    m_guide.start({
        {.lit = m_pNodeTutorial,
         .speech = guideSays("yd_qianneng_03",
                             {.text = VWTutorialNPC::POS_TEXT_MIDDLE_DOWN, .ok = {1040, 60}, .then = next})},
        {.speech = guideSays("yd_qianneng_09", {.ok = {600, 450}, .then = next})},
    });
}

// A pushed page has its predecessor beneath it and just pops. Otherwise the way back that was
// given is taken, and without one the selection of heroes opens.
void VHeroPotential::onMenuBack() {
    if (isPushed()) return popScene();
    leaveBy(wayBack().orElse([] { MHero::instance()->showSelectPotentialHero(); }));
}

void VHeroPotential::onMenuChoose() { MHero::instance()->showSelectPotentialHero(); }
