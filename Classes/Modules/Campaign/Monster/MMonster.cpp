/*
 * Loads the two monster tables and answers the questions that take more than one cell. Each
 * picture getter turns the monster's id into its model through modelOfId and asks HeroTypes with
 * that, so monsters that share a model share their art. Group questions start from the row that
 * groupOfId gives.
 */
#include "Classes/Modules/Campaign/Monster/MMonster.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "engine/Sprite.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

MMonster* MMonster::instance() { return Session::manager<MMonster>(); }

void MMonster::onUpdateFinished() {
    m_monsters.load();
    m_groups.load();
}

Ref<Sprite> MMonster::imageOfId(Id id) { return HeroTypes::imageOfId(modelOfId(id)); }
Ref<Sprite> MMonster::headOfId(Id id) { return HeroTypes::headOfId(modelOfId(id)); }
Ref<CCHierarchiesSprite> MMonster::frontOfId(Id id) { return HeroTypes::frontOfId(modelOfId(id)); }
Ref<CCHierarchiesSprite> MMonster::backOfId(Id id) { return HeroTypes::backOfId(modelOfId(id)); }

Ref<CCHierarchiesAnimate> MMonster::animateOf(const CCHierarchiesSprite* figure,
                                              HeroTypes::Animation motion) {
    return HeroTypes::animateOf(figure, motion);
}

// The two lists are filled apart and each leaves out repeats, so they can differ in length: two
// monsters of one model add two ids but a single model. Never pair them by index.
void MMonster::monsterListOfGroup(Id group, std::vector<std::string>& models, std::vector<std::string>& ids) {
    constexpr int PlaceCount = 10;
    for (int place = 0; place < PlaceCount; ++place) {
        const std::string id = groupOfId(group)["monster" + std::to_string(place)].asText();
        MTool::addList(id, ids);
        MTool::addList(modelOfId(id), models);
    }
}

std::vector<Element> MMonster::dropOfDriftInGroup(Id group) {
    const JsonValue::Items drops = groupOfId(group)["monster_item_1"].items();
    // Of equal weights the first wins: 50, 5, 5 gives the second drop. A group without drops gives
    // end() and so an empty list.
    const auto rarest =
        std::ranges::min_element(drops, {}, [](const JsonValue& drop) { return drop["weight"].asInt(); });
    return rarest == drops.end() ? std::vector<Element>() : Element::elementsOfData(*rarest);
}
