/*
 * Pushes a JsonValue onto the Lua stack as freshly built tables. The walk goes down the value, and
 * a non-empty object met on the way is looked up in m_regulars by the address of its first
 * member's value. One that comes in a fourth call is written out as Lua source and compiled, and
 * from then on calling that function replaces the walk through its members. What a call didn't
 * meet is forgotten at its end.
 */
#include "engine/core/lua/LuaArguments.h"

#include <cmath>
#include <lua.hpp>

#include "engine/core/Log.h"

namespace {

constexpr int deepestArgument = 200, deepestConstructor = 20;
constexpr int callsBeforeCompiling = 4;

// Whatever bytes the text has, it stays a text.
void writeLuaText(std::string& source, std::string_view text) {
    source += '"';
    for (const unsigned char byte : text) {
        // Three digits, so that a digit that follows isn't read as part of the escape: byte 10
        // gives 1010 and so \010.
        if (byte >= ' ' && byte != '"' && byte != '\\')
            source += static_cast<char>(byte);
        else
            source += "\\" + std::to_string(1000 + byte).substr(1);
    }
    source += '"';
}

// False for what a constructor wouldn't give back exactly.
bool writeConstructor(std::string& source, const JsonValue& value, int depth = 0) {
    if (value.isNull() || depth > deepestConstructor || !std::isfinite(value.asDouble())) return false;
    if (value.isText()) {
        writeLuaText(source, value.textView());
    } else if (value.isList() || value.isObject()) {
        source += '{';
        for (const JsonValue& item : value.items())
            if (!writeConstructor(source, item, depth + 1)) return false;
        for (const auto& [name, member] : value.members()) {
            if (member.isNull()) continue;
            writeLuaText(source += '[', name);
            if (!writeConstructor(source += "]=", member, depth + 1)) return false;
        }
        source += '}';
    } else {
        source += value.write();
    }
    // Lua allows a comma before the closing brace: {"a":[1,2]} becomes {["a"]={1,2,},}. The
    // outermost value gets none, as it follows "return".
    if (depth > 0) source += ',';
    return true;
}

}  // namespace

void LuaArguments::push(const JsonValue& argument) {
    ++m_call;
    pushValue(argument, 0);
    // Objects inside a compiled one are no longer walked to, so their entries go here as well.
    std::erase_if(m_regulars, [this](const auto& entry) {
        const Regular& regular = entry.second;
        if (regular.lastCall != m_call && regular.constructor)
            luaL_unref(m_lua, LUA_REGISTRYINDEX, regular.constructor);
        return regular.lastCall != m_call;
    });
}

void LuaArguments::pushValue(const JsonValue& value, int depth) {
    // One value is pushed even here, or the caller's lua_rawseti or lua_rawset would take the
    // wrong slots.
    if (depth > deepestArgument || !lua_checkstack(m_lua, 8)) {
        logError("value nested too deep for a script");
        lua_pushnil(m_lua);
        return;
    }
    switch (value.type()) {
        case JsonValue::Type::Null:
            lua_pushnil(m_lua);
            break;
        case JsonValue::Type::Bool:
            lua_pushboolean(m_lua, value.asBool());
            break;
        case JsonValue::Type::Int:
            lua_pushnumber(m_lua, static_cast<double>(value.asInt64()));
            break;
        case JsonValue::Type::Double:
            lua_pushnumber(m_lua, value.asDouble());
            break;
        case JsonValue::Type::Text:
            lua_pushlstring(m_lua, value.textView().data(), value.textView().size());
            break;
        case JsonValue::Type::List: {
            lua_createtable(m_lua, value.size(), 0);
            int index = 0;
            for (const JsonValue& item : value.items()) {
                pushValue(item, depth + 1);
                // A null sets nothing but still uses up its index: [1,null,3] fills the keys 1 and
                // 3.
                lua_rawseti(m_lua, -2, ++index);
            }
            break;
        }
        case JsonValue::Type::Object:
            if (pushRegular(value)) break;
            lua_createtable(m_lua, 0, value.size());
            for (const auto& [name, member] : value.members()) {
                lua_pushlstring(m_lua, name.data(), name.size());
                pushValue(member, depth + 1);
                lua_rawset(m_lua, -3);
            }
    }
}

bool LuaArguments::pushRegular(const JsonValue& object) {
    if (object.empty()) return false;
    Regular& regular = m_regulars.try_emplace(&(*object.members().begin()).value, object).first->second;
    // Counts calls, not occurrences: an object met twice in one call counts once. The test for
    // equality tries the compiling just once, even if it fails.
    if (std::exchange(regular.lastCall, m_call) != m_call && ++regular.calls == callsBeforeCompiling)
        regular.constructor = compile(object);
    if (!regular.constructor) return false;
    lua_rawgeti(m_lua, LUA_REGISTRYINDEX, regular.constructor);
    // Running it builds a new table, so a script that changes its argument doesn't touch that of
    // the next call.
    lua_call(m_lua, 0, 1);
    return true;
}

int LuaArguments::compile(const JsonValue& object) {
    std::string source = "return ";
    if (!writeConstructor(source, object)) return 0;
    if (luaL_loadbuffer(m_lua, source.data(), source.size(), "=argument") == 0)
        return luaL_ref(m_lua, LUA_REGISTRYINDEX);
    lua_pop(m_lua, 1);  // Too large for one function.
    return 0;
}
