#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Awards/AwardTabs.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// What the guard or the war pays: one or more lists by name, each with tabs of its own, which it remembers.
class VWGuildPrizes : public GuildDialog {
public:
    struct List {
        std::string name;
        std::string explanation;  // A key of the server's texts.
        std::vector<AwardTabs::Page> tabs;
        int selected = 0;
    };
    struct Form {
        std::string title;
        std::vector<List> lists;
        int grade = 0;  // The guild's, in the war.
    };

    static Ref<VWGuildPrizes> createFromCCB(Form form) {
        return loadView<VWGuildPrizes>("guild_prizes.ccbi", std::move(form));
    }
    static const ViewBindings<VWGuildPrizes> bindings;
    explicit VWGuildPrizes(Form form = {{}, {}, 0}) : m_form(std::move(form)) {}

private:
    void build() override;
    void addTabs();
    void fillColumnOfTabs();
    void showList(int list);

    Ref<Label> m_pLabelTitle, m_pLabelPrompt;
    Ref<Node> m_pNodeLists;
    Ref<Sprite> m_pSpriteChest, m_pSpriteRank;
    Ref<AwardTabs> m_pAwards;
    Form m_form;
    int m_list = 0;
};
