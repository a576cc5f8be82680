/*
 * Runs the summon page, from asking for prices to pushing the reveal of a pull. On each entry it
 * asks the server; the answer goes through refresh, which builds or refills the cards, then the
 * notices, and may start the lesson. A press on a card passes the checks for payment, event time
 * and pause before MEgg starts the summon, and its answer comes back to showSummonResult. The
 * reveal can repeat a single pull through the same checks. Scrolls take a shorter path through
 * their picker.
 */
#include "Classes/Modules/Heroes/Egg/Hall/VSummon.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Egg/Hall/SelSummonLayer.h"
#include "Classes/Modules/Heroes/Egg/Hall/SummonCard.h"
#include "Classes/Modules/Heroes/Egg/Hall/VWEggEvent.h"
#include "Classes/Modules/Heroes/Egg/Hall/VWProbability.h"
#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "Classes/Widgets/Reveal/HeroShow.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIMarquee.h"

namespace {

constexpr double PauseBetweenPulls = 2;
constexpr Size SummonCardSize{445, 530};

Ref<Node> makeNoticeItem(const MEgg::Notice& notice) {
    enum { Player, Stars, Head, Hero, Sign };
    const Ref<Node> item = SceneFile::load("zhaohuan_cell");
    at(item, Player).text(notice.player);
    at(item, Head).picture(HeroTypes::pathHeadOfId(notice.hero));
    at(item, Hero).text(HeroTypes::nameOfId(notice.hero));
    showStars(at(item, Stars), HeroTypes::gradeOfId(notice.hero));
    if (!notice.sign.empty()) at(item, Sign).picture(notice.sign);
    return item;
}

// Describes the next single pull, even after ten at once, so the price is that of one, or 0 while
// a free one is available. Balance and price are fixed at this moment, whereas pullsLeft is handed
// over as a function that the reveal can call later.
HeroShow::Summon repetitionOf(MEgg::EggType kind, std::function<void()> again) {
    const bool costsDiamonds = kind == MEgg::Diamond || kind == MEgg::Special;
    return {.currency = kind == MEgg::Scroll ? "" : MEgg::iconOfType(kind),
            .balance = MEgg::balanceOf(kind),
            .price = MEgg::isFree(kind, 1) ? 0 : MEgg::costNum(kind, 1),
            .againPicture = costsDiamonds ? "text/nd_an_ag2.png" : "text/nd_an_ag1.png",
            .again = std::move(again),
            .pullsLeft = kind == MEgg::Diamond ? MEgg::getNumOfRate100 : nullptr,
            .tip = MEgg::getSummonResultTipString(kind, 1),
            .listTip = MEgg::getSummonResultTipString(kind, MEgg::TenPulls)};
}

}  // namespace

const ViewBindings<VSummon> VSummon::bindings = {
    {"m_pEggList", &VSummon::m_pEggList},
    {"m_pNodeEmpty", &VSummon::m_pNodeEmpty},
    {"m_pNoticeList", &VSummon::m_pNoticeList},
    {"m_pEffBack", &VSummon::m_pEffBack},
    {"m_pNodeHall", &VSummon::m_pNodeHall},
    {"m_pNodeTower", &VSummon::m_pNodeTower},
    {"m_pLabelTitle", &VSummon::m_pLabelTitle},
    {"m_pNumBack", &VSummon::m_pNumBack},
    {"m_pEventBack", &VSummon::m_pEventBack},
    {"m_pMenuItemEvent", &VSummon::m_pMenuItemEvent},
    {"onMenuBack", &VSummon::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuSelQuan", &VSummon::onMenuSelQuan},
    {"onMenuEvent", &VSummon::onMenuEvent},
    {"onMenuExchange", &VSummon::onMenuExchange},
    {"onMenuTowerZH", &VSummon::onMenuTowerZH},
};

void VSummon::onEnter() {
    VScene::onEnter();
    const bool isHall = m_place == MEgg::Place::Hall;
    at(m_pLabelTitle).text(MLanguage::getString(isHall ? "召唤殿" : "威望召唤"));
    at(m_pNodeHall).visible(isHall);
    at(m_pNodeTower).visible(!isHall);
    // A stamp from an earlier stay would be compared with a clock that has begun anew.
    m_lastPullAt.reset();
    // The model is followed from the first entry on; doing this at each return from a reveal would
    // register the same update again.
    if (isFirstEntry()) {
        showScrolls();
        followModel([this] { showScrolls(); });
    }
    askServer();
}

Ref<VSummon> VSummon::createFromCCB(MEgg::Place place) {
    const Ref<VSummon> page = loadView<VSummon>("niudanNew");
    if (page) page->m_place = place;
    return page;
}

// Gives the cards from left to right. In the hall, diamonds stay second with or without the
// special event, and teach relies on that column.
std::vector<MEgg::EggType> VSummon::offeredKinds() const {
    if (m_place == MEgg::Place::Tower) return {MEgg::TowerLow, MEgg::TowerHigh};
    if (MEgg::isSpecialTime()) return {MEgg::Friendship, MEgg::Diamond, MEgg::Special};
    return {MEgg::Friendship, MEgg::Diamond};
}

void VSummon::askServer() {
    // Once there is a table, the old cards stay visible while newer figures are on their way.
    if (!m_table) awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [this] {
        MEgg::requestEggInfo(m_place, {this, [](VSummon& page) {
                                           page.refresh();
                                           page.askForNews();
                                       }});
    });
    // The check below matters to the summon step of the tutorial alone; otherwise the page simply
    // stays without cards.
    if (MTutorial::step() != MTutorial::SummonStep) return;
    // Without prices there is nothing to point at; the lesson begins anew in the city.
    ifStillHere(*this, [this] {
        if (!MEgg::hasPrices(m_place)) goHome();
    });
}

