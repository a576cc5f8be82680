#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Activities/MoneyTree/VMoneyTree.h"
#include "Classes/Modules/Activities/MoneyTree/VMoneyTreeGame.h"
#include "Classes/ViewBase/OpenView.h"

void MMoneyTree::showPage() { runPage<VMoneyTree>(); }

void MMoneyTree::enterGame() { runPage<VMoneyTreeGame>(); }
