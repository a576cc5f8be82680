/*
 * Runs the dialog that uses an item or helps a pool that has run short. Its entries are items, at
 * most one purchase and drugs that raise the maximum; the wheel picks one, and select() fills the
 * labels and buttons to match. A press acts on the selected entry: items are judged first and may
 * be used, refused or asked about, while the purchase spends gold. Most uses close the dialog and
 * leave the reply to the caller's delegate, but raising the maximum keeps it open and refreshes
 * it.
 */
#include "Classes/Modules/Items/Bag/VWBagUse.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/scrolling/UISelector.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr double ShrinkTime = 0.2;
enum MeterTag { MeterBar, MeterText };

// The farther from the line, the darker, the smaller, and the closer to its neighbour.
void dimWheelIcon(At cell, int, float nearness, bool isAbove) {
    // Nearness runs from 1 on the line to 0 far from it. At 1 the grey is 255; at 0 it is 0.4 *
    // 255 = 102, the scale is 0.7, and the icon sits at y 20 if it is above the line or 180 if
    // below.
    const auto grey = static_cast<std::uint8_t>((0.4f + 0.6f * nearness) * 255);
    const float far = 1 - nearness;
    cell.child(0)
        .color({grey, grey, grey})
        .scale(1 - 0.3f * far)
        .place({100, 100 + (isAbove ? -80 : 80) * far});
}

}  // namespace

const ViewBindings<VWBagUse> VWBagUse::bindings = {
    {"m_pNodeSelector", &VWBagUse::m_pNodeSelector},
    {"m_pNodeEnergy", &VWBagUse::m_pNodeEnergy},
    {"m_pSpriteUp", &VWBagUse::m_pSpriteUp},
    {"m_pSpriteDown", &VWBagUse::m_pSpriteDown},
    {"m_pLabelName", &VWBagUse::m_pLabelName},
    {"m_pLabelDesc", &VWBagUse::m_pLabelDesc},
    {"m_pLabelPurchase", &VWBagUse::m_pLabelPurchase},
    {"m_pLabelRemain", &VWBagUse::m_pLabelRemain},
    {"m_pLabelEmpty", &VWBagUse::m_pLabelEmpty},
    {"m_pMenuItemLimit", &VWBagUse::m_pMenuItemLimit},
    {"m_pMenuItemUse", &VWBagUse::m_pMenuItemUse},
    {"m_pMenuItemUseAll", &VWBagUse::m_pMenuItemUseAll},
    {"m_pMenuItemShop", &VWBagUse::m_pMenuItemShop},
    {"onMenuUse", &VWBagUse::onMenuUse},
    {"onMenuUseAll", &VWBagUse::onMenuUseAll},
    {"onMenuLimit", &VWBagUse::onMenuLimit},
    {"onMenuShop", &VWBagUse::onMenuShop},
    {"onMenuCancel", &VWBagUse::onMenuCancel},
};

Ref<VWBagUse> VWBagUse::create(const std::vector<std::string>& ids, MBagUseDelegate delegate) {
    const Ref<VWBagUse> dialog = loadView<VWBagUse>("bag_use");
    if (!dialog) return nullptr;
    for (const std::string& id : ids) dialog->m_entries.push_back({.id = id});
    dialog->m_delegate = std::move(delegate);
    return dialog;
}

// The entries are added in a fixed order: refilling drugs, purchase, raising drugs. The pool must
// be set before addLimitDrugs(), which reads it, and must outlive the dialog, which keeps only a
// pointer.
void VWBagUse::offer(Pool which, MBagUseDelegate delegate) {
    const DrugPool& pool = DrugPool::of(which);
    std::vector<std::string> drugs = MItem::drugs(pool.restoringUsage);
    // With nothing to use or to buy, it shows what the shop would have.
    if (drugs.empty() && !pool.offer) drugs = MItem::itemsOfUsage(pool.restoringUsage);
    const Ref<VWBagUse> dialog = create(drugs, std::move(delegate));
    if (!dialog) return;
    dialog->m_pool = &pool;
    // This is the one place that adds a purchase, and only for a pool with an offer, so
    // showPurchase() and buy() may call the offer without testing it.
    if (pool.offer) dialog->m_entries.push_back({Entry::Purchase});
    dialog->addLimitDrugs();
    dialog->show();
}

