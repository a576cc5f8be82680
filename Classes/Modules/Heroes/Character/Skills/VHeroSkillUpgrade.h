#pragma once

#include "Classes/Modules/Heroes/Character/Skills/HeroSkills.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The skills that the hero "hero_key" has learned and can raise, each as it is and as it would be.
class VHeroSkillUpgrade : public VWidget {
public:
    static Ref<VHeroSkillUpgrade> createFromCCB() { return loadView<VHeroSkillUpgrade>("char_jnsj.ccbi"); }

    VHeroSkillUpgrade() : VWidget(modalDialog(-328)) {}
    void onEnter() override;
    static const ViewBindings<VHeroSkillUpgrade> bindings;

private:
    void showRow(At row, HeroSkills::Slot slot);
    void requestLevelUp(At row, HeroSkills::Slot slot);

    Ref<Node> m_pNodeList;
    Ref<Node> m_pNodeNone;
    Ref<UITable> m_table;
    HeroSkills m_skills;
    std::vector<HeroSkills::Slot> m_rows;
};
