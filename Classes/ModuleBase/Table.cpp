#include "Classes/ModuleBase/Table.h"

#include "Classes/Modules/GameServer/MUpdate.h"

bool Table::load() {
    JsonValue rows;
    if (!MUpdate::loadJsonFile(m_file, rows) || rows.empty()) return false;
    m_rows = std::move(rows);
    return true;
}

const JsonValue& Table::operator[](int id) const {
    return m_rows.isList() ? m_rows[id] : m_rows[std::to_string(id)];
}
