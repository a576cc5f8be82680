/*
 * Fills a card from a Face, with plate, frame, name colour and stars all following one grade.
 */
#include "Classes/Widgets/Cards/GradeCard.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

const ViewBindings<GradeCard> GradeCard::bindings = {
    {"m_pSpritePlate", &GradeCard::m_pSpritePlate},
    {"m_pSpriteHead", &GradeCard::m_pSpriteHead},
    {"m_pLabelName", &GradeCard::m_pLabelName},
    {"m_pStars", &GradeCard::m_pStars},
};

GradeCard::GradeCard() = default;
// The header only declares HeroStars, and its Ref is released here.
GradeCard::~GradeCard() = default;

void GradeCard::show(const Face& face) {
    constexpr float PictureSide = 92;
    // A grade out of range becomes 0 before it is used, so no path is built for a plate of, say,
    // grade 9.
    const int grade = face.grade >= 0 && face.grade <= HighestQuality ? face.grade : 0;
    at(m_pSpritePlate).picture("ui/card/plate_" + std::to_string(grade) + ".png");
    showFitted(at(m_pSpriteHead), face.picture, PictureSide);
    // After the picture, because frame() measures the node it surrounds.
    frame(at(m_pSpriteHead), grade);
    at(m_pLabelName).text(face.name).color(colorOfQuality(grade));
    showStars(at(m_pStars), grade);
}

void GradeCard::setStarsVisible(bool visible) { at(m_pStars).visible(visible); }
