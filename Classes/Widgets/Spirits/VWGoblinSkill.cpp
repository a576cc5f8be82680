/*
 * Fills a skill's icon, name and description, and shows the tips node while the icon is touched.
 * onLoaded adds the touch area once. Its isWanted reads m_hasSkill, which each call of setSkillId
 * sets anew, so an empty socket has no tips.
 */
#include "Classes/Widgets/Spirits/VWGoblinSkill.h"

#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "libs/UI/UITouchTips.h"

namespace {

constexpr float SkillIconWidth = 88;

// Above the icon, or below it where there is no room; never beyond the stage's sides.
Vec2 placeOfSkillTips(Vec2 middle) {
    constexpr float side = 240, highest = 610, toBelow = 310;
    // A middle at (100, 650) gives (240, 340), and one at (1200, 600) gives (1040, 600).
    return {std::clamp(middle.x, side, 1280 - side), middle.y > highest ? middle.y - toBelow : middle.y};
}

}  // namespace

const ViewBindings<VWGoblinSkill> VWGoblinSkill::bindings = {
    {"m_pSpriteIcon", &VWGoblinSkill::m_pSpriteIcon},
    {"m_pLabelName", &VWGoblinSkill::m_pLabelName},
    {"m_pLabelDesc", &VWGoblinSkill::m_pLabelDesc},
    {"m_pNodeTips", &VWGoblinSkill::m_pNodeTips},
};

void VWGoblinSkill::onLoaded() {
    addChild(UITouchTips::createArea(
        {SkillIconWidth, SkillIconWidth}, m_pNodeTips,
        {.fade = 0.1, .z = 1000, .place = placeOfSkillTips, .isWanted = [this] { return m_hasSkill; }}));
}

void VWGoblinSkill::setSkillId(const std::string& id) {
    m_hasSkill = !id.empty();
    showFitted(at(m_pSpriteIcon), m_hasSkill ? MSkill::pathIconOfId(id) : "ui/yaoq/socket.png",
               SkillIconWidth);
    at(m_pLabelName).text(MSkill::nameOfId(id)).color(MSkill::fontColorOfId(id));
    at(m_pLabelDesc).text(MSkill::descOfId(id));
}

void VWGoblinSkill::setValue(const std::string& id, const SkillStats& stats, int level) {
    setSkillId(id);
    // This has to follow setSkillId, which colours the name by the id.
    at(m_pLabelName).color({255, 201, 57});
    // One that isn't learned yet is told as it will be at first.
    const bool canRise = level > 0 && level < goblinRules::HighestSkillLevel;
    // Level 0 is told as level 1, and like the highest level it passes true for !canRise.
    at(m_pLabelDesc).text(MSkill::skillDescOfvalue(stats, id, std::max(1, level), !canRise, false));
}
