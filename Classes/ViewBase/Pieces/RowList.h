#pragma once

#include "libs/UI/scrolling/UITable.h"

class Node;

// A list that fills its holder: its rows come in one after the other, beside a scroll bar. The grid needs no
// size, and a cell without a width is as wide as the holder.
Ref<UITable> listRows(Node* holder, UITable::Grid grid);
