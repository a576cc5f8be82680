/*
 * Carries one command from its arguments to its reply. The constructor copies the player's state
 * twice; the command's work changes one copy through the methods here, and replyData compares it
 * with the other to find what the client must hear. A condition that doesn't hold throws a
 * Refusal, possibly after part of the work is done, so a refused Turn has to be dropped whole.
 * Chance comes from a seed in `kept`, unless a script has queued a result under the name of the
 * draw.
 */
#include "tools/server/Turn.h"

#include <algorithm>
#include <limits>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// What has to be applied to `before` to get `after`. Lists go whole.
JsonValue difference(const JsonValue& before, const JsonValue& after) {
    // Ends the recursion too: what isn't an object on both sides goes as it is now.
    if (!before.isObject() || !after.isObject()) return after;
    JsonValue changes = JsonValue::object();
    for (const auto& [name, value] : after.members())
        if (!before.has(name) || before[name] != value) changes.set(name, difference(before[name], value));
    // A null stands for a removed member. From {"a": 1, "b": {"x": 1, "y": 2}} to {"b": {"x": 1,
    // "y": 3}} the result is {"b": {"y": 3}, "a": null}.
    for (const auto& [name, value] : before.members())
        if (!after.has(name)) changes.set(name, nullptr);
    return changes;
}

// Of these a client learns as much from what has changed.
bool isMerged(const std::vector<std::string>& path) {
    constexpr std::string_view Merged[] = {"player", "inbox", "bag"};
    // A path must lead below one of these: {"player", "gold"} counts, {"player"} alone doesn't.
    return path.size() > 1 && std::ranges::count(Merged, path[0]) > 0;
}

std::int64_t saturated(std::int64_t amount) {
    return std::clamp(amount, -Turn::MostAmount, Turn::MostAmount);
}

// A hero may come as {"num": 2, "level": 10}: only the number grows.
JsonValue multiplied(const JsonValue& amount, int times) {
    if (!amount.isObject()) {
        // Worked out as a double, in which a product too large for 64 bits can still be clamped.
        // MostAmount lies below 2^53, so the limit itself is exact.
        const double each = amount.isNumber() ? amount.toDouble() : amount.toInt(), most = Turn::MostAmount;
        return static_cast<std::int64_t>(std::clamp(each * times, -most, most));
    }
    JsonValue product = amount;
    // Without "num" each member grows: three times {"item_1": 2} is {"item_1": 6}. With it,
    // {"num": 2, "level": 10} becomes {"num": 6, "level": 10}.
    for (const auto& [name, value] : amount.members())
        if (!amount.has("num") || name == "num") product.set(name, multiplied(value, times));
    return product;
}

// Counts under the innermost names: {"item_1": 2} of the kind "item" raises "spent:item_1" by 2,
// and "spent:item" not at all.
void countSpending(Turn& turn, std::string_view kind, const JsonValue& amount) {
    if (!amount.isObject()) return deeds::raise(turn, "spent:" + std::string(kind), amount.asInt64());
    for (const auto& [id, each] : amount.members())
        countSpending(turn, id, each.isObject() ? each["num"] : each);
}

}  // namespace

// m_before and m_lastCommand are made from `state` and `kept`, which works because the class
// declares those two earlier. For a player without "seen" the last command counts as given now.
Turn::Turn(const JsonValue& player, JsonValue asked, Library& library)
    : command(std::move(asked)),
      state(player["state"]),
      kept(player["kept"]),
      m_before(state),
      m_library(library),
      m_lastCommand(kept.has("seen") ? timeOf(kept["seen"]) : now()) {}

int Turn::number(int place) const {
    const JsonValue& given = command[place];
    // Clamped while still a double, since converting one that doesn't fit into an int is
    // undefined.
    return static_cast<int>(
        std::clamp<double>(given.isNumber() ? given.toDouble() : given.toInt(), -MostCount, MostCount));
}

