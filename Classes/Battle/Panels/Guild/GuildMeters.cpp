#include "Classes/Battle/Panels/Guild/GuildMeters.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<GuildMeters> GuildMeters::bindings = {
    {"m_GuidNameLabel", &GuildMeters::m_GuidNameLabel},
    {"m_GuidPointLabel", &GuildMeters::m_GuidPointLabel},
    {"m_BpSprite", &GuildMeters::m_BpSprite},
    {"m_BpLabel", &GuildMeters::m_BpLabel},
    {"m_PublicBpSprite", &GuildMeters::m_PublicBpSprite},
    {"m_PublicBpLabel", &GuildMeters::m_PublicBpLabel},
    {"m_ComboLabel", &GuildMeters::m_ComboLabel},
};

void GuildMeters::showGuild(const std::string& name, int points) {
    at(m_GuidNameLabel).text(name);
    at(m_GuidPointLabel).text(MLanguage::getString("积分 %1%", {points}));
}

void GuildMeters::updateBP(double glide) {
    const auto show = [glide](Bar* bar, Label* label, int value, int most) {
        fillBar(bar, value, most, glide);
        at(label).text(std::to_string(value) + "/" + std::to_string(most));
    };
    show(m_BpSprite, m_BpLabel, MPlayerData::BP(), MPlayerData::BPMax());
    show(m_PublicBpSprite, m_PublicBpLabel, MGuild::BPPool(), MGuild::BPPoolMax());
}

void GuildMeters::setCombo(int combo) {
    stopTimer("climb");
    m_shown = m_target = combo;
    at(m_ComboLabel).text(combo);
}

void GuildMeters::climbTo(int combo) {
    if (combo <= m_shown) return setCombo(combo);
    m_target = combo;
    const int step = static_cast<int>((std::int64_t{combo} - m_shown + 9) / 10);
    every(0.05, "climb", [this, step] { tick(step); });
}

void GuildMeters::tick(int step) {
    if (std::int64_t{m_target} - m_shown <= step) return setCombo(m_target);
    m_shown += step;
    m_ComboLabel->setText(std::to_string(m_shown));
    m_ComboLabel->stopActions();
    m_ComboLabel->setScale(1.3f);
    m_ComboLabel->run(act::scaleTo(0.4, 1));
}
