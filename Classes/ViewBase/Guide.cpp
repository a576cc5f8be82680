#include "Classes/ViewBase/Guide.h"

#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "libs/UI/UITutorial.h"

namespace {

constexpr double ShadeFadeTime = 0.2;
constexpr const char* Lights[] = {nullptr, "tutorial/circle.png", "tutorial/square.png",
                                  "tutorial/squareThin.png"};
constexpr const char* Pointers[] = {nullptr, "ui/common/hand.png", "tutorial/indicator_up.png",
                                    "tutorial/indicator_right.png", "tutorial/indicator_down.png"};

}  // namespace

void Guide::start(std::vector<GuideStep> steps) {
    stop();
    m_steps = std::move(steps);
    m_step = 0;
    show();
}

void Guide::next() {
    if (!isRunning()) return;
    ++m_step;
    show();
}

void Guide::stop() {
    m_step = m_steps.size();
    show();
}

void Guide::show() {
    if (m_overlay) m_overlay->destroy(ShadeFadeTime);
    m_overlay = nullptr;
    if (!isRunning()) return;
    const GuideStep& step = m_steps[m_step];
    if (!step.lit && (step.clickable || !step.speech)) {  // The page would be blocked for good.
        logWarning("Step %zu of a lesson has nothing to light", m_step + 1);
        return stop();
    }
    m_overlay = UITutorial::instance();
    if (step.lit) {
        UITutorialTarget target = UITutorialTarget::create(step.lit, step.clickable);
        if (const char* light = Lights[step.light]) target.setSpotlight(Sprite::create(light));
        if (const char* pointer = Pointers[step.pointer])
            target.setIndicator(Sprite::create(pointer), step.seat);
        m_overlay->setTarget(std::move(target));
    }
    m_overlay->setShade(!step.lit);
    if (step.speech) m_overlay->addChild(step.speech);
    m_overlay->show(step.delay);
}
