#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

class BattleScene;

// The rest between two waves: the button that leads on, and the two ways of changing the team, which cost
// nothing. A change holds at once for the field, the panels and the next check.
class HeroExchange : public Node {
public:
    static const ViewBindings<HeroExchange> bindings;

    HeroExchange() = default;
    explicit HeroExchange(BattleScene& scene) : m_scene(&scene) {}

    void open();
    void close();

    // A hero of the back row, 4 or 5, takes a place in front.
    void switchHero(int backPos, int frontPos);
    // Two in front change places.
    void exchangeHero(int fromPos, int toPos);

private:
    void onClickToNextBattle();

    BattleScene* m_scene = nullptr;  // Which owns this.
    Ref<Node> m_pNodeNext;
    Ref<UIMenuItemImage> m_NextBattleMenu;
    Guide m_guide;
};
