#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class SignInGrid;

// The month's sign-in, with which a day's first login begins. It signs in by itself, and stamps the days
// whose awards have come.
class VCheckInCumulate : public VScene {
public:
    static Ref<VCheckInCumulate> createFromCCB() { return loadView<VCheckInCumulate>("qiandao"); }
    static const ViewBindings<VCheckInCumulate> bindings;

    void onEnter() override;
    std::string music() const override { return Music::City; }

private:
    void signIn();
    void showDays();
    void onMenuBackCity();

    Ref<Node> m_pNodeTable;
    Ref<Label> m_pLabelCheckNum;
    Ref<Sprite> m_pSpriteLeader;
    SignInGrid* m_grid = nullptr;  // Belongs to its holder.
};
