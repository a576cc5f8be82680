/*
 * Damages a JSON reply on purpose, in a way that the same seed repeats exactly. spoilt makes one
 * Spoiler and sends it through the data one to three times; each trip walks down by random steps
 * and replaces one value where it stops. The trips share one generator, so adding, dropping or
 * reordering a draw changes what a given seed yields from there on.
 */
#include "tools/server/Spoiling.h"

#include <limits>
#include <random>
#include <string>
#include <vector>

namespace standin {

namespace {

using Limits = std::numeric_limits<std::int64_t>;

constexpr std::int64_t Extremes[] = {0,
                                     -1,
                                     999'999'999,
                                     2'147'483'647,
                                     2'147'483'648,
                                     -2'147'483'648,
                                     3'000'000'000,
                                     Limits::max(),
                                     Limits::min()};
constexpr const char* OddTexts[] = {
    "",           "card_0000",         "item_0", "dungeon_9_9_9",       "../../x", "-1",
    "%s%n%1%%9%", "</Red一</Img../x>", "</Red",  "99999999999999999999"};
constexpr const char* Strangers[] = {"null",      "true", "7",  "0.5",    "1e300",
                                     R"("oops")", "[]",   "{}", "[null]", R"({"x": null})"};

class Spoiler {
public:
    explicit Spoiler(std::uint32_t seed) : m_dice(seed) {}

    // Not the library's distributions: they differ from one library to the next.
    int below(std::size_t count) { return static_cast<int>(m_dice() % count); }

    // Each step down is drawn by itself, so that a long list doesn't get all the attention.
    void spoilWithin(JsonValue& whole) {
        // `whole` must have parts, since below(0) would divide by zero. spoilt checks this at the
        // top, and hasParts before each step down.
        JsonValue& part = whole.isList() ? whole.editItem(below(whole.size())) : whole.edit(nameIn(whole));
        // Goes deeper seven times in eight; otherwise a whole object or list is replaced at once.
        if (hasParts(part) && below(8) > 0)
            spoilWithin(part);
        else
            part = insteadOf(part);
    }

    static bool hasParts(const JsonValue& value) {
        return (value.isObject() || value.isList()) && !value.empty();
    }

private:
    std::string nameIn(const JsonValue& object) {
        std::vector<std::string> names;
        for (const JsonValue::Member member : object.members()) names.emplace_back(member.name);
        return names[below(names.size())];
    }

    // Two times in three a number stays a number and a text a text, which gets past a mere check
    // of the kind. Objects, lists, truth values and null become one of Strangers in any case.
    JsonValue insteadOf(const JsonValue& value) {
        const bool keepsKind = below(3) > 0;
        if (keepsKind && value.isNumber()) return Extremes[below(std::size(Extremes))];
        if (keepsKind && value.isText())
            return below(5) == 0 ? longText() : OddTexts[below(std::size(OddTexts))];
        return JsonValue::parse(Strangers[below(std::size(Strangers))]);
    }

    static std::string longText() {
        std::string text;
        // Makes 2000 characters, which are 6000 bytes in UTF-8.
        for (int i = 0; i < 1000; ++i) text += "很长";
        return text;
    }

    std::mt19937 m_dice;
};

}  // namespace

JsonValue spoilt(JsonValue data, std::uint32_t seed) {
    Spoiler spoiler(seed);
    if (Spoiler::hasParts(data))
        for (int left = 1 + spoiler.below(3); left > 0; --left) spoiler.spoilWithin(data);
    return data;
}

}  // namespace standin
