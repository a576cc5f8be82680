/*
 * Checks with the shell that sharing is possible, takes a screenshot and passes its path on with
 * the caller's parameters as JSON text. An empty path ends the attempt before the shell is asked
 * to share.
 */
#include "Classes/Channel/MShare.h"

#include "Classes/ModuleBase/ClientSettings.h"
#include "libs/UI/UITool.h"
#include "platform/Shell.h"

namespace {
constexpr const char* ShareClass = "com/zozereror/game/MShare";
}

bool MShare::canShare() { return Shell::call(ShareClass, "canShare").asBool(); }

bool MShare::share(JsonValue parameters) {
    if (!canShare()) return false;
    const std::string path = UITool::screenshot(std::to_string(ClientSettings::PackNumber) + "/logo.png");
    if (path.empty()) return false;
    parameters.set("path", path);
    return Shell::call(ShareClass, "share", {parameters.write()}).asBool();
}
