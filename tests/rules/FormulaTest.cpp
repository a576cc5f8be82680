/*
 * Runs a script that doesn't end by itself: the first call is broken off with one complaint, and
 * the other 99 give null without another.
 */
#include "Classes/Battle/Rules/Skills/Formula.h"

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "tests/support/TempDir.h"

namespace {

TEST(Formula, oneThatHangsHoldsUpASingleSkill) {
    int complaints = 0;
    setLogSink([&](LogLevel, std::string_view) { ++complaints; });
    const TempDir folder;
    rules::Formula formula(folder.write("hangs.lua", "function run_formula() while true do end end"));
    for (int skill = 0; skill < 100; ++skill) EXPECT_TRUE(formula.getFormulaResult({}).isNull());
    EXPECT_EQ(complaints, 1);
    // The sink refers to a local variable and must be gone before it.
    setLogSink(nullptr);
}

}  // namespace
