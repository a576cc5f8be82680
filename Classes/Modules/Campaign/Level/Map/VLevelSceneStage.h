#pragma once

#include "Classes/Modules/Campaign/Level/Map/StageMap.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The scenes of a world on the left, the stages of the selected one on a map on the right. A second mode
// shows the limited-time scenes in the same way (LimitedMode.cpp).
class VLevelSceneStage : public VScene {
public:
    static Ref<VLevelSceneStage> createFromCCB(const StageVisit& visit = {}) {
        return loadView<VLevelSceneStage>("level_scene_stage.ccbi", visit);
    }
    explicit VLevelSceneStage(const StageVisit& visit = {});

    void onEnter() override;
    std::string music() const override { return Music::Campaign; }

    static const ViewBindings<VLevelSceneStage> bindings;

private:
    StageVisit visitNow() const;  // As it is now, for the pages that follow.
    void animateBadge();
    void showMode(bool isLimited);
    void showDouble();  // The badge of the activity that runs now.
    void showScenes(std::vector<std::string> scenes, bool isAnimated);
    void fillRow(At row, int index);
    StageMap::Showing showing() const;
    void openWantedStage();

    void loadNormal();
    void updateStages();
    void showTutorial();
    void tutorialStage();

    void loadLimit();
    void askLimitStages();
    void updateLimitStages();
    void updateTime();
    void flipTo(bool isLimited);

    void onMenuSelect(const std::string& scene);
    void onMenuSelectStage(const std::string& stage);
    void onMenuChest(int row);
    void onMenuNormal();
    void onMenuBadge();  // To the other of the two.
    void onMenuLimit();
    void onMenuBack();

    Ref<MenuItem> m_pMenuItemBack, m_pMenuItemReturn, m_pMenuItemNormal, m_pMenuItemLimit;
    Ref<Node> m_pNodeType, m_pNodeBg, m_pNodeTable, m_pNodeStages, m_pNodePosition;
    Ref<Sprite> m_pSpriteNew, m_pSpriteDouble, m_pSpriteMap;
    Ref<Label> m_pLabelTitle, m_pLabelTime;
    Ref<UITable> m_pTable;
    StageMap m_map;
    Guide m_guide;

    StageVisit m_asked;
    bool m_isLimited = false;
    std::string m_world, m_scene, m_wantedStage;
    std::vector<std::string> m_scenes;  // Of the rows.
    std::vector<MLevel::LimitScene> m_limitScenes;
};
