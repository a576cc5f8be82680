/*
 * Runs Lua scripts in LuaJIT's interpreter under limits on steps, time and memory, and turns their
 * results into JsonValue. A call first loads its script, which is compiled and run once per state,
 * then looks up a global function, pushes the argument, runs it protected and reads the value left
 * on the stack. The Host carries the state and its budgets; callbacks from Lua find it through the
 * allocator's user data. Budgets bind only while a script runs, so the C++ code around it can use
 * the stack and its own containers without a Lua memory error. Table walks follow sorted keys, and
 * the random seed is reset before each run.
 */
#include "engine/core/lua/Lua.h"

#include <time.h>

#include <algorithm>
#include <lua.hpp>
#include <map>
#include <string_view>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/lua/LuaArguments.h"
#include "engine/core/lua/LuaPattern.h"

namespace {

// Given afresh to each run. Work in patterns is paid from the same budget.
constexpr std::int64_t maxSteps = 50'000'000;
// A run that spends its whole budget on plain steps passes the check 500,000 times.
constexpr int stepsBetweenChecks = 100;  // Few: a single one may go through a whole text or table.
// For the state as a whole, with all that loaded scripts keep in their globals.
constexpr std::int64_t maxBytes = 96 << 20;
constexpr std::size_t maxBlock = 20 << 20;  // Of a single text or table.
// Counts calls nested in each other, as when the function given to gsub calls gsub again.
constexpr int maxCallsThroughPatterns = 50;
// Turns comparisons into steps: the full budget pays for 200 million of them.
constexpr int comparisonsOfStep = 4;  // In patterns.
constexpr std::size_t maxSource = 1 << 20;
// Also ends the reading of a table that contains itself.
constexpr int maxDepth = 100;
constexpr int maxValues = 1'000'000;
// A text of 64 bytes costs 1 + 64 / 32 = 3 values.
constexpr int bytesOfValue = 32;  // A longer text counts as several values.

// Runs before any script: what a script may use, and what replaces the parts that would give another
// result on another run, or a way around the limits.
constexpr std::string_view prelude = R"lua(
local log = ...
local rawget, pairs, pcall, select, tostring, concat = rawget, pairs, pcall, select, tostring, table.concat

local kept = {}
for name in ("_G _VERSION assert error getfenv getmetatable ipairs next pairs pcall rawequal rawget rawset select " ..
             "setfenv setmetatable tonumber tostring type unpack bit math string table"):gmatch("%S+") do kept[name] = true end
for name in pairs(_G) do if not kept[name] then _G[name] = nil end end
string.dump = nil

-- A script for a whole interpreter may begin with these, and would end there without them. They reach nothing
-- outside, and the clock stands still.
local function noTime() return 0 end
local function noDate(form)
    if not (form and form:find("*t", 1, true)) then return ((form or "%c"):gsub("^!", ""):gsub("%%.", "0")) end
    return {year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0, wday = 5, yday = 1, isdst = false}
end
os = {time = noTime, clock = noTime, difftime = noTime, date = noDate}
kept.os = true
function require(name) return kept[name] and _G[name] or error("no module " .. tostring(name), 2) end

function table.foreach(t, visit)
    for key, value in pairs(t) do
        local result = visit(key, value)
        if result ~= nil then return result end
    end
end

-- The built-in one makes room where no step is counted, so it moves only so many.
local insert, rawset, length = table.insert, rawset, table.getn
function table.insert(t, ...)
    if select("#", ...) ~= 2 then return insert(t, ...) end
    local place, value = ...
    place = place - place % 1
    if place < 2^31 and length(t) - place < 50000 then return insert(t, place, value) end
    for i = length(t), place, -1 do rawset(t, i + 1, rawget(t, i)) end
    rawset(t, place, value)
end

-- These call back again and again, and no step is counted unless what they call is a script's function.
local sort, gsub, type = table.sort, string.gsub, type
local function isLess(a, b) return a < b end
function table.sort(t, less)
    if type(less) == "function" then return sort(t, function(a, b) return less(a, b) end) end
    return sort(t, less == nil and isLess or less)
end
function string.gsub(text, pattern, with, most)
    if type(with) == "function" then return gsub(text, pattern, function(...) return with(...) end, most) end
    if type(with) == "table" then return gsub(text, pattern, function(key) return with[key] end, most) end
    return gsub(text, pattern, with, most)
end

-- The search is paid for once, but the built-in one repeats its last part whenever it is asked again.
local gmatch = string.gmatch
function string.gmatch(text, pattern)
    local search = gmatch(text, pattern)
    local function note(...)
        if ... == nil then search = nil end
        return ...
    end
    return function() if search then return note(search()) end end
end

-- The built-in one calls its handler where no step is counted.
local function finish(handler, ok, ...)
    if ok then return true, ... end
    return false, (handler((...)))
end
function xpcall(f, handler, ...) return finish(handler, pcall(f, ...)) end

function print(...)
    local texts = {}
    for i = 1, select("#", ...) do texts[i] = tostring((select(i, ...))) end
    log(concat(texts, " "))
end

function collectgarbage() return 0 end
gcinfo = collectgarbage
)lua";

