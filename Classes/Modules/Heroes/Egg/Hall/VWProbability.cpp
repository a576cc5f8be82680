/*
 * Lists the chances of one kind of summon in a scrolling table. showRates flattens the grades into
 * m_lines, best grade first: a heading line, then lines of up to four heroes. The table asks for
 * its cells through callbacks into this dialog, and fillLine turns a line into either a heading or
 * a row of heroes, so both m_lines and m_rates are kept as members.
 */
#include "Classes/Modules/Heroes/Egg/Hall/VWProbability.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

namespace {

constexpr int LeastListedGrade = 3, HeroesInLine = 4;
constexpr float RateLineHeight = 68;

}  // namespace

const ViewBindings<VWProbability> VWProbability::bindings = {
    {"m_pNodeList", &VWProbability::m_pNodeList},
    {"onMenuClose", &VWProbability::exit},
    {"onMenuPay", &VWProbability::onMenuPay},
};

Ref<VWProbability> VWProbability::createFromCCB(const MEgg::Rates& rates) {
    const Ref<VWProbability> dialog = loadView<VWProbability>("niudannew_gl");
    if (dialog && dialog->m_pNodeList) dialog->showRates(rates);
    return dialog;
}

void VWProbability::showRates(const MEgg::Rates& rates) {
    m_rates = rates;
    for (int grade = HeroTypes::GRADE_COUNT; grade >= LeastListedGrade; --grade) {
        const MEgg::Ids heroes = MEgg::heroesOfGrade(rates.kind, grade);
        // Just the top grade is dropped when the pool has nobody of it; a lower grade without
        // heroes still gets its heading and chance.
        if (heroes.empty() && grade == HeroTypes::GRADE_COUNT) continue;
        m_lines.push_back({grade, {}});
        for (std::size_t i = 0; i < heroes.size(); ++i) {
            // Nine heroes make lines of 4, 4 and 1 below the heading. The heading is already the
            // last line, so a new one has to begin at i = 0 too, or heroes would land in the
            // heading.
            if (i % HeroesInLine == 0) m_lines.push_back({grade, {}});
            m_lines.back().heroes.push_back(heroes[i]);
        }
    }
    UITable::create({.size = m_pNodeList->size(),
                     .cell = {m_pNodeList->size().width, RateLineHeight},
                     .count = [this] { return static_cast<int>(m_lines.size()); },
                     .file = "niudannew_gl_clip",
                     .fill = [this](At cell, int index) { fillLine(cell, m_lines[index]); },
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeList);
}

void VWProbability::fillLine(At cell, const Line& line) const {
    enum { Heading, Heroes };
    const Color color = colorOfQuality(line.grade);
    // Both layouts sit in the same cell. A line without heroes is a heading, and the visibility is
    // set both ways because a cell may have shown another line before.
    const At heading = cell.child(Heading).visible(line.heroes.empty());
    showStars(heading.child(0), line.grade);
    heading.child(1).text(m_rates.chanceOf(line.grade)).color(color);

    const At heroes = cell.child(Heroes).firstChildren(static_cast<int>(line.heroes.size()));
    for (int i = 0; i < std::ssize(line.heroes); ++i) {
        showFramed(heroes.child(i, 0), HeroTypes::pathHeadOfId(line.heroes[i]), line.grade);
        heroes.child(i, 1).text(HeroTypes::nameOfId(line.heroes[i])).color(color);
    }
}

void VWProbability::onMenuPay() {
    // The payment page is asked for before exit(), so that the request is in place when the dialog
    // leaves.
    tellWhenLeft([] { MPayMentVip::instance()->showView(); });
    exit();
}
