/*
 * Declares the page for picking a helper, which keeps its own copy of the launch and passes that
 * on with the helper filled in.
 */
#pragma once

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The player picks whose leader helps in the battle.
class VLevelAssistant : public VScene {
public:
    // Loads the layout and hands the launch to the constructor. Without an argument it is an
    // ordinary stage fight that names no helper yet.
    static Ref<VLevelAssistant> createFromCCB(const BattleLaunch& launch = {&MLevel::StageFight}) {
        return loadView<VLevelAssistant>("level_assistant.ccbi", launch);
    }
    explicit VLevelAssistant(BattleLaunch launch = {&MLevel::StageFight}) : m_launch(std::move(launch)) {}

    void onEnter() override;
    std::string music() const override { return Music::Campaign; }

    // Ties the names used in the layout to the members below.
    static const ViewBindings<VLevelAssistant> bindings;

private:
    void showStage();
    void fillRow(At row, int index);
    void showTutorial();
    void onMenuSelect(int row);
    void onMenuBack();

    BattleLaunch m_launch;
    Ref<Node> m_pNodePrompt, m_pNodeDrop, m_pNodeList, m_pNodeEmpty;
    Ref<Label> m_pLabelName;
    Ref<UITable> m_list;
    // Must live as long as the strip of drops, whose callbacks read it.
    std::vector<Element> m_drops;
    Guide m_guide;
};
