/*
 * Fills the "cards" page on top of the scene file gallery/rows: each of six grades gets a column
 * with its grade card, hero, card cell and item cell, from top to bottom.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Cards/GradeCard.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "engine/scene/SceneFile.h"
#include "tools/gallery/Gallery.h"

// A column for each grade.
static const GalleryPage cards("cards", [] {
    constexpr const char* Items[] = {"item_1001", "item_1002", "item_1014",
                                     "item_1011", "item_1010", "item_1009"};
    const Ref<Node> page = SceneFile::load("gallery/rows");
    const auto put = [&](Ref<Node> node, Vec2 place) { page->addChild(at(node).place(place).node()); };
    // Counts grow from 3 through 111 and 4107 to 208031871 at grade 6. The factor is chosen after
    // ++grade, so at 7 it is 1: another 37 would overflow an int of 32 bits.
    for (int grade = 1, count = 3; grade <= 6; ++grade, count *= grade <= 6 ? 37 : 1) {
        const std::string hero = "card_" + std::to_string(grade) + "001";
        const float x = 8 + 210.f * static_cast<float>(grade - 1);
        const Ref<GradeCard> card = GradeCard::create();
        card->show({HeroTypes::nameOfId(hero), HeroTypes::pathHeadOfId(hero), grade});
        put(card, {x, 530});
        put(VWHero::createFromCCB(hero, 10 * grade, 0), {x + 10, 376});
        put(VWElement::createFromCCB({.type = Element::Card, .id = hero, .count = grade}), {x + 34, 206});
        put(VWElement::createFromCCB({.type = Element::Item, .id = Items[grade - 1], .count = count}),
            {x + 34, 40});
    }
    return page;
});
