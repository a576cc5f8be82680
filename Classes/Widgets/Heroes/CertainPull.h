#pragma once

#include "engine/At.h"

// The badge that counts the diamond summons before the one that is sure to bring a great hero. Its number is
// the child tagged 456.
inline void showPullsLeft(At badge, int pulls) {
    constexpr int numberTag = 456;
    badge.picture(pulls == 0 ? "text/nd_5xb.png" : "text/nd_5x.png");
    badge.child(numberTag).visible(pulls != 0).text(pulls);
}
