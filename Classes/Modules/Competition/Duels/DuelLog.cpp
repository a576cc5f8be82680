/*
 * Turns the logged events of the two arenas and the tower into sentences and sorts them for
 * display. reportsOf orders the events and has sentenceOf word each one; that looks for the first
 * fitting row in a table of sentences and fills its blanks from the event. A new kind of event
 * needs a row in the table and, if it shows a new value, a Blank with its case in wordsFor.
 */
#include "Classes/Modules/Competition/Duels/DuelLog.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "libs/richtext/AsWritten.h"

namespace {

enum Blank { When, Name, Rank, Floor, Prestige, Gold, OwnHeroes, RivalHeroes };
// Either marks a sentence that fits whatever the rank did; an event itself is only ever Same or
// Changed.
enum RankChange { Either, Same, Changed };
constexpr bool Won = true, Lost = false;

// One row of the table: the first four fields select it, the last two word it. The order of blanks
// gives the numbers in text, so the first blank is %1%, and moving one means renumbering the text.
struct Sentence {
    DuelLog log;
    int type;
    bool isWon;
    RankChange rank;
    const char* text;
    std::vector<Blank> blanks;
};

using enum DuelLog;
// These are copied into the table when the program starts, so they must stay defined above it. A
// sentence may leave some of its blanks unused. OfFloor lists Floor twice because one of its
// sentences names the floor again as %4%.
const std::vector<Blank> OfArena{When, Name, Rank}, OfTrial{When, OwnHeroes, Name, RivalHeroes, Rank},
    OfFloor{When, Floor, Name, Floor};
// clang-format off
const Sentence Sentences[] = {
    {Arena, 1, Won,  Same,    "%1%，你对%2%进行挑战，获得</Gre胜利>，排名不变。", OfArena},
    {Arena, 1, Won,  Changed, "%1%，你对%2%进行挑战，获得</Gre胜利>，排名变为%3%名。", OfArena},
    {Arena, 1, Lost, Either,  "%1%，你对%2%进行挑战，战斗</Red失败>。", OfArena},
    {Arena, 2, Won,  Either,  "%1%，%2%对你进行挑战，防守</Gre成功>，排名不变。", OfArena},
    {Arena, 2, Lost, Same,    "%1%，%2%对你进行挑战，防守</Red失败>，排名不变。", OfArena},
    {Arena, 2, Lost, Changed, "%1%，%2%对你进行挑战，防守</Red失败>，排名变为%3%名。", OfArena},
    {Trial, 1, Won,  Same,    "%1%，您率领【%2%】对</Red%3%>的【%4%】进行挑战，获得</Gre胜利>，排名不变。", OfTrial},
    {Trial, 1, Won,  Changed, "%1%，您率领【%2%】对</Red%3%>的【%4%】进行挑战，获得</Gre胜利>，排名变为%5%名。", OfTrial},
    {Trial, 1, Lost, Either,  "%1%，您率领【%2%】对</Red%3%>的【%4%】进行挑战，战斗</Red失败>。", OfTrial},
    {Trial, 2, Won,  Either,  "%1%，</Red%3%>率领【%4%】对您进行挑战，防守</Gre成功>，排名不变。", OfTrial},
    {Trial, 2, Lost, Same,    "%1%，</Red%3%>率领【%4%】对您进行挑战，防守</Red失败>，排名不变。", OfTrial},
    {Trial, 2, Lost, Changed, "%1%，</Red%3%>率领【%4%】对您进行挑战，防守</Red失败>，排名下降为%5%名。", OfTrial},
    {Tower, 1, Won,  Either,  "%1%，您所占领的%2%层受到%3%挑战，防守</Gre成功>，您真威武，仍然获得%2%层主奖励。", OfFloor},
    {Tower, 1, Lost, Either,  "%1%，您所占领的%2%层受到%3%挑战，防守</Red失败>，成王败寇，当前获得%2%层停留奖励。", OfFloor},
    {Tower, 2, Won,  Either,  "您占领的%1%层受到%2%玩家的掠夺，防守</Gre成功>，对方铩羽而归。", {Floor, Name}},
    {Tower, 2, Lost, Either,  "您占领的%1%层受到%2%玩家的掠夺，防守</Red失败>，损失：威望%3%，钻石%4%.", {Floor, Name, Prestige, Gold}},
    {Tower, 3, Won,  Either,  "您在掠夺%1%层</Gre成功>，获得威望%2%，钻石%3%", {Floor, Prestige, Gold}},
    {Tower, 3, Lost, Either,  "您在掠夺%1%层</Red失败>，再接再厉。", {Floor}},
    {Tower, 4, Won,  Either,  "%1%，您挑战%2%层的层主%3%</Gre成功>，成为%4%层的层主，获得层主奖励", OfFloor},
    {Tower, 4, Lost, Either,  "%1%，您挑战%2%层的层主%3%</Red失败>，变强后再来试试吧", OfFloor},
};
// clang-format on

// As they stand in a battle.
std::string frontRowOf(const JsonValue& lineup, std::string (*nameOf)(HeroTypes::Id)) {
    std::string names;
    // The slots are read in the order 2, 1, 3. With A in slot 1, B in 2 and C in 3 the result is
    // "B,A,C"; if slot 2 is empty it is "A,C", with no stray comma.
    for (const char* slot : {"2", "1", "3"})
        if (const std::string_view id = lineup[slot].textView(); !id.empty())
            names += (names.empty() ? "" : ",") + asWritten(nameOf(id));
    return names;
}

TextArgument wordsFor(Blank blank, const JsonValue& event) {
    switch (blank) {
        case When:
            return textOfAge(event["t"].asTime());
        case Name:
            return asWritten(event["name"].textView());
        case Rank:
            return event["rank"].asInt();
        case Floor:
            return event["floor"].asInt();
        case Prestige:
            return event["param"]["prestige"].asAmount();
        case Gold:
            return event["param"]["gold"].asAmount();
        case OwnHeroes:
            return frontRowOf(event["self_samurais"], HeroTypes::nameOfId);
        // The player's own heroes go by nameOfId, the opponent's by orignalNameOfId.
        case RivalHeroes:
            return frontRowOf(event["enemy_samurais"], HeroTypes::orignalNameOfId);
    }
    return "";
}

}  // namespace

