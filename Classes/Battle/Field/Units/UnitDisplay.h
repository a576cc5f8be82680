#pragma once

class BattleHero;

// Shows a fighter's hit points, energy and buffs: the bar over an enemy, a hero's panel, the boss's bar of
// a guard. It reads them from the fighter, which it may hold weakly only.
class UnitDisplay {
public:
    virtual ~UnitDisplay() = default;

    // From now on this one, as it stands.
    virtual void updateNewHero(BattleHero& hero) = 0;
    // Something of its state() or buffs() has changed.
    virtual void updateStatus() = 0;

    struct Number {
        int value = 0;
        bool isHeal = false;
        float rate = 0;       // Of the elements; 0: none.
        bool isTick = false;  // Of poison, or of healing over time.
    };
    // False: the number is to float over the fighter.
    virtual bool showBoones(const Number&) { return false; }
    virtual void showHitTimes(int /*times*/) {}
};
