/*
 * Runs small scripts through Lua::call() and checks how values cross over, what a script can
 * reach, that equal input gives equal output, and that runaway scripts end in null and a log line.
 * The fixture makes a temporary folder the sole search path and gathers the log in a string, so
 * tests can look at both result and message. Its run() takes a new interpreter for each script,
 * while tests about kept state or recovery hold a Lua of their own and call it repeatedly.
 */
#include "engine/core/lua/Lua.h"

#include <gtest/gtest.h>

#include <ctime>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tests/support/TempDir.h"

namespace {

class LuaTest : public ::testing::Test {
protected:
    void SetUp() override {
        Files::setSearchPaths({dir.path()});
        // The sink holds this, so TearDown has to take it off before the fixture and its log are
        // gone.
        setLogSink([this](LogLevel, std::string_view line) { (log += line) += '\n'; });
    }
    void TearDown() override {
        setLogSink(nullptr);
        Files::setSearchPaths({""});
    }
    // The result of a script's function, with the script's body given.
    JsonValue run(const std::string& body, const JsonValue& argument = nullptr) {
        // The body starts on the second line of the file, which the line numbers in the error test
        // count on.
        dir.write("formula.lua", "function run(input)\n" + body + "\nend");
        return Lua().call("formula.lua", "run", argument);
    }
    TempDir dir;
    std::string log;
};

TEST_F(LuaTest, valuesGoInAndComeBack) {
    struct Case {
        const char *body, *result;
    };
    const JsonValue input =
        JsonValue::parse(R"({"list": [5, null, 6], "none": null, "text": "夜", "half": 0.5, "yes": true})");
    // Numbers come back as doubles, and a text that reads as a number becomes one: '12' gives 12.0
    // and ' 0x10 ' gives 16.0, while '1st' stays text. The length of the one character in
    // input.text is three bytes, hence 5 + 3 = 8. A table with number keys, even written as text,
    // becomes a list in key order with its gaps closed and other keys dropped. An empty table and
    // a function become null.
    for (auto [body, result] : {
             Case{"return input", R"({"half":0.5,"list":[5.0,6.0],"text":"夜","yes":true})"},
             {"return input.list[1] + #input.text", "8.0"},
             {"return {10, {x = true}, '12'}", R"([10.0,{"x":true},12.0])"},
             {"return {[2] = 'b', [10] = 'c', a = 1, [true] = 1, [{}] = 1}", R"(["b","c"])"},
             {"return {['1'] = '1st', ['2'] = ' 0x10 '}", R"(["1st",16.0])"},
             {"return {a = {}, [true] = 1}", R"({"a":null})"},
             {"local t = {} for i = 1, 1e6 do t[i] = i end return #t", "1000000.0"},
             {"return {}", "null"},
             {"return print", "null"},
             {"", "null"},
         })
        EXPECT_EQ(run(body, input).write(), result) << body;
    // Dropping keys and values on the way is normal and must not be logged.
    EXPECT_EQ(log, "");
}

TEST_F(LuaTest, scriptRunsOnceAndKeepsItsGlobals) {
    Lua lua;
    // The file isn't there yet. That failure must not be remembered, or the next call would miss
    // the file.
    EXPECT_TRUE(lua.call("late.lua", "count", nullptr).isNull());
    dir.write("late.lua", "n = (n or 0) + 100 function count(by) n = n + by return n end");
    EXPECT_EQ(lua.call("late.lua", "count", 1).asDouble(), 101) << "found as soon as it is there";
    // 101 + 2 = 103 shows that the top of the file ran once. A second run would have added another
    // 100 and given 203.
    EXPECT_EQ(lua.call("late.lua", "count", 2).asDouble(), 103);
    EXPECT_TRUE(lua.call("late.lua", "missing", nullptr).isNull());
    EXPECT_NE(log.find("no function missing"), std::string::npos);
}

TEST_F(LuaTest, argumentThatKeepsComingArrivesFreshAndWhole) {
    dir.write("echo.lua", "function echo(input) input.a.n = input.a.n + 1 return input end");
    // The name and the text hold quotes, a bracket, a backslash, a line end and a zero byte
    // followed by a digit. They would spoil the argument if it were passed on as Lua source
    // without care.
    JsonValue input = JsonValue::parse(R"({"a": {"n": 0.1, "x\"]=1": "\\\n\u00001夜\" .. x",
        "list": [-1e300, 9007199254740993, false, {"deep": "x"}]}})");
    Lua lua;
    const JsonValue first = lua.call("echo.lua", "echo", input);
    EXPECT_EQ(first["a"]["n"], 1.1);
    // The script adds 1 to its own input. A table reused from the call before would give 2.1
    // instead of 1.1.
    for (int call = 0; call < 10; ++call)
        EXPECT_EQ(lua.call("echo.lua", "echo", input)["a"].write(), first["a"].write());
    // After many equal arguments a changed one must still get through: 5 + 1 = 6.
    input.edit("a").set("n", 5);
    EXPECT_EQ(lua.call("echo.lua", "echo", input)["a"]["n"], 6.0);
}

