/*
 * Runs the page that raises a hero's potential with potions or wipes it with blood beads. The mode
 * chosen by the tabs picks a row of potentialModes for texts, pictures and effects, and decides
 * how costs are reckoned and which request is sent. A press goes through onMenuAct to train or
 * erase, which check potential and stock before asking MHero; the answer leads to playChange,
 * which runs the bars and then writes the new figures. In the lesson, startLesson comes before
 * that press and endLesson after the bars have settled.
 */
#include "Classes/Modules/Character/Potential/VHeroPotential.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Bag/MBag.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Character/Model/HeroRules.h"
#include "Classes/Modules/Character/Potential/PotentialBars.h"
#include "Classes/Modules/Item/MItem.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "Classes/Modules/Tutorial/VWTutorialNPC.h"
#include "Classes/ViewBase/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Actions.h"

namespace {

enum ActionTag { ActionCaption = 10, ActionCost, ActionItem };

// By mode.
constexpr struct {
    // The rows stand in the order of VHeroPotential::Mode, because m_mode is the index. The
    // captions small and large belong to the buttons tagged 1 and LargeAction.
    const char *name, *item, *stock, *small, *large, *pictureEffect, *barEffect;
} potentialModes[] = {
    {"潜力增加", heroRules::Potion, "持有秘药：", "使用一次", "使用十次", "potential/potential_3",
     "potential/potential_1"},
    {"潜力返还", heroRules::BloodBead, "持有血珠：", "消除一次", "全部消除", "potential/potential_5",
     "potential/potential_4"},
};

}  // namespace

const ViewBindings<VHeroPotential> VHeroPotential::bindings = {
    {"m_pTitle", &VHeroPotential::m_pTitle},
    {"m_HeroPic", &VHeroPotential::m_HeroPic},
    {"m_pSpriteItem", &VHeroPotential::m_pSpriteItem},
    {"m_pNodeTabs", &VHeroPotential::m_pNodeTabs},
    {"m_pNodeRows", &VHeroPotential::m_pNodeRows},
    {"m_pNodeSelect", &VHeroPotential::m_pNodeSelect},
    {"m_pNodeStock", &VHeroPotential::m_pNodeStock},
    {"m_pNodeActions", &VHeroPotential::m_pNodeActions},
    {"m_Pot_string", &VHeroPotential::m_Pot_string},
    {"m_Potential_Num", &VHeroPotential::m_Potential_Num},
    {"onMenuAct", &VHeroPotential::onMenuAct},
    {"onMenuBack", &VHeroPotential::onMenuBack, PressSound{"back.mp3"}},
    {"onMenuChoose", &VHeroPotential::onMenuChoose},
};

Ref<VHeroPotential> VHeroPotential::createFromCCB(std::string_view key, bool isFromHeroPage) {
    const auto page = loadView<VHeroPotential>("potential.ccbi");
    if (!page) return nullptr;
    page->m_heroKey = key;
    page->m_isFromHeroPage = isFromHeroPage;
    return page;
}

// The three show calls run at each entry, so a page that is returned to has current figures. What
// follows them is set up once: a second pass would add another set of tabs.
void VHeroPotential::onEnter() {
    VHeroPage::onEnter();
    showHero();
    showMode();
    showPotential();
    if (!isFirstEntry()) return;
    if (Node* hint = at(m_pNodeSelect).visible(!m_isFromHeroPage).child(0).node()) hint->run(act::blink());
    const auto switchMode = [this](int mode) {
        m_mode = mode;
        showMode();
    };
    // The names go in the order of Mode, since the index of the chosen tab becomes m_mode.
    if (m_pNodeTabs)
        m_pNodeTabs->addChild(Tabs::create(
            {.names = {potentialModes[Training].name, potentialModes[Erasing].name}, .chosen = switchMode}));
    if (MTutorial::isPotentialApply()) startLesson();
}

int VHeroPotential::itemsOwned() const { return MBag::countOfId(potentialModes[m_mode].item); }

// In training, the button's tag is the number of uses: at 3 potions a use, the buttons cost 3 and
// 30. In erasing, the small button costs its tag, one bead, and the large one the beads that MHero
// reckons for this hero.
int VHeroPotential::costOf(int action) const {
    if (m_mode == Training) return action * MHero::potentialNumOfKey(m_heroKey);
    return action == LargeAction ? MHero::bloodNumOfKey(m_heroKey) : action;
}

void VHeroPotential::showHero() {
    if (!MHero::isExist(m_heroKey)) return;
    if (m_pTitle) m_pTitle->setHero(HeroFacts::ofKey(m_heroKey));
    at(m_HeroPic).picture(MHero::pathImgOfId(MHero::idOfKey(m_heroKey)));
}

void VHeroPotential::showMode() {
    const auto& mode = potentialModes[m_mode];
    at(m_pSpriteItem).picture(MItem::pictureOfId(mode.item));
    at(m_Pot_string).text(MLanguage::getString(mode.stock));
    at(m_Potential_Num).text(itemsOwned());
    for (const int action : {1, LargeAction}) {
        const At button = at(m_pNodeActions, action);
        button.child(ActionCaption)
            .text(MLanguage::getString(action == LargeAction ? mode.large : mode.small));
        // A cost beyond the stock turns red, yet the button stays pressable; train and erase
        // answer with a toast.
        button.child(ActionCost)
            .text(costOf(action))
            .color(itemsOwned() < costOf(action) ? Color{255, 90, 80} : Color{});
        button.child(ActionItem).picture(MItem::pictureOfId(mode.item));
    }
}

