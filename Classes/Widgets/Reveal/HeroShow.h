#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWHeroTitle;
class VWHeroValues;

// Reveals new heroes one by one, out of a stone that bursts. It is pushed over the page where they were won;
// several end in their list, HeroList. A tap ends the flourish, or goes on to the next hero.
class HeroShow : public VScene {
public:
    enum class Source { Stage, Drift, Summon };
    // What a summon adds to it.
    struct Summon {
        std::string currency;  // The picture of what it costs; empty: it can't be repeated from here.
        Amount balance = 0;
        Amount price = 0;  // Of one more; 0 is free.
        std::string againPicture;
        std::function<void()> again;
        // Until five stars are certain. Asked when it is shown, for the answer may be on its way.
        std::function<int()> pullsLeft;
        std::string tip, listTip;  // What was bought along with one hero, and with ten.
    };

    // `cards` is a list of hero types, or an award's {"card_1001": 2, …}.
    static Ref<HeroShow> createCard(const JsonValue& cards, Source source) {
        return createCard(cards, source, {});
    }
    static Ref<HeroShow> createCard(const JsonValue& cards, Source source, Summon summon);
    static std::vector<std::string> heroesOf(const JsonValue& cards);

    void onEnter() override;
    bool touchBegan(Touch& touch) override;
    bool stopsTouchAt(Vec2) const override { return true; }
    bool hasRoomForNotices() const override { return false; }

    HeroShow();
    ~HeroShow() override;
    static const ViewBindings<HeroShow> bindings;

private:
    enum class Phase { Stone, Flourish, Shown };

    bool isLast() const { return m_nowCount + 1 >= std::ssize(m_heroIdList); }
    void openStoneAction();
    // The light has the colour of the grade of whoever comes next.
    void showRank(At light) const;
    void flashWhite();
    void showStreaks();
    void showHeroOn();
    void showHero();
    void finishReveal();
    void showMenu();
    void showSummon();
    void onAllSkip();
    void onMenuAgain();
    void onShare();

    Ref<Node> m_pNodeStone, m_pNodeFires, m_pNodeLights, m_pNodeFlourish, m_RareNode, m_pNodeFacts,
        m_pNodeButtons;
    Ref<Node> m_pNodeAgain, m_pNodeShare;
    Ref<Sprite> m_pSpriteGlow, m_pSpriteHero, m_pSpGold, m_pSpMustGetFive;
    Ref<Label> m_pLabelNext, m_pLabelTip, m_pLabelGold;
    Ref<MenuItem> m_skipMenu, m_confirmMenu, m_pMenuAgain;
    Ref<VWHeroTitle> m_pTitle;
    Ref<VWHeroValues> m_pValues;

    std::vector<std::string> m_heroIdList;
    Source m_source = Source::Stage;
    Summon m_summon;
    int m_nowCount = 0;
    Phase m_phase = Phase::Stone;
    bool m_isLocked = true;  // At first no tap counts, so that the one that opened it skips nothing.
    bool m_mayRepeat = true;
};
