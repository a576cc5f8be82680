/*
 * Shows prizes in one of two layouts, chosen by their number alone: single scenes that pop up one
 * after the other, or a scrolling table. show() stores the prizes first, since the layout, the
 * place of the title and the area that counts as covered all follow from how many are stored. Both
 * layouts fill their parts through the same fill(), as their scene files share the tags.
 */
#include "Classes/Widgets/Awards/PrizeBoard.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/time/Actions.h"
#include "libs/UI/scrolling/UITable.h"

namespace {

// In "prize" and "prize_row" alike.
enum Part { Cell, Name, Desc, Kind, Doubled, Way, Halo };

// The higher of stars and quality gives one scale, both for sorting and for the colour of the
// halo.
int rankOf(const Element& element) { return std::max(element.starNum(), element.quality()); }

void fill(At holder, const Prize& prize) {
    if (auto* cell = holder.child(Cell).as<VWElement>()) {
        cell->setShowTips(false);
        cell->setElement(prize.element);
    }
    fitText(holder.child(Name).color(prize.element.fontColorOfName()), prize.element.name() + prize.note, 26);
    holder.child(Doubled).visible(prize.isDoubled);
    // The button is hidden without a text, and is only wired where there is something to call.
    const At way = holder.child(Way).visible(!prize.way.empty());
    way.child(0).text(prize.way);
    if (prize.go) way.pressed(prize.go);
}

}  // namespace

const ViewBindings<PrizeBoard> PrizeBoard::bindings = {
    {"m_pNodeStage", &PrizeBoard::m_pNodeStage},   {"m_pNodePrizes", &PrizeBoard::m_pNodePrizes},
    {"m_pNodeList", &PrizeBoard::m_pNodeList},     {"m_pNodeTable", &PrizeBoard::m_pNodeTable},
    {"m_pSpriteRays", &PrizeBoard::m_pSpriteRays},
};

void PrizeBoard::show(std::vector<Prize> prizes) {
    m_prizes = std::move(prizes);
    at(m_pNodeStage).visible(isStaged());
    at(m_pNodeList).visible(!isStaged());
    isStaged() ? standOnStage() : list();
}

void PrizeBoard::standOnStage() {
    constexpr double Wait = 0.14;  // Between one and the next.
    // Stable, so that equals keep the order they were given in: ranks 3, 5, 3 become 5, 3, 3 with
    // the first 3 still ahead. It reorders m_prizes itself.
    std::ranges::stable_sort(m_prizes, std::greater(),
                             [](const Prize& prize) { return rankOf(prize.element); });
    at(m_pSpriteRays).run(act::spin(40));
    for (const Prize& prize : m_prizes) {
        const Ref<Node> holder = SceneFile::load("prize");
        if (!holder || !m_pNodePrizes) return;
        const At content = at(holder, 0);
        fill(content, prize);
        content.child(Halo).color(colorOfQuality(rankOf(prize.element)));
        // Counted from the prizes already standing there: on an empty node the first waits 0.14
        // seconds, the second 0.28 and the fourth 0.56.
        const double wait = Wait * (m_pNodePrizes->childCount() + 1);
        m_pNodePrizes->addChild(holder);
        // At scale 0 it is unseen until its turn; then it swells a little beyond its size and
        // settles.
        content.scale(0).run(
            act::sequence({act::wait(wait), act::scaleTo(0.16, 1.12f), act::scaleTo(0.1, 1)}));
    }
}

void PrizeBoard::list() {
    // Three rows of 142 fill the height of 426. The lambdas read m_prizes through this board, so
    // the board has to outlive the table.
    const Ref<UITable> table = UITable::create({.size = {600, 426},
                                                .cell = {600, 142},
                                                .count = [this] { return m_prizes.size(); },
                                                .file = "prize_row",
                                                .fill =
                                                    [this](At row, int index) {
                                                        const Prize& prize = m_prizes[index];
                                                        // Must come before fill(), which writes the name
                                                        // again with its note and fits it to the width.
                                                        showAward(row, prize.element);
                                                        fill(row, prize);
                                                        // The description and the button take turns: a row
                                                        // with a way to go shows no description.
                                                        row.child(Desc).visible(prize.way.empty());
                                                    },
                                                .style = 1,
                                                .bar = "ui/common/tdt.png"});
    table->addTo(m_pNodeTable);
}

Vec2 PrizeBoard::placeOfTitle() const { return isStaged() ? Vec2{0, 200} : Vec2{0, 294}; }

bool PrizeBoard::covers(Vec2 worldPlace) const {
    // Left, bottom, width and height around the board's middle, so the place is first brought into
    // the board's own coordinates. The stage spans the full 1280 in width; beside it there is only
    // room above and below.
    constexpr Rect Stage{-640, -310, 1280, 510}, List{-350, -330, 700, 660};
    return (isStaged() ? Stage : List).contains(fromWorld(worldPlace));
}
