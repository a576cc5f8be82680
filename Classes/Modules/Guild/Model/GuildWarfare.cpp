/*
 * Follows the war between two guilds: which war a day means, which phase runs, how both sides
 * stand, and who may defend or be challenged. The phases come from activities in MConfig, the list
 * of wars from the own guild's record, and the two sides from `war` in the membership.
 * getVersusList() replaces that war and later answers may update it; until it is filled,
 * guildOfVersus() is empty and there is no opponent to compare with.
 */
#include "Classes/Modules/Guild/Model/GuildWarfare.h"

#include <algorithm>
#include <limits>

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"

namespace {

constexpr int StarsOfLostAttack = 5;

bool isActivityOn(std::string_view name) { return ServerClock::isAvailable(MConfig::activity(name)); }

const JsonValue& termsOfWar() { return GuildState::get().warTerms[1]; }

const char* nameOfLog(GuildWarfare::Log log) {
    return log == GuildWarfare::Attacks ? "fight_log" : "under_fire_log";
}

// Of the wars that begin between these times from now, the closest.
GuildWarfare::War closestWar(long earliest, long latest) {
    GuildWarfare::War found;
    long closest = std::numeric_limits<long>::max();
    for (const auto& [start, war] : GuildState::own()["guard_battle_list"].members()) {
        const long ahead = ServerClock::durationBefore(leadingInt(start));
        if (start.empty() || war.isNull() || ahead < earliest || ahead > latest || std::abs(ahead) >= closest)
            continue;
        closest = std::abs(ahead);
        // A start ahead counts as a day begun: 3 hours ahead is day 1, 20 hours ago is 0 and 30
        // hours ago is -1.
        found = {war["list_id"].toText(), static_cast<int>(ahead / durations::day) + (ahead > 0)};
    }
    return found;
}

}  // namespace

// The ranges of these three methods don't overlap: a day ago or more, less than a day ago up to
// now, and later than now. The closest war in the range is taken, so yesterday's may in fact be
// older.
GuildWarfare::War GuildWarfare::versusOfYesterday() {
    return closestWar(std::numeric_limits<long>::min(), -durations::day);
}

GuildWarfare::War GuildWarfare::versusOfToday() { return closestWar(1 - durations::day, 0); }

GuildWarfare::War GuildWarfare::versusOfTomorrow() { return closestWar(1, std::numeric_limits<long>::max()); }

GuildWarfare::War GuildWarfare::versusOfDay(int day) {
    if (day < 0) return versusOfYesterday();
    // With no war today, day 0 falls through to the next one to come.
    return day > 0 || versusOfToday().id.empty() ? versusOfTomorrow() : versusOfToday();
}

// A fight 20 hours ahead is looked for among starts from just under 4 hours ago to 20 hours ahead,
// the one day that ends with the fight.
GuildWarfare::War GuildWarfare::versusOfNextFight() {
    const long ahead = ServerClock::durationBefore(timeStatusOfVersus()["time"].asTime());
    // A war is listed by the start of its fight, or of that day. The guild may sit out this one.
    const War next = closestWar(ahead - durations::day + 1, ahead);
    return next.id.empty() ? versusOfTomorrow() : next;
}

bool GuildWarfare::isVersusEnroll() { return isActivityOn("guild_enroll") || isActivityOn("guild_enroll2"); }

bool GuildWarfare::isInVersus() { return isActivityOn("guild_pk"); }

bool GuildWarfare::isVersusShown() { return isVersusEnroll() || isVersusStart(); }

bool GuildWarfare::isVersusStart() {
    // Enrolment wins where the activities overlap, so a war doesn't count as started while guilds
    // can still enrol.
    return !isVersusEnroll() && (isInVersus() || isActivityOn("guild_pk_show"));
}

long GuildWarfare::nextPhaseOfVersus(long after) {
    long next = 0;
    // 0 stands for no edge found yet, so it must not enter min(), which would keep it.
    for (const char* phase : {"guild_enroll", "guild_enroll2", "guild_pk", "guild_pk_show"})
        if (const long edge = ServerClock::nextEdge(MConfig::activity(phase), after); edge > 0)
            next = next == 0 ? edge : std::min(next, edge);
    return next;
}

