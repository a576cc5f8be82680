/*
 * Derives from an event's table row and the state of its cell the icon, the light won or lost, and
 * the chance of a box's special prize.
 */
#include "Classes/Modules/Adventure/Chess/ChessEvent.h"

#include <algorithm>

std::string ChessEvent::icon() const {
    if (isUnknown()) return "item_lost.png";
    constexpr const char* Names[] = {"", "4", "fz", "", "mj", "2", "1", "3", "x"};
    // The type is the index into Names. Types without a picture, or outside the list, give an
    // empty name.
    if (type() < 0 || type() >= std::ssize(Names) || !*Names[type()]) return {};
    const std::string times = type() == chess::Multiplier ? row["event_effect"].toText() : "";
    return std::string("ui/drift/cyly_sj_") + Names[type()] + times + ".png";
}

Amount ChessEvent::light() const {
    const Amount amount = row["event_effect"]["light"].asAmount();
    return effect() == chess::LightWon ? amount : effect() == chess::LightLost ? -amount : 0;
}

std::string ChessEvent::chanceOfSpecial() const {
    const std::int64_t special =
        std::max(0, row["event_box_special"]["weight"].asInt() + cell["box_num"].asInt());
    std::int64_t total = special;
    for (const JsonValue& prize : row["event_effect"].items()) total += std::max(0, prize["weight"].asInt());
    // With a weight of 50, a box_num of 7 and other prizes of 100 in all, 57 * 1000 / 157 gives
    // 363, shown as "36.3".
    const std::int64_t perMille = total > 0 ? special * 1000 / total : 0;
    return std::to_string(perMille / 10) + (perMille % 10 ? '.' + std::to_string(perMille % 10) : "");
}
