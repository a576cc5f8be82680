// No page opens or closes a board of the forum. This does the one, and on its answer the other.
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/ViewBase/VScene.h"
#include "tools/driver/PageSteps.h"

static const PageOpener forumBoard("forum_board", [](const JsonValue& board) {
    MGuild::newPost(board["title"].asText(), board["desc"].asText(),
                    {VScene::running(), [](VScene&, const std::string& id) { MGuild::deletePost(id, {}); }});
});

static const PageOpener dungeon("VGuildSceneStage", [](const JsonValue& wanted) {
    MGuildMission::showGuildLevel(wanted["scene"].asText(), wanted["stage"].asText());
});
