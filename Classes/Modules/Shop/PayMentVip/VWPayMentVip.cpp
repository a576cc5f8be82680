/*
 * Shows the top-up dialog with one of three bodies: a table of products, a pager of VIP levels, or
 * a sale picture. switchTo picks the body and ends in refresh, which model changes also run, so
 * the header and the visible body are filled along one path. The table and the pager are made when
 * their body is first shown, and only refreshed after that. A purchase goes out through MPlugin; a
 * gift is asked for through MPayMentVip, whose answer turns the pager and opens the award view.
 */
#include "Classes/Modules/Shop/PayMentVip/VWPayMentVip.h"

#include <algorithm>

#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/ClientSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "Classes/ViewBase/Pieces/LongText.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/Notifications.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/scrolling/UIPageView.h"

namespace {

// These values pick the children of a product's cell, so their order must match the scene file.
// The children of ProductMarks are picked in turn by TopUpOffer::Mark.
enum ProductTag { ProductPicture, ProductName, ProductText, ProductButton, ProductMarks };
enum LevelTag { LevelName, LevelCost, LevelWords, LevelGift, LevelState };
enum LevelStateTag { GiftLocked, GiftWaiting, GiftTaken };

bool isVipOffered() { return !GameTerms::isSwitchedOff(GameTerms::vipOfStem()); }
// Row 0 of the table has no page of its own: 16 rows give 15 pages, for levels 1 to 15. An empty
// table would give -1, hence the lower bound.
int vipPageCount() { return std::max(0, PlayerVip::get_pay_vip_value().size() - 1); }

// That of the lowest gift that waits, else the player's own.
int pageOfInterest() {
    // The page of a level is the level minus 1. With 15 pages, level 3 gives page 2, level 0 stays
    // on page 0, and a level of 20 is held to page 14.
    const int level = PlayerVip::hasVipReward() ? PlayerVip::getVipRewardLevel_min() : PlayerVip::vipLevel();
    return std::max(0, std::min(level, vipPageCount()) - 1);
}

}  // namespace

const ViewBindings<VWPayMentVip> VWPayMentVip::bindings = {
    {"m_pMenuItemClose", &VWPayMentVip::m_pMenuItemClose},
    {"m_pMenuItemCZ", &VWPayMentVip::m_pMenuItemCZ},
    {"m_pMenuItemLast", &VWPayMentVip::m_pMenuItemLast},
    {"m_pMenuItemNext", &VWPayMentVip::m_pMenuItemNext},
    {"m_pNodeVip", &VWPayMentVip::m_pNodeVip},
    {"m_pNodeNext", &VWPayMentVip::m_pNodeNext},
    {"m_pNodeProducts", &VWPayMentVip::m_pNodeProducts},
    {"m_pNodeTableCZ", &VWPayMentVip::m_pNodeTableCZ},
    {"m_pNodePageTQ", &VWPayMentVip::m_pNodePageTQ},
    {"m_pNodePrivileges", &VWPayMentVip::m_pNodePrivileges},
    {"m_pNodeSale", &VWPayMentVip::m_pNodeSale},
    {"m_pNodeGold", &VWPayMentVip::m_pNodeGold},
    {"m_pLabelTitle", &VWPayMentVip::m_pLabelTitle},
    {"m_pLabelGold", &VWPayMentVip::m_pLabelGold},
    {"m_pLableVip", &VWPayMentVip::m_pLableVip},
    {"m_pLableVip_next", &VWPayMentVip::m_pLableVip_next},
    {"m_pLabelProgress", &VWPayMentVip::m_pLabelProgress},
    {"m_pLabelNeeded", &VWPayMentVip::m_pLabelNeeded},
    {"m_pLabelHighest", &VWPayMentVip::m_pLabelHighest},
    {"m_pSpriteBar", &VWPayMentVip::m_pSpriteBar},
    {"onMenuClose", &VWPayMentVip::exit},
    {"onMenuCZ", &VWPayMentVip::onMenuCZ},
    {"onMenuLast", &VWPayMentVip::onMenuLast},
    {"onMenuNext", &VWPayMentVip::onMenuNext},
};

// Any dialog may have led here; only questions come before it.
VWPayMentVip::VWPayMentVip() : VWidget({.swallow = true, .priority = QuestionPriority + 1}) {}
VWPayMentVip::~VWPayMentVip() = default;

