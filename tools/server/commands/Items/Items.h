#pragma once

#include <string>
#include <vector>

#include "tools/server/Turn.h"

namespace standin {

// What other areas need of the bag and the equipment. Items and new pieces are given and paid as any award
// is: {"item": {id: count}}, {"equip": {id: count}}; paying with equipment takes free pieces, the plainest
// first. A piece's stats in "equip_list" include its gems, and follow by themselves after each command.

// Refuses an id that the table lacks.
const JsonValue& itemRow(const Turn& turn, std::string_view id);
void giveItem(Turn& turn, std::string_view id, int count = 1);
void payItem(Turn& turn, std::string_view id, int count = 1);

// The table's row of a piece.
const JsonValue& equipRow(const Turn& turn, const JsonValue& piece);
// Refuses when the player has no piece of this key.
JsonValue pieceOf(const Turn& turn, const std::string& key);
// A whole record of a piece that is nobody's.
JsonValue makePiece(const Turn& turn, const std::string& eid, int level = 1);
// Whether heroes of this row of their table may wear pieces of that one.
bool suits(const JsonValue& row, const JsonValue& heroType);
// Refuses a worn one. Its gems go with it.
void removePiece(Turn& turn, const std::string& key);
// What its gems let the wearer do.
std::vector<std::string> gemSkillsOf(const Turn& turn, const std::string& key);
// The item in a hole: a contracted gem stands there by its key. Empty for a free or a locked hole.
std::string gemIdOf(const Turn& turn, const std::string& content);

// The parts of "Resource.sell".
void sellPieces(Turn& turn, const JsonValue& keys);

}  // namespace standin
