#pragma once

#include <memory>
#include <string>

#include "engine/core/JsonValue.h"

// Runs downloaded scripts that only calculate. They reach no file, process, loader or foreign function,
// and are stopped when they take too many steps, too much memory or too much time. The same scripts and
// calls give the same results everywhere: tables are walked in a fixed order, numbers before texts and
// both ascending, and math.random begins anew with every call. Globals last as long as this host.
// One thread at a time.
class Lua {
public:
    // A call may take so long, in this thread's own work: a busy machine changes no result.
    explicit Lua(double seconds = 4);
    ~Lua();

    // Calls a global function of a script, which is found along the search paths and run once before its
    // first call. Members that are null don't arrive. What comes back: every number, and every text that
    // reads as one, as a double; functions and empty tables as null. A table's first key decides: a number
    // or such a text makes a list of the values under those keys, any other text an object of the others.
    // After an error, which is logged with file and line, the result is null.
    JsonValue call(const std::string& script, const std::string& function, const JsonValue& argument);
    // A call has taken too long, and others may as well.
    bool hasStoppedOne() const;

private:
    struct Host;
    std::unique_ptr<Host> m_host;
};
