#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VWTomorrowAwards.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/ExtraTask/VWExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"

namespace {

void showHub(Node* parent, const JsonValue& parameters) {
    const Ref<VWExtraTask> hub = VWExtraTask::createFromCCB();
    if (hub) parent ? hub->addTo(parent, parameters) : hub->show(parameters);
}

JsonValue onTodaysGoal() { return JsonValue::object({{"page", MExtraTask::TodaysGoal}}); }

}  // namespace

void MExtraTask::openPage(const JsonValue& parameters, View* owner) {
    showHub(owner, parameters["goals"].asBool() ? onTodaysGoal() : JSON_NULL);
}

void MExtraTask::directShowView() {
    showHub(nullptr, JsonValue::object({{"page", TodaysGoal}, {"day", MTask::dayOfFirstWeek() + 1}}));
}

void MExtraTask::show7DaysAwards(Node* parent) {
    if (!takeTodaysGreeting()) return;
    if (MTask::dayOfFirstWeek() == MTask::WeekDays) return showHub(parent, onTodaysGoal());
    if (const auto greeting = VWTomorrowAwards::createFromCCB()) greeting->addTo(parent);
}

void MExtraTask::turnToCharge(Node& page) {
    for (Node* above = &page; above; above = above->parent())
        if (auto* hub = dynamic_cast<VWExtraTask*>(above)) return hub->leaveForTopUp();
}
