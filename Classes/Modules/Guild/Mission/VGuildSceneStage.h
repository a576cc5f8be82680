#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The map of the dungeon's scene that "scene" names. Its parameters go on to the battle as the launch.
class VGuildSceneStage : public GuildPage {
public:
    std::string music() const override { return Music::Campaign; }

    static Ref<VGuildSceneStage> createFromCCB() {
        return loadView<VGuildSceneStage>("guild_scene_stage.ccbi");
    }
    static const ViewBindings<VGuildSceneStage> bindings;

private:
    enum MarkerTag { SignTag, NumberTag, LevelTag, NameTag, HaloTag, CostTag };

    void build() override;
    std::string scene() const;
    void updateStages();
    At addMarker(const std::string& stage, int index);
    void onMenuSelectStage(const std::string& stage);
    void onMenuBack() override;

    Ref<Sprite> m_pSpriteIcon, m_pSpriteMap;
    Ref<Label> m_pLabelName, m_pLabelRemain, m_pLabelCount;
    Ref<Node> m_pNodeStages;
};
