#pragma once

#include <string>

class JsonValue;

// Values of a wrong kind read as 0 or empty and harm nobody, but they should not go unnoticed. The only
// description of a table is the copy that was shipped: this names the first value of `table` whose kind
// never occurs there. Empty when there is none; new rows and new columns are no flaw.
std::string flawOfTable(const JsonValue& table, const JsonValue& shipped);
