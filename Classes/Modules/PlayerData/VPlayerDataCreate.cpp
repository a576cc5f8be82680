/*
 * Lets a new player enter a name and pick a hero, and asks the server to create the player.
 * onEnter fetches the heroes, fits the groups of the layout to them and chooses the first. A tap
 * on a head calls choose(), which keeps the index that onMenuCreate later turns into the hero's
 * key. The menu with the create button is disabled during the request, and setLoginMenuEnable
 * turns it on again.
 */
#include "Classes/Modules/PlayerData/VPlayerDataCreate.h"

#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/LoginServer/MLoginAccount.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

const ViewBindings<VPlayerDataCreate> VPlayerDataCreate::bindings = {
    {"m_pEditName", &VPlayerDataCreate::m_pEditName},
    {"m_pNodeHeroes", &VPlayerDataCreate::m_pNodeHeroes},
    {"m_pMenuItemCreate", &VPlayerDataCreate::m_pMenuItemCreate},
    {"onMenuCreate", &VPlayerDataCreate::onMenuCreate},
    {"onMenuBack", &VPlayerDataCreate::onMenuBack},
};

void VPlayerDataCreate::onEnter() {
    VScene::onEnter();
    m_heroes = MGameServer::getSamuraiList();
    // A group for each hero: 0 the menu with the head, 1 the mark of the chosen one.
    for (int i = 0; m_pNodeHeroes && i < m_pNodeHeroes->childCount(); ++i) {
        // Group i stands for hero i, so surplus groups are hidden: with five groups and three
        // heroes, groups 3 and 4 disappear.
        at(m_pNodeHeroes, i).visible(i < m_heroes.size());
        if (auto* head = at(m_pNodeHeroes, i, 0, 0).as<MenuItem>())
            head->setHandler([this, i](MenuItem&) { choose(i); });
    }
    choose(0);
}

void VPlayerDataCreate::choose(int hero) {
    // An index into m_heroes, which onMenuCreate uses unchanged.
    m_chosen = hero;
    for (int i = 0; m_pNodeHeroes && i < m_pNodeHeroes->childCount(); ++i)
        at(m_pNodeHeroes, i, 1).visible(i == hero);
}

void VPlayerDataCreate::onMenuCreate() {
    const std::string name(trim(m_pEditName ? m_pEditName->text() : ""));
    // Checked after trimming, so a name of nothing but spaces is turned down here without asking
    // the server.
    if (name.empty()) return toast(MLanguage::getString("请输入名字"));
    const std::string hero = m_heroes[m_chosen].toText();
    // Name and hero are saved before the request goes out, so they stay on the device even if the
    // server refuses them.
    Settings::device().set("name", name);
    Settings::device().set("samurai_key", hero);
    Settings::device().flush();
    // One player is enough: the button rests until the server has said no.
    m_pMenuItemCreate->parent()->setTouchEnabled(false);
    MGameServer::instance()->newCreateLogin(
        {name, hero}, {this, [](VPlayerDataCreate& page) { page.setLoginMenuEnable(); }});
}

void VPlayerDataCreate::setLoginMenuEnable() { m_pMenuItemCreate->parent()->setTouchEnabled(true); }

void VPlayerDataCreate::onMenuBack() {
    MLoginAccount::instance()->showGameServer(JsonValue::object({{"lastScene", "CreatePlyer"}}));
}
