#pragma once

#include <set>
#include <vector>

#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class Tabs;

// The titles in three groups, each with its condition and what it gives; one that was won can be worn. A new
// one counts as seen once its row has been shown, and keeps its mark while the page is open.
class VTitle : public VWidget {
public:
    static Ref<VTitle> createFromCCB() { return loadView<VTitle>("title_new.ccbi"); }
    static const ViewBindings<VTitle> bindings;
    VTitle();
    ~VTitle() override;

    void onEnter() override;

private:
    void showGroup();
    void showProgress();
    void showDots();
    void showWorn();
    void fill(At row, const MTitle::Entry& title);
    void wear(const std::string& id);
    void teach();
    void onMenuClose();

    Ref<Node> m_pNodeTabs, m_pNodeList, m_pNodeEmpty;
    Ref<Sprite> m_pSpriteWorn;
    Ref<Label> m_pLabelWorn;
    Ref<UIMenuItemImage> m_pUIMenuItemClose;
    Ref<Tabs> m_tabs;
    Ref<UITable> m_table;
    std::vector<MTitle::Entry> m_titles;  // As shown.
    std::set<std::string> m_markedNew;
    Guide m_guide;
};
