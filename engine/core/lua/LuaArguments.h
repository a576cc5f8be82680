#pragma once

#include <unordered_map>

#include "engine/core/JsonValue.h"

struct lua_State;

// Turns the argument of each call into fresh Lua tables. Most of it is the same from call to call: an object
// that keeps coming is compiled into a table constructor once, which the interpreter then only copies.
class LuaArguments {
public:
    explicit LuaArguments(lua_State* lua) : m_lua(lua) {}

    void push(const JsonValue& argument);

private:
    struct Regular {
        JsonValue object;  // While it is held here its content stays where it is, and as it is.
        int calls = 0;
        int lastCall = 0;
        int constructor = 0;  // In the registry; 0 for none.
    };

    void pushValue(const JsonValue& value, int depth);
    bool pushRegular(const JsonValue& object);
    int compile(const JsonValue& object);

    lua_State* m_lua;
    int m_call = 0;
    std::unordered_map<const void*, Regular> m_regulars;  // Those of the last call, by their content's place.
};