// A table's key, in the order in which tables are walked. Keys without an order of their own (tables,
// functions) come last, as they are found.
struct Key {
    // 0 for numbers, 1 for texts, 2 for booleans, 3 for the rest. Ranks are compared first, so the
    // number 10 comes before the text "1".
    int rank = 3;
    double number = 0;
    std::string_view text;
    int place = 0;  // In the order of the table itself.

    // The place is left out on purpose: keys of rank 3 are all equal here, and a stable sort
    // leaves them as they were found.
    bool operator<(const Key& other) const {
        if (rank != other.rank) return rank < other.rank;
        if (number != other.number) return number < other.number;
        return text < other.text;
    }
};

// The text lives as long as the key stands in its table.
Key keyAt(lua_State* lua, int index) {
    // Goes by the real type, for lua_tolstring would turn a number into a text inside the stack,
    // and a key changed like that confuses lua_next.
    switch (lua_type(lua, index)) {
        case LUA_TNUMBER:
            return {0, lua_tonumber(lua, index), {}};
        case LUA_TSTRING: {
            std::size_t length = 0;
            const char* text = lua_tolstring(lua, index, &length);
            return {1, 0, {text, length}};
        }
        case LUA_TBOOLEAN:
            // Both booleans share a rank; false is 0 and so comes before true.
            return {2, double(lua_toboolean(lua, index)), {}};
        default:
            return {};
    }
}

// The index must count from the bottom of the stack, for the walk pushes keys and values above it.
std::vector<Key> sortedKeysOf(lua_State* lua, int table) {
    std::vector<Key> keys;
    // Popping the value alone leaves the key on top, from which lua_next goes on.
    for (lua_pushnil(lua); lua_next(lua, table); lua_pop(lua, 1)) {
        keys.push_back(keyAt(lua, -2));
        // Places count from 1, as the key has already been added.
        keys.back().place = static_cast<int>(keys.size());
    }
    // Lists mostly come in order already, and the check spares them the sorting.
    if (!std::is_sorted(keys.begin(), keys.end())) std::stable_sort(keys.begin(), keys.end());
    return keys;
}

enum class PatternFunction { Find, Match, MatchAll, Replace };