TEST_F(LuaTest, tablesAreWalkedInAFixedOrder) {
    // The keys mix numbers, texts and true, with both 10 and "10". visit() removes the current key
    // during the walk, which must not upset the order.
    const std::string fill = R"(
        local t, seen = {}, {}
        for _, key in ipairs({"b", 10, "a", 2, true, "10", 1.5, -1, "夜", "B"}) do t[key] = key end
        local function visit(key, value) seen[#seen + 1] = tostring(key) t[key] = nil end
    )";
    // Numbers come first by value, then texts by bytes, then true. The first 10.0 is the number
    // and the second the text, since both were noted as text and read back as numbers.
    const std::string order = R"([-1.0,1.5,2.0,10.0,10.0,"B","a","b","夜","true"])";
    for (const char* walk : {"for key, value in pairs(t) do visit(key, value) end",
                             "for key, value in next, t do visit(key, value) end", "table.foreach(t, visit)"})
        EXPECT_EQ(run(fill + walk + " return seen").write(), order) << walk;
    // Tables and functions have no order of their own as keys but must still be visited: three
    // keys in each of two loops make 6.
    EXPECT_EQ(run("local t, n = {[{}] = 1, [print] = 1, a = 1}, 0 for k in pairs(t) do n = n + 1 end "
                  "for k in next, t do n = n + 1 end return n")
                  .asDouble(),
              6);
    // Two new interpreters draw the same random numbers, so a formula's result can be repeated.
    EXPECT_EQ(run("return {math.random(), math.random(100)}"),
              run("return {math.random(), math.random(100)}"));
}

