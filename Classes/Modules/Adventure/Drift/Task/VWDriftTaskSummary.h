#pragma once

#include "Classes/Modules/Adventure/Drift/Task/TaskDialog.h"

// The card of a commission: what is asked and promised while it is held, and what was given once it is not.
class VWDriftTaskSummary : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskSummary> bindings;

private:
    void fill() override;
    void revalidate();
    void showDone();
    void onMenuDo();
    void onMenuAbandon() { leaveWith(Choice::Abandon); }

    Ref<Sprite> m_pSpriteNpc;
    Ref<Label> m_pLabelTitle, m_pLabelNpc, m_pLabelDesc, m_pLabelBP, m_pLabelDo, m_pLabelClose;
    Ref<Node> m_pNodeAccept, m_pNodeDone, m_pNodeRequest, m_pNodeDefinite, m_pNodeRandom, m_pNodeAward;
    Ref<Bar> m_pSpriteBP;
    Ref<UIMenuItemImage> m_pMenuItemAbandon;
};
