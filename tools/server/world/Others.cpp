/*
 * Makes up the other players from a table, their numbers and the clock, so the same question at
 * the same moment gets the same answer. FirstDay builds everybody as at the start; Ageing brings
 * copies of them to the present and lays over them what `kept` holds under "others". Lookups hand
 * out such copies, so a change to one is lost: moveToGuild() has to write to `kept` instead.
 * Visits, contest results and acts are thrown from dice whenever they are asked for.
 */
#include "tools/server/world/Others.h"

#include <algorithm>

#include "tools/server/commands/Player/Player.h"

namespace standin {

using namespace calendar;

namespace {

constexpr int FirstUid = 9001;
// CodeStride shares no factor with Codes, so codes don't repeat within the first 400000 numbers.
// Number 0 gets 107919, number 1 gets 115838, and all lie from 100000 to 499999.
constexpr int FirstCode = 100000, CodeStride = 7919, Codes = 400000;  // The players' own lie above these.

const JsonValue& termsOf(const Turn& turn) { return turn.table("json/others.json"); }
int topLevelOf(const Turn& turn) { return turn.table("json/user_exp.json").size(); }

std::vector<std::string> allNames(const JsonValue& parts) {
    std::vector<std::string> names;
    for (const JsonValue& first : parts[0].items())
        for (const JsonValue& second : parts[1].items()) names.push_back(first.asText() + second.asText());
    // The topic is fixed, so each number finds the same name every time, as long as the table's
    // parts stay as they are.
    Dice("names").shuffle(names);
    return names;
}

// The guilds take their members from among those who have the level for it.
void fillGuilds(const JsonValue& terms, std::vector<Other>& everybody) {
    // These point into the vector, so it mustn't grow while they are in use: FirstDay calls this
    // only after its last push_back.
    std::vector<Other*> free;
    for (Other& other : everybody)
        if (!other.isRegular && other.level >= terms["guild_level"].asInt()) free.push_back(&other);
    for (const auto& [id, guild] : terms["guilds"].members())
        for (int seat = 0; seat < guild["members"].asInt() && !free.empty(); ++seat) {
            // Taken from the back, the highest numbers first, and removed at once so that nobody
            // joins two guilds. If too few are free, the guilds that come last stay short or
            // empty.
            free.back()->guild = id;
            free.pop_back();
        }
}

// Everybody as on the player's first day. A regular's level is how far they are ahead.
struct FirstDay {
    explicit FirstDay(const Turn& turn) {
        const JsonValue& terms = termsOf(turn);
        const std::vector<std::string> names = allNames(terms["names"]);
        for (int number = 0; number < terms["count"].asInt(); ++number) {
            // Sign, level and zeal come from this one sequence of throws. Another throw in
            // between, or another order, would change everybody.
            Dice dice("player", number);
            Other other{.number = number,
                        .uid = std::to_string(FirstUid + number),
                        .code = std::to_string(FirstCode + (number + 1) * CodeStride % Codes)};
            if (const JsonValue& regular = terms["regulars"][other.uid]; !regular.isNull()) {
                other.name = regular["name"].asText();
                other.sign = regular["sign"].asText();
                other.guild = regular["guild"].asText();
                other.level = regular["ahead"].asInt();
                other.zeal = regular["zeal"].asInt();
                other.isRegular = true;
            } else {
                // A regular's number uses up its place in the names too. at() throws if the table
                // yields fewer names than there are players.
                other.name = names.at(number);
                other.sign = dice.pick(terms["signs"]).asText();
                other.level = dice.roll(1, terms["highest_level"].asInt());
                // At level 40 this gives 21 to 75. The cap leaves even the keenest at 90.
                other.zeal = std::min(other.level / 2 + dice.roll(1, 55), 90);
            }
            everybody.push_back(std::move(other));
        }
        fillGuilds(terms, everybody);
    }
    std::vector<Other> everybody;
};

// Brings them from the first day to the present.
class Ageing {
public:
    // The days are game days, turning at 5:00. They stop at 0, in case the clock is set to before
    // the player was made.
    explicit Ageing(const Turn& turn)
        : m_fates(turn.kept["others"]),
          m_ownLevel(levelOf(turn)),
          m_topLevel(topLevelOf(turn)),
          m_days(std::max<Time>(
              Daily.numberAt() - Daily.numberAt(turn.state["player"]["create_time"].asInt64()), 0)) {}

    Other operator()(Other other) const {
        constexpr int Halfway = 3000;  // Days times zeal, after which half the way to the top is gone.
        const Time played = m_days * other.zeal;
        // Someone of level 20 and zeal 50 has played 3000 after 60 days. With a top of 100 they
        // gain 80 * 3000 / 6000 = 40 and stand at 60. The top itself is approached but not reached
        // this way.
        other.level += other.isRegular
                           ? m_ownLevel
                           : static_cast<int>((m_topLevel - other.level) * played / (played + Halfway));
        if (const JsonValue& fate = m_fates[other.uid]; !fate.isNull()) {
            if (fate.has("name")) other.name = fate["name"].asText();
            other.guild = guildOf(other);
            if (fate.has("level")) other.level = Turn::bounded(fate["level"]);
        }
        // Comes last, because a regular's lead may carry them past the top, and a level from
        // `kept` may lie outside the range too.
        other.level = std::clamp(other.level, 1, m_topLevel);
        return other;
    }

