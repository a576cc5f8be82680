#pragma once

#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

// A question about a crop, which shows the seed and what it yields.
class VWFarmCrop : public VWQuestion {
protected:
    VWFarmCrop() : VWQuestion(modalDialog()) {}
    void showCrop(const std::string& seed, int count);

    Ref<Node> m_pNodeCrop;
};

// Whether to plant it.
class VWFarmPlant : public VWFarmCrop {
public:
    static Ref<VWFarmPlant> createFromCCB(const std::string& seed, Answer answer);
    static const ViewBindings<VWFarmPlant> bindings;

    void onEnter() override;

private:
    void onMenuPlant();

    Ref<Node> m_pMenuItemPlant;
    Ref<Label> m_pLabelTime;
    Guide m_guide;
};

// Whether to ripen it at once, free or for diamonds.
class VWFarmRipen : public VWFarmCrop {
public:
    static Ref<VWFarmRipen> createFromCCB(int field, Answer answer);
    static const ViewBindings<VWFarmRipen> bindings;

private:
    Ref<Label> m_pLabelQuestion;
};
