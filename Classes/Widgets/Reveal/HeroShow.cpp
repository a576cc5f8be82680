/*
 * Plays the reveal of a list of heroes as a chain of timed steps. The stone bursts once; then for
 * each hero flashWhite, showStreaks, showHeroOn and finishReveal follow each other through timers
 * on m_pNodeFlourish, and m_nowCount says whose turn it is. A tap during the chain jumps to
 * finishReveal, and a tap afterwards moves on to the next hero. m_phase tells these cases apart,
 * while m_isLocked holds back taps and buttons at the start. After the last hero the page closes
 * or makes way for the list.
 */
#include "Classes/Widgets/Reveal/HeroShow.h"

#include "Classes/Channel/MShare.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/CertainPull.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"
#include "Classes/Widgets/Reveal/HeroList.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"

namespace {

// Tags of the stone's parts in the scene file, counted from 1.
enum StoneTag { StoneWhole = 1, StoneCracked, StoneFlash, StoneLight };
// The first bounds how many heroes one reveal takes; the second is the lowest grade that gets the
// extra effect in showHero.
constexpr int mostRevealed = 100, firstRareGrade = 4;
constexpr float shownScale = 1.25f;
// In points per second; showStreaks divides distances by it to get durations.
constexpr float streakSpeed = 3200;

}  // namespace

HeroShow::HeroShow() {
    setTouchPriority(1);
    setTouchEnabled(true);
}

// Defined here, where the widget classes that the header only declares are included.
HeroShow::~HeroShow() = default;

Ref<HeroShow> HeroShow::createCard(const JsonValue& cards, Source source, Summon summon) {
    const Ref<HeroShow> show = loadView<HeroShow>("hero_show_new.ccbi");
    show->m_heroIdList = heroesOf(cards);
    show->m_source = source;
    show->m_summon = std::move(summon);
    return show;
}

// Flattens both forms into one id for each hero. A list adds every entry once; an object repeats
// its key by the count, so {"card_1001": 2} gives that id twice. A count that is no number, zero
// or negative adds nothing.
std::vector<std::string> HeroShow::heroesOf(const JsonValue& cards) {
    std::vector<std::string> heroes;
    const auto add = [&](std::string_view id, int count) {
        // The limit holds for the whole list, not for each id: after 100 heroes the rest is
        // dropped.
        for (; count > 0 && heroes.size() < mostRevealed; --count) heroes.emplace_back(id);
    };
    for (const JsonValue& id : cards.items()) add(id.textView(), 1);
    for (const auto& [id, count] : cards.members()) add(id, count.isNumber() ? count.toInt() : 0);
    return heroes;
}

void HeroShow::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    // Without heroes there is no index to show, so the page leaves before anything reads
    // m_heroIdList. It waits a frame, because the scene is still being entered.
    if (m_heroIdList.empty()) return nextFrame("close", [this] { popScene(); });
    // Asked for early, since showSummon needs the answer only at the end of the reveal.
    MEgg::requestRateInfo();
    m_pLabelTip->setText(m_summon.tip);
    // Else the page would turn to the next hero, and that would be in the picture.
    for (const Ref<Node>& menu : m_pNodeShare->children()) menu->setSwallowsTouches(true);
    // The menu needs both the end of this lock and the phase Shown. Whichever comes second shows
    // it: this timer, or finishReveal when the lock is already gone.
    once(2.2, "lock", [this] {
        m_isLocked = false;
        if (m_phase == Phase::Shown) showMenu();
    });
    openStoneAction();
}

void HeroShow::openStoneAction() {
    MSound::playSound("gacha.mp3");
    // One round takes 4.4 seconds and sways the opacity between 180 and 220.
    m_pSpriteGlow->run(act::forever(
        act::sequence({act::fadeTo(1.8, 180), act::wait(0.4), act::fadeTo(1.8, 220), act::wait(0.4)})));
    for (const Ref<Node>& holder : m_pNodeFires->children())
        if (const Ref<Particles> fire = Particles::create("download/particles/fire_blue.plist"))
            holder->addChild(fire);

    // Starts the first hero. flashWhite leaves the phase Stone, and from then on a tap counts once
    // the lock has ended.
    const auto burst = [this] {
        UITool::disappearWith(m_pNodeStone, 0.15);  // Its shards come where it stands.
        playEffect(
            m_pNodeFlourish,
            {.folder = "download/animates/other/", .name = "stone_burst", .place = m_pNodeStone->position()});
        flashWhite();
    };
    at(m_pNodeStone, StoneWhole).run(act::shake(0.4, 20, 20));
    // The cracks come when the shaking stops at 0.4 seconds, and the burst follows at 0.4 + 0.2 +
    // 0.2 = 0.8.
    at(m_pNodeStone, StoneCracked)
        .run(act::sequence({act::wait(0.4), act::fadeTo(0.2, 255), act::wait(0.2), act::call(burst)}));
    // m_nowCount is still 0 here, so the light already hints at the grade of the first hero.
    for (const int light : {StoneFlash, StoneLight}) showRank(at(m_pNodeStone, light));
    at(m_pNodeStone, StoneLight).run(act::sequence({act::wait(0.3), act::show(), act::fadeTo(0.3, 255)}));
    // Its 0.3 + 0.3 + 0.2 seconds end at 0.8, together with the burst.
    at(m_pNodeStone, StoneFlash)
        .run(act::sequence(
            {act::wait(0.3), act::show(), act::fadeTo(0.3, 255), act::fadeOut(0.2), act::remove()}));
}

