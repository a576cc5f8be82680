#pragma once

#include <string_view>

#include "engine/Sprite.h"
#include "engine/text/Label.h"

class JsonValue;

// A hero's potential as three bars with their figures, "120/350". A view that has them derives from this and
// binds the members.
class PotentialBars {
protected:
    void updatePotentialNum(std::string_view key);
    void showPotentialOf(const JsonValue& hero);  // By its record.
    Bar* barOf(int prop) const;                   // By MHero::Prop.

    Ref<Bar> m_pHpBarBack, m_pAttBarBack, m_pDefBarBack;
    Ref<Label> m_Pot_hp, m_Pot_attack, m_Pot_defense;

private:
    void showPotential(int prop, int extra, int cap);
};

// The bar runs to the share, with sparks at its tip.
void runPotentialBar(Bar& bar, float share, double seconds);
