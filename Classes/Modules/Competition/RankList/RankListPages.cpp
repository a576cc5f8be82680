/*
 * Opens the ranking page, whatever parameters and owner it is given.
 */
#include "Classes/Modules/Competition/RankList/MRankList.h"
#include "Classes/Modules/Competition/RankList/VRankList.h"
#include "Classes/ViewBase/OpenView.h"

void MRankList::openPage(const JsonValue&, View*) { runPage<VRankList>(); }
