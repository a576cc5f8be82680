#pragma once

#include "engine/core/Ref.h"

class VWidget;

// The way to the feature page, which the menu button of every main page opens.
struct MMenu {
    static Ref<VWidget> showPage();
    static bool hasNew();  // Something can be collected there.
};
