#pragma once

#include <string>

#include "engine/Node.h"

class CCHierarchiesSprite;

// A fighter's figure, with its feet on the origin: its motions, its colour, and the knocks that it takes
// while the fighter keeps its place. A motion that the figure lacks takes no time.
class HeroBody : public Node {
public:
    // What it does between two motions.
    enum class Rest { Idle, Numb, Frozen };
    enum class Recoil { Blow, Skill, Dodge };

    HeroBody(std::string model, bool isFront);
    ~HeroBody() override;

    void face(bool isFront);
    void setRest(Rest rest);
    // Plays a motion once and rests again; gives the seconds.
    double perform(const std::string& motion, double stretch = 1);
    void performFor(const std::string& motion, double seconds);
    // `away` is 1 for a knock to the right, -1 for one to the left.
    void recoil(Recoil kind, float away);

    void fadeTo(int opacity, double seconds);
    void setGrey(bool isGrey);
    void setDark(bool isDark);

    std::string anyAttack() const;
    Size extent() const { return m_extent; }

private:
    void build();
    void playIlde();
    void showShade();

    std::string m_model;
    bool m_isFront;
    Ref<CCHierarchiesSprite> m_sprite;  // Null when its files are missing.
    Size m_extent{120, 200};
    Rest m_rest = Rest::Idle;
    bool m_isPerforming = false;
    bool m_isGrey = false;
    bool m_isDark = false;
};

// Stops what the node did under this tag. Null only stops.
void runInstead(Node& node, int tag, const Ref<Action>& action);
