/*
 * Shows a rank as a figure, and for 1 to 3 also a medal, whose picture is chosen by that figure:
 * rank 2 takes medal_2.png.
 */
#include "Classes/Widgets/Players/RankMedal.h"

const ViewBindings<RankMedal> RankMedal::bindings = {
    {"m_pSpriteMedal", &RankMedal::m_pSpriteMedal},
    {"m_pLabelRank", &RankMedal::m_pLabelRank},
};

void RankMedal::setRank(int rank) {
    const bool hasMedal = rank >= 1 && rank <= 3;
    const std::string figure = rank > 0 ? std::to_string(rank) : "---";
    at(m_pSpriteMedal).visible(hasMedal);
    if (hasMedal) at(m_pSpriteMedal).picture("ui/kit/medal_" + figure + ".png");
    at(m_pLabelRank).text(figure);
}
