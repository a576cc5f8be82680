#pragma once

#include "Classes/HeroWidgets/VWHeroTitle.h"
#include "Classes/Modules/Character/VHeroPage.h"
#include "Classes/ViewBase/Guide.h"

// Trains a hero's potential with potions, or erases it with blood beads, which gives potions back. The server
// decides by how much; the page checks what is owned and shows what came of it.
class VHeroPotential : public VHeroPage {
public:
    static Ref<VHeroPotential> createFromCCB(std::string_view key, bool isFromHeroPage);

    void onEnter() override;
    static const ViewBindings<VHeroPotential> bindings;

private:
    enum Mode : int { Training, Erasing };
    static constexpr int LargeAction = 10;  // A button's tag: ten uses, or erasing all. The small one has 1.

    int itemsOwned() const;
    int costOf(int action) const;
    void showHero();
    void showMode();
    void showPotential();
    void playChange(std::function<void()> then);
    void startLesson();
    void endLesson();

    void onMenuAct(Node& button);
    void train(int uses);
    void erase(int beads);
    void onMenuBack();
    void onMenuChoose();

    Ref<VWHeroTitle> m_pTitle;
    Ref<Sprite> m_HeroPic, m_pSpriteItem;
    Ref<Node> m_pNodeTabs, m_pNodeRows, m_pNodeSelect, m_pNodeStock;
    Ref<Node> m_pNodeActions;  // The two buttons.
    Ref<Label> m_Pot_string, m_Potential_Num;
    Guide m_guide;
    std::string m_heroKey;
    bool m_isFromHeroPage = false;
    bool m_isBusy = false;  // While the bars run.
    int m_mode = Training;
};
