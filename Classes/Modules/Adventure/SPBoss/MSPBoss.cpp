/*
 * Holds what the server has told about super bosses and turns it into lists for the pages.
 * updateData() takes replies into m_player; read methods such as reports(), ranking() and goods()
 * compute their results at each call from it and from the loaded tables. The request methods tell
 * their caller when an answer has come, and the caller then reads the new data back. The set letGo
 * is filled on this side: it hides a boss from the player's own reports until updateData() finds
 * it at large again.
 */
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"

#include <algorithm>
#include <map>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Bounds.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* RuleSetting = "spboss_rule";
// Indexed by the tab of the ranking. The same word names the ranking in the request and ends the
// name of its list in updateData().
const std::string RankKinds[] = {"all", "me", "clan"};

std::string helpKindOf(int tab) { return tab == MSPBoss::GuildReports ? "clan" : "world"; }

}  // namespace

MSPBoss* MSPBoss::instance() { return Session::manager<MSPBoss>(); }

void MSPBoss::onUpdateFinished() {
    for (Table* table : {&m_types, &m_levelAwards, &m_rankAwards}) table->load();
}

bool MSPBoss::isAvailable() { return ServerClock::isAvailable(timeOfSPBoss()); }

bool MSPBoss::isDoubleSPCoin(long time) {
    return ServerClock::isAvailable(MConfig::activity("special_double"), time);
}

bool MSPBoss::shouldShowRule() {
    const std::optional<Period> event = Period::of(timeOfSPBoss());
    // The setting holds the time at which the rule was last noted as shown, so it is due if that
    // lies before the event's begin: with the begin at 1000, 900 calls for it and 1200 does not.
    return event && PlayerSettings::getIntegerForKey(RuleSetting) < event->begin;
}

void MSPBoss::noteRuleShown() {
    if (instance()->isAvailable())
        PlayerSettings::setIntegerForKey(RuleSetting, static_cast<int>(ServerClock::nowTime()));
}

int MSPBoss::SP() { return PlayerPoints::SP(); }
int MSPBoss::SPMax() { return PlayerPoints::SPMax(); }

int MSPBoss::levelOfBossType(Id type) { return std::max(1, player().record["my_boss"][type].asInt()); }

std::vector<int> MSPBoss::awardLevels() {
    std::vector<int> levels;
    for (const auto& [level, awards] : instance()->m_levelAwards.rows().members())
        levels.push_back(leadingInt(level));
    // The levels come from member names, which in the order of text would put 10 before 5.
    std::ranges::sort(levels);
    return levels;
}

bool MSPBoss::isReported(Id boss) {
    return !player().letGo.contains(boss) &&
           std::ranges::any_of(player().record["fight_log"].items(),
                               [&](const JsonValue& logged) { return logged.toText() == boss; });
}

// One that the pool no longer has would be an empty row.
std::vector<std::string> MSPBoss::reports(int tab, bool killedOnly) {
    std::vector<std::string> bosses;
    if (tab != OwnReports) {
        // The calls for help keep the server's order, and killedOnly has no effect on them.
        for (const JsonValue& boss : player().lists["spboss_" + helpKindOf(tab)].items())
            if (!recordOfBoss(boss.toText()).isNull()) bosses.push_back(boss.toText());
        return bosses;
    }
    // A multimap, since two bosses may have appeared at the same time and both must stay in the
    // list.
    std::multimap<long, std::string, std::greater<>> newestFirst;
    for (const JsonValue& id : player().record["fight_log"].items())
        if (const SuperBoss boss = SuperBoss::of(id.toText());
            !recordOfBoss(boss.id).isNull() && !player().letGo.contains(boss.id) &&
            (!killedOnly || boss.status() == SuperBoss::Killed))
            newestFirst.emplace(boss.timeOfAppearance(), boss.id);
    for (const auto& [time, boss] : newestFirst) bosses.push_back(boss);
    return bosses;
}

