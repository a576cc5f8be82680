/*
 * Dresses the button and the badge that lead to the limited-time scenes, guards the way in and
 * describes the guide's step towards it. The same gate decides in show, tryToEnter and isGuideDue,
 * so look, tap and guide agree.
 */
#include "Classes/Modules/Campaign/Level/Map/LimitEntry.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

void LimitEntry::show(Node* button, Node* badge) {
    const bool isOpen = Gates::LimitedStages.isOpen();
    at(button).ready(isOpen);
    badge->setVisible(isOpen && MLevel::hasLimitLevel());
    // Ends the throbbing of an earlier call; otherwise two endless loops would scale the same
    // badge.
    badge->stopActions();
    const auto throb = act::sequence({act::scaleTo(0.1, 1.1f), act::scaleTo(0.1, 1)});
    // One round takes 3.4 seconds: 1 of waiting, two throbs of 0.2 each, and 2 of rest.
    badge->run(act::forever(act::sequence({act::wait(1), act::repeat(2, throb), act::wait(2)})));
}

bool LimitEntry::tryToEnter() {
    if (!Gates::LimitedStages.isOpen()) {
        toast(Gates::LimitedStages.prompt());
        return false;
    }
    MSound::playSound("stage_bot.MP3");
    return true;
}

bool LimitEntry::isGuideDue() { return Gates::LimitedStages.isOpen() && MTutorial::isForcingLimitLevel(); }

GuideStep LimitEntry::guideTo(Node* button, Node* badge) {
    // The speaker stands on the side away from the button: for a button left of the screen's
    // centre, at the lower right.
    const bool isLeft = button->worldBox().middle().x < View::SCREEN_CENTER().x;
    return {.lit = button,
            .clickable = true,
            .pointer = GuideStep::Right,
            .seat = isLeft ? 6 : 1,
            .speech = guideSays(
                "yd_hdfb_01",
                {.npc = isLeft ? VWTutorialNPC::POS_NPC_RIGHT_DOWN : VWTutorialNPC::POS_NPC_LEFT_DOWN,
                 .text = isLeft ? VWTutorialNPC::POS_TEXT_LEFT : VWTutorialNPC::POS_TEXT_RIGHT}),
            .alsoLit = badge && badge->isVisible() ? badge : nullptr};
}
