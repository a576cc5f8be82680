/*
 * Runs one grid for three purposes; create() sets the purpose, which then decides the list, the
 * limits and where the result goes. For one place a tap sets the card in MHero and leaves at once.
 * Otherwise taps toggle m_picks, and nothing outside the page changes until onMenuFinish hands the
 * picks over. On the open page each change of the picks is followed by showSummary, which computes
 * the totals anew and refreshes the cells.
 */
#include "Classes/Modules/Heroes/Character/Strengthen/VStrenUsedCardSelection.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"

const ViewBindings<VStrenUsedCardSelection> VStrenUsedCardSelection::bindings = {
    {"m_pHideBar", &VStrenUsedCardSelection::m_pHideBar},
    {"m_pNodeStren", &VStrenUsedCardSelection::m_pNodeStren},
    {"m_pNodeTansuo", &VStrenUsedCardSelection::m_pNodeTansuo},
    {"m_selNumLabel", &VStrenUsedCardSelection::m_selNumLabel},
    {"m_Hero_Old_lv", &VStrenUsedCardSelection::m_Hero_Old_lv},
    {"m_Hero_New_lv", &VStrenUsedCardSelection::m_Hero_New_lv},
    {"m_Exp_add", &VStrenUsedCardSelection::m_Exp_add},
    {"m_Gold_consume", &VStrenUsedCardSelection::m_Gold_consume},
    {"m_pLabelStrength", &VStrenUsedCardSelection::m_pLabelStrength},
    {"m_pMenuItemEnsure", &VStrenUsedCardSelection::m_pMenuItemEnsure},
    {"onMenuFinish", &VStrenUsedCardSelection::onMenuFinish},
    {"onMenuReset", &VStrenUsedCardSelection::onMenuReset},
};

Ref<VStrenUsedCardSelection> VStrenUsedCardSelection::create(Purpose purpose, int place) {
    const auto page = loadView<VStrenUsedCardSelection>("stren_usedCard_selection.ccbi");
    if (!page) return nullptr;
    page->m_purpose = purpose;
    page->m_place = place;
    // The picks start from the present choice, so opening the page and finishing keeps it; heroes
    // that are gone are left out. For one place this only ticks the current materials, as a tap
    // there never toggles.
    for (Key key : purpose == Expedition ? MExploration::get_m_hero_array() : MHero::usedCards())
        if (MHero::isExist(key)) page->m_picks.toggle(key);
    return page;
}

bool VStrenUsedCardSelection::isGuided() const {
    return m_purpose == AllPlaces && Lessons::Strengthening.isDue();
}

void VStrenUsedCardSelection::onEnter() {
    HeroGrid::onEnter();
    if (!isFirstEntry()) return;
    showHeroGrid(formOf(m_purpose == Expedition ? "选择探索武将" : "选择强化素材", "stren_use",
                        OrdersWithoutAwakening, MHero::LevelAsc));
    at(m_pHideBar).visible(m_purpose != OnePlace);
    at(m_pNodeStren).visible(m_purpose == AllPlaces);
    at(m_pNodeTansuo).visible(m_purpose == Expedition);
    showSummary();
    if (!isGuided()) return;
    // The lesson points at the first cell, where listKeys puts the taught card. A narrower filter
    // could hide that card, so all heroes are chosen first. If the first card cannot be added,
    // there is no pointer, since a tap on it would do nothing.
    chooseForNow(MHero::AllHeroes, 0);
    if (!keys().empty() && canAdd(keys().front())) guideToFirst(Lessons::Strengthening, "materials");
}

// One that was ticked may have been held, and locked on its page.
void VStrenUsedCardSelection::onModelChanged() {
    // The picks are cleaned before the summary, which would otherwise count the experience and fee
    // of a lost card. An expedition drops only heroes that no longer exist.
    m_picks.dropIf([this](Key key) {
        return !MHero::isExist(key) || (m_purpose != Expedition && MHero::isCardUsing(key));
    });
    relist();
    showSummary();
}

MHero::Keys VStrenUsedCardSelection::listKeys() {
    if (m_purpose == Expedition) return listFighters();
    MHero::Keys cards = MHero::myHeros(filter(), OrdersWithoutAwakening[order()], true);
    std::erase_if(cards, [](Key key) {
        return MHero::offOfKey(key) != MHero::Ordinary && MHero::offOfKey(key) != MHero::ExpCard;
    });
    // The capture holds a copy of the key, found once before bringToFront starts to move the
    // cards.
    if (isGuided()) bringToFront(cards, [taught = cardOfLesson(cards)](Key key) { return key == taught; });
    return cards;
}

