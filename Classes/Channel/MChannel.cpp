#include "Classes/Channel/MChannel.h"

#include "platform/Shell.h"

void MChannel::setServer_tw(const JsonValue& server) {
    Shell::call("com/zozereror/game/MChannel", "setServer_tw", {server.write()});
}
