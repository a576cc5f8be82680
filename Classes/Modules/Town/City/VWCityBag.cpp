/*
 * Pops the bag's menu open over two turning rings and sends each button on to its page. The
 * inventory and the friends are entered straight from here, while the player's card and the
 * announcements close the menu first.
 */
#include "Classes/Modules/Town/City/VWCityBag.h"

#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "engine/time/Actions.h"

const ViewBindings<VWCityBag> VWCityBag::bindings = {
    {"m_pNodeBag", &VWCityBag::m_pNodeBag},
    {"m_pSpriteNew", &VWCityBag::m_pSpriteNew},
    {"m_pMenuItemBag", &VWCityBag::m_pMenuItemBag},
    {"m_pMenuItemFriend", &VWCityBag::m_pMenuItemFriend},
    {"m_pMenuItemCharacter", &VWCityBag::m_pMenuItemCharacter},
    {"m_pMenuItemGSB", &VWCityBag::m_pMenuItemGSB},
    {"m_pMenuItemCloseBag", &VWCityBag::m_pMenuItemCloseBag},
    {"onMenuBag", &VWCityBag::onMenuBag},
    {"onMenuFriend", &VWCityBag::onMenuFriend},
    {"onMenuCharacter", &VWCityBag::onMenuCharacter},
    {"onMenuGSB", &VWCityBag::onMenuGSB, PressSound{"dialogue.mp3"}},
    {"onMenuCloseBag", &VWCityBag::exit},
};

void VWCityBag::onLoaded() {
    at(m_pSpriteNew).visible(Features::Announcements.countOfNews() > 0);
    m_pNodeBag->setScale(0);
    // Starts from the scale of 0 just set, shoots over to 1.1 in 0.15 s and settles at 1 in
    // another 0.05 s.
    m_pNodeBag->run(act::sequence({act::scaleTo(0.15, 1.1f), act::scaleTo(0.05, 1)}));
    if (Node* ring = m_pNodeBag->child(0)) ring->run(act::forever(act::rotateBy(0.8, -180)));
    if (Node* ring = m_pNodeBag->child(1)) ring->run(act::forever(act::rotateBy(1, 180)));
}

void VWCityBag::exit() {
    // Leaving can be asked for twice, so the shrinking starts only if it has not begun.
    if (!isLeaving()) m_pNodeBag->run(act::scaleTo(0.2, 0));
    VWidget::exit();
}

void VWCityBag::onMenuBag() { Features::Bag.enter(); }

void VWCityBag::onMenuFriend() { Features::Friends.enter(); }

void VWCityBag::onMenuCharacter() {
    if (isLeaving()) return;
    exit();
    // Without a running city there is no card to show, and the menu just closes.
    if (VCity* city = VScene::running<VCity>()) city->showVPlayerData();
}

void VWCityBag::onMenuGSB() {
    if (isLeaving()) return;
    exit();
    Features::Announcements.enter();
}
