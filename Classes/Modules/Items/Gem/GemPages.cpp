#include "Classes/Modules/Items/Gem/GemChoosers.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Items/Gem/VGem.h"
#include "Classes/ViewBase/Toolbox.h"

void MGem::showGemBag() {
    if (const auto page = VGemBag::createFromCCB()) page->runScene();
}

void MGem::showGemSelect(const Gems& gems) {
    if (gems.empty()) return toast("没有宝石可以契约");
    if (const auto dialog = VWGemOnEquipSelect::createFromCCB(gems)) dialog->show();
}

void MGem::showGemDetail(const Gem& gem) {
    if (const char* obstacle = obstacleOf(gem.id)) return toast(obstacle);
    setSelGemData(gem);
    if (const auto page = VGem::createFromCCB()) page->runScene();
}

void MGem::showGemMaterialSelect() {
    if (const auto page = VGemMaterialSelect::createFromCCB()) page->runScene();
}
