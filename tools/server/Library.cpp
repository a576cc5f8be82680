/*
 * Reads JSON tables from the packaged download folder and keeps them by file name. One that can't
 * be read is kept as null, so it is tried and logged once only.
 */
#include "tools/server/Library.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace standin {

const JsonValue& Library::table(const std::string& file) {
    // Adding to a std::map moves no other entry, so references given out earlier stay good.
    const auto [table, isNew] = m_tables.try_emplace(file);
    if (isNew) table->second = read(Files::packagedPath("download/" + file), file);
    return table->second;
}

JsonValue Library::read(const std::string& path, const std::string& name) {
    std::string reason;
    const JsonValue value = JsonValue::parse(Files::read(path).value_or(""), &reason);
    if (value.isNull()) logError("Server: can't read %s: %s", name.c_str(), reason.c_str());
    return value;
}

}  // namespace standin
