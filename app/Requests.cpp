#include "app/Requests.h"

#include "Classes/ManagerLists.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ViewBase/Busy.h"

RequestHost requestHost() {
    RequestHost host;
    host.showBusy = &Connecting::show;
    host.merge = [](const JsonValue& data) {
        for (Module* manager : ManagerLists::merging())
            if (manager) manager->updateData(data);
    };
    return host;
}