void VWPayMentVip::onEnter() {
    VWidget::onEnter();
    // What follows is done once: on a later entry the arrows would get a second animation and the
    // model a second follower.
    if (!isFirstEntry()) return;
    m_bar = makeBar(m_pSpriteBar);
    at(m_pMenuItemLast).run(act::bob(0.2, {-5, 0}));
    at(m_pMenuItemNext).run(act::bob(0.2, {5, 0}));
    // Has to be set before switchTo, which may make the pager, and the pager takes its first page
    // from m_page. The bar must exist by then too, as switchTo ends in filling it.
    m_page = pageOfInterest();
    at(m_pNodeVip).visible(isVipOffered());
    switchTo(value()["privileges"].asBool() ? Shown::Privileges : Shown::Products);
    followModel([this] { refresh(); });
    // A store may have taken the money and said nothing.
    tellWhenLeft([] {
        Notifications::post("task_mark");
        MPlugin::instance()->tellPayments();
        MPayMentVip::updateUserData();
    });
}

// From the sale, too, the button leads to the products.
void VWPayMentVip::onMenuCZ() { switchTo(m_shown == Shown::Products ? Shown::Privileges : Shown::Products); }

void VWPayMentVip::switchTo(Shown shown) {
    m_shown = shown;
    const bool hasPrivileges = shown == Shown::Privileges;
    at(m_pNodeProducts).visible(shown == Shown::Products);
    at(m_pNodePrivileges).visible(hasPrivileges);
    at(m_pNodeSale).visible(shown == Shown::Sale);
    at(m_pNodeGold).visible(!hasPrivileges || !isVipOffered());
    at(m_pLabelTitle).text(MLanguage::getString(hasPrivileges ? "VIP特权" : "充值"));
    // The button names the body it leads to, not the one that is shown.
    at(m_pMenuItemCZ, 0).text(MLanguage::getString(shown == Shown::Products ? "查看特权" : "前往充值"));
    refresh();
}

void VWPayMentVip::refresh() {
    updateFirstLine();
    // The sale has nothing to refill, so there only the header is brought up to date.
    if (m_shown == Shown::Products) initCZUITable();
    if (m_shown == Shown::Privileges) initTQUIPageView();
}

void VWPayMentVip::updateFirstLine() {
    const int level = PlayerVip::vipLevel();
    // The points at which the next level begins. At the highest level this isn't used: the label
    // then shows the points alone, and the bar is filled with points out of points.
    const Amount points = PlayerVip::guildGP(),
                 needed = JsonValue(PlayerVip::getMaxNumOfVipLevel(std::to_string(level + 1))).toAmount();
    const bool isHighest = level >= leadingInt(PlayerVip::getMaxVip());
    at(m_pLabelGold).text(MPlayerData::gold());
    at(m_pLableVip).text("VIP " + std::to_string(level));
    at(m_pNodeNext).visible(!isHighest);
    at(m_pLabelNeeded).text(PlayerVip::remainMoneyToNextVipLevel());
    at(m_pLableVip_next).text("VIP " + std::to_string(level + 1));
    at(m_pLabelHighest).visible(isHighest).text(MLanguage::getStringServer("vip_01"));
    at(m_pLabelProgress).text(isHighest ? std::to_string(points) : formatText("%1%/%2%", {points, needed}));
    // The gifts are on the privileges' pages, so the dot is shown only while the button leads
    // there.
    showDot(at(m_pMenuItemCZ), m_shown == Shown::Products && PlayerVip::hasVipReward());
    // The bar moves only when the points have changed, not at every change of the model.
    // m_shownPoints starts at -1, so the first call fills it even for a player with 0 points.
    if (std::exchange(m_shownPoints, points) != points)
        fillBar(m_bar, points, isHighest ? points : needed, 0.2);
}

// --- Products

