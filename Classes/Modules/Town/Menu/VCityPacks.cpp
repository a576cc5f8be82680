/*
 * Sends the typed code to MCity and shows the award that comes back, while the box itself stays
 * open.
 */
#include "Classes/Modules/Town/Menu/VCityPacks.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Widgets/Awards/VWGain.h"

const ViewBindings<VCityPacks> VCityPacks::bindings = {
    {"m_pEditCode", &VCityPacks::m_pEditCode},       {"m_pLabelDesc", &VCityPacks::m_pLabelDesc},
    {"m_pMenuItemGet", &VCityPacks::m_pMenuItemGet}, {"m_pMenuItemClose", &VCityPacks::m_pMenuItemClose},
    {"onMenuGet", &VCityPacks::onMenuGet},           {"onMenuClose", &VCityPacks::exit},
};

void VCityPacks::onLoaded() { at(m_pLabelDesc).text(MLanguage::getStringServer("lb_001")); }

void VCityPacks::onMenuGet() {
    MCity::getPacksByCode(m_pEditCode->text(),
                          {this, [](VCityPacks& box, const JsonValue& award) { box.showAward(award); }});
}

void VCityPacks::showAward(const JsonValue& award) {
    // Cleared only once an award has come, so a code that brings none stays in the field to be
    // corrected.
    m_pEditCode->setText("");
    const auto gain = VWGain::createFromCCB(VWGain::Award);
    if (!gain) return;
    // One below the box's own priority, so that the gain lying over it gets the touches first.
    gain->setTouchPriority(touchPriority() - 1);
    gain->show(award, {.zOrder = 1000000});
}
