/*
 * Draws one kind of summon and passes its button presses to the handlers, without starting a pull
 * itself. Work is split by how often it is needed: dress sets pictures and title when the kind
 * changes, show also renews the prices, and showWhatChanges runs every frame for balance,
 * countdown and buttons. The free state is kept in m_isFree, so that its pictures are replaced
 * when it flips and not at each frame.
 */
#include "Classes/Modules/Heroes/Egg/Hall/SummonCard.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Heroes/CertainPull.h"
#include "engine/time/Actions.h"

namespace {

// The table below is indexed by the kind's value, so its order must match the enum, with blank
// entries for kinds that have no card.
struct SummonLook {
    const char* title = "";
    const char* ground = "";
    const char* onePrice = "";
    const char* tenPrice = nullptr;  // None: it is pulled one at a time.
};

// By kind; scrolls have no card.
constexpr SummonLook SummonLooks[] = {
    {},
    {"友情召唤", "ui/gacha/card_friendship.png", "1次%1%友情点", "10次%1%友情点"},
    {"钻石召唤", "ui/gacha/card_gold.png", "1次%1%钻石", "10次%1%钻石"},
    {"特殊召唤", "download/images/event/egg_activity_back.png", "1次%1%钻石"},
    {},
    {"初级威望召唤", "text/t_zh_1.png", "1次%1%威望", "10次%1%威望"},
    {"高级威望召唤", "text/t_zh_2.png", "1次%1%威望", "10次%1%威望"}};

// The single pull moves left by 101 to make room for the ten pull; without one it sits at 0.
constexpr float BesideTen = -101, CurrencyWidth = 36;

// Searches from the highest grade down to 1 and takes the first hero of the first grade that has
// any. If no grade has one, the result is empty and the card hides its hero.
std::string bestHeroOf(MEgg::EggType kind) {
    for (int grade = HeroTypes::GRADE_COUNT; grade > 0; --grade)
        if (const MEgg::Ids heroes = MEgg::heroesOfGrade(kind, grade); !heroes.empty()) return heroes.front();
    return {};
}

}  // namespace

const ViewBindings<SummonCard> SummonCard::bindings = {
    {"m_pSpriteGround", &SummonCard::m_pSpriteGround},
    {"m_pSpriteSeal", &SummonCard::m_pSpriteSeal},
    {"m_pSpriteHero", &SummonCard::m_pSpriteHero},
    {"m_pSpriteCurrency", &SummonCard::m_pSpriteCurrency},
    {"m_pSpritePity", &SummonCard::m_pSpritePity},
    {"m_pSpriteGlow", &SummonCard::m_pSpriteGlow},
    {"m_pSpriteMark", &SummonCard::m_pSpriteMark},
    {"m_pLabelTitle", &SummonCard::m_pLabelTitle},
    {"m_pLabelBalance", &SummonCard::m_pLabelBalance},
    {"m_pLabelOne", &SummonCard::m_pLabelOne},
    {"m_pLabelTen", &SummonCard::m_pLabelTen},
    {"m_pLabelFreeIn", &SummonCard::m_pLabelFreeIn},
    {"m_pNodeOne", &SummonCard::m_pNodeOne},
    {"m_pNodeTen", &SummonCard::m_pNodeTen},
    {"m_pMenuItemOne", &SummonCard::m_pMenuItemOne},
    {"onMenuOne", &SummonCard::onMenuOne},
    {"onMenuTen", &SummonCard::onMenuTen},
    {"onMenuRates", &SummonCard::onMenuRates},
};

Ref<SummonCard> SummonCard::createFromCCB(Handlers handlers) {
    const Ref<SummonCard> card = loadView<SummonCard>("niudanNew_cell");
    if (!card) return nullptr;
    card->m_handlers = std::move(handlers);
    if (card->m_pSpriteSeal) card->m_pSpriteSeal->run(act::spin(24));
    if (card->m_pSpriteHero) card->m_pSpriteHero->run(act::bob(1.4, {0, 8}));
    if (card->m_pSpriteGlow) card->m_pSpriteGlow->run(act::blink(1, 0));
    // Runs each frame, since the balance and the wait for the free pull can change without a call
    // to show. The card is captured by reference, so its own timer does not hold a Ref to it.
    card->everyFrame("balance", [&card = *card](double) { card.showWhatChanges(); });
    return card;
}

