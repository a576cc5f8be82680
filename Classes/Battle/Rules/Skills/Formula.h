#pragma once

#include <string>

#include "engine/core/lua/Lua.h"

namespace rules {

// The downloaded script that says what each skill does. It is loaded at the first skill, and its globals
// last as long as this object: keep one for all battles.
class Formula {
public:
    explicit Formula(std::string script = "formula.lua") : m_script(std::move(script)) {}

    // Null when the script fails, which counts as a skill without effect. One that once took too long is not
    // asked again: each skill would hold up the battle as long.
    JsonValue getFormulaResult(const JsonValue& input) {
        return m_lua.hasStoppedOne() ? JsonValue() : m_lua.call(m_script, "run_formula", input);
    }

private:
    std::string m_script;
    Lua m_lua;
};

}  // namespace rules
