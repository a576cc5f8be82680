/*
 * Fills a dialog with one piece of another player's equipment. What belongs to the kind of piece,
 * such as name, picture and stars, comes from MEquip by id; level, stat and gems come from the
 * LeaderEquipment, as they differ from piece to piece. It is read only while the dialog is
 * created, and no reference to it is kept.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHeroPreview.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Detail/LeaderEquipment.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Items/EquipCard.h"

namespace {

// By MEquip::PropType.
constexpr const char* previewCaptions[MEquip::PROP_COUNT] = {"攻击：", "防御：", "生命：",
                                                             "幸运：", "闪避：", "速度："};

}  // namespace

const ViewBindings<VHeroPreview> VHeroPreview::bindings = {
    {"m_Name_Back", &VHeroPreview::m_Name_Back},
    {"m_pSpriteIcon", &VHeroPreview::m_pSpriteIcon},
    {"m_Equip_Name", &VHeroPreview::m_Equip_Name},
    {"m_Equip_Prop", &VHeroPreview::m_Equip_Prop},
    {"m_Equip_PropValue", &VHeroPreview::m_Equip_PropValue},
    {"m_Equip_Lv", &VHeroPreview::m_Equip_Lv},
    {"m_Equip_Type", &VHeroPreview::m_Equip_Type},
    {"m_Star_Back", &VHeroPreview::m_Star_Back},
    {"m_career_Back", &VHeroPreview::m_career_Back},
    {"m_gem_Back", &VHeroPreview::m_gem_Back},
    {"onMenuClose", &VHeroPreview::exit},
};

Ref<VHeroPreview> VHeroPreview::createFromCCB(const LeaderEquipment& worn, int slot) {
    const auto preview = loadView<VHeroPreview>("equipment_friend.ccbi");
    if (preview) preview->showPiece(worn, slot);
    return preview;
}

void VHeroPreview::showPiece(const LeaderEquipment& worn, int slot) {
    const std::string id = worn.idOf(slot);
    // Serves twice: as the index into previewCaptions, so it must lie below PROP_COUNT, and to
    // pick the stat shown beside that caption.
    const int prop = MEquip::propOfId(id);
    // Without a plate of its own the piece keeps the picture that the layout came with.
    if (const std::string plate = MEquip::backPicOfId(id); !plate.empty()) at(m_Name_Back).picture(plate);
    showFramed(at(m_pSpriteIcon), MEquip::pictureOfId(id), MEquip::starnumOfId(id));
    at(m_Equip_Name).text(MEquip::nameOfId(id)).color(MEquip::fontColorOfId(id));
    at(m_Equip_Prop).text(MLanguage::getString(previewCaptions[prop]));
    at(m_Equip_PropValue).text("+" + std::to_string(worn.statOf(slot, prop)));
    // Types count from 1; for 0 or less the label is emptied, so that no text of the layout
    // remains.
    at(m_Equip_Type).text(MEquip::typeOfId(id) > 0 ? MEquip::nameOfFilter(MEquip::typeOfId(id)) : "");
    at(m_Equip_Lv).text(MTool::toStringLevel(worn.levelOf(slot)));
    if (m_Star_Back) m_Star_Back->setGrade(MEquip::starnumOfId(id));
    showCareers(at(m_career_Back), id, 38);
    loadGemData(worn, slot);
}

void VHeroPreview::loadGemData(const LeaderEquipment& worn, int slot) {
    // Holes count from 1, and the row under m_gem_Back has the same number as its hole.
    for (int hole = 1; hole <= MEquip::HoleCount; ++hole) {
        const std::string gem = worn.gemIdInEquip(slot, hole);
        const At row = at(m_gem_Back, hole);
        // A row needs a hole that the piece has and that is not locked. With one hole, the rows
        // from 2 on are hidden whatever their lock says.
        row.visible(hole <= MEquip::holeNumOfId(worn.idOf(slot)) && !worn.isHoleLock(slot, hole));
        // An open hole without a gem is still shown, with the empty picture and a text saying that
        // nothing is set in it.
        row.child(0).picture(gem.empty() ? "ui/equip/hole.png" : MItem::pictureOfId(gem));
        row.child(1).text(gem.empty() ? MLanguage::getString("未镶嵌") : Gem{.id = gem}.effect());
    }
}