    // Apart from the rest, so that membersOf() can sort people out before it ages them. An empty
    // text in `kept` counts as well: it takes them out of their guild.
    std::string guildOf(const Other& other) const {
        const JsonValue& moved = m_fates[other.uid]["guild"];
        return moved.isNull() ? other.guild : moved.asText();
    }

private:
    const JsonValue& m_fates;
    int m_ownLevel, m_topLevel;
    Time m_days;
};

// Time is cut into slots, and each holds one act.
Act actOfSlot(std::string_view kind, int who, Time slot, Time every) {
    Dice dice(kind, who, slot);
    // With slots of 3600 seconds, slot 10 has its act somewhere from 36000 to 39599. The dice go
    // out after this throw, so the caller's own throws go on from there.
    const Time time = slot * every + dice.roll(0, static_cast<int>(every) - 1);
    return {time, dice};
}

}  // namespace

Time Other::lastVisit() const {
    // The keener, the shorter the slot: about 54 minutes at zeal 100, two days at 10, and ten days
    // at 1.
    const Time every = 20 * minute + 30 * day / (zeal * zeal / 8 + 3), slot = now() / every;
    const Time visit = actOfSlot("visit", number, slot, every).time;
    // This slot's visit may still lie ahead. The one before is surely past, since its slot is
    // over.
    return visit <= now() ? visit : actOfSlot("visit", number, slot - 1, every).time;
}

std::int64_t Other::effort(std::string_view contest, Span span, std::int64_t most) const {
    // Seeded with the beginning of the span, so the throws hold for the whole contest and the
    // result only grows; the next run throws anew.
    Dice dice(contest, number, span.begin);
    if (span.end <= span.begin || !dice.chance(zeal + 20)) return 0;
    // From 0 to 1, and cubed below to set the keen far apart. Zeal 50 and a throw of 80 give 0.4,
    // so about 64 of 1000 at the end and 32 halfway through.
    const double keenness = zeal * dice.roll(70, 100) / 10000.0;
    // The extra second makes the share whole in the last second inside the span. Before the
    // beginning it is 0.
    const double passed = static_cast<double>(std::clamp(now() + 1, span.begin, span.end) - span.begin) /
                          static_cast<double>(span.end - span.begin);
    return static_cast<std::int64_t>(static_cast<double>(most) * keenness * keenness * keenness * passed);
}

namespace others {

std::vector<Other> all(const Turn& turn) {
    std::vector<Other> everybody = onFirstDay(turn);
    const Ageing aged(turn);
    for (Other& other : everybody) other = aged(std::move(other));
    return everybody;
}

const std::vector<Other>& onFirstDay(const Turn& turn) { return turn.remembered<FirstDay>().everybody; }

std::optional<Other> find(const Turn& turn, std::string_view uid) {
    const std::vector<Other>& everybody = onFirstDay(turn);
    const auto found = std::ranges::find(everybody, uid, &Other::uid);
    return found == everybody.end() ? std::nullopt : std::optional(Ageing(turn)(*found));
}

Other of(const Turn& turn, std::string_view uid) {
    const std::optional<Other> other = find(turn, uid);
    turn.require(other.has_value(), "找不到这位玩家");
    return *other;
}

std::vector<Other> nearLevel(const Turn& turn, int level, int count) {
    std::vector<Other> found = all(turn);
    // Where two are equally close, the lower number comes first, because the sort is stable.
    std::ranges::stable_sort(found, {},
                             [&](const Other& other) { return std::abs(std::int64_t{other.level} - level); });
    // Without the upper bound, resize() would fill up with blank players; a negative count gives
    // none.
    found.resize(std::clamp<std::ptrdiff_t>(count, 0, std::ssize(found)));
    return found;
}

std::vector<OtherGuild> guilds(const Turn& turn) {
    std::vector<OtherGuild> found;
    for (const auto& [id, guild] : termsOf(turn)["guilds"].members()) {
        const JsonValue& renamed = turn.kept["guilds"][id]["name"];
        found.push_back({std::string(id), (renamed.isText() ? renamed : guild["name"]).asText()});
    }
    return found;
}

std::vector<Other> membersOf(const Turn& turn, std::string_view guild) {
    std::vector<Other> members;
    const Ageing aged(turn);
    // Only those who belong are aged. An empty guild finds the players who have none.
    for (const Other& other : onFirstDay(turn))
        if (aged.guildOf(other) == guild) members.push_back(aged(other));
    return members;
}

void moveToGuild(Turn& turn, std::string_view uid, std::string_view guild) {
    // Called only for its refusal, so that nothing is written for an unknown uid.
    of(turn, uid);
    turn.kept.edit("others").edit(uid).set("guild", guild);
}

std::vector<Act> actsSinceLastCommand(const Turn& turn, std::string_view kind, Time every, int most) {
    std::vector<Act> acts;
    // Goes back from the present, so that `most` cuts off the oldest; the reversal below restores
    // the order. No player has the number -1, so these throws are apart from anyone's own.
    for (Time slot = now() / every; slot >= turn.lastCommand() / every && std::ssize(acts) < most; --slot)
        if (const Act act = actOfSlot(kind, -1, slot, every);
            act.time > turn.lastCommand() && act.time <= now())
            acts.push_back(act);
    std::ranges::reverse(acts);
    return acts;
}

}  // namespace others

}  // namespace standin
