/*
 * Holds the scene, stage and team that a caller hands over, so that build() and the menu handlers
 * work from the same three values. createFromCCB() passes its arguments on to the constructor;
 * with none given, the scene and stage are empty and the team is -1.
 */
#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The map of one of the dungeon's scenes.
class VGuildSceneStage : public GuildPage {
public:
    std::string music() const override { return Music::Campaign; }

    // The details of `stage` open at once. `team` is proposed for the fight.
    static Ref<VGuildSceneStage> createFromCCB(const std::string& scene = {}, const std::string& stage = {},
                                               int team = -1) {
        return loadView<VGuildSceneStage>("guild_scene_stage.ccbi", scene, stage, team);
    }
    // The strings are taken by value and moved, so the page keeps its own copies and the caller's
    // may go.
    explicit VGuildSceneStage(std::string scene = {}, std::string stage = {}, int team = -1)
        : m_scene(std::move(scene)), m_stage(std::move(stage)), m_team(team) {}
    static const ViewBindings<VGuildSceneStage> bindings;

private:
    enum MarkerTag { SignTag, NumberTag, LevelTag, NameTag, HaloTag, CostTag };

    void build() override;
    const std::string& scene() const { return m_scene; }
    void updateStages();
    At addMarker(const std::string& stage, int index);
    void onMenuSelectStage(const std::string& stage);
    void onMenuBack() override;

    std::string m_scene, m_stage;
    int m_team;
    Ref<Sprite> m_pSpriteIcon, m_pSpriteMap;
    Ref<Label> m_pLabelName, m_pLabelRemain, m_pLabelCount;
    Ref<Node> m_pNodeStages;
};