void HeroShow::showRank(At light) const {
    light.color(colorOfQuality(HeroTypes::gradeOfId(m_heroIdList[m_nowCount])));
}

// Begins the flourish for the hero at m_nowCount, so the count must be raised before the call. It
// clears what the previous hero left and prepares the new picture while it is hidden.
void HeroShow::flashWhite() {
    m_phase = Phase::Flourish;
    showRank(at(m_pSpriteGlow));
    m_RareNode->removeAllChildren();
    // The hero has to be hidden, not just covered: showHero does nothing while the sprite is
    // visible.
    for (Node* part :
         std::initializer_list<Node*>{m_pSpriteHero, m_pNodeLights, m_pNodeFacts, m_pNodeButtons})
        part->setVisible(false);
    // Set already now, because showStreaks cuts its halves from this sprite and measures its
    // width.
    HeroPoses::show(m_pSpriteHero, m_heroIdList[m_nowCount], HeroPoses::Appearing);
    // The count starts at 0 and is shown from 1: the first of ten reads 1/10. The last hero has no
    // next, so the line is hidden.
    at(m_pLabelNext)
        .text(MLanguage::getString("点击屏幕任意区域查看下一个(%1%/%2%)",
                                   {m_nowCount + 1, m_heroIdList.size()}))
        .visible(!isLast());

    const Ref<ColorLayer> flash = make<ColorLayer>(Color{}, 0, size());
    m_pNodeFlourish->addChild(flash);
    flash->run(act::sequence({act::fadeTo(0.6, 200), act::wait(0.1), act::fadeTo(0.5, 20), act::remove()}));
    // Matches the length of the flash, 0.6 + 0.1 + 0.5. The timer sits on m_pNodeFlourish, so
    // finishReveal can cancel it along with the later steps.
    m_pNodeFlourish->once(1.2, "next", [this] { showStreaks(); });
}

// Three copies of each half of the picture rush in from both sides.
void HeroShow::showStreaks() {
    // The steps after this one depend on how far the halves have to travel, so their time is
    // worked out in the loop.
    MSound::playSound("gacha_cha.mp3");
    const Vec2 middle = m_pSpriteHero->position();
    const float width = m_pSpriteHero->size().width;
    double longest = 0;
    for (int i = 0; i < 3; ++i)
        for (const float side : {-1.f, 1.f}) {
            const Ref<Sprite> half = UITool::createSoftHalf(*m_pSpriteHero, side < 0);
            if (!half) continue;
            // Each further copy starts 300 points farther out. With a screen of 1000 and a picture
            // of 600, the left ones start at -600, -900 and -1200, the right ones at 1600, 1900
            // and 2200.
            const Vec2 from{(side < 0 ? 0 : size().width) + side * (width + 300 * i), middle.y};
            // Both halves end beside each other around the middle: with a picture of 600 and
            // halves of 300, they stop 150 to the left and to the right of it.
            const Vec2 to = middle + Vec2{side * (width - half->size().width) / 2, 0};
            const double seconds = from.distance(to) / streakSpeed;
            // The slowest half decides when the hero appears.
            longest = std::max(longest, seconds);
            // The copies grow denser from first to last: opacity 100, 130 and 160.
            at(half).place(from).opacity(100 + 30 * i);
            m_pNodeFlourish->addChild(half);
            // The outermost copy travels 600 points more than the nearest, about 0.19 seconds. The
            // wait of 0.3 therefore keeps the early ones in place until showHeroOn clears them
            // all.
            half->run(act::sequence(
                {act::moveTo(seconds, to)->ease(ease::sineOut), act::wait(0.3), act::remove()}));
        }
    // If no half could be made, longest is still 0 and the hero follows without delay.
    m_pNodeFlourish->once(longest, "next", [this] { showHeroOn(); });
}

