#pragma once

#include "engine/Node.h"

// The farm's day lasts from 6:00 to 18:00 by the server's clock.
bool isDayOnFarm();

struct FarmLight {
    std::vector<Weak<Node>> tinted;  // With all below them: blue by night.
    std::vector<Weak<Node>> byDay, byNight;
};
// At once, and from then on with a fade whenever day and night change.
void followDaylight(Node& page, FarmLight light);
