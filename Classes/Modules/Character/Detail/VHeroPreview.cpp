/*
 * Shows one piece of equipment of a player, found by the player's uid and a slot. The factory
 * loads the view, gets the piece's record from MPlayerData and passes it to showPiece. What
 * belongs to this very piece, its level, value and gems, comes from the record; name, pictures,
 * stars and careers come from MEquip by the record's "eid". showHole then draws the holes one by
 * one. The record is only read.
 */
#include "Classes/Modules/Character/Detail/VHeroPreview.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Item/MItem.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"

namespace {

// By MEquip::PropType.
constexpr struct {
    // The caption is looked up in MLanguage before it is shown; the member is the key of the value
    // in a piece's record. showPiece indexes the list with propOfId, so a new property needs its
    // entry at the same place, and a missing entry would leave null pointers.
    const char *caption, *member;
} previewedProps[MEquip::PROP_COUNT] = {{"攻击：", "attack"}, {"防御：", "defense"}, {"生命：", "hp"},
                                        {"幸运：", "lucky"},  {"闪避：", "evasion"}, {"速度：", "velocity"}};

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

Ref<VHeroPreview> VHeroPreview::createFromCCBWithUidAndIdx(const std::string& uid, int slot) {
    const auto preview = loadView<VHeroPreview>("equipment_friend.ccbi");
    // If the layout fails to load, the caller gets the empty result and has to check it.
    if (preview) preview->showPiece(MPlayerData::equipDataOfUID(uid, slot));
    return preview;
}

void VHeroPreview::showPiece(const JsonValue& piece) {
    const std::string id = piece["eid"].asText();
    const auto& prop = previewedProps[MEquip::propOfId(id)];
    // Without a plate of its own the piece keeps the background that is there.
    if (const std::string plate = MEquip::backPicOfId(id); !plate.empty()) at(m_Name_Back).picture(plate);
    at(m_pSpriteIcon).picture(MEquip::pictureOfId(id));
    at(m_Equip_Name).text(MEquip::nameOfId(id)).color(MEquip::fontColorOfId(id));
    at(m_Equip_Prop).text(MLanguage::getString(prop.caption));
    // Only the property that propOfId names is shown: a piece of the attack kind with "attack" 120
    // reads "+120".
    at(m_Equip_PropValue).text("+" + std::to_string(piece[prop.member].asInt()));
    at(m_Equip_Type).text(MEquip::typeOfId(id) > 0 ? MEquip::nameOfFilter(MEquip::typeOfId(id)) : "");
    at(m_Equip_Lv).text(MTool::toStringLevel(piece["level"].asInt()));
    // Called directly and not through at(), hence the check for null.
    if (m_Star_Back) m_Star_Back->setGrade(MEquip::starnumOfId(id));

    const std::vector<int> careers = MEquip::careersOfId(id);
    // Caps the list at CAREER_COUNT places. These children count from 0, the holes below from 1.
    const int shown = std::min<int>(std::ssize(careers), MHero::CAREER_COUNT);
    at(m_career_Back).firstChildren(shown);
    for (int place = 0; place < shown; ++place)
        at(m_career_Back, place).picture(MEquip::careerPicture(careers[place]));
    // Visits the holes beyond the piece's own number too, so that they get hidden: with 2 holes,
    // the third is passed as not existing. The record keys them by text, "1", "2" and so on.
    for (int hole = 1; hole <= MEquip::HoleCount; ++hole)
        showHole(hole, piece["hole"][std::to_string(hole)].asText(), hole <= MEquip::holeNumOfId(id));
}

// A hole that doesn't exist or holds "lock" is hidden. An empty content shows the bare slot with
// its caption, and anything else is taken as the id of a gem, which gives picture and effect.
void VHeroPreview::showHole(int hole, const std::string& content, bool exists) {
    const At row = at(m_gem_Back, hole).visible(exists && content != "lock");
    const bool hasGem = exists && content != "lock" && !content.empty();
    row.child(0).picture(hasGem ? MItem::pictureOfId(content) : "ui/char/slot.png");
    row.child(1).text(hasGem ? Gem{.id = content}.effect() : MLanguage::getString("未镶嵌"));
}
