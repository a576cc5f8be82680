#pragma once

#include "Classes/Modules/Heroes/Character/Skills/HeroSkills.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Three tabs that any page may carry: a hero's skills, talents and story. A tab unfolds a board with its
// content, and folds it away when it is pressed again. No page leads here.
class VHeroDesc : public VWidget {
public:
    static Ref<VHeroDesc> createFromCCBOfKey(std::string_view key) { return create(HeroSkills::ofKey(key)); }
    static Ref<VHeroDesc> createFromCCBOfSID(std::string_view id) { return create(HeroSkills::ofType(id)); }

    void updateInfo(std::string_view keyOrId);  // Of the kind that it was made with.

    static const ViewBindings<VHeroDesc> bindings;

private:
    enum Tab : int { Skills, Talents, Story, Folded };

    static Ref<VHeroDesc> create(HeroSkills skills);
    void showTab(int tab);
    void showEntry(int place, HeroSkills::Slot slot);
    void onMenuSel(Node& button) { showTab(button.tag() == m_tab ? Folded : button.tag()); }
    void onMenuClose() { showTab(Folded); }

    Ref<Node> m_pNodeTabs, m_board_back;
    Ref<Node> m_pNodeEntries;  // Two of them: 0 the title, 1 what it does, 2 the level.
    Ref<Label> m_Hero_desc;
    HeroSkills m_skills;
    int m_tab = Folded;
};
