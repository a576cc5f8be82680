#include "Classes/Channel/MChannel.h"

#include "platform/Shell.h"

namespace {
constexpr const char* ChannelClass = "com/zozereror/game/MChannel";
constexpr const char* TitleClass = "com/zozereror/game/VELKORU";
}  // namespace

void MChannel::setServer_tw(const JsonValue& server) {
    Shell::call(ChannelClass, "setServer_tw", {server.write()});
}
void MChannel::setRole_tw(const JsonValue& role) { Shell::call(ChannelClass, "setRole_tw", {role.write()}); }

void MChannel::loginOut() { Shell::call(TitleClass, "loginOutMsg"); }
void MChannel::openFacebook() { Shell::call(TitleClass, "openFaceBook"); }
void MChannel::openTwitter() { Shell::call(TitleClass, "openTwitter"); }
