/*
 * Colours and fades the farm's nodes between day and night. Both the first call and the later
 * fades end in showLight, whose night runs from 0 for full day to 1 for full night. A timer on the
 * page compares the clock's answer with the last one each second and starts a fade of one second
 * when it flips.
 */
#include "Classes/Modules/Social/Farm/Land/FarmLight.h"

#include <cmath>

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

constexpr Color Moonlit{118, 134, 190};

Color tintOf(float night) {
    // Each channel slides from 255 to Moonlit's own: at night 0.5 red is 255 + (118 - 255) * 0.5 =
    // 186.5, cut to 186.
    const auto mix = [night](int dark) {
        return static_cast<std::uint8_t>(std::lerp(255.f, float(dark), night));
    };
    return {mix(Moonlit.r), mix(Moonlit.g), mix(Moonlit.b)};
}

void showLight(const FarmLight& light, float night) {
    const auto fade = [](Node* node, float share) {
        UITool::setOpacityWith(node, static_cast<int>(255 * share));
        // A node that has faded out entirely is hidden, not just transparent.
        node->setVisible(share > 0);
    };
    for (Node* node : light.tinted) UITool::setColorWith(node, tintOf(night));
    for (Node* node : light.byDay) fade(node, 1 - night);
    for (Node* node : light.byNight) fade(node, night);
}

}  // namespace

bool isDayOnFarm() {
    const long clock = ServerClock::nowClock();
    return clock >= 6 * durations::hour && clock < 18 * durations::hour;
}

void followDaylight(Node& page, FarmLight light) {
    showLight(light, !isDayOnFarm());
    page.every(1, "daylight", [&page, light, wasDay = isDayOnFarm()]() mutable {
        const bool isDay = isDayOnFarm();
        // The new state is stored before the comparison, so each change starts one fade only.
        if (std::exchange(wasDay, isDay) == isDay) return;
        page.run(act::custom(1, [light, isDay](Node&, float t) { showLight(light, isDay ? 1 - t : t); }));
    });
}
