#pragma once

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// What the pages after a victory share: the battlefield, the fanfare, the heroes who cheer on the five
// markers of the scene file's "m_pNodeHeroes", and a tap anywhere that leads on. Their parameters are an
// Outcome.
class ResultPage : public VScene {
public:
    // Dimmed, in place of the picture that `ground` has; that stays when the battlefield is missing.
    static void showBattlefield(Sprite* ground, const Outcome& outcome);

    void onEnter() override;
    bool touchBegan(Touch&) override { return true; }
    void touchEnded(Touch&) override { nextScene(); }
    void touchCancelled(Touch&) override {}
    bool stopsTouchAt(Vec2) const override { return true; }
    bool hasRoomForNotices() const override { return false; }

protected:
    ResultPage();
    Outcome outcome() const { return Outcome(value()); }
    virtual void showResult() = 0;
    // Called for each hero, with the marker on which it stands.
    virtual void decorate(Node& /*marker*/, const Outcome::Hero&) {}
    virtual void nextScene() = 0;

    Ref<Sprite> m_pSpriteGround;
    Ref<Node> m_pNodeHeroes, m_pNodeLight, m_pLabelTap;

private:
    void showHeros();
};
