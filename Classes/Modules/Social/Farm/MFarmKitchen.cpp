#include "Classes/Modules/Social/Farm/MFarmKitchen.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

MFarmKitchen* MFarmKitchen::instance() { return Session::manager<MFarmKitchen>(); }

bool MFarmKitchen::isAvailable() { return Gates::Kitchen.isOpen(); }

std::string MFarmKitchen::usingFood() {
    for (const auto& [id, dish] : instance()->m_dishes.members())
        if (dish["use"].asInt() > 0) return std::string(id);
    return {};
}

void MFarmKitchen::showView(const JsonValue&, View*) {
    if (!isAvailable()) return toast(Gates::Kitchen.prompt());
    notYet("厨房");
}