// What a pattern function will look for with the arguments on the stack.
LuaSearch searchOf(lua_State* lua, PatternFunction function) {
    using enum PatternFunction;
    // These calls also turn a number into a text in its place on the stack, without which keyAt()
    // would give an empty text for it.
    luaL_checkstring(lua, 1);
    luaL_checkstring(lua, 2);
    LuaSearch search{.text = keyAt(lua, 1).text, .pattern = keyAt(lua, 2).text};
    search.findsAll = function == MatchAll || function == Replace;
    // Only find can search without a pattern: when its fourth argument says so, or when the text
    // has no special character.
    search.isPlain =
        function == Find &&
        (lua_toboolean(lua, 4) || search.pattern.find_first_of("^$*+?.([%-") == std::string_view::npos);
    // For gmatch a leading "^" is no anchor, so it stays in the pattern.
    search.isAnchored = !search.isPlain && function != MatchAll && search.pattern.starts_with('^');
    // Takes off one character or none, as the flag counts as 1 or 0.
    search.pattern.remove_prefix(search.isAnchored);
    // Those that find all take no start; the third argument of gsub is its replacement.
    if (search.findsAll || lua_isnoneornil(lua, 3)) return search;

    // Handed on as it is read here, however far outside the text it lay.
    const lua_Integer size = std::ssize(search.text);
    // With a text of 5 characters, 100 becomes 7 and -100 becomes -6; both still lie outside the
    // text, but the sums below can't overflow.
    const lua_Integer start = std::clamp(luaL_checkinteger(lua, 3), -size - 1, size + 2);
    // Put back on the stack, so that the real function starts from the very number that the work
    // was reckoned with.
    lua_pushinteger(lua, start);
    lua_replace(lua, 3);
    // From Lua's counting to offsets from 0: in a text of 5, both 4 and -2 give 3, and 0 gives 0.
    search.start = std::clamp<lua_Integer>(start < 0 ? size + start : start - 1, 0, size);
    return search;
}

// Each place in a replacement is filled at each match, be it with nothing.
std::int64_t workOfReplacing(lua_State* lua) {
    // 1000 characters replaced with "%1-%1" count as 2000 comparisons. A function or table as
    // replacement has no text here and adds nothing.
    return std::ssize(keyAt(lua, 1).text) * std::ranges::count(keyAt(lua, 3).text, '%');
}

