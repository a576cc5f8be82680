#include "app/Sharing.h"

#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"

void shareIntoFolder() {
    constexpr const char* ShareClass = "com/zozereror/game/MShare";
    ShellStandIn::answer(ShareClass, "canShare", [](const JsonValue&) { return true; });
    ShellStandIn::answer(ShareClass, "share", [](const JsonValue& arguments) {
        const auto picture = Files::read(JsonValue::parse(arguments[0].asText())["path"].asText());
        const std::string name =
            "shared/" + std::to_string(static_cast<long long>(Clock::now() * 1000)) + ".png";
        if (!picture || !Files::writeSafely(Files::writableDir() + name, *picture)) return false;
        Shell::receive("onShare", JsonValue::list());
        return true;
    });
}
