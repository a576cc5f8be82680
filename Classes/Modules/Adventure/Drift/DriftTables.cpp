#include "Classes/Modules/Adventure/Drift/DriftTables.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"

const DriftTables& DriftTables::tables() { return *MDrift::instance(); }

void DriftTables::onUpdateFinished() {
    const bool isNew = m_areas.load();
    for (Table* table : {&m_subAreas, &m_tasks, &m_chests, &m_games}) table->load();
    if (!isNew) return;
    for (const auto& [id, subArea] : m_subAreas.rows().members())
        if (const std::string area = subArea["drift_id"].asText(); m_areas.has(area))
            m_areas.editRows().edit(area).edit("areas").append(id);
    m_ordinary.clear();
    m_special.clear();
    for (const auto& [id, area] : m_areas.rows().members())
        (isSPDrift(std::string(id)) ? m_special : m_ordinary).emplace_back(id);
    for (Ids* list : {&m_ordinary, &m_special}) std::ranges::stable_sort(*list, {}, levelOfDrift);
}

std::string DriftTables::areaAtIndex(int index) {
    const Ids& ordinary = areas(false);
    return index >= 0 && index < std::ssize(ordinary) ? ordinary[index] : "";
}

std::string DriftTables::pathOfBgOfDrift(Id area) {
    return "download/background/" + pathOfBgNameOfDrift(area) + ".png";
}

std::string DriftTables::bossAtIndex(Id area, int index) {
    return MMonster::bossOfDriftInGroup(row(area)["area_boss"][index].textView());
}

int DriftTables::indexOfSubArea(Id area, Id subArea) {
    for (int i = 0; i < countOfArea(area); ++i)
        if (subAreaAtIndex(area, i) == subArea) return i;
    return -1;
}

std::string DriftTables::imageOfSubArea(Id subArea, bool isSelected) {
    return picture(rowOfSubArea(subArea)["ziyuan"].asText() + (isSelected ? "_l" : ""));
}

Vec2 DriftTables::positionOfSubArea(Id subArea) {
    return MTool::pointByString(rowOfSubArea(subArea)["zuobiao"].textView());
}
