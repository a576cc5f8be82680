/*
 * Checks the two ways in which a module takes a source document into its JSON, and that managers
 * can be made inside one another. A table runs the same pair of documents through updateData and
 * mergeData and compares the written text, so the order of keys and the form of numbers count too.
 * The session tests then work on the list of managers that the live Session holds.
 */
#include "Classes/ModuleBase/Module.h"

#include <gtest/gtest.h>

#include "Classes/ModuleBase/Session.h"

namespace {

struct Case {
    const char* target;
    const char* source;
    const char* updated;
    const char* merged;
};

// Updating lets the source win, while merging adds numbers, goes down into objects and otherwise
// keeps the target unless that is null. So gold 10 and 5 become 5 or 15, and a whole-number sum
// beyond the largest 64-bit value stays at that value.
TEST(Module, mergesByTheKindsOfBoth) {
    const Case cases[] = {
        {R"({"a":{"b":1,"c":2}})", R"({"a":{"b":5}})", R"({"a":{"b":5,"c":2}})", R"({"a":{"b":6,"c":2}})"},
        {R"({"list":[1,2,3]})", R"({"list":[4]})", R"({"list":[4]})", R"({"list":[1,2,3]})"},
        {R"({"a":1})", R"({"a":null})", R"({"a":null})", R"({"a":1})"},
        {R"({"a":1})", "{}", R"({"a":1})", R"({"a":1})"},
        {"null", R"({"a":1})", R"({"a":1})", R"({"a":1})"},
        {R"({"gold":10,"items":{"3":2}})", R"({"gold":5,"items":{"3":1,"4":7}})",
         R"({"gold":5,"items":{"3":1,"4":7}})", R"({"gold":15,"items":{"3":3,"4":7}})"},
        {"9223372036854775807", "1", "1", "9223372036854775807"},
        {"10", "0.5", "0.5", "10.5"},
        {"1.5", "2", "2", "3.5"},
        {R"("old")", R"("new")", R"("new")", R"("old")"},
        {"true", "false", "false", "true"},
        {R"({"a":1})", "7", "7", R"({"a":1})"},
    };
    for (const Case& c : cases) {
        // The copy is taken before updateData changes its first argument, so both calls start from
        // the same target.
        JsonValue updated = JsonValue::parse(c.target), merged = updated;
        Module::updateData(updated, JsonValue::parse(c.source));
        Module::mergeData(merged, JsonValue::parse(c.source));
        EXPECT_EQ(updated.write(), c.updated) << c.target << " with " << c.source;
        EXPECT_EQ(merged.write(), c.merged) << c.target << " plus " << c.source;
    }
}

// The constructor asks for the next lower depth, so asking for Asking<9> makes ten managers, down
// to Asking<0>, which ends the chain.
template <int Depth>
struct Asking : Module {
    Asking() {
        if constexpr (Depth > 0) Session::manager<Asking<Depth - 1>>();
    }
};

// Each is first asked for while the one before is made, so the session's list grows meanwhile.
TEST(Session, managersMayAskForEachOtherWhileTheyAreMade) {
    Session session;
    Module* const first = Session::manager<Asking<9>>();
    EXPECT_EQ(Session::manager<Asking<9>>(), first);
    EXPECT_EQ(Session::managers().size(), 10u);
}

}  // namespace
