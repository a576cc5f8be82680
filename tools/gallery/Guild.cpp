// No page opens or closes a board of the forum: open forum_board {"title": …}, or {"close": its place}.
#include "Classes/Modules/Guild/MGuild.h"
#include "tools/driver/PageSteps.h"

static const PageOpener forumBoard("forum_board", [](const JsonValue& board) {
    if (board.has("close")) return MGuild::deletePost(MGuild::postAtIndex(board["close"].asInt()), {});
    MGuild::newPost(board["title"].asText(), board["desc"].asText(), {});
});
