// What the other players have: heroes, equipment, a title and their way through the campaign.
#include <algorithm>
#include <map>

#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace others {
namespace {

constexpr int EquipSlots = 4, LevelOfEquipment = 12, LevelOfTitles = 20, Treasure = 4;

const JsonValue& termsOf(const Turn& turn) { return turn.table("json/others.json"); }
const JsonValue& heroTypes(const Turn& turn) { return turn.table("json/samurai_list.json"); }

// What can be had, by grade.
struct Choices {
    // Leaders are kept out of the grades, because typesOf() offers everybody just their own one.
    explicit Choices(const Turn& turn) {
        for (const auto& [sid, type] : heroTypes(turn).members())
            if (type["handbook"].toInt() == 1 && type["off"].toInt() == 0 && !isLeader(turn, sid))
                heroes[type["star"].asInt()].emplace_back(sid);
        for (const auto& [eid, row] : turn.table("json/equip.json").members())
            pieces[{row["type"].asInt(), row["quality"].asInt()}].emplace_back(eid);
    }
    static bool isLeader(const Turn& turn, std::string_view sid) {
        const auto leaders = termsOf(turn)["leaders"].items();
        return std::ranges::find(leaders, JsonValue(sid)) != leaders.end();
    }
    std::map<int, std::vector<std::string>> heroes;
    std::map<std::pair<int, int>, std::vector<std::string>> pieces;  // By type and quality.
};

// Of each number and level, once it was asked for: a ranking needs all of them.
struct Strengths {
    explicit Strengths(const Turn&) {}
    std::map<std::pair<int, int>, int> known;
};

std::string protagonistOf(const Turn& turn, const Other& other) {
    // Thrown from the number alone, so it stays the same at every level.
    return Dice("protagonist", other.number).pick(termsOf(turn)["leaders"]).asText();
}

// The same place keeps its hero until its owner has risen to a better grade.
std::vector<std::string> typesOf(const Turn& turn, const Other& other) {
    const JsonValue& favourite = termsOf(turn)["regulars"][other.uid]["sid"];
    std::vector<std::string> types;
    if (favourite.isText()) types.push_back(favourite.asText());
    while (std::ssize(types) < std::min(MainSlotCount + other.level / 10, SlotCount)) {
        // Each place has dice of its own, so its luck stays when the level changes and the grade
        // can only rise.
        Dice dice("hero", other.number, std::ssize(types));
        const int luck = dice.roll(0, 24) + (types.empty() ? 18 : 0);
        // At level 30 with a luck of 12 the grade is 2 + 42 / 20 = 4. The first place has 18 more
        // luck, which is nearly a whole grade.
        const int grade = std::clamp(2 + (other.level + luck) / 20, 1, 6);
        std::vector<std::string> choices{protagonistOf(turn, other)};
        // Goes on to lower grades only while there are fewer than four to choose from, the
        // protagonist included. Those already in the lineup are struck out afterwards, so fewer
        // may be left.
        for (int worse = grade; worse >= 1 && choices.size() < 4; --worse)
            for (const std::string& sid : turn.remembered<Choices>().heroes[worse]) choices.push_back(sid);
        std::erase_if(choices, [&](const std::string& sid) { return std::ranges::count(types, sid) > 0; });
        // The loop waits for the list to grow, so without this it would never end once there is
        // nobody left to add.
        if (choices.empty()) break;
        types.push_back(dice.pick(choices));
    }
    return types;
}

JsonValue piecesFor(const Turn& turn, const Other& other, const JsonValue& type, Dice dice) {
    JsonValue pieces = JsonValue::object();
    // One slot for every 12 levels: two at level 30, all four from 48 on.
    for (int slot = 1; slot <= std::min(other.level / LevelOfEquipment, EquipSlots); ++slot) {
        // Level 50 and a throw of 10 give 60 / 15 = 4.
        const int quality = std::clamp((other.level + dice.roll(0, 20)) / 15, 1, 6);
        // A copy, because what doesn't suit this hero is struck from it while the remembered list
        // must stay whole for the others.
        std::vector<std::string> choices = turn.remembered<Choices>().pieces[{slot, quality}];
        std::erase_if(choices,
                      [&](const std::string& eid) { return !suits(turn.row("json/equip.json", eid), type); });
        // Nothing of this quality suits the hero, so the slot is left out of the record rather
        // than filled with something lesser.
        if (choices.empty()) continue;
        // Level 60 and zeal 70 give 60 * 120 / 300 = 24. Even at zeal 100 it is no more than half
        // the owner's level.
        const int level = slot == Treasure ? 1 : other.level * (other.zeal + 50) / 300;
        pieces.set(std::to_string(slot), makePiece(turn, dice.pick(choices), level));
    }
    return pieces;
}

JsonValue heroAt(const Turn& turn, const Other& other, int place, const std::string& sid) {
    // Stands for how well the heroes are looked after, and the rest follows from it. Level 60 and
    // zeal 40 give 54: awakened once, a potential of 29 and the skill at 1 + 54 / 12 = 5.
    const int care = other.level * (other.zeal + 50) / 100;
    const int potential = std::max(care - 25, 0);
    JsonValue record = JsonValue::object({{"sid", sid},
                                          {"level", other.level - place * other.level / 20},
                                          {"awake_lv", care / 35},
                                          {"extra_hp", potential * 6},
                                          {"extra_attack", potential * 2},
                                          {"extra_defense", potential}});
    record.edit("skill").edit("skill").set("level", std::min(1 + care / 12, 10));
    return makeHero(turn, record,
                    piecesFor(turn, other, heroTypes(turn)[sid], Dice("piece", other.number, place)));
}

std::string guildNameOf(const Turn& turn, const std::string& id) {
    // The player's own guild is asked first, since others can be moved into it and guilds() lists
    // only those of the table.
    if (const JsonValue& own = turn.state["player"]["clan"]; own["clan_id"].textView() == id)
        return own["clan_name"].asText();
    for (const OtherGuild& guild : guilds(turn))
        if (guild.id == id) return guild.name;
    return {};
}

}  // namespace