void HeroShow::showHeroOn() {
    // Removes the halves before the real picture takes their place.
    m_pNodeFlourish->removeAllChildren();
    showHero();
    for (int i = 0; i < 3; ++i) {
        const Ref<Sprite> echo = make<Sprite>();
        echo->setPictureOf(*m_pSpriteHero);
        echo->setBlend(LightBlend);
        at(echo).place(m_pSpriteHero->position()).opacity(200);
        m_pNodeFlourish->addChild(echo);
        // The echoes start at 0, 0.1 and 0.2 seconds and run for 0.6, so the last is gone at 0.8,
        // just before finishReveal.
        echo->run(
            act::sequence({act::wait(0.1 * i),
                           act::together({act::fadeTo(0.6, 10), act::scaleTo(0.6, 4)->ease(ease::out, 0.8f)}),
                           act::remove()}));
    }
    m_pNodeFlourish->once(0.9, "next", [this] { finishReveal(); });
}

// Called by showHeroOn and again by finishReveal. The second call returns at once, so the lights
// do not restart and the rare effect is not added twice.
void HeroShow::showHero() {
    if (m_pSpriteHero->isVisible()) return;
    at(m_pSpriteHero).visible(true).scale(shownScale);
    m_pNodeLights->setVisible(true);
    // The lights run forever, so those started for the previous hero must end before new ones
    // begin.
    UITool::stopAllActionsWith(m_pNodeLights);
    // Both lights have a round of 1.8 seconds in opposite order, so one brightens while the other
    // fades.
    at(m_pNodeLights, 0)
        .run(act::forever(act::sequence({act::fadeTo(0.8, 10), act::wait(0.2), act::fadeTo(0.8, 255)})));
    at(m_pNodeLights, 1)
        .run(act::forever(act::sequence({act::wait(0.2), act::fadeTo(0.8, 255), act::fadeTo(0.8, 10)})));
    if (HeroTypes::gradeOfId(m_heroIdList[m_nowCount]) >= firstRareGrade)
        playEffect(m_RareNode, {.folder = "download/animates/other/", .name = "rare_general"});
}

// Ends the reveal of one hero, by the last timer or by a tap in the middle of the flourish. It has
// to bring about the finished picture from any step of the chain.
void HeroShow::finishReveal() {
    m_phase = Phase::Shown;
    // After a tap the next step may still be waiting. Were it to run, streaks or echoes would play
    // over the finished hero.
    m_pNodeFlourish->stopTimers();
    m_pNodeFlourish->removeAllChildren();
    // Needed when the tap came before showHeroOn; otherwise the hero already stands there.
    showHero();
    const HeroFacts hero = HeroFacts::ofNew(m_heroIdList[m_nowCount]);
    m_pTitle->setHero(hero);
    m_pValues->setHero(hero);
    m_pNodeFacts->setVisible(true);
    if (!m_isLocked) showMenu();
}

void HeroShow::showMenu() {
    m_pNodeButtons->setVisible(true);
    // The two buttons share one handler, onAllSkip; only the place in the list decides which is
    // seen.
    m_skipMenu->setVisible(!isLast());
    m_confirmMenu->setVisible(isLast());
    m_pNodeShare->setVisible(!GameTerms::WeChatStem());
    showSummon();
}

void HeroShow::showSummon() {
    // Repeating is offered for a single hero whose summon names a currency. Several heroes, or an
    // empty currency, hide the whole group.
    const bool isOffered = m_heroIdList.size() == 1 && !m_summon.currency.empty();
    m_pNodeAgain->setVisible(isOffered);
    if (!isOffered) return;
    showFitted(m_pSpGold.get(), m_summon.currency, 44);
    at(m_pLabelGold).text(m_summon.balance).parent().visible(!MTutorial::isForcing());
    m_pMenuAgain->setFace(MenuItem::Normal, Sprite::create(m_summon.againPicture));
    const Amount price = m_summon.price;
    // A price of 0 shows no currency and the word for free instead of a number.
    showFitted(at(m_pMenuAgain, 0, 1).visible(price > 0), m_summon.currency, 36);
    at(m_pMenuAgain, 0, 2).text(price > 0 ? std::to_string(price) : MLanguage::getString("免费"));
    m_pMenuAgain->setVisible(!MTutorial::isForcing());
    // With a price of 300 and a balance of 280 the button is not ready; an equal balance is
    // enough.
    m_pMenuAgain->setReady(price <= m_summon.balance);

    // pullsLeft may be unset, so it is tested before it is called. The badge also stays hidden as
    // long as the rate info has not come.
    m_pSpMustGetFive->setVisible(m_summon.pullsLeft && MEgg::hasRateInfo());
    if (m_summon.pullsLeft) showPullsLeft(at(m_pSpMustGetFive), m_summon.pullsLeft());
}

