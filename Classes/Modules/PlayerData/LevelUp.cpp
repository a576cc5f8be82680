/*
 * Plays the level-up effect in the centre of the running scene, after a short delay and above the
 * page; without a scene, or during a battle, nothing is scheduled.
 */
#include "Classes/Modules/PlayerData/LevelUp.h"

#include "Classes/Battle/Scene/BattleScene.h"
#include "engine/Director.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void celebrateLevel() {
    constexpr int AbovePage = 1003370;
    Node* scene = Director::instance().runningScene();
    if (!scene || VScene::running<BattleScene>()) return;
    scene->once(1, "level_up", [scene] {
        playEffect(scene, {.folder = "download/animates/other/",
                           .name = "level_up",
                           .place = View::SCREEN_CENTER(),
                           .z = AbovePage});
    });
}