std::string sentenceOf(DuelLog log, const JsonValue& event) {
    const int outcome = event["win"].asInt();
    // The arenas write a defeat as 2, the tower as anything but 1.
    if (log != Tower && outcome != 1 && outcome != 2) return {};
    // Only a difference counts, not its direction: a climb from 9 to 5 and a fall from 5 to 9 are
    // both Changed.
    const RankChange change = event["rank"].asInt() == event["old_rank"].asInt() ? Same : Changed;
    for (const Sentence& sentence : Sentences) {
        if (sentence.log != log || sentence.type != event["type"].asInt()) continue;
        // Take an Arena event of type 1 with win 1, rank 5 and old_rank 9. The first row wants
        // Same and is passed over; the second wants Changed and fits, with 5 as its %3%.
        if (sentence.isWon != (outcome == 1) || (sentence.rank != Either && sentence.rank != change))
            continue;
        std::vector<TextArgument> words;
        for (const Blank blank : sentence.blanks) words.push_back(wordsFor(blank, event));
        return MLanguage::getString(sentence.text, words);
    }
    // No row fits, as for an Arena event of type 3.
    return {};
}

std::vector<DuelReport> reportsOf(DuelLog log, const JsonValue& events) {
    const JsonValue::Items items = events.items();
    // Reversed before the stable sort, so that of events with equal times the one logged later
    // comes first. Times 10, 20, 20 for A, B, C give C, B, A; without the reversal it would be B,
    // C, A.
    std::vector<JsonValue> sorted(std::reverse_iterator(items.end()), std::reverse_iterator(items.begin()));
    std::ranges::stable_sort(sorted, std::greater(),
                             [](const JsonValue& event) { return event["t"].asTime(); });
    std::vector<DuelReport> reports;
    // An event without a sentence still yields a report, with empty text, so the result is as long
    // as the log.
    for (const JsonValue& event : sorted)
        reports.push_back({sentenceOf(log, event), event["win"].asInt() == 1});
    return reports;
}