JsonValue GuildWarfare::timeStatusOfVersus() {
    return ServerClock::getTimeStatus(MConfig::activity("guild_pk"));
}

std::string GuildWarfare::timeOfVersus() {
    const JsonValue hours = MConfig::activity("guild_pk")["hours"][0];
    return hours.size() < 2 ? "??:??～??:??" : hours[0].asText() + "~" + hours[1].asText();
}

// Both ends belong to a range, and one with a single number is just that score. With 0-99, 100-199
// and 200-299, a score of 150 gives 1, and 500 fits none and gets the last, 2.
int GuildWarfare::rankOfScore(int score) {
    const JsonValue& ranges = GuildState::get().warScores["rank_score"]["condition"];
    for (int rank = 0; rank < ranges.size(); ++rank) {
        const JsonValue& range = ranges[rank];
        if (!range.empty() && score >= range[0].toInt() && score <= range[range.size() > 1 ? 1 : 0].toInt())
            return rank;
    }
    return std::max(ranges.size() - 1, 0);
}

std::string GuildWarfare::descOfVersusBuff() {
    return GuildState::get().warScores["skill_on"]["des"].asText();
}

Ref<Sprite> GuildWarfare::iconOfVersusBuff() {
    return Sprite::create("ui/guild/" + GuildState::get().warScores["skill_on"]["picture"].asText() + ".png");
}

std::vector<GuildWarfare::Prize> GuildWarfare::awardsOfVersusPersonal() {
    return killPrizesOf(termsOfWar(), "person");
}

std::vector<GuildWarfare::Prize> GuildWarfare::awardsOfVersusGuild() {
    return killPrizesOf(termsOfWar(), "clan");
}

std::vector<Element> GuildWarfare::awardsOfResult(const char* ending) {
    // Ranks count from 0 and the columns from 1; `ending` picks among the columns of that rank.
    return Element::elementsOfData(termsOfWar()["rank_" + std::to_string(rankOfVersus() + 1) + ending]);
}

const JsonValue& GuildWarfare::side(Id guild) { return GuildState::member().war[guild]; }

std::string GuildWarfare::guildOfVersus() {
    for (Id guild : GuildState::idsOf(GuildState::member().war))
        if (guild != guildId()) return guild;
    return {};
}

int GuildWarfare::rankOfEnemy() {
    return guildOfVersus().empty() ? 0 : rankOfScore(side(guildOfVersus())["battle_score"].asInt());
}

GuildWarfare::Winner GuildWarfare::winerOfVersus(int day) {
    // Today's war is decided once its fight is over but still shown, and no enrolment is open.
    if (day > 0 || (day == 0 && (!isVersusStart() || isInVersus()))) return Undecided;
    if (scoreOfUs() != scoreOfEnemy()) return scoreOfUs() > scoreOfEnemy() ? Us : Enemy;
    // Level scores without an opponent count as a win.
    return guildOfVersus().empty() ? Us : Draw;
}

int GuildWarfare::remainTimesOfVersus() {
    return maxTimesOfVersus() - side(guildId())["user"][MPlayerData::UID()]["fight_num"].asInt();
}

long GuildWarfare::remainOfCombo() {
    return std::max(ServerClock::durationBefore(side(guildId())["combo_time"].asTime()), 0L);
}

GuildWarfare::Ids GuildWarfare::lineupOfVersus(Id guild) {
    Ids defenders;
    for (const JsonValue& uid : side(guild)["tactics_user"].items()) defenders.push_back(uid.toText());
    return defenders;
}

GuildWarfare::Ids GuildWarfare::inWarOrder(const Ids& uids, Id guild, int order) {
    if (order != ByStrength) return inOrder(uids, guild, order);
    return GuildState::sorted(uids, [&](Id uid) { return -long{strengthOfVersus(guild, uid)}; });
}

GuildWarfare::Ids GuildWarfare::membersOfVersus(Id guild, int order) {
    return inWarOrder(GuildState::idsOf(side(guild)["user"]), guild, order);
}

GuildWarfare::Mark GuildWarfare::markOfMember(Log log, Id guild, Id uid, int index) {
    const JsonValue& bout = side(guild)["user"][uid][nameOfLog(log)][std::to_string(index + 1)];
    if (bout.isNull()) return NotFought;
    // 5 stars mean that the attack failed, which is Lost among Attacks and Won among Defences.
    // With 7 stars both sides of the comparison turn it round.
    return (bout["star"].asInt() == StarsOfLostAttack) == (log == Defences) ? Won : Lost;
}

