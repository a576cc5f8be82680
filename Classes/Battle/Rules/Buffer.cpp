/*
 * Turns records of the skill data into effects, and tells what a passive one adds at a given
 * health. The missing effect name falls back to the buffer's own.
 */
#include "Classes/Battle/Rules/Buffer.h"

#include "Classes/Battle/Rules/Effect.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// Stands in for any round count below 1, so that counting down doesn't end the buffer within a
// wave.
constexpr int endlessRounds = 9'999'999;
constexpr int whileHealthIsLow = 1;

}  // namespace

Buffer Buffer::createBuffer(std::string_view name, const JsonValue& record) {
    const int rounds = scriptInt(record["round"]);
    return {
        .name = std::string(name),
        .effectType = record["effect"].isNull() ? std::string(name) : record["effect"].asText(),
        .value = scriptInt(record["value"]),
        .round = rounds < 1 ? endlessRounds : rounds,
        .isHelpful = record["helpful"].asInt32() == 1,
    };
}

int Buffer::getBufTag() const {
    const Effect* effect = Effect::find(name);
    return effect ? effect->tag : Effect::SharedTag;
}

PassvieBuffer PassvieBuffer::createBuf(std::string_view name, const JsonValue& record) {
    return {
        .name = std::string(name),
        .value = scriptInt(record["value"]),
        .passiveType = scriptInt(record["condition_type"]),
        .passiveValue = scriptInt(record["condition_val"]),
    };
}

int PassvieBuffer::getValue(double hpPercent) const {
    // The percentage is rounded up before comparing: with a limit of 30, 29.4 counts as 30 and
    // gives the value, 30.2 counts as 31 and gives 0.
    return passiveType == whileHealthIsLow && passiveValue >= roundedUp(hpPercent) ? value : 0;
}

}  // namespace rules
