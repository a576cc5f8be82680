/*
 * Opens the gem pages and the dialog that picks between gems, or says in a toast why it can't.
 */
#include "Classes/Modules/Items/Gem/GemChoosers.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Items/Gem/VGem.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MGem::showGemBag() { runPage<VGemBag>(); }

void MGem::showGemSelect(const Gems& gems) {
    if (gems.empty()) return toast("没有宝石可以契约");
    if (const auto dialog = VWGemOnEquipSelect::createFromCCB(gems)) dialog->show();
}

void MGem::showGemDetail(const Gem& gem) {
    if (const char* obstacle = obstacleOf(gem.id)) return toast(obstacle);
    // Must come before runPage, since VGem takes no gem and reads the one in hand.
    setSelGemData(gem);
    runPage<VGem>();
}

void MGem::showGemMaterialSelect() { runPage<VGemMaterialSelect>(); }
