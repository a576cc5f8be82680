#pragma once

#include <functional>
#include <vector>

#include "Classes/Battle/CutIns/CutIn.h"
#include "engine/Layer.h"

class BattleField;
class BattleHero;
class Sprite;

// The layer on which cut-ins play, one at a time. One ends when its time is over or when the player taps,
// whatever became of its pictures, and tells so once.
class BattleSplash : public Layer {
public:
    BattleSplash();

    // Reads the animations of this wave's cut-ins. Their pictures, which fill the screen and the memory, are
    // read as each begins: it shows the large ones last.
    void prepare(const BattleField& field);
    void play(const CutIn& cutIn, std::function<void()> done);
    // Without a word to anyone: its field has gone.
    void cancel();
    // The player's order flies from the hero's card to the hero.
    void playBiSkillAnimate(const Sprite& from, BattleHero& hero);

    bool touchBegan(Touch&) override;
    bool stopsTouchAt(Vec2) const override { return m_done != nullptr; }

private:
    void end();

    Ref<Node> m_stage = make<Node>();
    std::function<void()> m_done;
    std::vector<Ref<Object>> m_art;  // Of the one that plays.
};
