/*
 * Sets two effects to play in the middle of the running scene, unless that is a battle.
 */
#include "Classes/Wiring/LevelUp.h"

#include "Classes/Battle/Scene/BattleScene.h"
#include "engine/Director.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void celebrateLevel() {
    constexpr int AbovePage = 1003370;
    Node* scene = Director::instance().runningScene();
    if (!scene || VScene::running<BattleScene>()) return;
    // The callback holds the scene as a bare pointer, so it must not run once the scene is gone.
    scene->once(1, "level_up", [scene] {
        for (const char* name : {"level_up", "level_words"})
            playEffect(scene, {.folder = "download/animates/other/",
                               .name = name,
                               .place = View::SCREEN_CENTER(),
                               .z = AbovePage});
    });
}
