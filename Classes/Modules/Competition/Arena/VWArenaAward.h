#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// What each band of the arena's ranks is sent at the end of a day.
class VWArenaAward : public SlidingBoard {
public:
    static Ref<VWArenaAward> createFromCCB() { return loadView<VWArenaAward>("battle_arena_award"); }
    static const ViewBindings<VWArenaAward> bindings;

    void onLoaded();

private:
    Ref<Node> m_pNodeList;
    Ref<Label> m_pWardTipsLabel;
};
