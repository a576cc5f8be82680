/*
 * Decides what the player meets, from the model and, after a step, from the reply. atEntry()
 * serves the opening of the scene, ofStep() a step just taken, and next() the moment when an
 * encounter is over. In each the order of the checks is the order of precedence.
 */
#include "Classes/Modules/Adventure/Drift/Encounter.h"

#include <algorithm>

#include "Classes/Modules/Adventure/Drift/MDrift.h"

Encounter::Kind Encounter::atEntry(Id area, Id subArea) {
    if (MDrift::isThereChest(area, subArea)) return Chest;
    if (MDrift::isThereGame(area, subArea)) return BoxGame;
    if (MDrift::canAttackBoss(area, subArea)) return Boss;
    if (MDrift::canTakeAward(area, subArea)) return AreaAward;
    return MDrift::feverOfArea(area) >= 100 ? FeverReady : Walk;
}

Encounter::Kind Encounter::next(Id area, Id subArea, int figureStep) {
    if (MDrift::isThereGame(area, subArea)) return BoxGame;
    if (MDrift::feverOfArea(area) >= 100) return FeverReady;
    // At the flag the server sets the player back to the first step, unless a boss stands there.
    const int step = MDrift::stepOfSubArea(area, subArea);
    // In a sub-area of 10 steps, step 5 goes on walking. Step 11 with a living boss gives Boss,
    // and step 1 with the figure already at 10 means the round is done: GoOnLater.
    if (figureStep < 2 || (step > 1 && step <= MDrift::countOfStepsOfSubArea(subArea))) return Walk;
    return MDrift::canAttackBoss(area, subArea) ? Boss : GoOnLater;
}

Encounter Encounter::ofStep(Id area, Id subArea, const JsonValue& data, const JsonValue& held) {
    if (MDrift::isThereChest(area, subArea)) return {.kind = Chest};
    // More commissions than before mean that this step brought one; the first that is not among
    // `held` is it.
    for (int i = 0; MDrift::countOfTask() > held.size() && i < MDrift::countOfTask(); ++i)
        if (const std::string task = MDrift::taskAtIndex(i);
            !std::ranges::count(held.items(), task, &JsonValue::toText))
            return {.kind = Commission, .task = task};
    if (data["piaoliu"]["spboss"].asInt() == 1) return {.kind = SPBoss};
    // A reply without an award is shown as 200 coins.
    return {.kind = Award,
            .award = data["award"].isNull() ? JsonValue::object({{"coin", 200}}) : data["award"]};
}
