/*
 * Shows a guild's name and points, and runs a counter between two numbers: the one shown and the
 * one aimed at. Climbing and rushing upwards move the aim and start the same timer, whose ticks
 * close the gap and redraw the digits. Setting the counter stops that timer and makes both numbers
 * equal.
 */
#include "Classes/Battle/Panels/Guild/GuildMeters.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<GuildMeters> GuildMeters::bindings = {
    {"m_GuidNameLabel", &GuildMeters::m_GuidNameLabel},
    {"m_GuidPointLabel", &GuildMeters::m_GuidPointLabel},
    {"m_BpSprite", &GuildMeters::m_BpSprite},
    {"m_BpLabel", &GuildMeters::m_BpLabel},
    {"m_PublicBpSprite", &GuildMeters::m_PublicBpSprite},
    {"m_PublicBpLabel", &GuildMeters::m_PublicBpLabel},
    {"m_pNodeMerits", &GuildMeters::m_pNodeMerits},
    {"m_ComboLabel", &GuildMeters::m_ComboLabel},
};

Ref<GuildMeters> GuildMeters::create() {
    // A bare node stands in if the layout yields nothing; its labels stay null, hence the test in
    // showCombo.
    const Ref<GuildMeters> meters = loadView<GuildMeters>("battle_guild_meters.ccbi");
    return meters ? meters : make<GuildMeters>();
}

void GuildMeters::showGuild(const std::string& name, Amount points) {
    at(m_GuidNameLabel).text(name);
    at(m_GuidPointLabel).text(MLanguage::getString("积分 %1%", {points}));
}

void GuildMeters::updateBP(double glide) {
    const auto show = [glide](Bar* bar, Label* label, int value, int most) {
        fillBar(bar, value, most, glide);
        at(label).text(std::to_string(value) + "/" + std::to_string(most));
    };
    show(m_BpSprite, m_BpLabel, PlayerPoints::BP(), PlayerPoints::BPMax());
    show(m_PublicBpSprite, m_PublicBpLabel, MGuild::BPPool(), MGuild::BPPoolMax());
}

void GuildMeters::setCombo(int combo) {
    stopTimer("climb");
    m_shown = m_target = combo;
    showCombo();
}

void GuildMeters::climbTo(int combo) {
    m_target = combo;
    if (combo > m_shown) every(0.1, "climb", [this] { tick(1); });
}

void GuildMeters::rushTo(int combo) {
    if (combo <= m_shown) return setCombo(combo);
    m_target = combo;
    // A tenth of the gap, rounded up: from 0 to 95 the step is 10, so nine ticks reach 90 and the
    // tenth lands on 95. The wider type keeps the subtraction from overflowing.
    const int step = static_cast<int>((std::int64_t{combo} - m_shown + 9) / 10);
    every(0.05, "climb", [this, step] { tick(step); });
}

void GuildMeters::tick(int step) {
    // The last step is cut short to land on the target. If the target has meanwhile dropped below
    // what is shown, the counter stays where it is and the timer ends.
    if (std::int64_t{m_target} - m_shown <= step)
        setCombo(std::max(m_shown, m_target));
    else
        m_shown += step, showCombo();
    if (m_ComboLabel && m_ComboLabel->childCount() > 0)
        m_ComboLabel->children().back()->run(act::jumpBy(0.5, {}, 10, 2));
}

// Each digit stands a stair higher than the one before.
void GuildMeters::showCombo() {
    constexpr float Highest = 20;
    if (!m_ComboLabel) return;
    // The lifts are added to where the digits stand, so the text is emptied first to have them
    // laid out afresh. Six digits rise by 0, 5, 10, 15, 20 and 20.
    m_ComboLabel->setText("");
    m_ComboLabel->setText(std::to_string(m_shown));
    const float stair = m_ComboLabel->childCount() <= 2 ? 8 : 5;
    for (float lift = 0; const Ref<Node>& digit : m_ComboLabel->children()) {
        digit->setPosition(digit->position() + Vec2{0, lift});
        lift = std::min(lift + stair, Highest);
    }
}
