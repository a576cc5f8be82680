#include "Classes/Channel/Analytics.h"

#include "platform/Shell.h"

namespace {
constexpr const char* Adjust = "com/zozereror/game/AdjustSDK";
constexpr const char* Vantorix = "com/zozereror/game/VantorixSDK";
}  // namespace

void Analytics::playerCreated(const std::string& uid, const std::string& server, const std::string& name) {
    Shell::call(Adjust, "trackEventContent", {newPlayerToken, "uid", uid});
    Shell::call(Vantorix, "trackSignin", {uid, uid, server, 1});
    Shell::call(Vantorix, "trackRegistration", {uid, uid, 0, 0});
    Shell::call(Vantorix, "trackRoleCreate", {uid, uid, server, 1, name});
}
