/*
 * Fits translated words with the player's name into the bubble's first child, then lets the bubble
 * pop up.
 */
#include "Classes/Widgets/Story/Greeting.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/At.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"

void greet(Node* bubble, const std::string& words) {
    if (auto* label = at(bubble, 0).as<Label>())
        fitText(label, MLanguage::getString(words, {MPlayerData::name()}), label->style().size);
    // The steps take 0.4 + 0.1 + 0.05 + 0.05 = 0.6 seconds, so GreetingStands has to change with
    // them.
    at(bubble).stop().scale(0).run(act::sequence(
        {act::wait(0.4), act::scaleTo(0.1, 1), act::scaleTo(0.05, 1.05f), act::scaleTo(0.05, 1)}));
}
