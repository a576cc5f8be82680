#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Activities/MoneyTree/VMoneyTree.h"
#include "Classes/Modules/Activities/MoneyTree/VMoneyTreeGame.h"

void MMoneyTree::showPage() {
    if (const auto page = VMoneyTree::createFromCCB()) page->runScene();
}

void MMoneyTree::enterGame() {
    if (const auto game = VMoneyTreeGame::createFromCCB()) game->runScene();
}