std::vector<GuildWarfare::Bout> GuildWarfare::logOfMember(Log log, Id guild, Id uid) {
    const JsonValue& entries = side(guild)["user"][uid][nameOfLog(log)];
    std::vector<Bout> bouts;
    // The entries are numbered from 1 up to their count, and the highest number comes first.
    for (int number = entries.size(); number > 0; --number) {
        const JsonValue& entry = entries[std::to_string(number)];
        const long time = entry["fight_time"].asTime();
        const std::string other = entry["fight_user"].toText();
        const int stars = entry["star"].asInt();
        // The attacker stands before the defender, so `uid` and `other` trade places by log; the
        // last value tells whether `uid` won.
        bouts.push_back(log == Attacks ? Bout{time, uid, other, stars > StarsOfLostAttack}
                                       : Bout{time, other, uid, stars == StarsOfLostAttack});
    }
    return bouts;
}

// nullptr means that nothing stands against it; otherwise the text is the reason to show.
const char* GuildWarfare::whyNoDefender(Id uid) {
    if (isNewMember(uid)) return "进入公会不满6小时无法进行公会战";
    return strengthOfVersus(guildId(), uid) > 0 ? nullptr : "阵容没有武将不能设为迎战武将";
}

const char* GuildWarfare::whyNoChallenge(Id uid) {
    if (!isInVersus()) return "霸业战尚未开始";
    if (remainTimesOfVersus() <= 0) return "剩余挑战次数不足";
    return challengeTimesOfEnemey(uid) < maxTimesOfEnemey() ? nullptr : "已达到最大被挑战次数";
}

GuildWarfare::Ids GuildWarfare::automaticDefence(const Ids& members) {
    Ids defenders;
    // Takes the first who qualify in the order given, so that order decides who defends. There may
    // be fewer than DefenderCount.
    for (Id uid : members)
        if (std::ssize(defenders) < DefenderCount && !whyNoDefender(uid)) defenders.push_back(uid);
    return defenders;
}

std::string GuildWarfare::UIDOfEnemy() { return GuildState::member().defender["uid"].toText(); }

std::string GuildWarfare::nameOfEnemy() {
    return onOneLine(GuildState::member().defender["name"].textView());
}

const JsonValue& GuildWarfare::defendingHero(int slot) {
    const JsonValue& defender = GuildState::member().defender;
    // Slot 0 reads "1" in `lineup`, and the value there is the hero's key in `samurai`.
    return defender["samurai"][defender["lineup"][std::to_string(slot + 1)].textView()];
}

void GuildWarfare::getVersusList(Id war, std::function<void()> listed) {
    static long asked = 0;  // Never counts anew: an answer may outlive the time in a guild.
    const auto answered = [listed = std::move(listed), number = ++asked](const JsonValue& reply) {
        JsonValue data = reply["data"], records = data["clan_battle_data"];
        // Taken out before the merge, which would mix these records into the war on show before
        // their age is checked. GuildState::ask() merges the whole reply, so it can't be used
        // here.
        data.remove("clan_battle_data");
        GuildState::get().merge(data);
        GuildState::Membership& member = GuildState::player().member;
        // Older than the list that is shown, and maybe of another war: who wanted it has moved on.
        if (number < member.warList) return;
        // Swapped in so that guildOfVersus() judges the new records. `records` now holds the old
        // war, which is put back if there is no opponent; then `listed` isn't called either.
        std::swap(member.war, records);
        if (guildOfVersus().empty()) {
            member.war = records;
            return toast("未满足条件无法参加霸业战");
        }
        // If requests 4 and 5 are under way and 5 is listed first, the answer to 4 finds 5 here
        // and is dropped.
        member.warList = number;
        listed();
    };
    MNetwork::request({"Clan.get_battle_list", war}, {.answered = answered});
}

void GuildWarfare::setVersusLineup(const Ids& defenders, ForView<> done) {
    GuildState::askFor(done, {"Clan.set_battle_tactics", JsonValue::listOf(defenders)});
}
