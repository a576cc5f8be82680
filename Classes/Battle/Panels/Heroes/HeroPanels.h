#pragma once

#include <vector>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "engine/Node.h"

class BattleHeroPannel;
class BattleScene;

// The three heroes' cards, side by side. Finds the one that a finger or a guide means.
class HeroPanels : public Node {
public:
    explicit HeroPanels(BattleScene& scene);
    ~HeroPanels() override;

    BattleHeroPannel* ofPos(int pos) const;  // Null beyond 1 to 3.
    int posUnder(Vec2 inWorld) const;        // 0 where no card is shown.
    // Before a wave: each card comes back with its hero.
    void reset();
    void showChangeHeroMenus(bool shown);

private:
    void point(const std::string& card, BattleEvent::Pointer part, const std::string& words);

    std::vector<Ref<BattleHeroPannel>> m_panels;
    BattleListener m_events{*this};
};