// The lesson's own one, or what a single tap would choose for a player who has used that up.
std::string VStrenUsedCardSelection::cardOfLesson(const MHero::Keys& cards) const {
    // The main card and cards in use are passed over, because canAdd refuses them.
    const auto own = std::ranges::find_if(cards, [](Key key) {
        return MHero::idOfKey(key) == "card_1003" && !MHero::isSelMainCard(key) && !MHero::isCardUsing(key);
    });
    if (own != cards.end()) return *own;
    const std::string& main = MHero::mainCard();
    const MHero::Keys spare = MHero::getOneKeySelArray(MHero::natureOfKey(main), main);
    // The order of spare decides, not that of the page: with spare {a, b} and cards {c, b} the
    // result is b.
    const auto fit = std::ranges::find_first_of(spare, cards);
    return fit == spare.end() ? "" : *fit;
}

bool VStrenUsedCardSelection::canAdd(Key key) const {
    if (m_purpose == OnePlace) return !MHero::isInSelCard(key) && !MHero::isCardUsing(key);
    // At the full count every further card is refused. One place has returned above, since its
    // card goes into m_place whatever the count.
    if (m_picks.count() == MHero::MaterialCount) return false;
    if (m_purpose == AllPlaces) return !MHero::isSelMainCard(key) && !MHero::isCardUsing(key);
    const auto isSameType = [&](Key other) { return MHero::idOfKey(other) == MHero::idOfKey(key); };
    return !MHero::isCardUsing_withoutLock(key) && std::ranges::none_of(m_picks.keys(), isSameType);
}

// A picked card stays bright so that a tap can take it off again, although canAdd refuses it once
// the picks are full, or for an expedition because it matches its own type. For one place a tap
// removes nothing, so canAdd alone decides.
bool VStrenUsedCardSelection::isDimmed(Key key) const {
    return !canAdd(key) && (m_purpose == OnePlace || !m_picks.has(key));
}

void VStrenUsedCardSelection::onMenuSelect(Key key) {
    if (isDimmed(key)) return;
    if (m_purpose == OnePlace) {
        MHero::instance()->setUsedCard(m_place, key);
        return popScene();
    }
    m_picks.toggle(key);
    showSummary();
    if (isGuided() && m_picks.count() > 0) Lessons::Strengthening.show("materials, picked", this, m_guide);
}

void VStrenUsedCardSelection::showSummary() {
    const int level = MHero::levelOfKey(MHero::mainCard());
    const MHero::Feeding feeding = MHero::feedingOf(MHero::mainCard(), m_picks.keys());
    long long strength = 0;
    for (Key key : m_picks.keys()) strength += MHero::strengthOfKey(key);
    at(m_selNumLabel).text(m_picks.count());
    at(m_Hero_Old_lv).text(level);
    // The feeding tells the levels gained, not the level reached: level 10 and a gain of 3 read
    // 13.
    at(m_Hero_New_lv).text(level + feeding.levels);
    at(m_Exp_add).text(MLanguage::getString("获得经验") + "：" + std::to_string(feeding.exp));
    at(m_Gold_consume).text(MLanguage::getString("消耗金币：") + std::to_string(feeding.fee));
    at(m_pLabelStrength).text(strength);
    // One pick can dim or light other cards, by the full count or by a shared type, so the whole
    // grid is refreshed and not just the tapped cell.
    refresh();
}

void VStrenUsedCardSelection::onMenuReset() {
    // Only the page's own picks are emptied; MHero or MExploration keeps the former choice until
    // onMenuFinish.
    m_picks.clear();
    showSummary();
}

void VStrenUsedCardSelection::onMenuFinish() {
    m_guide.stop();
    // The picks must be handed over before onMenuBack, which by itself leaves without them.
    m_purpose == Expedition ? MExploration::getDataFrom_VStren(m_picks.keys())
                            : MHero::instance()->setUsedCards(m_picks.keys());
    onMenuBack();
}

void VStrenUsedCardSelection::onMenuBack() {
    if (m_purpose != Expedition) return popScene();
    MExploration::instance()->goOn(true);
}
