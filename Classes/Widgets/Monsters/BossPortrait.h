#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

// A boss before the fight, 440 × 460 from its lower left corner: its picture, and below that its name, its
// level and the nature that beats it.
class BossPortrait : public Node {
public:
    static Ref<BossPortrait> create() { return loadView<BossPortrait>("boss_portrait"); }
    static const ViewBindings<BossPortrait> bindings;

    void setBoss(const std::string& monsterId, int level = 0);  // Level 0 is not written.
    void setBeaten(bool beaten);                                // Grey.

private:
    Ref<Sprite> m_pSpriteBoss, m_pSpriteWeak;
    Ref<Label> m_pLabelName, m_pLabelWeak;
    Ref<Node> m_pNodeWeak;
};
