/*
 * Loads two tables once an update has finished and draws random greetings from one of them.
 */
#include "Classes/Modules/Player/Config/MConfig.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Random.h"

MConfig* MConfig::instance() { return Session::manager<MConfig>(); }

void MConfig::onUpdateFinished() {
    m_activities.load();
    m_greetings.load();
}

// Gathers the lines of all matching rows before drawing; the test for empty keeps randomInt() from
// an upper bound of -1.
std::string MConfig::greeting(std::string_view place) {
    JsonValue lines;
    for (const auto& [id, row] : instance()->m_greetings.rows().members())
        if (row["type"].toText() == place) lines.append(row["lines"]);
    return lines.empty() ? "" : lines[randomInt(0, lines.size() - 1)].asText();
}
