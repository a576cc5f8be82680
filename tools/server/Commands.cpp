/*
 * Takes in what the areas' constants register, and runs the part of it that happens without being
 * asked for. Constructors file commands, goods and foes under a text key, by which the find
 * functions look them up, while routines and schedules go into lists of this file.
 * Schedule::catchUp works through the ended spans in order of time, letting arrive bring the
 * player's record to each, and then to the present.
 */
#include "tools/server/Commands.h"

#include <algorithm>
#include <map>
#include <vector>

#include "tools/server/Register.h"

namespace standin {

namespace {

// A static inside a function is made at its first use, so the list exists when a constant of
// another file registers, in whatever order the files are initialized.
auto& routines() {
    static std::map<Routine::Moment, std::vector<void (*)(Turn&)>> all;
    return all;
}

std::vector<Schedule>& schedules() {
    static std::vector<Schedule> all;
    return all;
}

// Takes the player to the present moment: what they did in a period that is over is forgotten.
void arrive(Turn& turn) {
    // Read before "seen" is overwritten below. Seen yesterday but in the same week and month, a
    // player loses "today" and keeps the other two.
    const calendar::Time seen = Turn::timeOf(turn.kept["seen"]);
    for (const auto& [member, period] : {std::pair{"today", calendar::Daily},
                                         {"this_week", calendar::Weekly},
                                         {"this_month", calendar::Monthly}})
        if (turn.kept.has("seen") && !period.at().contains(seen)) turn.kept.remove(member);
    turn.kept.set("seen", Turn::now());
}

}  // namespace

Commands::Commands(std::initializer_list<std::pair<const char*, Answer>> commands) {
    for (const auto& [name, answer] : commands) Register<Commands, Answer>::add(name, answer);
}

const Commands::Answer* Commands::find(std::string_view name) {
    return Register<Commands, Answer>::find(name);
}

Goods::Goods(const char* kind, Transfer giving, Transfer taking)
    : give(std::move(giving)), take(std::move(taking)) {
    Register<Goods, Goods>::add(kind, *this);
}

// Both functions copy the purse, but that copies pointers only: its texts must live on, as
// literals do.
Goods::Goods(const char* kind, const Purse& purse)
    : Goods(
          kind,
          [purse](Turn& turn, const JsonValue& amount) {
              turn.add({purse.area, purse.member}, amount.asInt64());
          },
          [purse](Turn& turn, const JsonValue& amount) {
              turn.take({purse.area, purse.member}, amount, purse.lack);
          }) {}

const Goods* Goods::find(std::string_view kind) { return Register<Goods, Goods>::find(kind); }

Routine::Routine(Moment moment, void (*work)(Turn&)) { routines()[moment].push_back(work); }

void Routine::run(Moment moment, Turn& turn) {
    for (const auto work : routines()[moment]) work(turn);
}

Schedule::Schedule(calendar::Timetable when, Work what, int most)
    : timetable(when), work(what), mostMissed(most) {
    schedules().push_back(*this);
}

void Schedule::catchUp(Turn& turn) {
    std::multimap<calendar::Time, std::pair<Work, calendar::Span>> due;
    // The multimap sorts the spans of all schedules by their end; those with equal ends keep the
    // order of insertion.
    for (const Schedule& schedule : schedules())
        for (const calendar::Span span :
             schedule.timetable.endedBetween(turn.lastCommand(), Turn::now(), schedule.mostMissed))
            due.emplace(span.end, std::pair{schedule.work, span});
    for (const auto& [end, job] : due) {
        // An end is the first second after its span: with an end of 86400 the clock stands at
        // 86399, still inside. At the end itself, arrive would already drop the members that the
        // work may want to read.
        const calendar::Pretence lastSecond(end - 1);
        arrive(turn);
        job.first(turn, job.second);
    }
    arrive(turn);
    // Comes after arrive, so that the routines of a new day find "today" already cleared.
    if (!calendar::Daily.at().contains(turn.lastCommand())) Routine::run(Routine::NewDay, turn);
}

// The kind is held by reference and must outlive the foe. The key is a text made of the pattern's
// number, and find has to build the very same one.
Foe::Foe(const BattleKind& fight, Wanted whom) : kind(fight), wanted(std::move(whom)) {
    Register<Foe, Foe>::add("the foe of kind " + std::to_string(static_cast<int>(kind.pattern)), *this);
}

Foe::Foe(const BattleKind& fight, const char* whom)
    : Foe(fight, [whom](Turn&) { return JsonValue::parse(whom); }) {}

const Foe* Foe::find(int pattern) {
    return Register<Foe, Foe>::find("the foe of kind " + std::to_string(pattern));
}

}  // namespace standin
