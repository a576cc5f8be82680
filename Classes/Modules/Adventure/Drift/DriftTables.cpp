/*
 * Loads the drift's tables and links them: each area's row gets the list of its sub-areas, and the
 * area ids are split into ordinary and special ones, sorted by level. The lookups below rely on
 * that linking having been done by onUpdateFinished().
 */
#include "Classes/Modules/Adventure/Drift/DriftTables.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"

DriftTables::Tables& DriftTables::tables() { return *Session::manager<Tables>(); }

void DriftTables::onUpdateFinished() {
    Tables& all = tables();
    // The linking is done only for freshly loaded areas. On rows that already have their lists,
    // append() would enter each sub-area twice.
    const bool isNew = all.areas.load();
    for (Table* table : {&all.subAreas, &all.tasks, &all.chests, &all.games}) table->load();
    if (!isNew) return;
    // A sub-area whose area is not in the table is left out.
    for (const auto& [id, subArea] : all.subAreas.rows().members())
        if (const std::string area = subArea["drift_id"].asText(); all.areas.has(area))
            all.areas.editRows().edit(area).edit("areas").append(id);
    all.ordinary.clear();
    all.special.clear();
    for (const auto& [id, area] : all.areas.rows().members())
        (isSPDrift(std::string(id)) ? all.special : all.ordinary).emplace_back(id);
    // Stable, so areas of the same level keep the order of the table.
    for (Ids* list : {&all.ordinary, &all.special}) std::ranges::stable_sort(*list, {}, levelOfDrift);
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

// Searches in the order of the area's list; an unknown area has no sub-areas and gives -1.
int DriftTables::indexOfSubArea(Id area, Id subArea) {
    for (int i = 0; i < countOfArea(area); ++i)
        if (subAreaAtIndex(area, i) == subArea) return i;
    return -1;
}

std::string DriftTables::imageOfSubArea(Id subArea, bool isSelected) {
    // The chosen state has a picture of its own, named with "_l" at the end.
    return picture(rowOfSubArea(subArea)["ziyuan"].asText() + (isSelected ? "_l" : ""));
}

Vec2 DriftTables::positionOfSubArea(Id subArea) {
    return MTool::pointByString(rowOfSubArea(subArea)["zuobiao"].textView());
}
