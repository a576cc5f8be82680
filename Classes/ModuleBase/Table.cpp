#include "Classes/ModuleBase/Table.h"

#include "Classes/Modules/GameServer/MUpdate.h"
#include "engine/core/Log.h"

bool Table::load() {
    JsonValue rows;
    if (!MUpdate::loadJsonFile(m_file, rows) || rows.empty()) {
        logWarning("The table %s has no rows", m_file.c_str());
        return false;
    }
    m_rows = std::move(rows);
    return true;
}

const JsonValue& Table::operator[](int id) const {
    return m_rows.isList() ? m_rows[id] : m_rows[std::to_string(id)];
}
