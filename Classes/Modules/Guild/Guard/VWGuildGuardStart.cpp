/*
 * Tells the player that a guild fight has begun. build() picks one of four texts by two questions,
 * whether the versus is shown and whether the player has a guild, and onMenuGo() closes the notice
 * and leads to the fight or to a guild search.
 */
#include "Classes/Modules/Guild/Guard/VWGuildGuardStart.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWGuildGuardStart> VWGuildGuardStart::bindings = {
    {"m_pLabelMessage", &VWGuildGuardStart::m_pLabelMessage},
    {"m_pMenuItemGo", &VWGuildGuardStart::m_pMenuItemGo},
    {"onMenuClose", &VWGuildGuardStart::exit},
    {"onMenuGo", &VWGuildGuardStart::onMenuGo},
};

void VWGuildGuardStart::build() {
    const char* const forMember =
        MGuild::isVersusShown() ? "公会战开始啦！" : "公会战开始啦！别错过领取</Red5星卷轴>的机会哦！";
    const char* const forStranger = MGuild::isVersusShown()
                                        ? "公会战正在进行中，赶快加入公会吧！"
                                        : "公会战正在进行中，想获得</Red5星卷轴>吗？赶快加入公会吧！";
    RichText::inPlaceOf(m_pLabelMessage, MLanguage::getString(MGuild::hasGuild() ? forMember : forStranger));
}

void VWGuildGuardStart::onMenuGo() {
    // Handed over before exit(). The lambda captures nothing, so it does not need this dialog to
    // be alive when it runs.
    tellWhenLeft([] {
        MGuild::hasGuild() ? MGuild::showGuardOrVersus()
                           : MGuild::search("", MGuild::AnyJoin, MGuild::Anyone);
    });
    exit();
}
