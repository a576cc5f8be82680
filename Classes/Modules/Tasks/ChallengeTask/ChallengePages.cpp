/*
 * Opens the page of the goal chains at z-order 101, if it could be loaded.
 */
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Tasks/ChallengeTask/VWChallengeTask.h"

void MChallengeTask::openPage(const JsonValue&, View*) {
    if (const auto page = VWChallengeTask::createFromCCB()) page->show({}, {.zOrder = 101});
}
