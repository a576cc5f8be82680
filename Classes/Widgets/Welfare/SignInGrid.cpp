/*
 * Shows the sign-in days in a scrolling table and keeps it in step with the player's count of
 * logins. The table reads m_days whenever it fills a cell, so refresh replaces the days before it
 * touches the table. stamp only animates seals; whether one is visible is decided when its cell is
 * filled.
 */
#include "Classes/Widgets/Welfare/SignInGrid.h"

#include <algorithm>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Welfare/NamedAwards.h"
#include "libs/UI/UITool.h"

namespace {

constexpr int DaysInRow = 5;
// Child numbers in the cell's scene file, so their order has to match it.
enum SignInPart { SignInLight, SignInNumber, SignInAward, SignInName, SignInSeal };

bool isSignedIn(const MCheckIn::Day& day) { return day.number <= MPlayerData::accumulate_login(); }

void fillSignInDay(At cell, const MCheckIn::Day& day) {
    const Element award = Element::elementOfData(day.award);
    const bool isToday = day.number == MPlayerData::accumulate_login();
    // The light marks the last day reached, which is the one whose number equals the count of
    // logins.
    cell.child(SignInLight).visible(isToday);
    cell.child(SignInNumber).text(formatPrintf(MLanguage::getString("%d天"), {day.number}));
    cell.child(SignInName).text(award.name());
    cell.child(SignInSeal).visible(isSignedIn(day));
    if (auto* picture = cell.child(SignInAward).as<VWElement>()) {
        picture->setElement(award);
        // The award of a day already signed is drawn half transparent beneath its seal.
        UITool::setOpacityWith(picture, isSignedIn(day) ? 128 : 255);
    }
}

}  // namespace

SignInGrid* SignInGrid::on(Node& holder) {
    const Ref<SignInGrid> grid = make<SignInGrid>();
    grid->m_signed = MPlayerData::accumulate_login();
    // A reference to the member, not a copy: the table's callbacks keep it, and so they see the
    // new days once refresh has replaced the contents.
    const auto& days = grid->m_days = MCheckIn::get_qd_data();
    grid->m_table =
        UITable::create({.size = holder.size(),
                         .cell = {holder.size().width / DaysInRow, 180},
                         .columns = DaysInRow,
                         .count = [&days] { return std::ssize(days); },
                         .file = "qiandao_cell.ccbi",
                         .fill = [&days](At cell, int index) { fillSignInDay(cell, days[index]); },
                         .bar = "ui/common/tdt.png"});
    grid->m_table->addTo(grid);
    holder.addChild(grid);
    // Rounds up to whole rows: 12 signed days give (12 + 4) / 5 = 3 rows, and the table is
    // scrolled on by 1.
    const int rowsReached =
        (static_cast<int>(std::ranges::count_if(days, isSignedIn)) + DaysInRow - 1) / DaysInRow;
    if (rowsReached > 2) grid->m_table->forceScroll(rowsReached - 2, 0, false);
    return grid;
}

void SignInGrid::refresh() {
    const std::size_t before = std::exchange(m_days, MCheckIn::get_qd_data()).size();
    const int signedBefore = std::exchange(m_signed, MPlayerData::accumulate_login());
    // A count that falls, say from 30 to 1, or another number of days means that a new month has
    // begun.
    const bool isNewMonth = before != m_days.size() || m_signed < signedBefore;
    isNewMonth ? m_table->revalidate(false) : m_table->refresh();
}

void SignInGrid::stamp(const std::vector<int>& days) {
    // A day without a cell at the moment is passed over, and one listed twice still falls once.
    for (int index = 0; index < std::ssize(m_days); ++index)
        if (const At cell = m_table->contentAt(index); cell && std::ranges::count(days, m_days[index].number))
            dropStamp(cell.child(SignInSeal));
    // Delayed by the same wait as the seals, so that sound and movement start together.
    if (!days.empty()) MSound::playSound("sign.mp3", StampWait);
}
