/*
 * Puts the spirit of a leading fighter into a holder node and keeps its gauge, flash and tint in
 * step with the fighter's state. showIn builds the view and applies the first state; each later
 * updateStatus compares the new power with m_power, the last one shown.
 */
#include "Classes/Battle/Field/Units/Spiriter.h"

#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<Spiriter> Spiriter::bindings = {
    {"m_pFrame", &Spiriter::m_pFrame},
    {"m_pSpiriter", &Spiriter::m_pSpiriter},
    {"m_pFlash", &Spiriter::m_pFlash},
    {"m_pSpPro", &Spiriter::m_pSpPro},
};

Ref<Spiriter> Spiriter::showIn(Node* holder, const BattleHero& master) {
    if (!holder) return nullptr;
    holder->removeAllChildren();
    const rules::Unit& unit = master.unit();
    const Ref<Spiriter> view = unit.spirit && unit.isLeader ? loadView<Spiriter>("Spiriter.ccbi") : nullptr;
    if (!view) return nullptr;

    showFitted(at(view->m_pSpiriter), MGoblin::pathHeadOfId(unit.spirit->sid), 48);
    if (view->m_pFlash) view->m_pFlash->run(act::blink(1, 100, 220));
    view->updateStatus(master.state());
    holder->addChild(view);
    return view;
}

void Spiriter::updateStatus(const rules::UnitState& master) {
    if (master.spiritPower != m_power)
        fillBar(m_pSpPro, master.spiritPower, master.spiritPowerMax, m_power < 0 ? 0 : 1);
    // Only a gain pulses: from 40 to 60 the gauge fades down and up three times, after a wait of
    // 1. The starting -1 marks a gauge not yet filled, so its first value brings no pulse.
    if (m_power >= 0 && master.spiritPower > m_power) {
        const act::Step pulse =
            act::sequence({act::fadeTo(0.4, 200), act::wait(0.25), act::fadeTo(0.3, 255)});
        at(m_pSpPro).run(act::sequence({act::wait(1), act::repeat(3, pulse)}));
    }
    // Stored after both comparisons, which need the previous value.
    m_power = master.spiritPower;
    at(m_pSpPro).visible(!master.isDead);
    at(m_pFlash).visible(master.isSpiritReady);
    const Color light = master.isDead ? Color{127, 127, 127} : Color{};
    at(m_pFrame).color(light);
    at(m_pSpiriter).color(light);
}
