/*
 * Fills a hero's icon from an id with its levels, from the key of an owned hero, or from a
 * player's uid. These ways meet in fill, which stores id and awake level, sets the pictures and
 * the level, and leaves the caption to updateShowProp. That one reads the stored hero and
 * m_caption, so hero and caption may be set in either order. m_uid decides whether a tap is
 * possible.
 */
#include "Classes/Widgets/Heroes/VWHero.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"

const ViewBindings<VWHero> VWHero::bindings = {
    {"m_pCard", &VWHero::m_pCard},
    {"m_pSpriteNature", &VWHero::m_pSpriteNature},
    {"m_pSpriteCareer", &VWHero::m_pSpriteCareer},
    {"m_pLabelLevel", &VWHero::m_pLabelLevel},
    {"m_pLabelCost", &VWHero::m_pLabelCost},
    {"m_pAwakeMarks", &VWHero::m_pAwakeMarks},
    {"m_pNodeEquips", &VWHero::m_pNodeEquips},
    {"m_pMenuItemSelect", &VWHero::m_pMenuItemSelect},
    {"onMenuSelect", &VWHero::onMenuSelect},
};

Ref<VWHero> VWHero::createFromCCB() { return loadView<VWHero>("hero.ccbi"); }

Ref<VWHero> VWHero::createFromCCB(std::string_view id, int level, int awakeLevel) {
    const Ref<VWHero> icon = createFromCCB();
    if (icon) icon->setHero(id, level, awakeLevel);
    return icon;
}

void VWHero::setHero(std::string_view id, int level, int awakeLevel) {
    // A key left from an earlier hero would put that hero's equipment on this icon.
    m_key.clear();
    fill(id, level, awakeLevel);
}

void VWHero::setHero(std::string_view key) {
    // Stored before fill, since fill may go on to showEquipment, which looks the pieces up by this
    // key.
    m_key = key;
    fill(MHero::idOfKey(key), MHero::levelOfKey(key), MHero::awakeLvOfKey(key));
}

void VWHero::setUID(const std::string& uid) {
    m_uid = uid;
    // Comes before nameAfter: it writes the hero's own name and sets m_id, from which nameAfter
    // builds the face again under the other name.
    setHero(OtherPlayers::leaderOfUID(uid), OtherPlayers::leaderLvOfUID(uid), 0);
    nameAfter(uid);
    setEnable(true);
}

void VWHero::nameAfter(const std::string& uid) {
    showFace(at(m_pCard), {OtherPlayers::playerCardNameOfUID(uid, m_id), MHero::pathHeadOfId(m_id),
                           MHero::gradeOfId(m_id)});
}

void VWHero::setEnable(bool enabled) { at(m_pMenuItemSelect).enabled(enabled && !m_uid.empty()); }

void VWHero::setPropType(int caption) {
    m_caption = caption;
    updateShowProp();
}

void VWHero::setLevelVisible(bool visible) { at(m_pLabelLevel).visible(visible); }

void VWHero::fill(std::string_view id, int level, int awakeLevel) {
    m_id = id;
    m_awakeLevel = awakeLevel;
    showFace(at(m_pCard), {MHero::nameOfId(id), MHero::pathHeadOfId(id), MHero::gradeOfId(id)});
    at(m_pSpriteNature).picture(MHero::natureImgOfId(id));
    at(m_pSpriteCareer).picture(MHero::careerImgOfId(id));
    at(m_pLabelLevel).text(MTool::toStringLevel(level));
    updateShowProp();
}

// Long lists fill many icons: a caption is worked out only while it is seen.
void VWHero::updateShowProp() {
    // A caption out of range stays in m_caption, so later fills leave these parts as they are,
    // too.
    if (m_caption < 0 || m_caption >= CaptionCount) return;
    const bool showsEquipment = m_caption == Equipment;
    if (m_pCard) m_pCard->setStarsVisible(m_caption == Stars || showsEquipment);
    at(m_pAwakeMarks).visible(m_caption == Awakening);
    at(m_pLabelCost).visible(m_caption == Cost);
    at(m_pNodeEquips).visible(showsEquipment);
    at(m_pSpriteNature).visible(!showsEquipment);
    at(m_pSpriteCareer).visible(!showsEquipment);
    at(m_pLabelLevel).visible(!showsEquipment);

    if (m_caption == Awakening && m_pAwakeMarks)
        m_pAwakeMarks->show(m_awakeLevel, MHero::awakeMaxLvOfId(m_id));
    if (m_caption == Cost) at(m_pLabelCost).text("COST " + std::to_string(MHero::costOfId(m_id)));
    if (showsEquipment) showEquipment();
}

void VWHero::showEquipment() {
    // Slots count from 1 and are the tags of the children: an empty slot 3 shows
    // "ui/char/slot_3.png" at opacity 110. A worn piece sets 255 again, since the same icon may
    // have shown that slot empty before.
    for (int slot = 1; slot <= MHero::EquipSlotCount; ++slot) {
        const std::string piece = MHero::usedEquipOfKey(m_key, slot);
        at(m_pNodeEquips, slot)
            .picture(piece.empty() ? "ui/char/slot_" + std::to_string(slot) + ".png"
                                   : MEquip::pictureOfId(MEquip::idOfKey(piece)))
            .opacity(piece.empty() ? 110 : 255);
    }
}

void VWHero::onMenuSelect() { MPlayerData::showCard(m_uid); }
