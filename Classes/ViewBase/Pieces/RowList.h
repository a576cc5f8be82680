#pragma once

#include "libs/UI/scrolling/UITable.h"

class Node;

// A list that fills its holder: its rows come in one after the other, beside a scroll bar. The grid needs no
// size, and a cell without a width is as wide as the holder.
Ref<UITable> listRows(Node* holder, UITable::Grid grid);

// The same in a dialog, which gets lower where there are few rows.
Ref<UITable> listFitting(Node* holder, UITable::Grid grid);
// For a list that is made elsewhere; before it is.
void fitRows(Node* holder, int rows, float height);

// Gives something in a dialog this height, and the dialog as much more or less: what stands in its upper half
// comes along, and what reaches over it stretches.
void fitDialog(Node* part, float height);
// A text with more lines than its label's box has makes the dialog higher by them.
void fitLines(At label, std::string_view text);
