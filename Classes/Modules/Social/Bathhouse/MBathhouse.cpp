#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Social/Bathhouse/BathhousePoints.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "platform/ChatKit.h"

MBathhouse* MBathhouse::instance() { return Session::manager<MBathhouse>(); }

bool MBathhouse::isAvailable() { return Gates::Bathhouse.isOpen(); }

bool MBathhouse::isOpen() { return BathhousePoints::roomOfBathhouse() != 0; }

void MBathhouse::initGotype() {
    if (!ChatKit::isRunning())
        ChatKit::start(BathhousePoints::appKeyOfBathhouse(), MDevice::getPackageName());
}

void MBathhouse::endChat() { ChatKit::stop(); }

void MBathhouse::enterBathhouse(const JsonValue&) {
    if (!instance()->isAvailable()) return toast(Gates::Bathhouse.prompt());
    if (!isOpen()) return toast("温泉暂未开放");
    notYet("温泉", Instead::City);
}
