#pragma once

#include <array>
#include <functional>

#include "Classes/Battle/CutIns/CutIn.h"
#include "Classes/Battle/Rules/Step.h"
#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class BattleField;
class BattleHero;

// Plays one action of the rules on the field: who goes where, when a blow lands, when the next may come.
// It goes by the field's clock alone, never by the end of an animation, so that whatever is missing or
// interrupted, each step ends.
class StepPlayer {
public:
    explicit StepPlayer(BattleField& field) : m_field(field) {}

    void play(rules::Step step, std::function<void()> done);
    // The one that is being played, or else the last.
    const rules::Step& step() const { return m_step; }

private:
    using Next = std::function<void()>;

    void prepare();
    void tick(std::size_t index);
    void bringFriend();
    void act();
    void finish();

    void attack();
    void strike(std::size_t blow);
    void cure();
    void castSkill();
    void approach(Vec2 fromTarget);
    void confront();
    void goHome();

    void poseForTeamSkill();
    void announceTeamSkill();
    void castTeamSkill();
    void endTeamView();
    void showTeams(bool own, bool enemy);

    // Gives the seconds until its last impact.
    double landSkill();
    void cutIn(CutIn::Kind kind, Next next, const std::string& spirit = {});
    void show(const rules::Events& events);
    void keepBusy(double seconds);

    BattleField& m_field;
    rules::Step m_step;
    Next m_done;
    BattleHero* m_actor = nullptr;     // The field keeps both for as long as the wave is fought.
    BattleHero* m_target = nullptr;    // Null when there is none.
    std::array<Ref<Object>, 2> m_art;  // What the step is about to show.
    bool m_isAway = false;
    double m_busyUntil = 0;
};
