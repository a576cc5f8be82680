#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The player picks whose leader helps in the battle. Its parameters are the launch, which goes on to the
// confirm page with the chosen row as its "assistant".
class VLevelAssistant : public VScene {
public:
    static Ref<VLevelAssistant> createFromCCB() { return loadView<VLevelAssistant>("level_assistant.ccbi"); }

    void onEnter() override;
    std::string music() const override { return Music::Campaign; }

    static const ViewBindings<VLevelAssistant> bindings;

private:
    void showStage();
    void fillRow(At row, int index);
    void showTutorial();
    void onMenuSelect(int row);
    void onMenuBack();

    Ref<Node> m_pNodePrompt, m_pNodeDrop, m_pNodeList, m_pNodeEmpty;
    Ref<Label> m_pLabelName;
    Ref<UITable> m_list;
    std::vector<Element> m_drops;
    Guide m_guide;
};
