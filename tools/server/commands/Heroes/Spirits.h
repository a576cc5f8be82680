#pragma once

#include "tools/server/Turn.h"

namespace standin {

// Spirits are given as any award is: {"spirit": {"yq_101": 1}}. Their values follow from type, level, growth
// and temper, so a prepared one needs no more than its "sid".

// Works those values out; the heroes' follow from them.
void settleSpirits(Turn& turn);

}  // namespace standin
