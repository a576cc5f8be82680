#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

struct SkillStats;

// The icon of a spirit's skill, 88 points around its position. While it is held it tells what the skill does.
class VWGoblinSkill : public Node {
public:
    static Ref<VWGoblinSkill> createFromCCB() { return loadView<VWGoblinSkill>("goblin_skill"); }

    void setSkillId(const std::string& id);  // Of a random skill; empty: an empty socket.
    void setValue(const std::string& id, const SkillStats& stats, int level);  // Of a fixed one.
    void setDimmed(bool dimmed) { at(m_pSpriteIcon).color(dimmed ? Color{85, 85, 85} : Color{}); }

    void onLoaded();

    static const ViewBindings<VWGoblinSkill> bindings;

private:
    Ref<Sprite> m_pSpriteIcon;
    Ref<Label> m_pLabelName, m_pLabelDesc;
    Ref<Node> m_pNodeTips;
    bool m_hasSkill = false;
};