Ref<VWBagUse> VWBagUse::createFromCCB(const std::string& id, const JsonValue& parameters,
                                      MBagUseDelegate delegate) {
    const Ref<VWBagUse> dialog = create({id}, std::move(delegate));
    if (!dialog) return nullptr;
    const int usage = MItem::usageOfId(id);
    dialog->m_parameters = parameters;
    dialog->m_pool = DrugPool::ofUsage(usage);
    // The pool is found for a raising drug too, but then the others aren't added: the item itself
    // could otherwise be listed twice, once as Item and once as LimitDrug.
    if (dialog->m_pool && dialog->m_pool->restoringUsage == usage) dialog->addLimitDrugs();
    return dialog;
}

Ref<VWBagUse> VWBagUse::createFromCCB(int index, MBagUseDelegate delegate) {
    const std::string id = MBag::idAtIndex(index);
    const Ref<VWBagUse> dialog = createFromCCB(id, {}, std::move(delegate));
    // For anything but a pack m_packs stays 0, which keeps the button that uses all hidden.
    if (dialog && MItem::isPack(id)) dialog->m_packs = MBag::countAtIndex(index);
    return dialog;
}

void VWBagUse::addLimitDrugs() {
    for (const std::string& id : MItem::drugs(m_pool->raisingUsage))
        m_entries.push_back({Entry::LimitDrug, id});
}

int VWBagUse::firstLimitDrug() const {
    const auto found = std::ranges::find(m_entries, Entry::LimitDrug, &Entry::kind);
    return found == m_entries.end() ? -1 : static_cast<int>(found - m_entries.begin());
}

// The first entry builds the wheel and the meter; every entry then turns to the first held item.
// Only entries of kind Item count, so a held drug that raises the maximum doesn't draw the wheel
// to itself. If none is held, the selection stays.
void VWBagUse::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) {
        makeWheel();
        at(m_pNodeEnergy).visible(m_pool != nullptr);
        at(m_pMenuItemLimit).visible(m_pool && m_pool->raised);
        if (m_pool) at(m_pNodeEnergy, MeterBar).picture(m_pool->barPicture);
        // The meter is redrawn each second, since the points can change while the dialog is open.
        if (m_pool) everySecond(*this, [this] { showMeter(); });
        if (Lessons::Drift.isInPhase(Lessons::UsingEye)) guideToEye();
        // Selecting the same entry again redraws its counts and buttons after a change of the
        // model.
        followModel([this] { select(m_selected); });
    }
    const auto held = std::ranges::find_if(m_entries, [](const Entry& entry) {
        return entry.kind == Entry::Item && MBag::countOfId(entry.id) > 0;
    });
    turnTo(held == m_entries.end() ? m_selected : static_cast<int>(held - m_entries.begin()));
}

void VWBagUse::makeWheel() {
    at(m_pSpriteUp).run(act::bob(0.5, {0, 5}));
    at(m_pSpriteDown).run(act::bob(0.5, {0, -5}));
    const Ref<UISelector> wheel =
        UISelector::create({.size = {200, 260},
                            .cell = 200,
                            .direction = UISelectorEnum::Vertical,
                            .count = [this] { return static_cast<int>(m_entries.size()); },
                            .make = [this](int index) { return makeIcon(index); },
                            .moved = dimWheelIcon,
                            .chosen = [this](int index) { select(index); }});
    // A single entry has nowhere to scroll to.
    wheel->enableScroll(m_entries.size() > 1);
    wheel->addTo(m_pNodeSelector);
    m_wheel = wheel;
}

// The icon has to be the cell's child 0, because dimWheelIcon() and the placing below reach it by
// that index.
Ref<Node> VWBagUse::makeIcon(int index) const {
    const Entry& entry = m_entries[index];
    const Ref<Node> cell = make<Node>();
    cell->addChild(
        entry.kind == Entry::Purchase ? Element::iconOfType(m_pool->elementType) : MItem::imageOfId(entry.id),
        0, 0);
    at(cell, 0).place({100, 100});
    return cell;
}

void VWBagUse::guideToEye() {
    m_guide.start({{.lit = m_pMenuItemUse,
                    .clickable = true,
                    .pointer = GuideStep::Down,
                    .seat = 4,
                    .delay = 0.5,
                    .speech = guideSays("yd_pl_08")}});
}

// Clears the lesson's phase as well as the guide, so that the next dialog doesn't start the guide
// again.
void VWBagUse::endEyeGuide() {
    m_guide.stop();
    Lessons::Drift.setPhase({});
}

