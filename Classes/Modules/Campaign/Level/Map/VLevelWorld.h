#pragma once

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class UISelector;

// The worlds of the campaign as a carousel of islands, with clouds over those that are still locked. The one
// in the middle leads to its scenes.
class VLevelWorld : public VScene {
public:
    // Begins with the visit's world.
    static Ref<VLevelWorld> createFromCCB(const StageVisit& visit = {}) {
        return loadView<VLevelWorld>("level_world.ccbi", visit);
    }

    void onEnter() override;
    std::string music() const override { return Music::Campaign; }

    explicit VLevelWorld(const StageVisit& visit = {});
    ~VLevelWorld() override;
    static const ViewBindings<VLevelWorld> bindings;

private:
    void showCarousel();
    Ref<Node> makeIsland(int row);
    void showSelected(int row);
    void showGuide();
    void onMenuSelect(const std::string& world);
    void onMenuLimit();

    StageVisit m_visit;
    Ref<Node> m_pNodeLimit, m_pNodeWorlds;
    Ref<MenuItem> m_pMenuItemLimit;
    Ref<Sprite> m_pSpriteLimitEdge, m_pSpriteNew;
    Ref<Node> m_pButtonLeft, m_pButtonRight;  // They only say that there is more.
    Ref<UISelector> m_pSelector;
    int m_nSelectedRow = 0;
    Guide m_guide;
};