double secondsOn(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace

// The state of the interpreter with its limits. Lua errors leave a function without destroying its
// objects, so those that hold any run where no error can come: outside a script, and without the limit
// on memory.
struct Lua::Host {
    // Must stand before the arguments, which are built from it.
    lua_State* lua = luaL_newstate();
    LuaArguments arguments{lua};
    // The allocator that the state was made with; countBytes() passes every granted request on to
    // it.
    lua_Alloc allocate = nullptr;
    void* allocator = nullptr;
    // Growth since the constructor put its own allocator in; what the bare state took before isn't
    // in it.
    std::int64_t bytes = 0;
    bool isLimited = false;
    std::int64_t stepsLeft = 0;
    double maxSeconds = 0;
    double deadline = 0;
    double soonestDeadline = 0;  // By the clock on the wall, which is cheaper to ask.
    int callsThroughPatterns = 0;
    // Stays true once set, over all later calls.
    bool wasStopped = false;
    // Holds an entry for each script that was found, whether or not it compiled.
    std::map<std::string, bool> loaded;  // False: it can't be compiled.
    // A reference in Lua's registry to the built-in math.randomseed, out of reach for a script
    // that replaces the global one.
    int seedRandom = 0;

    // Lifts the limits for a block of C++ code and puts back what was set before, so that blocks
    // may nest.
    struct Unlimited {
        explicit Unlimited(Host& owner) : host(owner), before(owner.isLimited) { host.isLimited = false; }
        ~Unlimited() { host.isLimited = before; }
        Host& host;
        bool before;
    };

    // The order counts: first the allocator, then the libraries, then the replacements written in
    // C++, and last the prelude, which wraps what it finds and removes the other globals.
    Host() {
        allocate = lua_getallocf(lua, &allocator);
        lua_setallocf(lua, &Host::countBytes, this);
        // Compiled code would not count its steps.
        luaJIT_setmode(lua, 0, LUAJIT_MODE_ENGINE | LUAJIT_MODE_OFF);
        for (lua_CFunction open : {luaopen_base, luaopen_table, luaopen_string, luaopen_math, luaopen_bit}) {
            lua_pushcfunction(lua, open);
            lua_pushliteral(lua, "");
            lua_call(lua, 1, 0);
        }
        lua_getglobal(lua, "math");
        lua_getfield(lua, -1, "randomseed");
        // Takes the function off the stack and keeps it for run().
        seedRandom = luaL_ref(lua, LUA_REGISTRYINDEX);

        lua_getglobal(lua, "string");
        using enum PatternFunction;
        // Each closure holds the built-in function and its kind as upvalues. The prelude must come
        // later, for its own gsub and gmatch call these and not the built-in ones.
        for (const auto& [name, function] :
             {std::pair{"find", Find}, {"match", Match}, {"gmatch", MatchAll}, {"gsub", Replace}}) {
            lua_getfield(lua, -1, name);
            lua_pushinteger(lua, static_cast<int>(function));
            lua_pushcclosure(lua, &Host::matchPattern, 2);
            lua_setfield(lua, -2, name);
        }
        lua_register(lua, "next", &Host::next);
        lua_register(lua, "pairs", &Host::pairs);
        // The "=" makes "prelude" the exact name of the source, by which describeError() knows its
        // lines.
        luaL_loadbuffer(lua, prelude.data(), prelude.size(), "=prelude");
        // Becomes the `...` of the prelude, so the function is reachable only through print.
        lua_pushcfunction(lua, &Host::log);
        lua_call(lua, 1, 0);
        lua_settop(lua, 0);
    }

    ~Host() {
        // Before closing, for LuaJIT gives back its own allocator's memory as a whole only when it
        // finds that allocator in place.
        lua_setallocf(lua, allocate, allocator);
        lua_close(lua);
    }

    // Works for any thread of the state, as they share one allocator, but only once the
    // constructor has set it.
    static Host& of(lua_State* state) {
        void* host = nullptr;
        lua_getallocf(state, &host);
        return *static_cast<Host*>(host);
    }

    // Serves as malloc, realloc and free in one. A null answer for a growing block makes Lua raise
    // its memory error; shrinking and freeing are not refused.
    static void* countBytes(void* self, void* block, std::size_t oldSize, std::size_t newSize) {
        Host& host = *static_cast<Host*>(self);
        const auto growth = static_cast<std::int64_t>(newSize) - static_cast<std::int64_t>(oldSize);
        if (host.isLimited && growth > 0 && (newSize > maxBlock || host.bytes + growth > maxBytes))
            return nullptr;
        void* result = host.allocate(host.allocator, block, oldSize, newSize);
        // Counted only when it took effect: from 100 to 300 bytes adds 200. Freeing returns null
        // too, hence the test for a size of 0.
        if (result || newSize == 0) host.bytes += growth;
        return result;
    }

    bool isExhausted() const {
        // Cheapest tests first. A thread can't use more processor time than passes on the wall, so
        // its own clock is asked only after the earlier deadline. Time spent waiting for other
        // threads is not held against the script.
        return isLimited && (stepsLeft <= 0 || (secondsOn(CLOCK_MONOTONIC) > soonestDeadline &&
                                                secondsOn(CLOCK_THREAD_CPUTIME_ID) > deadline));
    }

    // Before work that may take long by itself.
    static void stopIfExhausted(lua_State* state) {
        if (of(state).isExhausted()) luaL_error(state, "stopped, for it takes too long");
    }

    // Called by the interpreter after each batch of steps, also in the middle of a script's
    // function.
    static void countSteps(lua_State* state, lua_Debug* place) {
        Host& host = of(state);
        host.stepsLeft -= stepsBetweenChecks;
        if (!host.isExhausted()) return;
        // From now on every step fails, or a script that catches its errors would go on.
        host.stepsLeft = 0;
        lua_sethook(state, &Host::countSteps, LUA_MASKCOUNT, 1);
        lua_getinfo(state, "Sl", place);
        lua_pushfstring(state, "%s:%d: stopped, for it takes too long", place->short_src, place->currentline);
        // Doesn't return: it jumps to the nearest protected call, so no object with a destructor
        // may live here.
        lua_error(state);
    }

    // Stands before the pattern functions, whose work no step counts.
    static int matchPattern(lua_State* state) {
        Host& host = of(state);
        const auto function = PatternFunction(lua_tointeger(state, lua_upvalueindex(2)));
        // Read before the built-in function is put below the arguments, which would shift their
        // indexes.
        const LuaSearch search = searchOf(state, function);
        if (host.isLimited) {
            // The budget goes in as comparisons, the unit in which the work comes back.
            std::int64_t work = workOf(search, host.stepsLeft * comparisonsOfStep);
            if (function == PatternFunction::Replace) work += workOfReplacing(state);
            // 4000 comparisons cost 1000 steps, and they are paid before the search begins.
            host.stepsLeft -= work / comparisonsOfStep;
            if (host.stepsLeft <= 0) return luaL_error(state, "stopped, for a pattern takes too long");
        }
        // Each of these calls takes much of the machine's own stack.
        if (host.callsThroughPatterns >= maxCallsThroughPatterns) return luaL_error(state, "stack overflow");

        lua_pushvalue(state, lua_upvalueindex(1));
        // The function now lies below its arguments, as lua_pcall wants it, and all that is above
        // it is passed on.
        lua_insert(state, 1);
        ++host.callsThroughPatterns;
        // Protected only so that the counter goes down again after an error too; the error itself
        // is then raised anew.
        const int failed = lua_pcall(state, lua_gettop(state) - 1, LUA_MULTRET, 0);
        --host.callsThroughPatterns;
        // The results have taken the place of function and arguments, so the height of the stack
        // is their number.
        return failed ? lua_error(state) : lua_gettop(state);
    }

    // Walks the keys that the table has now, without those that go meanwhile.
    static int pairs(lua_State* state) {
        luaL_checktype(state, 1, LUA_TTABLE);
        // The sorting below goes through the whole table and counts no steps.
        stopIfExhausted(state);
        lua_settop(state, 1);
        lua_pushvalue(state, 1);
        pushSortedKeys(state, 1);
        lua_pushinteger(state, 0);
        // The iterator owns three upvalues: the table, the list of its sorted keys and the place
        // last visited, at first 0.
        lua_pushcclosure(state, &Host::nextOfPairs, 3);
        // The loop gets table and nil as from the built-in function, though the iterator looks at
        // neither.
        lua_pushvalue(state, 1);
        lua_pushnil(state);
        return 3;
    }

    // Goes on from the stored place. Values are read at each step, so a script sees its own
    // changes to entries that it has yet to reach; new keys are not visited.
    static int nextOfPairs(lua_State* state) {
        constexpr int table = lua_upvalueindex(1), keys = lua_upvalueindex(2), done = lua_upvalueindex(3);
        for (int place = static_cast<int>(lua_tointeger(state, done)) + 1;; ++place) {
            // Drops the arguments, and in later rounds the key whose entry has gone, so that the
            // next key stands at 1 again.
            lua_settop(state, 0);
            lua_pushinteger(state, place);
            lua_replace(state, done);
            lua_rawgeti(state, keys, place);
            // Past the last key the list gives nil, which ends the script's loop.
            if (lua_isnil(state, 1)) return 1;
            lua_pushvalue(state, 1);
            lua_rawget(state, table);
            if (!lua_isnil(state, 2)) return 2;
        }
    }

    // Leaves a new list of the keys on the stack. It is built without limits, since a memory error
    // would jump over the vectors and leak them.
    static void pushSortedKeys(lua_State* state, int table) {
        const Unlimited unlimited(of(state));
        const std::vector<Key> keys = sortedKeysOf(state, table);
        std::vector<int> rankOfPlace(keys.size() + 1);
        // Turns the order round: if the walk finds "b" and then "a", the places 1 and 2 get the
        // ranks 2 and 1. Index 0 stays unused.
        for (int rank = 0; const Key& key : keys) rankOfPlace[key.place] = ++rank;
        lua_createtable(state, static_cast<int>(keys.size()), 0);
        const int sorted = lua_gettop(state);
        int place = 0;
        // The table hasn't changed since the first walk, so the places agree. Storing the keys
        // themselves also covers tables and functions, which a Key can't hold.
        for (lua_pushnil(state); lua_next(state, table); lua_pop(state, 1)) {
            lua_pushvalue(state, -2);
            lua_rawseti(state, sorted, rankOfPlace[++place]);
        }
    }

    // The smallest key above the one given, so that entries may go while a script walks.
    static int next(lua_State* state) {
        luaL_checktype(state, 1, LUA_TTABLE);
        // A missing key becomes nil, which asks for the first one.
        lua_settop(state, 2);
        const bool isFirst = lua_isnil(state, 2);
        const Key after = keyAt(state, 2);
        // Such keys have no order to compare, so the walk starts behind the given one and takes
        // the first of its kind.
        const bool isUnordered = !isFirst && after.rank == 3;
        Key best;
        lua_pushnil(state);  // 3: the best key so far
        // Nothing is remembered between calls, so each one walks the table for its answer. With
        // the keys 1, 2 and "a", the key after 2 is "a", and after "a" comes the first without an
        // order.
        for (isUnordered ? lua_pushvalue(state, 2) : lua_pushnil(state); lua_next(state, 1);
             lua_pop(state, 1)) {
            const Key key = keyAt(state, -2);
            if (isUnordered ? key.rank != 3 : !isFirst && !(after < key)) continue;
            // Of several keys without an order the first one found stays, as none is less than
            // another.
            if (!lua_isnil(state, 3) && !(key < best)) continue;
            best = key;
            lua_pushvalue(state, -2);
            lua_replace(state, 3);
        }
        lua_settop(state, 3);
        // No key is left, and the single nil tells the script so.
        if (lua_isnil(state, 3)) return 1;
        lua_pushvalue(state, 3);
        lua_rawget(state, 1);
        return 2;
    }

    static int log(lua_State* state) {
        logDebug("script: %s", lua_tostring(state, 1));
        return 0;
    }

    // Puts file and line before a message that lacks them.
    static int describeError(lua_State* state) {
        // Runs as the message handler, while the failed calls are still on the stack and can be
        // asked for their lines.
        const char* message = lua_tostring(state, 1);
        // A script may raise any value: error({}) reads as "error of type table".
        if (!message) message = lua_pushfstring(state, "error of type %s", luaL_typename(state, 1));
        lua_Debug place;
        for (int level = 0; lua_getstack(state, level, &place); ++level) {
            lua_getinfo(state, "Sl", &place);
            // C functions have no current line, and the prelude only stands between; the nearest
            // line of a script gets the blame.
            if (place.currentline <= 0 || std::string_view(place.short_src) == "prelude") continue;
            const char* where = lua_pushfstring(state, "%s:%d: ", place.short_src, place.currentline);
            // Lua puts the place before many messages itself, and it should not stand there twice.
            if (!std::string_view(message).starts_with(where))
                lua_pushfstring(state, "%s%s", where, message);
            else
                lua_pushstring(state, message);
            return 1;
        }
        lua_pushstring(state, message);
        return 1;
    }

    // Calls the function below its arguments, within the limits.
    bool run(const std::string& script, int given, int results) {
        // With one argument on top of the function, this is the function's own index; the handler
        // is then pushed in there and moves the rest up.
        const int function = lua_gettop(lua) - given;
        lua_pushcfunction(lua, &Host::describeError);
        lua_insert(lua, function);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, seedRandom);
        // The same seed each time, so that math.random repeats its numbers from run to run. It is
        // called before the limits begin.
        lua_pushinteger(lua, 0);
        lua_call(lua, 1, 0);

        stepsLeft = maxSteps;
        // Both clocks start here, so compiling doesn't use up the time of the run.
        deadline = secondsOn(CLOCK_THREAD_CPUTIME_ID) + maxSeconds;
        soonestDeadline = secondsOn(CLOCK_MONOTONIC) + maxSeconds;
        lua_sethook(lua, &Host::countSteps, LUA_MASKCOUNT, stepsBetweenChecks);
        isLimited = true;
        const int failed = lua_pcall(lua, given, results, function);
        // Must be asked while the limits still hold, as isExhausted() is false without them. It
        // also notes a stop whose error the script has caught.
        wasStopped = wasStopped || isExhausted();
        isLimited = false;
        lua_sethook(lua, nullptr, 0, 0);
        // The results stay on the stack above the handler, for the caller to read and clear.
        if (!failed) return true;
        const char* message = lua_tostring(lua, -1);
        logError("script %s: %s", script.c_str(), message ? message : "unknown error");
        // What it left behind must not count against the next call.
        lua_settop(lua, 0);
        lua_gc(lua, LUA_GCCOLLECT, 0);
        return false;
    }

    // The compiler gets it in pieces, for nothing else could interrupt it.
    struct Source {
        std::string_view unread;
        double deadline;

        // Lua asks for pieces until it gets an empty one, so a source of 1 MiB comes in 1024
        // pieces. An error raised here makes lua_loadx fail and doesn't go further.
        static const char* nextPiece(lua_State* state, void* source, std::size_t* size) {
            auto& [unread, deadline] = *static_cast<Source*>(source);
            if (secondsOn(CLOCK_THREAD_CPUTIME_ID) > deadline)
                luaL_error(state, "stopped, for it takes too long");
            const std::string_view piece = unread.substr(0, 1024);
            unread.remove_prefix(piece.size());
            *size = piece.size();
            return piece.data();
        }
    };

    // False when the script can't be used. The answer is remembered, so a script that failed to
    // compile is not read again.
    bool load(const std::string& script) {
        if (const auto known = loaded.find(script); known != loaded.end()) return known->second;
        const auto source = Files::read(script);
        if (!source) {
            // Not remembered, so a file that turns up later is found by the next call, while the
            // message is logged once.
            logOnce(LogLevel::Error, "script " + script + " is missing");
            return false;
        }
        // The new entry starts as false, which the failures below leave as it is.
        bool& isGood = loaded[script];
        if (source->size() > maxSource) {
            logError("script %s is too long", script.c_str());
            return false;
        }
        Source text{*source, secondsOn(CLOCK_THREAD_CPUTIME_ID) + maxSeconds};
        // "t": source text only, for the interpreter trusts bytecode blindly.
        if (lua_loadx(lua, &Source::nextPiece, &text, ("@" + script).c_str(), "t") != 0) {
            logError("script %s: %s", script.c_str(), lua_tostring(lua, -1));
            return false;
        }
        // Once, even when it fails half-way: what it has defined by then can be called.
        isGood = true;
        // Defines the script's functions as globals. The result is ignored; a function that is
        // lacking shows up in call().
        run(script, 0, 0);
        return true;
    }

    // Reads the value on top. False when it is nested without end or too large.
    bool read(JsonValue& value, int& valuesLeft, int depth = 0) {
        // Each level needs a few places on the stack, and Lua doesn't make room for C++ code by
        // itself.
        if (depth > maxDepth || --valuesLeft < 0 || !lua_checkstack(lua, 8)) return false;
        switch (lua_type(lua, -1)) {
            case LUA_TBOOLEAN:
                value = lua_toboolean(lua, -1) != 0;
                return true;
            case LUA_TNUMBER:
            case LUA_TSTRING:
                // Only texts pay extra, for keyAt() gives a number no text.
                valuesLeft -= static_cast<int>(keyAt(lua, -1).text.size() / bytesOfValue);
                // lua_isnumber also accepts a text that reads as a number, so "12" arrives as the
                // number 12.
                value = lua_isnumber(lua, -1) ? JsonValue(lua_tonumber(lua, -1)) : keyAt(lua, -1).text;
                return true;
            case LUA_TTABLE:
                return readTable(value, valuesLeft, depth);
            default:
                // Nil, functions and the like.
                value = nullptr;
                return true;
        }
    }

    bool readTable(JsonValue& value, int& valuesLeft, int depth) {
        // Kept as a fixed index, since keys and values pile up above the table while it is read.
        const int table = lua_gettop(lua);
        const std::vector<Key> keys = sortedKeysOf(lua, table);
        // Stays null for an empty table. Otherwise the first usable key decides between list and
        // object, and keys of the other kind are skipped: {10, 20, x = 1} gives a list of two, as
        // numbers sort first.
        value = nullptr;
        for (const Key& key : keys) {
            valuesLeft -= 1 + static_cast<int>(key.text.size() / bytesOfValue);
            if (valuesLeft < 0) return false;
            if (key.rank > 1) continue;  // Neither number nor text: no name for a member.
            if (key.rank == 0)
                lua_pushnumber(lua, key.number);
            else
                lua_pushlstring(lua, key.text.data(), key.text.size());
            // True as well for a text key that reads as a number, such as "7".
            const bool isItem = lua_isnumber(lua, -1);
            if (!value.isNull() && isItem != value.isList()) {
                lua_pop(lua, 1);
                continue;
            }
            // Replaces the key on top with its value, where read() looks for it, and passes by any
            // metamethod.
            lua_rawget(lua, table);
            JsonValue item;
            const bool isRead = read(item, valuesLeft, depth + 1);
            // Done before the result is looked at, so that the stack is level on both ways out.
            lua_pop(lua, 1);
            if (!isRead) return false;
            if (isItem)
                value.append(std::move(item));
            else
                value.set(key.text, std::move(item));
        }
        return true;
    }
};

