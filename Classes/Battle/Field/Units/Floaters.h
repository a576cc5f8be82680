#pragma once

#include <string>

#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "engine/Node.h"

// Numbers and words that spring up over a fighter and go by themselves. They lie in a layer above the
// field, never leave its size, and keep their own whatever the fighter's.
namespace floaters {

// Nothing begins higher, or it would lie under the top panel.
inline constexpr float Ceiling = 540;

// "-120" in red or "+80" in green, followed by the elements' rate; stands on its middle.
Ref<Node> makeNumber(const UnitDisplay::Number& number);

void showNumber(Node& layer, const BattleHero& hero, const UnitDisplay::Number& number);
// `word` is a key of the text table. Several at once come one after the other.
void showWord(Node& layer, BattleHero& hero, const std::string& word, float size = 24);
void showCritical(Node& layer, const BattleHero& hero);

}  // namespace floaters
