#pragma once

#include "Classes/Modules/Adventure/Drift/Areas/AreaPieces.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

class MapTile;
class VWButton;
class Walker;

// The map of an "area": its sub-areas, of which "subArea" or the last one walked is chosen, and its bosses.
// What has changed since the player last saw it is played before their eyes.
class VDriftMap : public VScene {
public:
    static Ref<VDriftMap> createFromCCB() { return loadView<VDriftMap>("drift_map.ccbi"); }
    static const ViewBindings<VDriftMap> bindings;
    VDriftMap();
    ~VDriftMap() override;

    void onEnter() override;
    void onEnterFinished() override;
    void onChildExit(View* child, const JsonValue& result) override;

private:
    std::string music() const override { return Music::Drift; }
    std::string selected() const;  // Empty: none.
    void layMap();
    void listBosses();
    void select(int index, bool walks);
    void showSelected(double glide);
    void showCost();
    void updateStatus();
    void showPassed();
    void showQuickGain(const JsonValue& award);
    bool isEyeOfUse() const;
    void teach();
    void teachCosts();
    void showDrift();
    void onMenuGo();
    void onMenuQuick();
    void onMenuEye();
    void onMenuAbandon();
    void onMenuAward() { showAwardsOfArea(this, m_area); }

    Ref<Sprite> m_pSpriteBg, m_pSpriteMap;
    Ref<Node> m_pNodeMap, m_pNodeTable, m_pNodeInfo, m_pNodeSPInfo, m_pNodeCost, m_pNodeChosen, m_pNodeChoose;
    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelProgress, m_pLabelBoss, m_pLabelEnergy;
    Ref<Bar> m_pSpriteProgress;
    Ref<UIMenuItemImage> m_pMenuItemGo, m_pMenuItemQuick, m_pMenuItemEye;
    Ref<UITable> m_bosses;
    std::vector<Ref<MapTile>> m_tiles;
    Weak<Walker> m_walker;
    Weak<VWButton> m_glow;
    std::string m_area;
    int m_selected = -1;
    Guide m_guide;
};
