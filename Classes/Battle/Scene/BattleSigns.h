#pragma once

#include <string>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class Node;

// What a battle writes across the screen. Each goes by itself, and gives the seconds that it stays.
namespace battleSigns {

// Reads its files beforehand, and keeps them for as long as what it returns is held.
Ref<Object> prepareTitle(bool isBoss);
double showTitle(Node& layer, bool isBoss);
double showAutoMarch(Node& layer);
// Comes down on a beaten boss so hard that `shaken` trembles.
double showStamp(Node& layer, Node& shaken);
// One at a time.
double showTip(Node& layer, const std::string& text, Vec2 place);

}  // namespace battleSigns
