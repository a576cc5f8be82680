#pragma once

#include "Classes/Modules/Heroes/Character/Skills/HeroSkills.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A hero's skills, talents and combinations on three tabs; "type" of its parameters names the first one
// shown. Those of the player's own hero can be raised here.
class VWHeroSkill : public VWidget {
public:
    enum Tab : int { Skills, Talents, Combinations };

    static Ref<VWHeroSkill> createFromCCBOfKey(std::string_view key) {
        return create(HeroSkills::ofKey(key));
    }
    static Ref<VWHeroSkill> createFromCCBOfSID(std::string_view id) { return create(HeroSkills::ofType(id)); }

    static Ref<VWHeroSkill> createFromCCBOfRecord(const JsonValue& hero) {
        return create(HeroSkills::ofRecord(hero));
    }
    VWHeroSkill() : VWidget(modalDialog()) {}
    void onEnter() override;
    static const ViewBindings<VWHeroSkill> bindings;

private:
    static Ref<VWHeroSkill> create(HeroSkills skills);
    void updateSelIndex();
    void showSkill(HeroSkills::Slot slot);
    void showCombination(At row, const CombinationHero& combination) const;
    void onMenuSel(int tab);
    void onMenuEnhance(Node& button);

    Ref<Node> m_pNodeTabs;
    Ref<Node> m_pLeaderSkillBack;
    Ref<Node> m_pNodeSkills;  // A panel for each slot.
    Ref<Node> m_pCombinationSkillBack;
    HeroSkills m_skills;
    std::vector<CombinationHero> m_combinations;
    int m_tab = Skills;
};