// The seconds hold for each run by itself, and once more for compiling a script.
Lua::Lua(double seconds) : m_host(std::make_unique<Host>()) { m_host->maxSeconds = seconds; }
// Stands here because the unique_ptr can destroy a Host only where its definition is known.
Lua::~Lua() = default;

bool Lua::hasStoppedOne() const { return m_host->wasStopped; }

JsonValue Lua::call(const std::string& script, const std::string& function, const JsonValue& argument) {
    Host& host = *m_host;
    lua_State* lua = host.lua;
    // Clears what the last call left, such as its result.
    lua_settop(lua, 0);
    if (!host.load(script)) return {};

    // Loading leaves the chunk's message handler on the stack.
    lua_settop(lua, 0);
    lua_pushlstring(lua, function.data(), function.size());
    // All scripts of this object share one table of globals. The raw access keeps a metatable set
    // by a script from running code here, outside the limits.
    lua_rawget(lua, LUA_GLOBALSINDEX);
    if (!lua_isfunction(lua, -1)) {
        logError("script %s has no function %s", script.c_str(), function.c_str());
        return {};
    }
    // Done before run() sets the limits, so the argument's own size isn't refused, though its
    // bytes count from then on.
    host.arguments.push(argument);
    if (!host.run(script, 1, 1)) return {};
    JsonValue result;
    // One budget for the whole result, passed down by reference through all levels.
    int valuesLeft = maxValues;
    if (host.read(result, valuesLeft)) return result;
    logError("script %s: the result of %s is nested without end, or too large", script.c_str(),
             function.c_str());
    return {};
}