JsonValue lineupOf(const Turn& turn, const Other& other) {
    JsonValue heroes = JsonValue::list();
    // The size before the append is the place of the new hero, with the leader at 0.
    for (const std::string& sid : typesOf(turn, other))
        heroes.append(heroAt(turn, other, heroes.size(), sid));
    return heroes;
}

int strengthOf(const Turn& turn, const Other& other) {
    // Number and level are enough of a key: uid and zeal are fixed for each number, and name,
    // guild and title don't touch the lineup. Whatever else lineupOf() comes to depend on has to
    // join it.
    int& strength = turn.remembered<Strengths>().known[{other.number, other.level}];
    // 0 means not reckoned yet, for that is what the map puts in for a new key.
    if (strength == 0)
        for (const JsonValue& hero : lineupOf(turn, other).items()) strength += hero["strength"].asInt();
    return strength;
}

Other nearStrength(const Turn& turn, int strength) {
    // Strength follows the level closely enough to look only at those around the place where it is reached.
    constexpr int Looks = 6;
    std::vector<Other> everybody = all(turn);
    std::ranges::stable_sort(everybody, {}, &Other::level);
    // Halves the list again and again, so only a few lineups have to be built. It takes strength
    // to rise with level, which is true only roughly; hence the look at the neighbours afterwards.
    const auto reached = std::ranges::partition_point(
        everybody, [&](const Other& other) { return strengthOf(turn, other) < strength; });
    // Up to six on either side, fewer at the ends of the list. There has to be at least one other
    // player, or there is nothing to point to.
    return *std::ranges::min_element(
        reached - std::min<std::ptrdiff_t>(Looks, reached - everybody.begin()),
        reached + std::min<std::ptrdiff_t>(Looks, everybody.end() - reached), {},
        [&](const Other& other) { return std::abs(std::int64_t{strengthOf(turn, other)} - strength); });
}

