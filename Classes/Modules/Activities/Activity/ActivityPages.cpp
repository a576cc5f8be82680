// The ways into the hall and to the board.
#include "Classes/Modules/Activities/Activity/Board/VWAnnounce.h"
#include "Classes/Modules/Activities/Activity/Exchange/VWActivity_personal.h"
#include "Classes/Modules/Activities/Activity/Hall/VWActivity.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/VScene.h"

namespace {

// Does nothing while the hall is already the running page, so a second one is not stacked on it.
void openHall(VScene&) {
    if (VWActivity::onRunningPage()) return;
    if (const Ref<VWActivity> hall = VWActivity::createFromCCB())
        hall->show({}, {.zOrder = 1, .tag = VWActivity::Tag});
}

}  // namespace

void MActivity::get_activity_client_data() {
    renew({VScene::running(), [](VScene& page) {
               // The keys are looked at only once the renewed list is in; when it is empty, the
               // announcements are asked for instead, with openHall as their handler.
               if (!listedKeys().empty()) return openHall(page);
               MAnnounce::getActivity_ygData({&page, openHall}, "暂无活动");
           }});
}

// Acts only when the hall shows the exchange panel, as the cast gives null for another one; the
// dialog then opens for the step chosen last.
void MActivity::show_VWActivity_personal_kuang() {
    const VWActivity* hall = VWActivity::onRunningPage();
    if (auto* offers = hall ? dynamic_cast<VWActivity_personal*>(hall->panel()) : nullptr)
        offers->openDuihuan();
}

void MAnnounce::openPage(const JsonValue&, View*) { showDialog<VWAnnounce>(); }