int Turn::count(int place, int most) const {
    require(number(place) >= 1 && number(place) <= most, "数量不正确");
    return number(place);
}

const JsonValue& Turn::counts(const JsonValue& named) {
    require(named.isObject() && !named.empty(), "数量不正确");
    for (const auto& [id, count] : named.members())
        require(count.isInt() && count.asInt64() >= 1 && count.asInt64() <= MostCount, "数量不正确");
    return named;
}

std::string Turn::nameFrom(const JsonValue& wanted) {
    constexpr int Longest = 8;
    const std::string name(trim(wanted.textView()));
    // The length is in characters, not bytes, so eight Chinese ones pass.
    require(!name.empty() && countCharacters(name) <= Longest && name == onOneLine(name),
            "名字需要一至八个字");
    return name;
}

void Turn::refuse(std::string reason, int errorId) { throw Refusal{errorId, std::move(reason)}; }

void Turn::require(bool holds, std::string reason, int errorId) {
    if (!holds) refuse(std::move(reason), errorId);
}

const JsonValue& Turn::row(const std::string& file, std::string_view id) const {
    require(table(file).has(id), "数据不存在");
    return table(file)[id];
}

// Steps a linear congruential generator whose state stays in `kept`, wrapping in unsigned 64 bits.
// The result comes from the upper half, as the low bits of such a generator repeat soon. For 1 to
// 6 the span is 5, and the remainder by 6 adds 0 to 5 to the 1. When `highest` is below `lowest`,
// the span is 0 and `lowest` comes.
int Turn::random(int lowest, int highest) {
    const std::uint64_t seed =
        static_cast<std::uint64_t>(kept["seed"].asInt64()) * 6364136223846793005u + 12345;
    kept.set("seed", static_cast<std::int64_t>(seed));
    const auto span = static_cast<std::uint64_t>(std::max(std::int64_t{highest} - lowest, std::int64_t{0}));
    return static_cast<int>(lowest + static_cast<std::int64_t>((seed >> 32) % (span + 1)));
}

std::string Turn::draw(const JsonValue& weights) {
    int sum = 0;
    for (const auto& [name, weight] : weights.members()) sum += weight.toInt();
    // With {"a": 30, "b": 70} a roll of 30 leaves 0 at "a" and takes it; 31 leaves 1 there and
    // goes on to "b". When all weights are 0 the roll is 1, nothing brings it down, and the result
    // is empty.
    int left = random(1, sum);
    for (const auto& [name, weight] : weights.members())
        if ((left -= weight.toInt()) <= 0) return std::string(name);
    return {};
}

JsonValue Turn::takeFixed(std::string_view name) {
    // A copy, because the entry leaves the queue right after: each fixed result serves once. The
    // seed doesn't move for it.
    const JsonValue fixed = kept["draws"][name][0];
    if (!fixed.isNull()) kept.edit("draws").edit(name).removeItem(0);
    return fixed;
}

int Turn::random(std::string_view name, int lowest, int highest) {
    const JsonValue fixed = takeFixed(name);
    return fixed.isNull() ? random(lowest, highest) : std::max(lowest, std::min(fixed.toInt(), highest));
}

bool Turn::chance(std::string_view name, int percent) {
    const JsonValue fixed = takeFixed(name);
    return fixed.isNull() ? chance(percent) : fixed.textView() == "yes";
}

std::string Turn::draw(std::string_view name, const JsonValue& weights) {
    const JsonValue fixed = takeFixed(name);
    if (fixed.isNull()) return draw(weights);
    require(weights.has(fixed.toText()), "the script's " + fixed.toText() + " can't be drawn here");
    return fixed.toText();
}

int Turn::newSerial() {
    kept.set("serial", bounded(kept["serial"]) + 1);
    return kept["serial"].asInt();
}

JsonValue& Turn::edit(Path path) {
    JsonValue* value = &state;
    for (const std::string_view name : path) value = &value->edit(name);
    return *value;
}