std::string titleOf(const Turn& turn, const Other& other) {
    // A title from `kept` holds below LevelOfTitles too, and an empty one there means none.
    if (const JsonValue& given = turn.kept["others"][other.uid]["title"]; given.isText())
        return given.asText();
    std::vector<std::string> titles;
    for (const auto& [id, row] : turn.table("json/title.json").members()) titles.emplace_back(id);
    Dice dice("title", other.number);
    // The dice know only the number, so whoever has a title keeps it as they rise. Zeal is the
    // chance of having one, in percent.
    return !titles.empty() && other.level >= LevelOfTitles && dice.chance(other.zeal) ? dice.pick(titles)
                                                                                      : "";
}

std::string stageOf(const Turn& turn, const Other& other) {
    struct Road {
        explicit Road(const Turn& turn) {
            // Stages without a positive sequence are left out. The map puts the others in order,
            // whatever order the table has.
            for (const auto& [id, row] : turn.table("json/guanka_stages.json").members())
                if (const int sequence = row["sequence"].toInt(); sequence > 0)
                    stages[sequence] = {
                        std::string(id),
                        turn.table("json/guanka_scene.json")[row["scene_id"].textView()]["lv"].toInt()};
        }
        std::map<int, std::pair<std::string, int>> stages;  // With the level that each needs.
    };
    std::string furthest;
    // How many stages they have got through: level 30 and zeal 60 give 30 * 130 / 130 + 1 = 31.
    int left = other.level * (other.zeal + 70) / 130 + 1;
    for (const auto& [sequence, stage] : turn.remembered<Road>().stages) {
        // Counts stages and not sequence numbers, so gaps do no harm. The first stage above their
        // level ends the road, even if an easier one follows.
        if (left-- == 0 || stage.second > other.level) break;
        furthest = stage.first;
    }
    return furthest;
}

JsonValue summaryOf(const Turn& turn, const Other& other) {
    const JsonValue hero = heroAt(turn, other, 0, typesOf(turn, other).at(0));
    JsonValue leader;
    for (const char* name :
         {"sid", "level", "max_lv", "awake_lv", "hp", "attack", "defense", "velocity", "lucky"})
        leader.set(name, hero[name]);
    // The leader's own "equip" has only the eid of each piece; the whole pieces go into the
    // "equip" of the summary.
    for (const auto& [slot, piece] : hero["pieces"].members())
        leader.edit("equip").edit(slot).set("eid", piece["eid"]);
    // Thrown anew each hour, in tens from 0 to 100, and the same for whoever asks within that
    // hour.
    const int battlePoints = Dice("bp", other.number, Turn::now() / calendar::hour).roll(0, 10) * 10;
    return JsonValue::object({
        {"name", other.name},
        {"sign", other.sign},
        {"code", other.code},
        {"level", other.level},
        {"title", titleOf(turn, other)},
        {"leader", leader},
        {"equip", hero["pieces"]},
        {"leader_card", protagonistOf(turn, other)},
        {"strength", strengthOf(turn, other)},
        {"strength_5", strengthOf(turn, other)},
        {"request_time", other.lastVisit()},
        {"clan",
         JsonValue::object({{"clan_id", other.guild}, {"clan_name", guildNameOf(turn, other.guild)}})},
        {"bp", JsonValue::object({{"num", battlePoints}, {"max", 100}})},
    });
}

void introduce(Turn& turn, std::string_view uid) {
    if (uid == turn.uid()) return;
    // Made before the reply is touched, so a refused uid leaves no trace in "userlist".
    const JsonValue summary = summaryOf(turn, of(turn, uid));
    turn.told.edit("userlist").set(uid, summary);
}

}  // namespace others

}  // namespace standin
