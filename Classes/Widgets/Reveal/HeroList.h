#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// All the heroes that were just revealed, side by side. It takes the place of the reveal, over the page where
// they were won.
class HeroList : public VScene {
public:
    struct Manner {
        bool offersRaising = true;  // The ways to strengthening and awakening.
        std::string tip;
    };
    static Ref<HeroList> createHeroList(std::vector<std::string> heroes, const Manner& manner);

    void onEnter() override;
    bool hasRoomForNotices() const override { return false; }

    static const ViewBindings<HeroList> bindings;

private:
    void onMenuQuickStren();
    void onMenuQuickAwake();

    Ref<Node> m_pNodeList, m_pNodeRaise;
    Ref<Label> m_pLabelTip, m_pLabelMore;
    std::vector<std::string> m_heroes;
};
