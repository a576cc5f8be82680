#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

class BattleHero;

// The small picture of a buff on a bar or a panel. A touch tells what the buff does.
class BufferIcon : public Node {
public:
    static const ViewBindings<BufferIcon> bindings;

    // `slots` has six children with the tags 1 to 6. An icon keeps its slot while its buff lasts, a new one
    // takes the first that is free, and the fallen show none.
    static void fillSlots(Node* slots, const BattleHero& hero);

    bool touchBegan(Touch& touch) override;

private:
    Ref<Sprite> m_Frame;
    std::string m_buff;
    std::string m_effect;  // What its picture and its words go by.
};
