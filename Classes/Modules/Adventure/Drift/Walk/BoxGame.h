#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

// The game that five seals begin: the prize goes into one of three boxes, these are shuffled, and the player
// picks one. Whether it was the right one is the server's to say.
class BoxGame : public Node {
public:
    static constexpr double IntroTakes = 8.2, ResultTakes = 3.5;

    static Ref<BoxGame> create(const std::string& prize, std::function<void()> picked);
    static const ViewBindings<BoxGame> bindings;

    void setupGame();  // Ends the intro; also lets the player pick again.
    bool isWonBy(const JsonValue& award) const { return award["item"].has(m_prize); }
    void showResult(const JsonValue& award);  // And leave.

private:
    static constexpr int Boxes = 3;

    void playIntro();
    void pick(int box);

    Ref<Node> m_pNodeBoxes, m_pLabelTitle, m_pLabelHint;
    Ref<Sprite> m_pSpritePrize;
    std::string m_prize;
    std::function<void()> m_picked;
    int m_box = 0;
};
