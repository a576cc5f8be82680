/*
 * Plays a battle from a JSON case and reports both sides after each action. replay takes the
 * opening step from spellGiftSkill, then calls fightNext until a step is of the kind Over, whose
 * result goes into the report. rowOf reads the battle as it stands, so a row has to be made before
 * the next step changes it.
 */
#include "tools/replay/Replay.h"

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"

namespace {

JsonValue statesOf(const rules::Battle& wave, TeamType team) {
    JsonValue states = JsonValue::list();
    // A unit that can't act is listed with 0 hp rather than left out, so the others keep their
    // places.
    for (const rules::Unit& unit : wave.units())
        if (unit.team == team && !unit.isFriend)
            states.append(JsonValue::list({unit.isCanAction() ? unit.getHp() : 0, unit.energy}));
    return states;
}

JsonValue rowOf(const rules::Battle& wave, const rules::Step& step) {
    return JsonValue::object({
        {"round", step.round},
        {"side", step.isAction() ? static_cast<int>(step.team) : 0},
        {"pos", step.actor == rules::nobody ? 0 : wave.unit(step.actor).pos},
        {"drawn", wave.getDrawCount()},
        {"own", statesOf(wave, TeamType::Own)},
        {"enemy", statesOf(wave, TeamType::Enemy)},
    });
}

}  // namespace

JsonValue replay(const JsonValue& battleCase, const std::function<void(const std::string&)>& log) {
    rules::Formula formula(battleCase["formula"].asText());
    rules::Battle wave({.kind = Battle_Pattern(battleCase["kind"].asInt()),
                        .data = battleCase["data"],
                        .skills = battleCase["skills"],
                        .recordBattle = log},
                       formula);
    wave.setAutoBattle(battleCase["auto"].toBool());

    rules::Step step = wave.spellGiftSkill();
    JsonValue actions = JsonValue::list({rowOf(wave, step)});
    while (step.kind != rules::Step::Kind::Over) {
        step = wave.fightNext();
        // The opening step always gets a row; later ones only if they are actions.
        if (step.isAction()) actions.append(rowOf(wave, step));
    }
    return JsonValue::object({{"actions", actions},
                              {"result", static_cast<int>(step.result)},
                              {"ultimates", wave.getRecordBeSkill()}});
}
