/*
 * Checks by frame numbers that a highlighted button flashes at once and then settles into its
 * glow.
 */
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "tests/support/Game.h"

namespace {

using ButtonTest = GameTest;

TEST_F(ButtonTest, lightsUpFromTheStartAndGlowsOn) {
    const Ref<VWButton> button = VWButton::create("kszd", "buy");
    director.run(button);
    const auto& front = dynamic_cast<CCHierarchiesSprite&>(*button->children()[1]);
    constexpr int Flash = 48;  // Its first frame.
    // The second press comes in the middle of the run and must start again at frame 48, not play
    // on. Afterwards the glow uses the frames below it.
    for (int press = 0; press < 2; ++press) {
        button->highLight();
        pass(0.1);
        EXPECT_GE(front.currentFrame(), Flash);
        EXPECT_LT(front.currentFrame(), Flash + 4);
        pass(0.2);
        EXPECT_GT(front.currentFrame(), Flash + 4);
    }
    pass(1);
    EXPECT_LT(front.currentFrame(), Flash);
}

}  // namespace