// The player's own shared boss is taken as one of the calls and does not count: with it shared, 1
// call gives false and 2 give true.
bool MSPBoss::hasRequest() { return countOfRequest() > (MDrift::isSPBossShared() ? 1 : 0); }

std::vector<MSPBoss::Ranked> MSPBoss::ranking(int tab) {
    std::vector<Ranked> rows;
    int shift = 0;  // The list around the player only has their rank to count from.
    for (const JsonValue& id : player().lists["spboss_ranklist_" + RankKinds[tab]].items()) {
        const std::string uid = id.toText();
        const int index = static_cast<int>(rows.size());
        // Ranks count from 0. With the player's rank 57 at index 5 the shift is 52, so the first
        // row gets 52 and their own 57. Without a rank the rows count from 0.
        if (tab == NearRanks && uid == MPlayerData::UID() && rank() >= 0) shift = rank() - index;
        // The guild's list takes its ranks from here and not from the order of the rows; a missing
        // entry gives -1.
        const JsonValue& told = player().guildRanks[uid];
        rows.push_back({uid, player().points[uid]["point"].asAmount(),
                        tab != GuildRanks ? index
                        : told.isNull()   ? -1
                                          : told.asInt()});
    }
    for (Ranked& row : rows) row.rank += shift;
    return rows;
}

std::vector<MSPBoss::RankAward> MSPBoss::rankAwards() {
    std::vector<JsonValue> rows;
    for (const auto& [key, row] : instance()->m_rankAwards.rows().members()) rows.push_back(row);
    // By their names the tenth bracket would stand before the second.
    std::ranges::stable_sort(rows, {}, [](const JsonValue& row) { return row["start_lv"].toInt(); });
    std::vector<RankAward> brackets;
    for (const JsonValue& row : rows) {
        // The brackets count from 1 but rank() from 0: rank 10 is place 11, and 11 <= 11 with 10 <
        // 50 makes the bracket 11-50 the player's own. A rank of -1 fits no bracket that starts at
        // 1 or later.
        const int first = row["start_lv"].toInt(), last = row["end_lv"].toInt();
        brackets.push_back({first == last ? MLanguage::getString("第%1%位", {first})
                                          : MLanguage::getString("%1%-%2%位", {first, last}),
                            row["award"], first <= rank() + 1 && rank() < last});
    }
    return brackets;
}

std::vector<MSPBoss::Good> MSPBoss::goods(int level) {
    const std::string key = std::to_string(level);
    std::multimap<int, Good> byOrder;
    for (const auto& [id, good] : player().store[key].members()) {
        if (good.isNull() || (good.has("expired_time") && !ServerClock::isAvailable(good))) continue;
        const Element element{.type = Element::typeOfString(good["type"].textView()),
                              .id = good["item_id"].asText()};
        // What remains turns negative if more was bought than "max" now allows; the store page
        // cuts it at 0.
        const int bought = player().record["shop"]["list"][key][id].asInt();
        byOrder.emplace(good["sort"].asInt(), Good{std::string(id), element, good["cost"].asAmount(),
                                                   good["max"].asInt() - bought});
    }
    std::vector<Good> goods;
    for (const auto& [order, good] : byOrder) goods.push_back(good);
    return goods;
}

// Goods whose time is over count too, or a level would lock again.
Amount MSPBoss::costOfSPCoin() {
    Amount spent = 0;
    // Adds price times count bought over all levels: 4 at 30 and 1 at 50 give 170. The sum is
    // bounded at each step to keep it from overflowing.
    for (const auto& [level, goods] : player().store.members())
        for (const auto& [id, good] : goods.members())
            spent = boundedAmount(spent + amountTimes(good["cost"].asAmount(),
                                                      player().record["shop"]["list"][level][id].asInt()));
    return spent;
}

Amount MSPBoss::conditionOfStoreLevel(int level) {
    // Level 1 asks for nothing; level 2 reads its condition from "unsteady_shop_lv2".
    return level > 1 ? GameTerms::detail("unsteady_shop_lv" + std::to_string(level)).asAmount() : 0;
}

