#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// One title, large. Its parameters name it: {"title_id": …}. No page leads here.
class VWTitle : public VWidget {
public:
    static Ref<VWTitle> createFromCCB() { return loadView<VWTitle>("title_details.ccbi"); }
    static const ViewBindings<VWTitle> bindings;
    VWTitle() : VWidget(modalDialog()) {}

    void onEnter() override;

private:
    void onMenuBackCity();

    Ref<Sprite> m_pSprite_gl;
    Ref<Label> m_pLabelName, m_pLabelReward;
};
