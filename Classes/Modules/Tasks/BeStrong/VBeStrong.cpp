/*
 * Shows the advice held by MBeStrong as a table, one row for each piece. On entry the page asks
 * for the scores, and the answer leads to showAdvice(), which builds the table the first time and
 * refreshes it from then on. When the model changes, the advice is worked out again from the
 * stored scores, without a new request.
 */
#include "Classes/Modules/Tasks/BeStrong/VBeStrong.h"

#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"

namespace {

void fillAdvice(At row, int index) {
    // The numbers by which the children of a row are found; they have to agree with
    // bstrong_cell.ccbi.
    enum Part { Picture, Title, Desc, Score, Verdict, Go };
    row.child(Picture).picture(MBeStrong::getImagePathByIndex(index));
    row.child(Title).text(MBeStrong::getTitleByIdx(index));
    row.child(Desc).text(MBeStrong::getDescByIdx(index));
    row.child(Score).percent(MBeStrong::getScoreByIdx(index), 100);
    row.child(Verdict).text(MBeStrong::getScoreDescByIdx(index));
    // Only the index is kept; turnByIndex() looks up the piece when the button is pressed.
    row.child(Go).pressed([index] { MBeStrong::turnByIndex(index); });
}

}  // namespace

const ViewBindings<VBeStrong> VBeStrong::bindings = {
    {"m_layerTable", &VBeStrong::m_layerTable},
    {"m_pNodeEmpty", &VBeStrong::m_pNodeEmpty},
    {"onMenuClose", &VBeStrong::exit},
};

void VBeStrong::onEnter() {
    VWidget::onEnter();
    // Without a table no answer has been shown yet, so the place of the list is marked as waiting.
    if (!m_table) awaitList(m_pNodeEmpty);
    keepAsking(*this, [this] {
        MBeStrong::requestBeStrongInfo({this, [](VBeStrong& page) { page.showAdvice(); }});
    });
}

void VBeStrong::showAdvice() {
    showEmpty(m_pNodeEmpty, MBeStrong::getCanDoNum() == 0);
    // Leaving here on later calls also keeps followModel() below from being registered twice.
    if (m_table) return m_table->revalidate(true);
    m_table = UITable::create({.size = m_layerTable->size(),
                               .cell = {m_layerTable->size().width, 104},
                               .count = MBeStrong::getCanDoNum,
                               .file = "bstrong_cell.ccbi",
                               .fill = fillAdvice,
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(m_layerTable);
    followModel([this] {
        MBeStrong::renew();
        showAdvice();
    });
}
