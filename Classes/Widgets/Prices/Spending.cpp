#include "Classes/Widgets/Prices/Spending.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"

void confirmSpending(const std::string& body, std::function<void()> yes) {
    const auto dialog = VWConfirmExt::createFromCCB(
        std::move(yes), {.body = MLanguage::getString(body),
                         .cancel = MLanguage::getString("取消"),
                         .currency = "ui/common/hb_zs.png",
                         .amount = formatPrintf(MLanguage::getString("所持钻石%d"), {MPlayerData::gold()})});
    if (dialog) dialog->show();
}