// After the prices: behind a refusal this would hold up the lesson's way back to the city.
void VSummon::askForNews() {
    // Other players' news is asked for in the hall alone; the tower shows what notices MEgg
    // already has.
    if (m_place != MEgg::Place::Hall) return;
    MNetwork::silently([this] {
        askUntilAnswered(*this, [this] {
            MEgg::requestHallNews({this, [](VSummon& page) { page.showNotices(); }});
        });
    });
}

void VSummon::refresh() {
    // Without prices no card could show a cost, so the page is left as it was.
    if (!MEgg::hasPrices(m_place)) return;
    showEmpty(m_pNodeEmpty, false);
    // Comes first, as it creates the table that the scrolling and the lesson work on.
    showCards();
    // The player sees first what they can pay.
    if (m_table && !m_guide.isRunning() && !MEgg::canPay(MEgg::Friendship, 1)) m_table->setScrollProgressX(1);
    showNotices();
    at(m_pMenuItemEvent).visible(MEgg::isEventTime());
    if (m_pEventBack) m_pEventBack->setCount(MEgg::eventNum());
    // The answer may arrive while a reveal covers the page, or when the guide is already running;
    // the lesson starts in neither case.
    if (MTutorial::step() == MTutorial::SummonStep && isOnStage() && !m_guide.isRunning()) teach();
}

void VSummon::showCards() {
    if (!m_pEggList) return;
    // With the same kinds the table is refilled and keeps its place. It must exist here: m_kinds
    // starts empty, offeredKinds never is, and both members are set together below. When the
    // special event begins or ends, the lists differ and the table is rebuilt.
    if (m_kinds == offeredKinds()) return m_table->refresh();

    m_guide.stop();  // Its button goes with the cards.
    m_kinds = offeredKinds();
    const SummonCard::Handlers handlers{
        .pull = [this](MEgg::EggType kind, int count) { onMenuUse(kind, count); },
        .showRates = [this](MEgg::EggType kind) { gotoGl(kind); }};
    const float room = m_pEggList->size().width;
    // Few cards are centred, many scroll. In a room of 1000, two cards take 890 and start at 55;
    // three would need 1335, so the table is cut to 1000 and starts at 0.
    const float width = std::min(room, SummonCardSize.width * static_cast<float>(m_kinds.size()));
    m_table = UITable::create({.size = {width, SummonCardSize.height},
                               .cell = SummonCardSize,
                               .columns = UITable::OneRow,
                               .count = [this] { return static_cast<int>(m_kinds.size()); },
                               .make = [handlers] { return SummonCard::createFromCCB(handlers); },
                               .fill =
                                   [this](At cell, int index) {
                                       if (auto* card = cell.as<SummonCard>()) card->show(m_kinds[index]);
                                   }});
    m_pEggList->removeAllChildren();
    m_table->addTo(m_pEggList, {(room - width) / 2, 0});
}

// The strip runs on as long as there is nothing new.
void VSummon::showNotices() {
    if (!m_pNoticeList || m_notices == MEgg::notices(m_place)) return;
    // The marquee reads m_notices through its callbacks, so the new list has to be in place before
    // it is made.
    m_notices = MEgg::notices(m_place);
    m_pNoticeList->removeAllChildren();
    m_pNoticeList->addChild(UIMarquee::createWithDelegate(
        m_pNoticeList->size(), {.count = [this] { return static_cast<int>(m_notices.size()); },
                                .item = [this](int index) { return makeNoticeItem(m_notices[index]); }}));
}

void VSummon::showScrolls() {
    // The effect starts when the first scroll appears and goes with the last. The child count
    // keeps a further update from stacking a second effect on the running one.
    const int scrolls = MEgg::scrollNum();
    if (m_pNumBack) m_pNumBack->setCount(scrolls);
    if (!m_pEffBack) return;
    if (scrolls == 0)
        m_pEffBack->removeAllChildren();
    else if (m_pEffBack->childCount() == 0)
        playEffect(m_pEffBack, {.folder = "download/animates/gacha/", .name = "scrolls", .loops = true});
}