void VWPayMentVip::initCZUITable() {
    // The new list has to be in place before the table is touched, because the table's count and
    // fill read m_products. The exchange hands back the old list, whose size tells whether
    // refilling the cells is enough or the table must count its rows again.
    const std::size_t before = std::exchange(m_products, TopUpOffer::onOffer()).size();
    if (m_table) return before == m_products.size() ? m_table->refresh() : m_table->revalidate(true);
    if (!m_pNodeTableCZ) return;
    const Size size = m_pNodeTableCZ->size();
    // Two cells share a row: a node 800 wide gives cells of 400 by 140.
    m_table = UITable::create({.size = size,
                               .cell = {size.width / 2, 140},
                               .columns = 2,
                               .count = [this] { return static_cast<int>(m_products.size()); },
                               .file = "city_cz_cz_cell",
                               .fill = [this](At cell, int i) { fillProduct(cell, m_products[i]); },
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(m_pNodeTableCZ);
}

void VWPayMentVip::fillProduct(At cell, const TopUpOffer& product) {
    cell.child(ProductPicture).picture(product.picture);
    cell.child(ProductName).text(product.name);
    cell.child(ProductText).text(product.text);
    cell.child(ProductMarks).onlyChild(product.mark);
    cell.child(ProductButton, 0).text(product.price);
    // The handler keeps its own copy of the product, since refresh replaces m_products and a
    // reference into it would be left dangling.
    cell.child(ProductButton).ready(!product.isOwned).pressed("money.mp3", [product] {
        // If a press on an owned product does come through, it ends here and no payment is
        // started.
        if (product.isOwned) return toast("您已购买");
        MPlugin::instance()->plugin_pay(JsonValue::object({{"product_id", product.id}}));
    });
}

// --- Privileges

void VWPayMentVip::initTQUIPageView() {
    if (!m_pNodePageTQ) return;
    const auto turned = [this](int page, int) {
        m_page = page;
        at(m_pMenuItemLast).visible(page > 0);
        // With 15 pages the arrow disappears on page 14. Without pages both arrows are hidden, as
        // 0 is not below -1.
        at(m_pMenuItemNext).visible(page < vipPageCount() - 1);
    };
    // m_page matters only when the pager is made; from then on the pager turns by itself and
    // reports its page through turned.
    if (m_pager) return m_pager->refresh();
    // The count is passed as a function, so it follows the VIP table. Pages count from 0 and
    // levels from 1, hence page + 1.
    m_pager = UIPageView::create({.size = m_pNodePageTQ->size(),
                                  .count = vipPageCount,
                                  .make = [this](int page, int) { return makePrivileges(page + 1); },
                                  .turned = turned,
                                  .page = m_page});
    m_pager->setIndexesInvisible(false);
    m_pager->setAnchor({0, 0});
    m_pNodePageTQ->addChild(m_pager);
}

// Both arrows need the pager, which exists only once the privileges have been shown.
void VWPayMentVip::onMenuLast() { m_pager->toLastPage(); }
void VWPayMentVip::onMenuNext() { m_pager->toNextPage(); }

Ref<Node> VWPayMentVip::makePrivileges(int level) {
    constexpr int LeastColumns = 3;  // In two rows.
    const Ref<Node> page = SceneFile::load("city_cz_tq_cell");
    // Indexed by the level itself, so level 1 reads row 1 and row 0 is passed over.
    const JsonValue& row = PlayerVip::get_pay_vip_value()[level];
    at(page, LevelName).text(MLanguage::getString("VIP %1% 特权", {level}));
    at(page, LevelCost).text(MLanguage::getString("累计充值%1%钻石", {row["gold_cost"].toAmount()}));
    showLongText(at(page, LevelWords).node(), row["word"].asText(), {.size = 28, .color = {255, 244, 224}});

    const std::vector<Element> gift = Element::elementsOfData(row["gift"]);
    // The gift takes two rows at most, since a row holds at least half of it, rounded up. Four
    // gifts stand as 3 and 1, seven as 4 and 3.
    const int count = static_cast<int>(gift.size()), columns = std::max(LeastColumns, (count + 1) / 2);
    // For seven gifts, first is 0 and then 4, and the last row is cut at the end of the list. One
    // fixed offset of -130 is enough because there is no third row.
    for (int first = 0; first < count; first += columns)
        addCells(at(page, LevelGift).node(),
                 {gift.begin() + first, gift.begin() + std::min(first + columns, count)},
                 {.first = {0, first == 0 ? 0 : -130.f}, .step = 140, .scale = 0.9f});

    const bool isTaken = PlayerVip::hasGetVipRewardByVipLevel(std::to_string(level));
    // The level is tested first, so a gift above the player's level is locked whatever the record
    // of taken gifts says.
    at(page, LevelState)
        .onlyChild(PlayerVip::vipLevel() < level ? GiftLocked
                   : isTaken                     ? GiftTaken
                                                 : GiftWaiting);
    at(page, LevelState, GiftWaiting).pressed([this, level] { getVipReward(level); });
    return page;
}

void VWPayMentVip::getVipReward(int level) {
    if (PlayerVip::vipLevel() < level) return toast("您的vip等级不足");
    // The answer works on the view it is handed, not on a captured this. By then the gift may
    // count as taken, so pageOfInterest can move on to the next one that waits, or else to the
    // player's own level.
    MPayMentVip::getVipReward(level, {this, [level](VWPayMentVip& page) {
                                          page.m_pager->showPage(pageOfInterest());
                                          if (const auto gain = VWGain::createFromCCB(VWGain::Award))
                                              gain->addTo(&page,
                                                          PlayerVip::get_pay_vip_value()[level]["gift"]);
                                      }});
}

// Call it after the first onEnter, whose own switchTo would otherwise put the products or the
// privileges in place of the sale. The pack number serves as the folder of the pictures.
void VWPayMentVip::initTW_pay() {
    const std::string pack = std::to_string(ClientSettings::PackNumber);
    switchTo(Shown::Sale);
    at(m_pNodeSale, 0).picture(pack + "/sale.png");
    if (m_pMenuItemCZ) MPayMentVip::show_Special_effect_button(*m_pMenuItemCZ, pack + "/chuzhi_word");
}