// select() is called directly as well as through the wheel, so the labels are right even before
// there is a wheel.
void VWBagUse::turnTo(int index) {
    if (m_wheel && !m_entries.empty()) m_wheel->select(index);
    select(index);
}

// The arrows are set before the range test, so an empty list hides both: with index 0 and count 0,
// neither 0 > 0 nor 0 < -1 holds. An index out of range leaves m_selected as it was.
void VWBagUse::select(int index) {
    const int count = static_cast<int>(m_entries.size());
    at(m_pSpriteUp).visible(index > 0);
    at(m_pSpriteDown).visible(index < count - 1);
    if (index < 0 || index >= count) return;
    m_selected = index;
    const Entry& entry = m_entries[index];
    entry.kind == Entry::Purchase ? showPurchase() : showItem(entry.id);
    // The button leads to the drugs that raise the maximum, so it is disabled while one of them is
    // selected.
    at(m_pMenuItemLimit).enabled(m_pool && MItem::usageOfId(entry.id) != m_pool->raisingUsage);
    if (m_pool) showMeter();
}

// With some held, the button to use shows; with none, the empty label and the way to the store
// take its place. Purchase and items share these nodes, so each of the two methods must set
// whatever the other one changes.
void VWBagUse::showItem(const std::string& id) {
    const int held = MBag::countOfId(id);
    at(m_pLabelName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    RichText::inPlaceOf(m_pLabelDesc, MItem::descOfId(id));
    RichText::inPlaceOf(m_pLabelRemain, held > 0 ? MLanguage::getString("剩余: %1%", {held}) : "");
    at(m_pLabelEmpty).visible(held <= 0);
    at(m_pLabelPurchase).text("");
    at(m_pMenuItemUse).visible(held > 0).enabled(true).child(0, 0).text(MLanguage::getString("使用"));
    // Shows only for a pack that is still held: 3 held and 5 in the stack give 3, while an item
    // that is no pack gives 0.
    at(m_pMenuItemUseAll).visible(std::min(held, m_packs) > 0);
    at(m_pMenuItemUse, 0, 1).visible(false);
    at(m_pMenuItemShop).visible(held <= 0).child(0).text(MLanguage::getString("去商店"));
}

// There are three cases. With a cost of 50 and 30 gold, the way to top up replaces the button to
// buy; with enough gold the button is enabled and priced; with nothing left today it stays visible
// but disabled, whatever the gold.
void VWBagUse::showPurchase() {
    const PointOffer offer = m_pool->offer();
    const bool needsTopUp = offer.isLeft() && MPlayerData::gold() < offer.cost;
    at(m_pLabelName).text(Element::nameOfType(m_pool->elementType)).color({});
    RichText::inPlaceOf(
        m_pLabelDesc, offer.isLeft() ? MLanguage::getString(m_pool->offerText,
                                                            {Element::signOfType(Element::Gold), offer.cost})
                                     : MLanguage::getString(m_pool->soldOut));
    RichText::inPlaceOf(m_pLabelRemain, MLanguage::getString("剩余:") + " " +
                                            Element::signOfType(Element::Gold) +
                                            std::to_string(MPlayerData::gold()));
    at(m_pLabelEmpty).visible(false);
    at(m_pLabelPurchase).text(MLanguage::getString("今日已购买%1%/%2%次", {offer.bought, offer.allowed}));
    at(m_pMenuItemUse)
        .visible(!needsTopUp)
        .enabled(offer.isLeft())
        .child(0, 0)
        .text(MLanguage::getString("购买"));
    showPrice(at(m_pMenuItemUse, 0, 1),
              offer.isLeft() ? Element{.type = Element::Gold, .count = offer.cost} : Element());
    at(m_pMenuItemShop).visible(needsTopUp).child(0).text(MLanguage::getString("去充值"));
}

// Needs a pool; its callers test for one.
void VWBagUse::showMeter() {
    fillBar(at(m_pNodeEnergy, MeterBar).as<Bar>(), m_pool->points(), m_pool->maximum(), 0.2);
    at(m_pNodeEnergy, MeterText).text(formatText("%1%/%2%", {m_pool->points(), m_pool->maximum()}));
}

// Every judgement but two leaves the dialog open for now: a plain use exits, and so does a full
// pool.
void VWBagUse::onMenuUse() {
    if (m_entries.empty() || isLeaving()) return;
    if (m_entries[m_selected].kind == Entry::Purchase) return buy();
    const UseVerdict verdict = judgeUse(m_entries[m_selected].id);
    switch (verdict.kind) {
        case UseVerdict::Use:
            return use(verdict.raisesMaximum);
        case UseVerdict::Summon:
            return MEgg::showSummon();
        case UseVerdict::AskFirst:
            return askFirst(verdict);
        case UseVerdict::MaximumIsReached:
            return tell(verdict.text);
        case UseVerdict::PoolIsFull:
            // The prompt goes to the parent because this dialog exits, and it waits as long as the
            // shrinking takes.
            if (const auto prompt = VWPrompt::createFromCCB(nullptr, {.body = verdict.text}))
                prompt->addTo(parent(), {}, {.delay = ShrinkTime});
            return exit();
    }
}

void VWBagUse::buy() {
    // The gold is compared again at the press, as it may have changed since the button was drawn.
    // Too little leads to the top-up instead of a request.
    if (MPlayerData::gold() < m_pool->offer().cost) return onMenuShop();
    m_pool->pool == Pool::AP ? MBag::buyAP(m_delegate.used) : MBag::buyDP(m_delegate.used);
    exit();
}

// Staying open, the reply comes to this dialog, which redraws itself first. It passes the reply on
// only if the entry selected by then is of kind Item. Otherwise the dialog exits at once, so the
// request carries the caller's own delegate.
void VWBagUse::use(bool staysOpen) {
    const std::string& id = m_entries[m_selected].id;
    const auto showAgain = [](VWBagUse& self, const std::string& used, const JsonValue& data) {
        self.select(self.m_selected);
        if (self.m_entries[self.m_selected].kind == Entry::Item) self.m_delegate.used(used, data);
    };
    if (staysOpen) return MBag::use(id, m_parameters, {this, showAgain});
    endEyeGuide();
    MBag::use(id, m_parameters, m_delegate.used);
    exit();
}

// The question has its buttons the other way round: the one that stands out declines.
void VWBagUse::askFirst(const UseVerdict& verdict) {
    // The answer is true for the button that declines. The dialog grows back if it will still be
    // needed, that is after a decline or when raising the maximum; a plain use exits while shrunk.
    // Declining a plain use turns to the first drug that raises the maximum, if there is one.
    const ForView<bool> answer{this, [raises = verdict.raisesMaximum](VWBagUse& self, bool declines) {
                                   if (declines || raises) self.run(act::scaleTo(ShrinkTime, 1));
                                   if (!declines) return self.use(raises);
                                   if (!raises && self.firstLimitDrug() >= 0)
                                       self.turnTo(self.firstLimitDrug());
                               }};
    const auto question = VWConfirm::createFromCCB(
        answer,
        {.body = verdict.text, .cancel = MLanguage::getString("确定"), .ok = MLanguage::getString("取消")});
    // Tested before shrinking, or a question that failed to load would leave this dialog at scale
    // 0 with no way to bring it back.
    if (!question) return;
    // Shrunk rather than closed, because the answer is handled by this dialog.
    run(act::scaleTo(ShrinkTime, 0));
    question->addTo(parent(), {}, {.delay = ShrinkTime});
}

void VWBagUse::onMenuUseAll() {
    if (isLeaving()) return;
    endEyeGuide();
    // The pack is the first entry, since it is the id that the dialog was created with. The
    // stack's size dates from the opening, so it is limited by what is held now: a stack of 5 with
    // 3 held sends 3.
    const std::string& pack = m_entries.front().id;
    MBag::use(pack, std::min(m_packs, MBag::countOfId(pack)), m_delegate.used);
    exit();
}

void VWBagUse::onMenuLimit() {
    if (firstLimitDrug() < 0) return toast("当前没有上限突破药");
    turnTo(firstLimitDrug());
}

// Only the purchase leads to the top-up; an item, or an empty list, leads to the store.
void VWBagUse::onMenuShop() {
    if (m_entries.empty() || m_entries[m_selected].kind != Entry::Purchase) return MStore::pushStore();
    MPayMentVip::instance()->showView();
}

void VWBagUse::onMenuCancel() {
    // The delegate is emptied before the call, so the caller hears of the cancellation once even
    // if this runs again before the dialog has gone.
    std::exchange(m_delegate, {}).canceled();
    exit();
}