bool HeroShow::touchBegan(Touch&) {
    // While the stone stands or the lock holds, the tap is not taken up, though stopsTouchAt still
    // answers true for the page.
    if (m_phase == Phase::Stone || m_isLocked) return false;
    if (m_phase == Phase::Flourish) {
        // The first tap only completes the current hero; it takes another to go on, so none is
        // passed over unseen.
        finishReveal();
    } else if (!isLast()) {
        // The next hero starts with the flash, as the stone is burst only once. On the last hero a
        // tap changes nothing.
        ++m_nowCount;
        flashWhite();
    }
    return true;
}

void HeroShow::onAllSkip() {
    // Several heroes go on to the list, wherever in the row the player stopped. Only a reveal out
    // of a stage leaves out the ways to strengthening and awakening.
    if (m_heroIdList.size() > 1)
        return HeroList::createHeroList(m_heroIdList,
                                        {.offersRaising = m_source != Source::Stage, .tip = m_summon.listTip})
            ->runScene();
    popScene();
    // The forced tutorial goes on in the city.
    if (MTutorial::step() == MTutorial::LineupStep) goHome();
}

void HeroShow::onMenuAgain() {
    // std::exchange reads the flag and clears it in one step, so a second tap within two seconds
    // does nothing. It is reached only if there is something to repeat.
    if (!m_summon.again || !std::exchange(m_mayRepeat, false)) return;
    once(2, "again", [this] { m_mayRepeat = true; });
    m_summon.again();
}

void HeroShow::onShare() {
    // The picture that is shared is one of this page. The game's name stands there in the buttons' place.
    m_pNodeShare->setVisible(false);
    // Hidden before the call to share and put back right after it, so the buttons are absent only
    // for the picture.
    m_pNodeButtons->setVisible(false);
    m_pLabelNext->setVisible(false);
    const bool isShared = MShare::share(JsonValue::object({{"type", "WeChat"}}));
    m_pNodeButtons->setVisible(true);
    m_pLabelNext->setVisible(!isLast());
    if (!isShared) toast("当前不支持微信分享");
    // The share button itself comes back after five seconds, unless showMenu shows it sooner for
    // another hero.
    once(5, "share", [this] { m_pNodeShare->setVisible(true); });
}

const ViewBindings<HeroShow> HeroShow::bindings = {
    {"m_pNodeStone", &HeroShow::m_pNodeStone},
    {"m_pNodeFires", &HeroShow::m_pNodeFires},
    {"m_pNodeLights", &HeroShow::m_pNodeLights},
    {"m_pNodeFlourish", &HeroShow::m_pNodeFlourish},
    {"m_RareNode", &HeroShow::m_RareNode},
    {"m_pNodeFacts", &HeroShow::m_pNodeFacts},
    {"m_pNodeButtons", &HeroShow::m_pNodeButtons},
    {"m_pNodeAgain", &HeroShow::m_pNodeAgain},
    {"m_pNodeShare", &HeroShow::m_pNodeShare},
    {"m_pSpriteGlow", &HeroShow::m_pSpriteGlow},
    {"m_pSpriteHero", &HeroShow::m_pSpriteHero},
    {"m_pSpGold", &HeroShow::m_pSpGold},
    {"m_pSpMustGetFive", &HeroShow::m_pSpMustGetFive},
    {"m_pLabelNext", &HeroShow::m_pLabelNext},
    {"m_pLabelTip", &HeroShow::m_pLabelTip},
    {"m_pLabelGold", &HeroShow::m_pLabelGold},
    {"m_skipMenu", &HeroShow::m_skipMenu},
    {"m_confirmMenu", &HeroShow::m_confirmMenu},
    {"m_pMenuAgain", &HeroShow::m_pMenuAgain},
    {"m_pTitle", &HeroShow::m_pTitle},
    {"m_pValues", &HeroShow::m_pValues},
    {"onAllSkip", &HeroShow::onAllSkip},
    {"onConfirm", &HeroShow::onAllSkip},
    {"onMenuAgain", &HeroShow::onMenuAgain},
    {"onShare", &HeroShow::onShare},
};