void VHeroPotential::showPotential() {
    showPotentialBars(m_pNodeRows.get(), m_heroKey);
    for (const MHero::Prop prop : MHero::GrowingProps) {
        const int extra = MHero::extraOfKey(m_heroKey, prop);
        // The hero's figure includes the extra part, so it is taken off here: 500 with 120 extra
        // shows as 380 and +120.
        at(m_pNodeRows, prop, PotentialBase).text(MHero::propOfKey(m_heroKey, prop) - extra);
        at(m_pNodeRows, prop, PotentialExtra).text("+" + std::to_string(extra));
    }
}

void VHeroPotential::onMenuAct(Node& button) {
    if (m_isBusy) return;
    m_mode == Training ? train(button.tag()) : erase(costOf(button.tag()));
}

void VHeroPotential::train(int uses) {
    // The lesson ends here unless the answer comes: it must not wait on potions or on the network.
    const bool isGuided = m_guide.isRunning();
    // isGuided has to be read before this, as stopping ends the run that it asks about.
    m_guide.stop();
    MTutorial::endPotentialApply();
    if (MHero::isPotentialFullOfKey(m_heroKey)) return toast("武将潜力已满");
    if (itemsOwned() < costOf(uses)) return toast("秘药数量不足");
    const auto trained = [isGuided](VHeroPotential& page) {
        page.playChange([isGuided, &page] {
            if (isGuided) page.endLesson();
        });
    };
    MHero::instance()->requestPotential(m_heroKey, uses, {this, trained});
}

void VHeroPotential::erase(int beads) {
    if (MHero::isPotentialNoneOfKey(m_heroKey)) return toast("这个武将现在还没有潜力哦~");
    if (itemsOwned() < beads) return toast("血珠数量不足");
    const auto erased = [](VHeroPotential& page, int potions) {
        page.playChange([potions] { toast(MLanguage::getString("通过潜力消除获得了%1%秘药。", {potions})); });
    };
    MHero::instance()->requestPotentialForget(m_heroKey, beads, {this, erased});
}

// Expects MHero to hold the new potential already, while the bars still stand at the old. Stock
// and costs change at once, the figures beside the bars when they settle.
void VHeroPotential::playChange(std::function<void()> then) {
    constexpr double Seconds = 1.5;
    const auto& mode = potentialModes[m_mode];
    m_isBusy = true;
    showMode();
    MSound::playSound("strengthen.mp3");
    if (m_HeroPic) playHeroEffect(m_HeroPic, mode.pictureEffect, m_HeroPic->size().middle());
    for (const MHero::Prop prop : MHero::GrowingProps) {
        Bar* bar = at(m_pNodeRows, prop, PotentialBar).as<Bar>();
        const float cap = static_cast<float>(MHero::extraMaxOfKey(m_heroKey, prop));
        // Share runs from 0 to 1 and percent from 0 to 100: an extra of 70 out of 350 gives 0.2,
        // set against 20. A bar that is already there gets no effect, and a cap of 0 counts as an
        // empty bar.
        const float share = cap > 0 ? std::min(1.f, MHero::extraOfKey(m_heroKey, prop) / cap) : 0;
        if (!bar || std::abs(100 * share - bar->percent()) < 0.001f) continue;
        playHeroEffect(bar, mode.barEffect, {bar->size().width * share, bar->size().height / 2});
        runPotentialBar(*bar, share, Seconds);
    }
    // Lasts as long as the bars' run. The page is freed for presses before the callback, which may
    // start the closing lesson.
    once(Seconds, "settle", [this, then] {
        m_isBusy = false;
        showPotential();
        then();
    });
}

// The first step moves on by its OK button. The second has no continuation of its own: it waits
// for a press of the ten-use button, and train stops the guide.
void VHeroPotential::startLesson() {
    m_guide.start({
        {.lit = m_pNodeStock,
         .speech = guideSays("yd_qianneng_08", {.ok = {600, 450}, .then = [this] { m_guide.next(); }})},
        {.lit = at(m_pNodeActions, LargeAction).node(),
         .clickable = true,
         .pointer = GuideStep::Down,
         .seat = 3,
         .speech = guideSays("yd_qianneng_04")},
    });
}

void VHeroPotential::endLesson() {
    const auto next = [this] { m_guide.next(); };
    m_guide.start({
        {.lit = m_pNodeRows,
         .speech = guideSays("yd_qianneng_03",
                             {.text = VWTutorialNPC::POS_TEXT_MIDDLE_DOWN, .ok = {1040, 60}, .then = next})},
        {.speech = guideSays("yd_qianneng_09", {.ok = {600, 450}, .then = next})},
    });
}

void VHeroPotential::onMenuBack() {
    if (isPushed()) return popScene();
    m_isFromHeroPage ? MHero::instance()->turnToHeroDetail(m_heroKey) : onMenuChoose();
}

void VHeroPotential::onMenuChoose() { MHero::instance()->showSelectPotentialHero(); }
