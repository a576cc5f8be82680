/*
 * Answers calls meant for a phone's shell with what a desk can do: a picture is copied into a
 * folder, and other apps get a line of text. Both functions only register answers, which run later
 * when the game calls.
 */
#include "app/Sharing.h"

#include <string>
#include <utility>

#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "platform/Browser.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"

void shareIntoFolder() {
    constexpr const char* ShareClass = "com/zozereror/game/MShare";
    ShellStandIn::answer(ShareClass, "canShare", [](const JsonValue&) { return true; });
    ShellStandIn::answer(ShareClass, "share", [](const JsonValue& arguments) {
        const auto picture = Files::read(JsonValue::parse(arguments[0].asText())["path"].asText());
        // Milliseconds keep the names apart: 1704254400.25 gives "shared/1704254400250.png".
        const std::string name =
            "shared/" + std::to_string(static_cast<long long>(Clock::now() * 1000)) + ".png";
        // On failure the game gets false, and neither the toast nor onShare follows.
        if (!picture || !Files::writeSafely(Files::writableDir() + name, *picture)) return false;
        toast("图片已存入 " + name + "，可以发给好友了");
        Shell::receive("onShare", JsonValue::list());
        return true;
    });
}

void sayWhatAPhoneWouldDo() {
    constexpr std::pair<const char*, const char*> Apps[] = {
        {"openFaceBook", "欢迎在手机上关注我们的 Facebook"},
        {"openTwitter", "欢迎在手机上关注我们的 Twitter"}};
    // Each answer holds its own pointer to a literal, which outlives this function's table.
    for (const auto& [method, line] : Apps)
        ShellStandIn::answer("com/zozereror/game/VELKORU", method, [line = line](const JsonValue&) {
            toast(line);
            return JsonValue();
        });
    Browser::onHandedOn = [](const std::string& url) {
        toast(url.starts_with("mailto:") ? "欢迎在手机上写信给客服" : "已在浏览器中打开");
    };
}
