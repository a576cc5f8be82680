/*
 * Fills the panel's lines with what the new level brought and lets them slide in one after
 * another. Once the view is loaded, entry n goes to the panel's child n, counted from 1: it first
 * gets its text and tap, then its movement.
 */
#include "Classes/Battle/Results/VWPlayerUpdateTip.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"
#include "libs/richtext/RichText.h"

namespace {

// The line's ground has the tag 0, the place of its text the tag 1.
void fillTipLine(Node& line, const std::string& entry) {
    // An entry reads "text|explanation": "HP+50|More health" shows the first part, and a tap
    // toasts the second. Without a bar the whole entry serves as both.
    const std::size_t bar = entry.find('|');
    const std::string explanation = entry.substr(bar == entry.npos ? 0 : bar + 1);
    const auto text = RichText::createText(
        entry.substr(0, bar), {.size = 28, .onClick = [explanation](RichText&) { toast(explanation); }});
    text->setAnchor({0, 0.5f});
    text->setClickEnable(true);
    if (Node* place = at(&line, 1).node()) place->addChild(text);
    if (Node* ground = line.child(0))
        ground->setSize({std::max(ground->size().width, text->realSize().width + 90), ground->size().height});
}

void slideInTipLine(Node& line, int number) {
    constexpr float Speed = 800;
    const float way = static_cast<float>(number) * 200 + line.size().width;
    const auto swing = [](double seconds, float far) {
        return act::sequence({act::moveBy(seconds, {-far, 0}), act::moveBy(seconds, {far, 0})});
    };
    line.setPosition(line.position() - Vec2{way, 0});
    line.run(act::sequence(
        {act::wait(1), act::show(), act::moveBy(way / Speed, {way, 0}), swing(0.15, 15), swing(0.2, 11)}));
}

}  // namespace

const ViewBindings<VWPlayerUpdateTip> VWPlayerUpdateTip::bindings = {
    {"m_pNodePannel", &VWPlayerUpdateTip::m_pNodePannel},
};

void VWPlayerUpdateTip::onLoaded() {
    int number = 0;
    for (const std::string& entry : MPlayerData::getUserLevelInfo()) {
        Node* line = m_pNodePannel->child(++number);
        // Entries beyond the panel's last line aren't shown.
        if (!line) break;
        fillTipLine(*line, entry);
        slideInTipLine(*line, number);
    }
}