void Turn::take(Path path, const JsonValue& amount, const char* lack) {
    // A negative amount would add instead of take.
    require(amount.isInt() && amount.asInt64() >= 0, "数量不正确");
    require(edit(path).asInt64() >= amount.asInt64(), lack);
    add(path, -amount.asInt64());
}

void Turn::remove(Path path) {
    JsonValue* owner = &state;
    // Stops one name short, at the owner of the last one, so the path needs at least one name.
    for (const auto* name = path.begin(); name + 1 != path.end(); ++name) owner = &owner->edit(*name);
    owner->remove(path.end()[-1]);
}

void Turn::give(const JsonValue& award, int times) {
    for (const auto& [kind, each] : award.members()) {
        const JsonValue amount = multiplied(each, times);
        if (const Goods* goods = Goods::find(kind))
            goods->give(*this, amount);
        else
            add({"player", kind}, amount.asInt64());
    }
}

// Takes one kind after the other, so a shortage of the second shows when the first is already gone
// from `state`; dropping the refused turn undoes that. A price of {"gold": 10} paid three times
// takes 30 and counts 30 as spent.
void Turn::pay(const JsonValue& price, int times) {
    for (const auto& [kind, each] : price.members()) {
        const JsonValue amount = multiplied(each, times);
        if (const Goods* goods = Goods::find(kind)) {
            require(goods->take != nullptr, "不能用它支付");
            goods->take(*this, amount);
        } else {
            take({"player", kind}, amount,
                 kind == "gold"   ? "钻石不足"
                 : kind == "coin" ? "金币不足"
                                  : "资源不足");
        }
        countSpending(*this, kind, amount);
        if (amount.isInt()) noteCharge(kind, amount);
    }
}

// For scripts, which hold it against what the player was told.
void Turn::noteCharge(std::string_view kind, const JsonValue& amount) {
    addTo(m_charged.edit(kind), amount.asInt64());
    // m_charged adds up over the turn: payments of 10 and then 5 gold leave 15 under the command's
    // name, in place of what an earlier run of that command left there.
    kept.edit("charged").set(text(0), m_charged);
}

// What has an answer of its own stays out: where a reply lacks it, that means something.
JsonValue Turn::recordBeside(const JsonValue& changes) const {
    JsonValue data = state;
    for (const char* own : {"guanka", "guanka_award", "check_status", "piaoliu", "clan", "trialarena"})
        data.remove(own);
    data.edit("samurai").remove("lineup");
    for (const auto& [name, value] : told.members()) data.remove(name);
    Module::updateData(data, changes);
    return data;
}

JsonValue Turn::replyData(Telling telling) const {
    JsonValue data = difference(m_before, state);
    // The order matters from here on: whole parts are laid over the differences, and `told` comes
    // last because it goes over both.
    if (telling == Telling::More) data = recordBeside(data);
    for (const auto& path : m_wholes) {
        if (telling == Telling::Less && (text(0) == "player.sleep_reload" || isMerged(path))) continue;
        const JsonValue* whole = &state;
        JsonValue* place = &data;
        for (const std::string& name : path) whole = &(*whole)[name], place = &place->edit(name);
        *place = *whole;
    }
    if (told.isObject()) Module::updateData(data, told);
    return data;
}

int Turn::bounded(const JsonValue& number, int most) {
    // std::clamp needs an upper end that isn't below the lower one, hence a negative `most` counts
    // as 0.
    return static_cast<int>(std::clamp<std::int64_t>(number.asInt64(), 0, std::max(most, 0)));
}

calendar::Time Turn::timeOf(const JsonValue& time) { return bounded(time, std::numeric_limits<int>::max()); }

void Turn::addTo(JsonValue& number, std::int64_t amount) {
    // Both sides are cut to MostAmount before they are added, so the sum can't overflow 64 bits;
    // then the sum is cut as well.
    number = saturated(saturated(number.asInt64()) + saturated(amount));
}

}  // namespace standin
