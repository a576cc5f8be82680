// The ways into the campaign's pages, and to the page before every battle.
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Campaign/Level/Launch/VLevelAssistant.h"
#include "Classes/Modules/Campaign/Level/Launch/VLevelConfirm.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelSceneStage.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelWorld.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MLevel::showView(const JsonValue& parameters, View*) {
    JsonValue launch = parameters;
    if (launch["type"].asInt() == 0) launch.set("type", Launch::Stage);
    if (launch["type"].asInt() == Launch::Stage && launch["world"].textView().empty())
        return showWorld(launch);

    switch (Launch::of(launch).route) {
        case Launch::Route::Map:
            return showSceneStage(launch, true);
        case Launch::Route::Assistants:
            return MFriend::getAssistants(launch);
        case Launch::Route::Confirm:
            return showAttack(launch);
        case Launch::Route::Own:
            return;
    }
}

void MLevel::showWorld(const JsonValue& parameters) { runPage<VLevelWorld>(parameters); }

void MLevel::showSceneStage(const JsonValue& parameters, bool asksFirst) {
    if (asksFirst)
        return request(JsonValue::list({"Guanka.get_guanka_activity"}),
                       [=](const JsonValue&) { showSceneStage(parameters, false); });
    parameters["push"].toBool() ? pushPage<VLevelSceneStage>(parameters, true)
                                : runPage<VLevelSceneStage>(parameters);
}

void MLevel::showAssistant(const JsonValue& launch) { runPage<VLevelAssistant>(launch); }

void MLevel::showAttack(const JsonValue& launch) { runPage<VLevelConfirm>(launch); }

void MLevel::openLimit(const JsonValue& parameters) {
    askLimitScenes([=] {
        const Id scene = parameters["scene"].asText();
        if (!isLimitSceneOpen(scene)) return toast(MLanguage::getStringServer("hd_" + scene));
        instance()->showView(JsonValue::object({{"type", Launch::LimitStage},
                                                {"scene", scene},
                                                {"push", parameters["push"].toBool()},
                                                {"mark", true}}));
    });
}
