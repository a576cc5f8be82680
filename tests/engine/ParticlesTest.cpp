/*
 * Checks how many particles live at a given time, for an endless source and for one that stops.
 * Time passes only through pass(), so the numbers don't depend on the machine.
 */
#include "engine/Particles.h"

#include "tests/support/Stage.h"

namespace {

class ParticlesTest : public StageTest {
protected:
    ParticlesTest() {
        settings.most = 100;
        settings.life = {1, 0};
        settings.speed = {100, 0};
        settings.startSize = {10, 0};
        settings.endSize = {-1, 0};
    }
    // The settings are read here, so a test has to change them first.
    Ref<Particles> start() {
        Ref<Particles> particles = make<Particles>(settings);
        scene->addChild(particles);
        return particles;
    }
    void SetUp() override { director.run(scene); }
    Particles::Settings settings;
    Ref<Node> scene = make<Node>();
};

TEST_F(ParticlesTest, endlessOnesKeepTheirNumberAtAnyFrameRate) {
    for (const int rate : {10, 60, 1000}) {
        const Ref<Particles> particles = start();
        // With 100 at most and a life of one second, about half are there after 0.5 s.
        pass(0.5, rate);
        EXPECT_NEAR(particles->count(), 50, 3) << rate;
        pass(3, rate);
        EXPECT_NEAR(particles->count(), 100, 10) << rate;
    }
}

TEST_F(ParticlesTest, timedOnesFinishTheirFlightAndGo) {
    settings.duration = 0.5;
    const Ref<Particles> particles = start();
    particles->setRemovedWhenFinished(true);
    // The last ones start at 0.5 s and live until 1.5 s, so some still fly at 1.2 s and none at
    // 1.7 s.
    pass(1.2);
    EXPECT_GT(particles->count(), 0);
    pass(0.5);
    EXPECT_EQ(particles->parent(), nullptr);
    EXPECT_EQ(scene->childCount(), 0);
}

}  // namespace
