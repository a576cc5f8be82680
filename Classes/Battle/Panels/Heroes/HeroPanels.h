#pragma once

#include <vector>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/Guide.h"

class BattleHeroPannel;
class BattleScene;

// The three heroes' cards, side by side. Finds the one that a finger means, and gives the lessons
// in which a guide points at a part of one.
class HeroPanels : public Node {
public:
    explicit HeroPanels(BattleScene& scene);
    ~HeroPanels() override;

    BattleHeroPannel* ofPos(int pos) const;  // Null beyond 1 to 3.
    int posUnder(Vec2 inWorld) const;        // 0 where no card is shown.
    // Before a wave: each card comes back with its hero.
    void reset();
    void showChangeHeroMenus(bool shown);
    // A portrait that a finger still carries would lie over whatever comes.
    void letGo();
    // If one is being given it is over, and the fight goes on.
    void endLesson();

private:
    void point(const std::string& card, BattleEvent::Pointer part, const std::string& words);
    void pulse(BattleEvent::Pointer part, bool isOn);
    void explain(int pos, BattleEvent::Pointer part, const std::string& words);

    std::vector<Ref<BattleHeroPannel>> m_panels;
    Guide m_guide;
    BattleListener m_events{*this};
};
