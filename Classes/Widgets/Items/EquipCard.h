#pragma once

#include <string>

#include "engine/At.h"

struct EquipHole;

// The card of a piece of equipment in a grid, 214 × 160: picture, name, stars, who may wear it, and the
// caption that MEquip::SelPropType() asks for.

constexpr const char* EquipCardFile = "equipment_7";

void fillEquipCard(At card, const std::string& key, Color caption = {255, 214, 120});
// Another MEquip::Caption on a card that is filled.
void showEquipCaption(At card, const std::string& key, int caption);
// Of a kind, for the handbook.
void fillEquipCardOfId(At card, const std::string& id, bool isCollected);

// The careers that may wear it, on the children of `holder` from tag 0 on.
void showCareers(At holder, const std::string& id, float width);
// Its gem, a lock, or an empty socket; 119 points each way.
std::string pictureOfHole(const EquipHole& hole);
void showSocket(At picture, const EquipHole& hole);  // The same in its frame.
