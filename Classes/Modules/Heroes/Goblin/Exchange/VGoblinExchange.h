#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// Makes spirits out of their fragments. The guide of spirits begins here: make one, then go and wear it.
class VGoblinExchange : public VScene {
public:
    static Ref<VGoblinExchange> createFromCCB() { return loadView<VGoblinExchange>("goblin_exchange"); }

    void onEnter() override;
    std::string music() const override { return Music::Spirits; }

    static const ViewBindings<VGoblinExchange> bindings;

private:
    void showList();
    void fillRow(At row, int index);
    void updateGoblin();
    void showTutorial();
    void onMenuSelect(int index);
    void onMenuExchange();
    void showGoblin(const std::string& key);
    void onMenuGet();
    void onMenuBag();
    void onMenuBack();

    Ref<Node> m_pNodeBg, m_pNodeTable;
    Ref<Sprite> m_pSpriteGoblin;
    Ref<Label> m_pLabelDesc;

    std::vector<std::string> m_ids;  // They keep their order while the page lives.
    int m_selected = 0;
    Ref<UITable> m_table;
    Guide m_guide;
};
