/*
 * Builds the three tabs of skill combinations from a small table and writes them out as one line
 * of text, so that order, grouping and the earned mark are compared in a single step.
 */
#include "Classes/Modules/Heroes/Formation/CombinationLists.h"

#include <gtest/gtest.h>

namespace {

// "careers | pairs | threes", the earned one with a star.
std::string written(const CombinationLists& lists) {
    std::string text;
    for (int tab = 0; tab < CombinationLists::TabCount; ++tab) {
        text += tab > 0 ? " |" : "";
        // The row counts along with the entries, because isEarned asks by tab and row rather than
        // by entry.
        for (int row = 0; const CombinationLists::Entry& entry : lists.tabs[tab]) {
            text += " " + entry.skill;
            for (const int career : entry.careers) text += std::to_string(career);
            for (const std::string& hero : entry.heroes) text += hero;
            text += lists.isEarned(tab, row++) ? "*" : "";
        }
    }
    return text;
}

TEST(CombinationLists, theEarnedOneStandsFirstAndOnlyOnce) {
    // Semicolons part the alternatives of a skill and commas the members of one. A's four
    // alternatives therefore spread over two tabs by size, while B's careers fill the first.
    const Combinations all(JsonValue::parse(R"({"A": {"skill_condition1": "a,b;a,c;a,b,c;b,c,d"},
                                                "B": {"skill_condition2": "1,1,2;1,2,3"}})"));
    // The earned entry moves to the front of its tab and leaves its old place, as B123 does in the
    // second case. In the last case both kinds are given, and the star goes to the heroes alone.
    const struct {
        CombinationHero byHeroes;
        CombinationCareer byCareers;
        const char* shown;
    } cases[] = {
        {{}, {}, " B112 B123 | Aab Aac | Aabc Abcd"},
        {{}, {"B", {1, 2, 3}}, " B123* B112 | Aab Aac | Aabc Abcd"},
        {{"A", {"a", "c"}}, {}, " B112 B123 | Aac* Aab | Aabc Abcd"},
        {{"A", {"b", "c", "d"}}, {"B", {1, 2, 3}}, " B112 B123 | Aab Aac | Abcd* Aabc"},
    };
    for (const auto& [byHeroes, byCareers, shown] : cases)
        EXPECT_EQ(written({all, byHeroes, byCareers}), shown);
}

}  // namespace