TEST_F(LuaTest, nothingOutsideCanBeReached) {
    // A name is noted if it can be reached as a global or through require. Nothing noted leaves an
    // empty table, which comes back as null.
    const JsonValue names = run(R"(
        local found = {}
        for _, name in ipairs({"io", "package", "module", "debug", "ffi", "jit", "load", "loadstring", "loadfile",
                               "dofile", "newproxy", "coroutine"}) do
            if _G[name] ~= nil or pcall(require, name) then found[#found + 1] = name end
        end
        for _, name in ipairs({"execute", "exit", "getenv", "remove", "rename", "setlocale", "tmpname"}) do
            found[#found + 1] = os[name] and name
        end
        if string.dump or ("").dump then found[#found + 1] = "dump" end
        return found)");
    EXPECT_EQ(names.write(), "null");

    // The escape byte in front marks precompiled code. It is refused because scripts are loaded as
    // source text alone.
    dir.write("formula.lua", "\x1bLJ\x02\x02");
    EXPECT_TRUE(Lua().call("formula.lua", "run", nullptr).isNull());
    EXPECT_NE(log.find("wrong mode"), std::string::npos) << log;
}

TEST_F(LuaTest, scriptForAWholeInterpreterRuns) {
    // Scripts written for a full interpreter often seed from the time and require bit, so those
    // calls have to work although most of os is gone.
    dir.write("formula.lua",
              "math.randomseed(os.time()) local bit, started = require('bit'), os.clock() "
              "math.randomseed(os.date('*t').sec + os.date('%H%M%S')) "
              "function run() return bit.bor(1, 2) + os.clock() - started end");
    // bit.bor(1, 2) is 3, and exactly 3 is expected, so os.clock() must give the same time at both
    // calls.
    EXPECT_EQ(Lua().call("formula.lua", "run", nullptr).asDouble(), 3) << log;
}

TEST_F(LuaTest, errorsNameFileAndLine) {
    struct Case {
        const char *body, *line;
    };
    // Level 0 keeps Lua from putting a position in front of the message, and a table as error has
    // no text at all. The log must name file and line for these as well.
    for (auto [body, line] : {
             Case{"\nreturn input.a.b", "formula.lua:3: attempt to index"},
             {"error('bare', 0)", "formula.lua:2: bare"},
             {"error({})", "formula.lua:2: error of type table"},
             {"return return", "formula.lua:2: unexpected symbol"},
         }) {
        log.clear();
        EXPECT_TRUE(run(body, JsonValue::object()).isNull());
        EXPECT_NE(log.find(line), std::string::npos) << log;
    }
}

TEST_F(LuaTest, ordinaryPatternsAndInsertionsRun) {
    // 150 bytes that don't match stand before the date, so the search starts in vain many times.
    // The captured digits come back as numbers, "01" as 1.0.
    EXPECT_EQ(run("return {(('on '):rep(50) .. '2026-01-04 10:20:30'):match('(%d+)-(%d+)-(%d+) "
                  "(%d+):(%d+):(%d+)')}")
                  .write(),
              "[2026.0,1.0,4.0,10.0,20.0,30.0]");
    EXPECT_EQ(run("return {('  a-b , c '):match('^%s*([a-z-]+)%s*,%s*(.-)%s*$')}").write(), R"(["a-b","c"])");
    // Inserts in front, at the end without a position, and in between: b, then a b, then a b d,
    // then a b c d.
    EXPECT_EQ(
        run("local t = {'b'} table.insert(t, 1, 'a') table.insert(t, 'd') table.insert(t, 3, 'c') return t")
            .write(),
        R"(["a","b","c","d"])");
}

TEST_F(LuaTest, soundWorkIsNotMistakenForAbuse) {
    struct Case {
        const char* body;
        double result;
    };
    // Large but honest work must get through whatever stops the scripts of the next test. For
    // instance, 5e4 times 'ab c' is 2e5 bytes, less 5e4 blanks 15e4. 7919 shares no factor with
    // 1e5, so i * 7919 % 1e5 hits each number from 0 to 99999 once and the last one sorted is
    // 99999. The chained gsub turns a-b into 1-b and then into 11.
    for (auto [body, result] : {
             Case{"return #(' ' .. ('ab c'):rep(100) .. ' '):match('^%s*(.-)%s*$')", 400},
             {"return #(('x'):rep(20) .. ';'):rep(6):match('(.-);(.-);(.-);(.-);(.-);')", 20},
             {"local n = 0 for word in ('abc,'):rep(5e4):gmatch('[^,]+') do n = n + 1 end return n", 5e4},
             {"return #(('ab c'):rep(5e4):gsub('%s+', ''))", 15e4},
             {"local s, at = ('ab,'):rep(3e4), 0 for i = 1, 3e4 do at = s:find('[,;]+', at + 1) end return "
              "at",
              9e4},
             {"local t = {} for i = 1, 1e4 do table.insert(t, 1, i) end return t[1]", 1e4},
             {"local t = {} for i = 1, 1e5 do t[i] = i * 7919 % 1e5 end table.sort(t) return t[1e5]", 99999},
             {"local t = {1, 3, 2} table.sort(t, function(a, b) return a > b end) return t[1]", 3},
             {"return ('a-b'):gsub('%a', {a = 1}):gsub('(-)(b)', function(_, b) return #b end, 1) + 0", 11},
             {"local function f() return n end return setfenv(f, {n = 7})()", 7},
         })
        EXPECT_EQ(run(body).asDouble(), result) << body << log;
}

TEST_F(LuaTest, abuseEndsSoonAndTheHostLivesOn) {
    // The bodies attack in different ways: loops that hide in pcall, xpcall or its handler,
    // endless recursion, library functions that run long without coming back to the script,
    // patterns that backtrack, memory without end, and results that can't be carried over. Of the
    // last kind are a table that holds itself and 90 levels of {t, t}, which would unfold into
    // 2^90 leaves.
    for (const char* body : {
             "while true do end",
             "while true do pcall(function() while true do end end) end",
             "while true do xpcall(function() while true do end end, function() while true do end end) end",
             "local function f() return f() end f()",
             "local function f() return 1 + f() end f()",
             "local function f() return (string.gsub('a', 'a', f)) end f()",
             "local t = {} table.sort({3, 2, 1}, function(a, b) while true do end end)",
             "local a, t = ('x'):rep(9e5), {} local two = {a .. 'a', a .. 'b'} "
             "for i = 1, 1e6 do t[i] = two[i % 2 + 1] end table.sort(t) return 1",
             "return ('a'):rep(2e5):gsub('(b?)', ('%1'):rep(2e5))",
             "local t = {} for i = 1, 1e6 do t[i] = i end "
             "return ('a'):rep(1e6):gsub('.', setmetatable(t, {__index = table.maxn}))",
             "local more = ('a'):rep(4e3):gmatch('a*b') while true do more() end",
             "local a, t = ('x'):rep(2e4), {} for i = 1, 4e3 do t[a .. i] = i end while true do pairs(t) end",
             "local m = {} m.__index = function(t, k) return t[k .. 'x'] end return setmetatable({}, m).a",
             "local m = {} m.__tostring = function(t) return tostring(t) end return "
             "tostring(setmetatable({}, m))",
             "return ('x'):rep(1e9)",
             "return ('%99s'):rep(1e6):format(('x'):rep(1e6))",
             "local s = 'x' while true do s = s .. s end",
             "local t = {} while true do t[#t + 1] = {} end",
             "local s = ('x'):rep(9e6) while true do local t = s .. 'y' end",
             "return ('a'):rep(1e5):find(('a*'):rep(9) .. 'b')",
             "while true do pcall(string.find, ('a'):rep(200), 'a*a*a*b') end",
             "table.insert({}, -2147483647, 1)",
             "for word in ('b' .. ('a'):rep(40)):gmatch(('a*'):rep(30) .. 'b') do end",
             "return ('a'):rep(40):match(('a*'):rep(30) .. 'b', 1, true)",
             "return ('a'):rep(3e6):find(('a'):rep(1e6) .. 'b', 1, true)",
             "local s, t = ('x'):rep(2e6), {} for i = 1, 1000 do t[i] = s end return t",
             "local t = {} t.t = t return t",
             "local t = {} for i = 1, 90 do t = {t, t} end return t",
             "return table.concat(setmetatable({}, {__index = function() return 'x' end}), ',', 1, 1e9)",
         }) {
        log.clear();
        // fine() stands in the same file, so that the interpreter that had to stop run() can be
        // asked for something harmless afterwards.
        dir.write("formula.lua",
                  "function fine() return 1 end function run()\n" + std::string(body) + "\nend");
        Lua lua(0.5);
        const std::clock_t start = std::clock();  // Its own work: other tests run beside it.
        EXPECT_TRUE(lua.call("formula.lua", "run", nullptr).isNull()) << body;
        // The division drops fractions, so this allows just under ten seconds of processor time.
        EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10) << body;
        // The log was emptied for this body, so the line must come from it.
        EXPECT_NE(log, "") << body;
        // Asked of the same Lua: an aborted call must leave neither a used-up limit nor a broken
        // state behind.
        EXPECT_EQ(lua.call("formula.lua", "fine", nullptr).asDouble(), 1) << body;
    }
}

// Each skill of a battle would hold up the game as long again.
TEST_F(LuaTest, whatCantBeCompiledIsTriedOnceAndWhatIsTooLongNever) {
    std::string slow = "a = a";  // Each term costs the compiler more than the last.
    while (slow.size() < 1'000'000) slow += " and a";
    // One source is bad syntax, one is 2 MiB of blanks, and one is a single expression of about a
    // million bytes.
    for (const std::string& source :
         {std::string("function run( end"), std::string(2 << 20, ' '), std::move(slow)}) {
        Lua lua(0.5);
        dir.write("formula.lua", source);
        const std::clock_t start = std::clock();
        EXPECT_TRUE(lua.call("formula.lua", "run", nullptr).isNull());
        EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 5);
        // The file is sound from here on, but this interpreter has already given up on it and must
        // go on returning null.
        dir.write("formula.lua", "function run() return 1 end");
        log.clear();
        EXPECT_TRUE(lua.call("formula.lua", "run", nullptr).isNull());
        // The log was emptied before the second call, so the refusal is reported the first time
        // and not repeated.
        EXPECT_EQ(log, "");
        EXPECT_EQ(Lua().call("formula.lua", "run", nullptr).asDouble(), 1) << "read anew";
    }
}

}  // namespace
