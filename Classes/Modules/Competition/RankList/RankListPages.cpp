#include "Classes/Modules/Competition/RankList/MRankList.h"
#include "Classes/Modules/Competition/RankList/VRankList.h"

void MRankList::showView(const JsonValue&, View*) {
    if (const auto page = VRankList::createFromCCB()) page->runScene();
}
