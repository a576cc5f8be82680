// The war: each day the own guild meets another. What the player did lies under "guild_wars" in `kept`, by
// war; the attacks of everybody else follow from the clock.
#include <algorithm>

#include "engine/core/Text.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"

namespace standin {

using namespace calendar;
using namespace guilds;

namespace {

constexpr int Defenders = 5, AttacksEach = 5, MostChallenges = 10, FewestAtWar = 3, PriceOfAttack = 50;
constexpr int ChallengesOfOthers = 6;        // They leave the rest to the player.
constexpr int Lost = 5, Won = 8;             // Stars, which are the guild's score.
constexpr std::string_view ListOf = "war_";  // A war's "list_id" is not the time by which it is listed.

// One attack by either guild. `side` is the attacker's guild, while attacker and defender are
// player ids.
struct Attack {
    Time time;
    std::string side, attacker, defender;
    int stars;
};

// As it stands now.
class War {
public:
    // Rebuilds the war from the guilds' records, the clock and what the player did. Both sides
    // must be enrolled before replay(), which needs each one's defence. With no rival, or fewer
    // than three members in the own guild, m_enemy stays empty and callers must check for that.
    War(Turn& turn, Time midnight) : m_turn(turn), m_midnight(midnight), m_us(ownId(turn)) {
        std::vector<std::string> rivals = allIds(turn);
        std::erase(rivals, m_us);
        enrol(m_us);
        if (rivals.empty() || m_records[m_us]["user"].size() < FewestAtWar) return;
        // The day's number walks through the rivals: with 6 of them, day 20 meets index 2 and day
        // 21 index 3. The same midnight gives the same enemy as long as the list of guilds stays
        // the same.
        m_enemy = rivals[Midnights.numberAt(midnight) % rivals.size()];
        enrol(m_enemy);
        replay();
    }

    std::string id() const { return std::to_string(m_midnight); }
    Span fight() const { return WarFight.at(m_midnight, 1); }
    const std::string& enemy() const { return m_enemy; }
    const JsonValue& records() const { return m_records; }
    const JsonValue& ours() const { return m_records[m_us]; }
    const JsonValue& theirs() const { return m_records[m_enemy]; }
    // Refers to what is kept, so attack() works on a copy and stores it when done.
    const JsonValue& own() const { return m_turn.kept["guild_wars"][id()]; }

private:
    // The player's strength is that of the guild team alone, with empty places in the lineup
    // skipped. Everyone else's comes from `others`.
    int strengthOf(std::string_view uid) const {
        if (uid != m_turn.uid()) return others::strengthOf(m_turn, others::of(m_turn, uid));
        int strength = 0;
        for (const std::string& key : lineupOf(m_turn, guildTeam))
            if (!key.empty()) strength += strengthOfValues(heroOf(m_turn, key));
        return strength;
    }

    // Begins a side's record with all counters at zero; replay() then raises them.
    void enrol(const std::string& side) {
        const JsonValue guild = recordOf(m_turn, side);
        JsonValue record =
            JsonValue::object({{"score", 0}, {"win_num", 0}, {"battle_score", guild["battle_score"]}});
        // Strengths are negated so that an ascending sort puts the strongest first. Equal ones are
        // ordered by uid, which keeps the choice the same on each request. Members without
        // strength are left out.
        std::vector<std::pair<int, std::string>> strongest;
        for (const auto& [uid, seat] : guild["user"].members()) {
            const int strength = strengthOf(uid);
            record.edit("user").set(
                uid, JsonValue::object({{"strength_6", strength}, {"fight_num", 0}, {"under_fire_num", 0}}));
            if (strength > 0) strongest.emplace_back(-strength, uid);
        }
        std::ranges::sort(strongest);

        // A guild whose chairman has set no defence sends its strongest.
        JsonValue defence = JsonValue::list();
        if (side == m_us)
            for (const JsonValue& uid : own()["defence"].items())
                if (guild["user"].has(uid.textView())) defence.append(uid);
        // The own guild's places are filled only once the fight has begun, so until then the
        // chairman sees that no defence is set. Rivals are filled at once.
        if (defence.empty() && (side != m_us || Turn::now() >= fight().begin)) {
            // Among the others' is always one whom a newcomer can beat.
            if (side != m_us && std::ssize(strongest) > Defenders)
                std::swap(strongest[Defenders - 1], strongest.back());
            for (const auto& [strength, uid] : strongest)
                if (defence.size() < Defenders) defence.append(uid);
        }
        record.set("tactics_user", defence);
        m_records.set(side, record);
    }