void SummonCard::show(MEgg::EggType kind) {
    // The exchange stores the new kind before dress reads it, and returns the old one for the
    // comparison. A card that gets the same kind again skips the pictures.
    if (std::exchange(m_kind, kind) != kind) dress();
    if (SummonLooks[kind].tenPrice) at(m_pLabelTen).text(priceOf(MEgg::TenPulls));
    // Called even if the free state is unchanged, because it also writes the single price.
    showFree(MEgg::isFree(kind, 1));
    showWhatChanges();
}

void SummonCard::dress() {
    const SummonLook& look = SummonLooks[m_kind];
    at(m_pSpriteGround).picture(look.ground);
    at(m_pLabelTitle).text(MLanguage::getString(look.title));
    const std::string hero = bestHeroOf(m_kind);
    if (at(m_pSpriteHero).visible(!hero.empty()); !hero.empty())
        at(m_pSpriteHero).picture(HeroTypes::pathImgOfId(hero));
    showFitted(at(m_pSpriteCurrency), MEgg::iconOfType(m_kind), CurrencyWidth);
    at(m_pNodeOne).place({look.tenPrice ? BesideTen : 0, 0});
    at(m_pNodeTen).visible(look.tenPrice);
}

void SummonCard::showWhatChanges() {
    // The wait concerns diamonds alone; for other kinds it is 0, which hides the countdown.
    const int wait = m_kind == MEgg::Diamond ? MPlayerData::getFreeDiamondCD() : 0;
    at(m_pSpritePity).visible(m_kind == MEgg::Diamond && MEgg::hasRateInfo());
    showPullsLeft(at(m_pSpritePity), MEgg::getNumOfRate100());
    at(m_pLabelBalance).text(MEgg::balanceOf(m_kind));
    at(m_pMenuItemOne).ready(MEgg::canPay(m_kind, 1));
    at(m_pNodeTen, 0).ready(MEgg::canPay(m_kind, MEgg::TenPulls));
    at(m_pLabelFreeIn).visible(wait > 0);
    if (wait > 0)
        at(m_pLabelFreeIn).text(MTool::toStringHourMinuteSecond(wait) + " " + MLanguage::getString("后免费"));
    // Covers the moment when the free pull arrives or is used up. As the two values differ here,
    // the negation equals the new state.
    if (MEgg::isFree(m_kind, 1) != m_isFree) showFree(!m_isFree);
}

void SummonCard::showFree(bool isFree) {
    m_isFree = isFree;
    at(m_pSpriteGlow).visible(isFree);
    at(m_pSpriteMark).visible(isFree);
    if (m_pMenuItemOne)
        m_pMenuItemOne->setNormalImage(Sprite::create(isFree ? "text/an_zhyc3.png" : "text/an_zhyc2.png"));
    // The label is optional, like the other bound nodes; its text and scale are set together, with
    // the free notice at 1.2 times the size.
    if (!m_pLabelOne) return;
    at(m_pLabelOne).text(isFree ? MLanguage::getString("本次免费") : priceOf(1));
    at(m_pLabelOne).scale(isFree ? 1.2f : 1);
}

// Any count but 1 takes the ten text, which can be null, so a caller has to check tenPrice first,
// as show does.
std::string SummonCard::priceOf(int count) const {
    const SummonLook& look = SummonLooks[m_kind];
    return MLanguage::getString(count == 1 ? look.onePrice : look.tenPrice, {MEgg::costNum(m_kind, count)});
}

void SummonCard::onMenuOne() { m_handlers.pull(m_kind, 1); }
void SummonCard::onMenuTen() { m_handlers.pull(m_kind, MEgg::TenPulls); }
void SummonCard::onMenuRates() { m_handlers.showRates(m_kind); }
