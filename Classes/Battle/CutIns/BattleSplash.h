#pragma once

#include <functional>
#include <vector>

#include "Classes/Battle/CutIns/CutIn.h"
#include "engine/Layer.h"
#include "engine/draw/Picture.h"

class BattleField;
class BattleHero;
class Sprite;

// The layer on which cut-ins play, one at a time. One ends when its time is over or when the player taps,
// whatever became of its pictures, and tells so once.
class BattleSplash : public Layer {
public:
    BattleSplash();

    // Reads what this wave's cut-ins will show and sound, so that none begins with a jolt.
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
    std::vector<Ref<Picture>> m_pictures;  // Read beforehand.
};