    // Each member's dice are seeded with their number and the war's midnight, so every request
    // rolls the same attacks again and none need storing.
    void planAttacks(const std::string& side, const std::string& foe, std::vector<Attack>& attacks) const {
        const JsonValue& defence = m_records[foe]["tactics_user"];
        if (defence.empty()) return;
        for (const Other& other : others::membersOf(m_turn, side)) {
            Dice dice("guild war", other.number, m_midnight);
            for (int attack = 0; attack < AttacksEach; ++attack) {
                // The first attack comes a minute after the start at the earliest, and the last
                // before the end.
                const Time time = fight().begin + dice.roll(minute, static_cast<int>(WarFight.lasts) - 1);
                const std::string defender = dice.pick(defence).asText();
                // Higher levels win more often: level 50 rolls against 25 + 25 = 50. A win brings
                // 6 to 8 stars, anything else 5.
                const int stars = dice.chance(25 + other.level / 2) ? dice.roll(Lost + 1, Won) : Lost;
                // The chance is rolled before the time is compared. The other way round, attacks
                // still to come would skip a roll, and those after them would change as the clock
                // moves on.
                if (dice.chance(other.zeal * 2 / 3) && time <= Turn::now())
                    attacks.push_back({time, side, other.uid, defender, stars});
            }
        }
    }

    // The raised counter is also the key of the log entry, so the first fight sets "fight_num" to
    // 1 and lies under "1" in "fight_log". A uid that isn't in the guild's record is passed over.
    void note(const std::string& side, const std::string& uid, const std::string& kind, JsonValue entry) {
        if (!m_records[side]["user"].has(uid)) return;
        JsonValue& member = m_records.edit(side).edit("user").edit(uid);
        const int number = member[kind + "_num"].asInt() + 1;
        member.set(kind + "_num", number);
        member.edit(kind + "_log").set(std::to_string(number), std::move(entry));
    }

    // Merges both guilds' planned attacks with the ones the player really made, then applies them
    // in order of time.
    void replay() {
        std::vector<Attack> attacks;
        planAttacks(m_us, m_enemy, attacks);
        planAttacks(m_enemy, m_us, attacks);
        for (const JsonValue& made : own()["attacks"].items())
            attacks.push_back({Turn::timeOf(made["time"]), m_us, m_turn.uid(), made["uid"].asText(),
                               Turn::bounded(made["star"], Won)});
        // Order matters because the limit on challenges below depends on how many came before.
        // Attacks at the same moment keep the order in which they were added, the player's last.
        std::ranges::stable_sort(attacks, {}, &Attack::time);

        for (const Attack& attack : attacks) {
            const std::string& foe = attack.side == m_us ? m_enemy : m_us;
            const int challenges = m_records[foe]["user"][attack.defender]["under_fire_num"].asInt();
            // Attacks by others on someone already challenged six times are dropped, while the
            // player's own are all counted. Of the ten allowed challenges at least four are thus
            // left to the player.
            if (attack.attacker != m_turn.uid() && challenges >= ChallengesOfOthers) continue;
            const auto entry = [&](const std::string& other) {
                return JsonValue::object(
                    {{"fight_time", attack.time}, {"fight_user", other}, {"star", attack.stars}});
            };
            // An attack is logged twice, with the attacker and with the defender, each entry
            // naming the other one.
            note(attack.side, attack.attacker, "fight", entry(attack.defender));
            note(foe, attack.defender, "under_fire", entry(attack.attacker));
            Turn::addTo(m_records.edit(attack.side).edit("score"), attack.stars);
            // The comparison adds 1 for a win and 0 for a loss.
            Turn::addTo(m_records.edit(attack.side).edit("win_num"), attack.stars > Lost);
        }
        for (const char* part : {"combo", "combo_time"})
            m_records.edit(m_us).set(part, Turn::timeOf(own()[part]));
    }

