#include "Classes/ViewBase/NotYet.h"

#include "Classes/Modules/City/MCity.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Log.h"

void notYet(const std::string& room, Instead instead) {
    logInfo("Not built yet: %s", room.c_str());
    if (instead == Instead::City && !MCity::isShown()) MCity::show();
    toast(MLanguage::getString("%1%即将开放，敬请期待", {MLanguage::getString(room)}));
}
