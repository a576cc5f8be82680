#pragma once

#include <functional>

#include "Classes/Battle/Rules/Step.h"
#include "engine/Geometry.h"

class BattleField;

// A skill's hit effect, spread as the skill's row says, and the moments at which it reaches each fighter.
// Those keep the order of the step's impacts.
class SkillLanding {
public:
    using Show = std::function<void(const rules::Events&)>;

    // Gives the seconds until the last impact has been shown. `step` must last that long.
    static double play(BattleField& field, const rules::Step& step, Show show);

private:
    SkillLanding(BattleField& field, const rules::Step& step, Show show)
        : m_field(field), m_step(step), m_show(std::move(show)) {}

    void landOnce();
    void landOnEach();
    void landThriceOnEach();
    // Gives the seconds until the effect hits: at its mark, or else at this share of its length.
    double playHitEffect(Vec2 place, float scale, double delay, double hitShare);
    void sound(double delay) const;
    void landAt(double seconds, const rules::Impact& impact);
    bool isSpared(const rules::Impact& impact) const;

    BattleField& m_field;
    const rules::Step& m_step;
    Show m_show;
    double m_lastLanding = 0;
};

// Whether the step does anything to a fighter of that side.
bool reaches(const BattleField& field, const rules::Step& step, TeamType team);
