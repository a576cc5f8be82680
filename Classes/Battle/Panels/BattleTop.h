#pragma once

#include <string>

#include "Classes/ViewBase/View.h"

class GiftItem;
class UnitDisplay;

// The panel across the top of a battle, as scene and field know it. Each kind of battle has its own, which
// learns most from the BattleEvents and answers here only what concerns it.
class BattleTop : public View {
public:
    // BattleManager holds a new wave, and its field is about to be built.
    virtual void onWaveCame() {}
    virtual void setSkipEnable(bool /*enabled*/) {}
    virtual void showFriend(const std::string& /*heroId*/) {}
    virtual void disFriend() {}
    // The gift leaves the field after this call.
    virtual void collectDropItem(const GiftItem& /*gift*/, double /*delay*/) {}
    virtual UnitDisplay* bossDisplay() { return nullptr; }
};
