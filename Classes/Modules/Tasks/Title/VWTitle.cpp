/*
 * Fills the dialog of a single title from the id in its parameters: picture, name in the colour of
 * its grade, and reward. One button merely closes it, the other goes home.
 */
#include "Classes/Modules/Tasks/Title/VWTitle.h"

#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/ViewBase/Home.h"

const ViewBindings<VWTitle> VWTitle::bindings = {
    {"m_pSprite_gl", &VWTitle::m_pSprite_gl},     {"m_pLabelName", &VWTitle::m_pLabelName},
    {"m_pLabelReward", &VWTitle::m_pLabelReward}, {"onMenuMain", &VWTitle::exit},
    {"onMenuBackCity", &VWTitle::onMenuBackCity},
};

void VWTitle::onEnter() {
    VWidget::onEnter();
    const std::string id = value()["title_id"].asText();
    at(m_pSprite_gl).picture(MTitle::pathOfId(id));
    at(m_pLabelName).text(MTitle::nameOfId(id)).color(MTitle::fontColorOfId(id));
    at(m_pLabelReward).text(MTitle::reward_descOfId(id));
}

void VWTitle::onMenuBackCity() { goHome(); }
