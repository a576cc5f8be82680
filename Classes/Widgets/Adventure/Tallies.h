#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "engine/core/Bounds.h"

// The foot of a page on which the player gathers things: a currency of that page's own, coins and experience.
// They show what they are told, so that a figure can wait for its icon. A scene file says "Tallies at=0,0".
class Tallies : public Node {
public:
    static constexpr Vec2 CurrencyPlace{60, 36}, CoinPlace{288, 36}, ExpPlace{518, 36};
    static constexpr Vec2 BPPlace{694, 672};  // In the head bar.

    struct Experience {
        Amount points = 0, ofUpgrade = 0;  // Within the level; the second is 0 at the top.
        int level = 0;
        static Experience ofPlayer();
        bool operator==(const Experience&) const = default;
    };

    static Ref<Tallies> create() { return loadView<Tallies>("tallies"); }
    static const ViewBindings<Tallies> bindings;

    void setCurrency(int elementType);  // Without one its place stays empty.
    // Each counts there in so many seconds; a currency that shrinks is red meanwhile.
    void showCurrency(Amount amount, double seconds);
    void showCoin(Amount amount, double seconds);
    void showExp(const Experience& exp, double seconds);

private:
    Ref<Node> m_pNodeCurrency;
    Ref<Sprite> m_pSpriteCurrency;
    Ref<Label> m_pLabelCurrency, m_pLabelCoin, m_pLabelExp, m_pLabelExpUpgrade;
    Ref<Bar> m_pSpriteExp;
    Amount m_currency = 0;
    Experience m_exp;
};

// An icon that shows itself in the middle of the page, flies to its counter and ends there in a flash.
struct Flight {
    std::string picture;
    Vec2 to;
    const char* flash = "drift/gold_light";
    double leaves = 0.7, seconds = 0.3;  // When it sets off, and how long it flies.
    std::function<void()> landed;
};
void fly(Node& page, const Flight& flight);

// One that only shows itself there, and fades.
void popUp(Node& page, const std::string& picture, double delay);
