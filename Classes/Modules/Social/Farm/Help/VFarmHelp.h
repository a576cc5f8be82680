/*
 * Declares the page of friends' water. Its table reads straight from m_uids by row number, so
 * list() and the table's revalidation belong together.
 */
#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

struct FriendLine;

// Friends water each other's farms: who has sent water, and who may get some today.
class VFarmHelp : public VScene {
public:
    static Ref<VFarmHelp> createFromCCB() { return loadView<VFarmHelp>("farm_help.ccbi"); }
    static const ViewBindings<VFarmHelp> bindings;

    void onEnter() override;
    void onChildExit(View* child, const JsonValue& value) override;
    std::string music() const override { return "farm.mp3"; }

private:
    // Leaves the table alone, as onEnter first calls it before m_table exists.
    void list();
    void onMenuOne();
    void onMenuRule();
    void onMenuLog();
    void onMenuBack();

    Ref<Node> m_pNodeTable, m_pNodeEmpty, m_pNodeTutorial, m_pMenuItemOne;
    Ref<Label> m_pLabelSendCount, m_pLabelGetCount;
    Ref<UITable> m_table;
    // Row n of the table is the friend m_uids[n].
    std::vector<std::string> m_uids;
    Guide m_guide;
};
