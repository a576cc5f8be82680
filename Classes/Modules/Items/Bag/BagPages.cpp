/*
 * Opens the bag's page and the dialogs for using items; an empty bag gets a message instead of a
 * page.
 */
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Bag/VBag.h"
#include "Classes/Modules/Items/Bag/VWBagUse.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MBag::openPage(const JsonValue&, View*) {
    if (used() <= 0) return toast("您还没有任何道具");
    runPage<VBag>();
}

void MBag::offerMore(Pool pool, const MBagUseDelegate& delegate) { VWBagUse::offer(pool, delegate); }

void MBag::offerItem(const std::string& id, const JsonValue& parameters) {
    // Without a dialog nothing is shown.
    if (const Ref<VWBagUse> dialog = VWBagUse::createFromCCB(id, parameters, {})) dialog->show();
}
