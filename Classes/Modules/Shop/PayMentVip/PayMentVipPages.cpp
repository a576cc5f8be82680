/*
 * Opens the top-up page over the running scene and lays shining effects on a button. Both methods
 * look for a child with a fixed tag first, so a repeated call adds nothing.
 */
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Shop/PayMentVip/VWPayMentVip.h"
#include "engine/Director.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void MPayMentVip::openPage(const JsonValue& parameters, View*) {
    constexpr int PageTag = 9091;
    const Node* scene = Director::instance().runningScene();
    if (!scene || scene->child(PageTag)) return;
    if (const auto page = VWPayMentVip::createFromCCB())
        page->show(parameters, {.zOrder = 101, .tag = PageTag});
}

void MPayMentVip::show_Special_effect_button(Node& button, const std::string& words) {
    constexpr int Front = 10000, FirstTag = 9100;
    if (button.child(FirstTag)) return;
    const std::string light = "download/animates/vip/tequan_";
    // The four effects get the tags 9100 to 9103; the first one tells that the button already
    // shines.
    int tag = FirstTag;
    for (const std::string& path : {light + "1", light + "2", words, light + "3"}) {
        EffectAnimation effect = lightAt(path, button.size().middle(), Front);
        effect.loops = true;
        effect.tag = tag++;
        // The words drop the blending that lightAt chose and take the default; the lights keep
        // theirs.
        if (path == words) effect.blend = {};
        playEffect(&button, effect);
    }
}
