#include "Classes/Battle/Panels/Heroes/HeroPanels.h"

#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Panels/Heroes/BattleHeroPannel.h"

HeroPanels::HeroPanels(BattleScene& scene) {
    constexpr float Gap = 16;
    for (int pos = 1; pos <= 3; ++pos) {
        const Ref<BattleHeroPannel> panel = BattleHeroPannel::createPannel(scene, pos);
        if (!panel) break;
        panel->setPosition((pos - 1) * (panel->size().width + Gap), 0);
        addChild(panel);
        m_panels.push_back(panel);
    }
    m_events.on(BattleEvent::GuidePoints, [this](const auto&... what) { point(what...); });
    m_events.on(BattleEvent::GuideGoesOn, [this] {
        for (BattleHeroPannel* panel : m_panels)
            for (const auto part : {BattleEvent::Pointer::Career, BattleEvent::Pointer::Nature})
                panel->pulse(part, false);
    });
}

HeroPanels::~HeroPanels() = default;

BattleHeroPannel* HeroPanels::ofPos(int pos) const {
    return pos >= 1 && pos <= std::ssize(m_panels) ? m_panels[pos - 1].get() : nullptr;
}

int HeroPanels::posUnder(Vec2 inWorld) const {
    constexpr float PortraitAbove = 40;
    for (int pos = 1; const BattleHeroPannel* panel = ofPos(pos); ++pos) {
        Rect area = panel->worldBox();
        area.height += PortraitAbove;
        if (panel->isVisible() && area.contains(inWorld)) return pos;
    }
    return 0;
}

void HeroPanels::reset() {
    setVisible(true);
    for (BattleHeroPannel* panel : m_panels) panel->setVisible(false);
}

void HeroPanels::showChangeHeroMenus(bool shown) {
    for (BattleHeroPannel* panel : m_panels) panel->showChangeHeroMenu(shown);
}

void HeroPanels::point(const std::string& card, BattleEvent::Pointer part, const std::string& words) {
    BattleHeroPannel* meant = nullptr;
    for (BattleHeroPannel* panel : m_panels) {
        if (part != BattleEvent::Pointer::Ultimate) panel->pulse(part, true);
        if (!meant && panel->getBattleHero() && panel->getBattleHero()->getID() == card) meant = panel;
    }
    // A script that names somebody who isn't here must not stop the fight.
    meant ? meant->explain(part, words) : BattleEvent::GuideGoesOn.post();
}