void MSPBoss::updateData(const JsonValue& data) {
    mergeMember(m_player.hours, data, "sp_piaoliu_time");
    // The pool goes in before letGo is sifted below, because the sifting has to see the new
    // "expired_time" of a boss.
    mergeMember(m_player.pool, data, "spbosspool");
    // One that is at large again under the same id is another.
    std::erase_if(m_player.letGo, [](Id boss) {
        return ServerClock::nowTime() < recordOfBoss(boss)["expired_time"].asTime();
    });
    mergeMember(m_player.record, data, "spboss");
    mergeMember(m_player.points, data, "spboss_pointlist");
    mergeMember(m_player.guildRanks, data, "clan_user_rank");
    mergeMember(m_player.store, data, "spboss_shop");
    if (data.has("spboss_help_num")) m_player.callsForHelp = data["spboss_help_num"].asInt();
    // These lists are replaced as a whole and not merged, so entries that the server has dropped
    // disappear and its order holds. A list that the reply lacks stays as it was.
    for (const char* list :
         {"spboss_world", "spboss_clan", "spboss_ranklist_all", "spboss_ranklist_me", "spboss_ranklist_clan"})
        if (data.has(list)) m_player.lists.set(list, data[list]);
}

// No failure handler is set, so a caller such as getBossInfo() gets no call from here if the
// request fails; getBoss() goes its own way for that reason.
void MSPBoss::ask(JsonValue command, std::function<void()> answered) {
    MNetwork::request(MNetwork::Command(std::move(command)),
                      {.answered = [answered](const JsonValue&) { answered(); }});
}

void MSPBoss::askForBoss(Id boss, std::function<void()> known) {
    ask(JsonValue::list({"spboss.get_boss_row", boss, 1}), std::move(known));
}

void MSPBoss::getStatus(ForView<> known) { MNetwork::requestFor(known, {"spboss.get_spboss_status"}); }

void MSPBoss::getBoss(Id boss, ForView<> known) {
    // A server may refuse the row of one whose time is over, and this is an answer, too.
    const auto heard = [known](const JsonValue&) { known(); };
    MNetwork::request({"spboss.get_boss_row", boss, 1}, {.answered = heard, .failed = heard});
}

void MSPBoss::getReports(int tab, ForView<> known) {
    if (tab == OwnReports) return MNetwork::requestFor(known, {"spboss.get_report"});
    MNetwork::requestFor(known, {"spboss.get_help_boss", helpKindOf(tab)});
}

void MSPBoss::getRank(int tab, ForView<> known) {
    MNetwork::requestFor(known, {"spboss.get_rank", RankKinds[tab]});
}

void MSPBoss::getBossInfo(Id boss, ForView<bool> ready) {
    askForBoss(boss, [boss, ready] {
        const SuperBoss::Status status = SuperBoss::of(boss).status();
        if (status == SuperBoss::Killed) toast("BOSS已死亡");
        if (status == SuperBoss::Escaped) toast("BOSS已逃跑");
        if (status == SuperBoss::Gone) toast("BOSS不存在");
        // On false the reason has already been shown by one of the toasts above.
        ready(status < SuperBoss::Killed);
    });
}

void MSPBoss::shareBoss(ForView<> done) { MNetwork::requestFor(done, {"spboss.share_spboss"}); }

void MSPBoss::takeAward(Id boss, ForView<> done) { MNetwork::requestFor(done, {"spboss.get_award", boss}); }

void MSPBoss::letGo(Id boss) {
    // Noted here first, so that the reports drop the boss without waiting for the server. The
    // command is the same as that of takeAward().
    player().letGo.insert(boss);
    MNetwork::requestSilently({"spboss.get_award", boss});
}

// Asked for anew after a broken reply it would be bought twice.
void MSPBoss::buy(int level, Id good, int count) {
    MNetwork::request({"Spboss.buy", std::to_string(level), good, count}, {.insists = true});
}