    Turn& m_turn;
    Time m_midnight;
    std::string m_us, m_enemy;
    JsonValue m_records;
};

const JsonValue& warTerms(const Turn& turn) { return turn.row("json/guildpk.json", "1"); }

void listWar(Turn& turn) {
    requireJob(turn);
    const std::string list = turn.text(1);  // Whoever knows of no war names none, and hears of today's.
    Turn::require(list.empty() || list.starts_with(ListOf), "没有这场霸业战");
    // The number behind the prefix is a time, and zero stands for today. Midnights turns any
    // moment of a day into its midnight, by which wars are kept.
    const Time midnight = list.empty() ? 0 : Turn::timeOf(leadingInt(list.substr(ListOf.size())));
    const War war(turn, midnight > 0 ? Midnights.at(midnight).begin : Midnights.at().begin);
    turn.tell("clan_battle_data", war.records());
    tellOwn(turn);
    // Without an enemy the client still gets the own guild's record, but there is nobody to
    // introduce.
    if (war.enemy().empty()) return;
    introduce(turn, {ownId(turn), war.enemy()});
    introduceMembers(turn, ownId(turn));
    introduceMembers(turn, war.enemy());
}

// For the next war whose fight hasn't begun.
void setDefence(Turn& turn) {
    requireJob(turn, Chairman);
    Turn::require(!WarFight.isOpen(), "霸业战已开始，不能再更换阵型");
    const JsonValue defence = turn.argument(1);
    Turn::require(defence.isList() && defence.size() <= Defenders, "最多五名迎战成员");
    for (const JsonValue& uid : defence.items()) {
        requireSeasoned(turn, uid.textView());
        // Each uid must occur exactly once in the list, so naming a member twice is refused.
        Turn::require(std::ranges::count(defence.items(), uid) == 1, "最多五名迎战成员");
    }
    // No fight is open here, so offset 1 is the next one: today's before it starts, tomorrow's
    // after it has ended. Its midnight is the key under which War::own() looks for the defence.
    const Time midnight = Midnights.at(WarFight.at(Turn::now(), 1).begin).begin;
    turn.kept.edit("guild_wars").edit(std::to_string(midnight)).set("defence", defence);
    turn.told.edit("clan_battle_data").edit(ownId(turn)).set("tactics_user", defence);
}

void showDefender(Turn& turn) {
    const Other defender = others::of(turn, turn.text(2));
    const JsonValue corps = corpsOfOther(turn, defender);
    JsonValue lineup =
        JsonValue::object({{"uid", defender.uid}, {"name", defender.name}, {"lineup", corps["lineup"]}});
    // Only the type and level of each hero are told, not the values.
    for (const auto& [key, hero] : corps["samurai"].members())
        lineup.edit("samurai").set(key, JsonValue::object({{"sid", hero["sid"]}, {"level", hero["level"]}}));
    turn.tell("battle_linup", lineup);
    others::introduce(turn, defender.uid);
}

void attack(Turn& turn) {
    requireJob(turn);
    requireSeasoned(turn, turn.uid());
    Turn::require(WarFight.isOpen(), "霸业战尚未开始");
    const War war(turn, Midnights.at().begin);
    const std::string uid = turn.text(2);
    // Both the guild and the player named by the client must match the war as computed here:
    // today's enemy, and one of its defenders.
    Turn::require(turn.text(1) == war.enemy() &&
                      std::ranges::count(war.theirs()["tactics_user"].items(), JsonValue(uid)),
                  "这位玩家没有迎战");
    Turn::require(war.own()["attacks"].size() < AttacksEach, "剩余挑战次数不足");
    // The count includes the attacks by others that have happened up to now, since the war was
    // replayed just before.
    Turn::require(war.theirs()["user"][uid]["under_fire_num"].asInt() < MostChallenges,
                  "已达到最大被挑战次数");

    // The combo is told as it stood before the fight; the client counts on from there.
    JsonValue own = war.own();
    // A combo whose time has run out starts again from zero.
    const int combo = Turn::now() < Turn::timeOf(own["combo_time"]) ? Turn::bounded(own["combo"]) : 0;
    turn.tell("combo", combo);
    const JsonValue terms = JsonValue::object({{"max_round", 20},
                                               {"price", JsonValue::object({{"bp", PriceOfAttack}})},
                                               {"award", JsonValue::object({{"guild_point", 10}})}});
    const Verdict verdict = duel(turn, Battle_Pattern::GuildVersus, terms, corpsOf(turn, guildTeam),
                                 corpsOfOther(turn, others::of(turn, uid)));
    // A lost attack still brings 5 stars, against 8 for a win.
    const int stars = verdict.isWon() ? Won : Lost,
              divisor = std::max(warTerms(turn)["combo_divisor"].asInt(), 1);
    own.edit("attacks").append(JsonValue::object({{"time", Turn::now()}, {"uid", uid}, {"star", stars}}));
    // Rounds up, so any damage counts: 1001 with a divisor of 100 adds (1001 + 99) / 100 = 11. The
    // sum is made in 64 bits lest large damage overflow.
    own.set("combo", combo + (std::int64_t{verdict.damage} + divisor - 1) / divisor);
    own.set("combo_time", Turn::now() + configOf(turn, "guild_pk_combo").toInt());
    // From here on replay() finds the attack and adds it to the score, so no score is stored.
    turn.kept.edit("guild_wars").set(war.id(), own);
    turn.told.edit("clan_battle_data").edit(ownId(turn)).set("star", stars);
    credit(turn, turn.uid(), 10 * stars);
}

// Counts the lower bounds that the rating has reached: with bounds 0, 100 and 200, a rating of 150
// gives grade 2.
int gradeOf(const Turn& turn, int rating) {
    int grade = 0;
    for (const JsonValue& range : turn.table("json/guildpk_score.json")["rank_score"]["condition"].items())
        grade += rating >= range[0].toInt();
    return grade;
}

// Awards go to those who attacked.
void closeWar(Turn& turn, Span ended) {
    constexpr int RatingOfWin = 20, RatingOfLoss = -10;
    if (ownId(turn).empty()) return;
    // Built after the fight, so every planned attack has happened and the score is final.
    const War war(turn, Midnights.at(ended.begin).begin);
    if (war.enemy().empty()) return;
    const JsonValue enemy = recordOf(turn, war.enemy())["name"], &terms = warTerms(turn);
    // A tie counts as lost.
    const bool isWon = war.ours()["score"].asInt() > war.theirs()["score"].asInt();
    const int rating = Turn::bounded(turn.state["clan"]["battle_score"]);
    // The rating can't fall below zero: 5 points and a loss leave 0, not -5. The award further
    // down still goes by the rating before this change.
    turn.edit({"clan", "battle_score"}) = std::max(rating + (isWon ? RatingOfWin : RatingOfLoss), 0);
    log(turn, isWon ? "guild_log_war_won" : "guild_log_war_lost",
        {enemy, war.ours()["score"], war.theirs()["score"]});

    const JsonValue attacks = war.own()["attacks"];
    if (attacks.empty()) return;
    const int wins =
        std::ranges::count_if(attacks.items(), [](auto& made) { return made["star"].asInt() > Lost; });
    // Wins of the whole guild, the player's included.
    const int allWins = war.ours()["win_num"].asInt();
    mailAward(turn, isWon ? "guild_mail_war_won" : "guild_mail_war_lost", enemy,
              terms["rank_" + std::to_string(gradeOf(turn, rating)) + (isWon ? "_win" : "_lose")]);
    mailAward(turn, "guild_mail_war_wins", wins, killAwardOf(terms, "person", wins));
    mailAward(turn, "guild_mail_war_all", allWins, killAwardOf(terms, "clan", allWins));
}

const Schedule wars(WarFight, closeWar, Schedule::FirstAndLast);

const Commands warCommands = {
    {"Clan.get_battle_list", listWar},
    {"Clan.set_battle_tactics", setDefence},
    {"clan.get_battle_lineup", showDefender},
    {"Clan.clan_battle_guard", attack},
};

const Foe warFoe(MGuild::VersusFight, [](Turn& turn) {
    enlistFor(turn, WarFight);
    // The negated flag serves as the offset: 0 for the fight that is open, 1 for the next when
    // none is.
    const War war(turn, Midnights.at(WarFight.at(Turn::now(), !WarFight.isOpen()).begin).begin);
    const JsonValue& defence = war.theirs()["tactics_user"];
    // The last defender is the one enrol() makes the weakest.
    return JsonValue::object({{"guild_id", war.enemy()}, {"uid", defence[defence.size() - 1]}});
});

}  // namespace

// Yesterday's, today's and tomorrow's wars, keyed by midnight. Each "list_id" carries the prefix
// that listWar() takes off again.
JsonValue guilds::warsAroundToday() {
    JsonValue list;
    for (const int offset : {-1, 0, 1}) {
        const std::string id = std::to_string(Midnights.at(Turn::now(), offset).begin);
        list.edit(id).set("list_id", std::string(ListOf) + id);
    }
    return list;
}

}  // namespace standin
