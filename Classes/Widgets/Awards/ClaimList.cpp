/*
 * Keeps a scrolling table of claims inside a holder; the first show() builds the table and later
 * ones update it in place.
 */
#include "Classes/Widgets/Awards/ClaimList.h"

// The holder owns the list, so the pointer is good only while the list stays on it.
ClaimList* ClaimList::on(Node& holder) {
    const Ref<ClaimList> list = make<ClaimList>();
    list->setSize(holder.size());
    holder.addChild(list);
    return list;
}

void ClaimList::show(std::vector<Claim> claims) {
    // Compared before the move, which replaces the old rows.
    const bool hasSameRows = claims.size() == m_claims.size();
    m_claims = std::move(claims);
    if (m_table) return hasSameRows ? m_table->refresh() : m_table->revalidate(true);
    m_table = UITable::create({.size = size(),
                               .cell = {size().width, ClaimRow::Height},
                               .count = [this] { return std::ssize(m_claims); },
                               .make = [this] { return ClaimRow::create(size().width); },
                               .fill = [this](At row, int index) { showClaim(row, m_claims[index]); },
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(this);
}
