/*
 * Fills the children of an equipment card, either for a single piece by its key or for a kind by
 * its id. Both ways share fillKind for what depends on the kind alone; level, property value, gems
 * and the worn mark come from the piece. showEquipCaption can run again by itself when another
 * caption is chosen. Careers and sockets have functions of their own that other views can call.
 */
#include "Classes/Widgets/Items/EquipCard.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Cards/GradeCard.h"

namespace {

// Tags of the card's children, counted from 0: the order must agree with the tags in the card's
// scene.
enum EquipCardTag { CardFace, CardProp, CardGems, CardCaption, CardCareers, CardWorn, CardCover };
constexpr float CardCareerWidth = 40, CardGemWidth = 38;

void fillKind(At card, const std::string& id) {
    const int prop = MEquip::propOfId(id);
    const bool fitsAll = prop > MEquip::Hp;  // Family treasures say what they raise instead.
    showFace(card.child(CardFace), {MEquip::nameOfId(id), MEquip::pictureOfId(id), MEquip::starnumOfId(id)});
    card.child(CardProp).visible(fitsAll).text(fitsAll ? MEquip::nameOfProp(prop) : "");
    const At careers = card.child(CardCareers).visible(!fitsAll);
    showCareers(careers, id, CardCareerWidth);
    takeTurns({careers.child(0), careers.child(1)});
}

void showCardGems(At gems, const std::string& key) {
    // Holes count from 1, and so do the tags of their children. One that isn't open is hidden.
    for (int number = 1; number <= MEquip::HoleCount; ++number) {
        const EquipHole hole = MEquip::holeOfKey(key, number);
        showFitted(gems.child(number).visible(hole.isOpen()), pictureOfHole(hole), CardGemWidth);
    }
}

std::string captionOfPiece(const std::string& key, int caption) {
    switch (caption) {
        case MEquip::ShowsProp:
            return "+" + std::to_string(MEquip::propValueOfKey(key));
        case MEquip::ShowsLevel:
            return MLanguage::getString("LV.") + std::to_string(MEquip::levelOfKey(key));
        // Gems have no words: the empty text clears what another caption wrote, and showCardGems
        // draws them instead.
        default:
            return "";
    }
}

}  // namespace

void fillEquipCard(At card, const std::string& key, Color caption) {
    fillKind(card, MEquip::idOfKey(key));
    card.child(CardCaption).color(caption);
    card.child(CardWorn).visible(MEquip::isWorn(key));
    showEquipCaption(card, key, MEquip::SelPropType());
}

void showEquipCaption(At card, const std::string& key, int caption) {
    const bool showsGems = caption == MEquip::ShowsGems;
    card.child(CardCaption).text(captionOfPiece(key, caption));
    card.child(CardGems).visible(showsGems);
    if (showsGems) showCardGems(card.child(CardGems), key);
}

void fillEquipCardOfId(At card, const std::string& id, bool isCollected) {
    fillKind(card, id);
    card.child(CardCaption).text(MEquip::nameOfFilter(MEquip::typeOfId(id)));
    card.child(CardCover).visible(!isCollected);
}

void showCareers(At holder, const std::string& id, float width) {
    if (!holder) return;
    const std::vector<int> careers = MEquip::careersOfId(id);
    holder.firstChildren(static_cast<int>(careers.size()));
    // Stops at the shorter of the two: five careers on three children show the first three.
    for (int i = 0; i < std::ssize(careers) && i < holder.node()->childCount(); ++i)
        showFitted(holder.child(i), MEquip::careerPicture(careers[i]), width);
}

void showSocket(At picture, const EquipHole& hole) {
    // Without a gem there is no quality to ask for, so a locked or empty socket is framed with 0.
    showFramed(picture, pictureOfHole(hole),
               hole.state == EquipHole::Filled ? MItem::qualityOfId(hole.gem.id) : 0);
}

std::string pictureOfHole(const EquipHole& hole) {
    if (hole.state == EquipHole::Filled) return MItem::pictureOfId(hole.gem.id);
    return hole.state == EquipHole::Locked ? "ui/equip/lock.png" : "ui/equip/hole.png";
}