void VSummon::teach() {
    constexpr int diamondColumn = 1;
    // Stays empty in the tower, without a table or if that cell is not there; the lesson then
    // waits for a later refresh.
    const At cell = m_table && m_place == MEgg::Place::Hall ? m_table->contentAt(diamondColumn) : At();
    if (!cell) return;
    // Back to the start, since refresh may have scrolled to the far end; then scrolling is locked,
    // so that the button stays under its light.
    m_table->setScrollProgressX(0);
    m_table->enableScrollX(false);
    m_guide.start({{.lit = cell.as<SummonCard>()->onePullButton(),
                    .clickable = true,
                    .light = GuideStep::Thin,
                    .pointer = GuideStep::Right,
                    .seat = 6,
                    .speech = guideSays("yd_zh_5")}});
}

// The pause is tested last because takeTurn also records the pull: one refused for lack of money
// or time must not make the player wait. A pull that cannot be paid also ends the lesson.
void VSummon::onMenuUse(MEgg::EggType kind, int count) {
    if (!checkCanUse(kind, count)) return m_guide.stop();
    if (kind == MEgg::Special && !MEgg::isSpecialTime()) return toast("不在特殊召唤活动时间内");
    if (takeTurn()) MEgg::startSummon(kind, count, revealOf(kind));
}

void VSummon::onMenuUseQuan(const std::string& id) {
    // The picker leaves used-up scrolls pressable, so the count is checked here, before the turn
    // is taken.
    if (MBag::countOfId(id) < 1) return toast("卷轴数量不足");
    if (takeTurn()) MEgg::reelSummon(id, revealOf(MEgg::Scroll));
}

// Says why not.
bool VSummon::checkCanUse(MEgg::EggType kind, int count) const {
    if (MEgg::canPay(kind, count)) return true;
    // Kinds that cost diamonds lead to the payment prompt; for friendship and prestige a message
    // has to do.
    if (kind == MEgg::Diamond || kind == MEgg::Special)
        MPayMentVip::askPayment();
    else
        toast(kind == MEgg::Friendship ? "友情点数不足" : "所持威望不足");
    return false;
}

// The reveal, which repeats a pull while it lies over this page, keeps a pause of its own.
bool VSummon::takeTurn() {
    // After a pull at 10.0, a press at 11.5 is refused and leaves the stamp alone, so one at 12.0
    // passes. While the page is covered, the pause is skipped but the stamp is still renewed.
    if (isOnStage() && m_lastPullAt && ownTime() - *m_lastPullAt < PauseBetweenPulls) return false;
    m_lastPullAt = ownTime();
    return true;
}

// Carries the kind along with the request, since the answer holds just the heroes and the reveal
// needs to know what to repeat.
ForView<JsonValue> VSummon::revealOf(MEgg::EggType kind) {
    return {this, [kind](VSummon& page, const JsonValue& heroes) { page.showSummonResult(kind, heroes); }};
}

void VSummon::showSummonResult(MEgg::EggType kind, const JsonValue& heroes) {
    // Ends the lesson even if the answer is empty, in which case no reveal follows.
    m_guide.stop();
    if (heroes.empty()) return;
    // The repeat goes through onMenuUse, so payment and event time are checked again for each
    // pull.
    const ForView<> again{this, [kind](VSummon& page) { page.onMenuUse(kind, 1); }};
    const Ref<HeroShow> reveal =
        HeroShow::createCard(heroes, HeroShow::Source::Summon, repetitionOf(kind, again));
    if (!reveal) return;
    // A pull that was repeated takes the place of the one before.
    running<HeroShow>() ? reveal->runScene() : reveal->pushScene();
}

// The table of rates is created when the answer comes and lies on this page as its child.
void VSummon::gotoGl(MEgg::EggType kind) {
    MEgg::requestGL(kind, {this, [](VSummon& page, const MEgg::Rates& rates) {
                               if (const auto table = VWProbability::createFromCCB(rates))
                                   table->addTo(&page);
                           }});
}

void VSummon::onMenuBack() {
    // The order matters: a pushed page returns to the scene below it, whatever its place.
    // Otherwise the hall goes home, and the tower takes the way back it was given, or opens the
    // tower's own view if there is none.
    if (isPushed()) return popScene();
    if (m_place == MEgg::Place::Hall) return goHome("egg");
    leaveBy(wayBack().orElse([] { MTower::instance()->showView(); }));
}

void VSummon::onMenuSelQuan() {
    if (MEgg::scrollNum() == 0) return toast("没有卷轴");
    // The picker becomes a child of this page, which its handler calls for each scroll used.
    if (const auto picker =
            SelSummonLayer::createFromCCB([this](const std::string& id) { onMenuUseQuan(id); }))
        picker->addTo(this);
}

void VSummon::onMenuEvent() {
    // Asking again after a claim brings the event's number on the button up to date through
    // refresh.
    const ForView<> countClaims{this, [](VSummon& page) { page.askServer(); }};
    if (const auto event = VWEggEvent::createFromCCB(countClaims)) event->addTo(this);
}

void VSummon::onMenuTowerZH() {
    if (const auto board = VPreviewDetail::createForTower()) board->show();
}
