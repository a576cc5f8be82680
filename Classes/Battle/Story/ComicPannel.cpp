/*
 * Fits the comic to the player's leader once its nodes are loaded, then leaves the playing to the
 * timeline. The end of the animation reveals the button, and pressing that requests the second
 * battle.
 */
#include "Classes/Battle/Story/ComicPannel.h"

#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Particles.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

void ComicPannel::onLoaded() {
    int frame = 0;
    // The order of the list numbers the files: for leader type 2 the foot gets role_2_1.png, the
    // eye role_2_2.png and the hero role_2_3.png.
    for (Sprite* picture : {m_Foot.get(), m_Eye.get(), m_Hero.get()})
        at(picture).picture(
            formatText("ui/battle/story/role_%1%_%2%.png", {MPlayerData::leader_card_type(), ++frame}));
    // The stars are mere decoration: without the particle file or the node the comic goes on
    // without them.
    if (const Ref<Particles> stars = Particles::create("download/particles/time.plist"); stars && m_StarBg)
        m_StarBg->addChild(stars);
}

void ComicPannel::onAnimationEnd() {
    m_pMenuItemNext->setVisible(true);
    // The empty displacement keeps the button in its place however often the jump repeats.
    m_pMenuItemNext->run(act::forever(act::jumpBy(2, {}, 20, 3)));
}

// Nothing can be touched while the request runs, and should it fail the button has to serve again.
void ComicPannel::clickMe() {
    MBattle::instance()->reqFirstBattle(MTutorial::SecondBattle);
    MTalkingData::trackEvent("cartoon");
}

const ViewBindings<ComicPannel> ComicPannel::bindings = {
    {"m_StarBg", &ComicPannel::m_StarBg},
    {"m_Foot", &ComicPannel::m_Foot},
    {"m_Eye", &ComicPannel::m_Eye},
    {"m_Hero", &ComicPannel::m_Hero},
    {"m_pMenuItemNext", &ComicPannel::m_pMenuItemNext},
    {"onAnimationEnd", &ComicPannel::onAnimationEnd, silent},
    {"clickMe", &ComicPannel::clickMe},
};
