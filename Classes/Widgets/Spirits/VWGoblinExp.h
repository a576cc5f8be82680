#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

// How far a spirit is on the way to its next level, 300 points wide around its position. It follows by
// itself.
class VWGoblinExp : public Node {
public:
    static Ref<VWGoblinExp> createFromCCB() { return loadView<VWGoblinExp>("goblin_exp"); }

    void setGoblinKey(const std::string& key);

    static const ViewBindings<VWGoblinExp> bindings;

private:
    Ref<Bar> m_pSpriteExp;
    Ref<Label> m_pLabelExp;
};
