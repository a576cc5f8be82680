#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

class BattleScene;
class BattleSelectHero;

// The rest between two waves: the button that leads on, and the two ways of changing the team, which cost
// nothing. A change holds at once for the field, the panels and the next check.
class HeroExchange : public Node {
public:
    static const ViewBindings<HeroExchange> bindings;

    explicit HeroExchange(BattleScene& scene) : m_scene(scene) {}

    void open();
    void close();

    // Offers the back row for this place; for the same place again it takes the offer away.
    void showSelectHeroPannel(int frontPos);
    // A portrait was dragged from its card and let go here.
    void dropHero(int fromPos, Vec2 inWorld);

private:
    void switchHero(int backPos, int frontPos);
    void teachBackRow();
    void teachDragging();
    void onClickToNextBattle();

    BattleScene& m_scene;  // Which owns this.
    Ref<Node> m_pNodeNext;
    Ref<UIMenuItemImage> m_NextBattleMenu;
    Weak<BattleSelectHero> m_backRow;
    int m_backRowFor = 0;
    Guide m_guide;
};
