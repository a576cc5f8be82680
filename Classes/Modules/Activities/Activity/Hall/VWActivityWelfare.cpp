/*
 * Shows a list of reward entries on the left and the page of the picked one beside it. A constant
 * table says when an entry is listed, when it carries a badge and which page it opens. Entering
 * the view builds the list once; after that each model change runs the relisting, which either
 * keeps the current pick or moves it to the first entry left. List rows call back into the same
 * picking step, so the picked entry and the page change together.
 */
#include "Classes/Modules/Activities/Activity/Hall/VWActivityWelfare.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "Classes/Widgets/Welfare/SignInGrid.h"
#include "Classes/Widgets/Welfare/VNormalReward.h"

namespace {

// The values index WelfareEntries, so both must keep one order. CodeEntry also divides them:
// entries before it open a VNormalReward page, while it and those after it don't.
enum WelfareEntry { FundEntry, PacksEntry, FirstDaysEntry, CodeEntry, SignInEntry };

// By WelfareEntry.
constexpr struct {
    const char *name, *emblem;
    // Null means the entry is listed unconditionally; the last two rows rely on this.
    bool (*hasRows)() = nullptr;
    // Null means the entry never gets a badge; entryOf tests it before calling.
    bool (*hasAward)() = nullptr;
    VNormalReward::Kind page = VNormalReward::Fund;
} WelfareEntries[] = {
    {"升级礼金", "ui/activity/single_pay.png", [] { return !MExtraTask::fundData().empty(); },
     MActivity::hasLjAward, VNormalReward::Fund},
    {"升级礼包", "ui/activity/once_award.png", [] { return !MExtraTask::lvRewardData().empty(); },
     MActivity::hasLbAward, VNormalReward::LevelGifts},
    {"七天奖励", "ui/activity/total_pay.png", [] { return !MCheckIn::get_qiri_data().empty(); },
     MCheckIn::hasQIRI_reward, VNormalReward::LoginDays},
    {"兑换礼品", "ui/activity/single_recharge.png"},
    {"每日签到", "ui/activity/total_recharge.png"},
};

}  // namespace

const ViewBindings<VWActivityWelfare> VWActivityWelfare::bindings = {
    {"m_pNodeTableLeft", &VWActivityWelfare::m_pNodeTableLeft},
    {"m_pNodePage", &VWActivityWelfare::m_pNodePage},
    {"m_pNodeCode", &VWActivityWelfare::m_pNodeCode},
    {"m_pEditCode", &VWActivityWelfare::m_pEditCode},
    {"onMenuGet", &VWActivityWelfare::onMenuGet},
    {"onMenuClose", &VWActivityWelfare::exit},
};

void VWActivityWelfare::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry() || !m_pNodeTableLeft || !m_pNodePage || !m_pEditCode) return;
    m_pTableLeft = listEntries(
        *m_pNodeTableLeft, [this] { return static_cast<int>(m_entries.size()); },
        [this](int row) { return entryOf(m_entries[row]); });
    relist();
    followModel([this] { relist(); });
}

// Collects the entries whose rows aren't used up. If the fund and the first days have none left,
// m_entries becomes {1, 3, 4}.
void VWActivityWelfare::relist() {
    std::vector<int> entries;
    for (int entry = 0; entry < std::ssize(WelfareEntries); ++entry)
        if (const auto hasRows = WelfareEntries[entry].hasRows; !hasRows || hasRows())
            entries.push_back(entry);
    // The exchange hands back the former list, so the table is laid out anew only when entries
    // came or went.
    if (std::exchange(m_entries, entries) != entries) m_pTableLeft->revalidate(false);
    // On the first run m_picked is -1 and matches nothing, so the first entry is picked. The list
    // can't be empty here, as the last two rows have no hasRows, so front() is valid.
    std::ranges::count(m_entries, m_picked) == 0 ? pick(m_entries.front()) : m_pTableLeft->refresh();
}

ActivityEntry VWActivityWelfare::entryOf(int entry) {
    const auto& row = WelfareEntries[entry];
    return {.name = MLanguage::getString(row.name),
            .emblem = row.emblem,
            .isPicked = entry == m_picked,
            .hasBadge = row.hasAward && row.hasAward(),
            .pressed = [=, this] { pick(entry); }};
}

void VWActivityWelfare::pick(int entry) {
    // Picking the same entry again ends here, which keeps its page from being rebuilt under the
    // player.
    if (std::exchange(m_picked, entry) == entry) return;
    m_pTableLeft->refresh();
    m_pNodePage->removeAllChildren();
    at(m_pNodeCode).visible(entry == CodeEntry);
    if (entry == SignInEntry) SignInGrid::on(*m_pNodePage);
    if (entry >= CodeEntry) return;
    if (const auto page = VNormalReward::createFromCCB(WelfareEntries[entry].page))
        m_pNodePage->addChild(page);
}

// The box is emptied in the callback and not on sending, so the typed code stays while the request
// is under way.
void VWActivityWelfare::onMenuGet() {
    if (m_pEditCode->text().empty()) return tell("兑换码不能为空");
    MCity::getPacksByCode(m_pEditCode->text(), {this, [](VWActivityWelfare& hall, const JsonValue& award) {
                                                    hall.m_pEditCode->setText("");
                                                    gainOf(award)();
                                                }});
}
