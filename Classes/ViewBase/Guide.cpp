#include "Classes/ViewBase/Guide.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "libs/UI/UITutorial.h"

namespace {

constexpr double ShadeFadeTime = 0.2, LookForDialogs = 1.5;
constexpr const char* Lights[] = {nullptr, "tutorial/circle.png", "tutorial/square.png",
                                  "tutorial/squareThin.png"};
constexpr const char* Pointers[] = {nullptr, "ui/common/hand.png", "tutorial/indicator_up.png",
                                    "tutorial/indicator_right.png", "tutorial/indicator_down.png"};

Node* rootOf(Node* node) {
    while (node && node->parent()) node = node->parent();
    return node;
}

// The scene in which the lesson plays, or the page that isn't in one yet.
Node* pageOf(const std::vector<GuideStep>& steps) {
    Node* root = nullptr;
    for (const GuideStep& step : steps)
        if (!root) root = rootOf(step.lit);
    return root && root != Director::instance().overlay() ? root : Director::instance().runningScene();
}

// They are asked for a touch before what is lit, and after the shade. Those of a page that is just fading
// away stay: it may only be covered.
std::vector<VWidget*> dialogsOver(Node& lit) {
    const Node *const page = rootOf(&lit), *const overlay = Director::instance().overlay();
    std::vector<VWidget*> dialogs;
    for (const Ref<Node>& handler : Touches::handlers()) {
        if (handler == &lit || handler->isBelow(lit) || lit.isBelow(*handler)) break;
        auto* dialog = dynamic_cast<VWidget*>(handler.get());
        const Node* root = rootOf(dialog);
        if (dialog && (root == page || root == overlay) && dialog->stopsTouchAt({}) &&
            dialog->touchLevel() > UITutorial::instance()->touchLevel())
            dialogs.push_back(dialog);
    }
    return dialogs;
}

}  // namespace

Ref<Node> GuideStep::spriteOf(Light light) {
    if (light == Dark) return nullptr;
    if (light == Round) return Sprite::create(Lights[light]);
    return NineSlice::create(Lights[light], {24, 24, 24, 24});  // Equally thick around any target.
}

Ref<Sprite> GuideStep::spriteOf(Pointer pointer) {
    return pointer == None ? nullptr : Sprite::create(Pointers[pointer]);
}

// Stands unseen on the lesson's page, and so learns when that comes, is covered, and goes.
class Guide::Watch : public Node {
public:
    explicit Watch(Guide& watched) : guide(&watched) {}
    void onEnter() override {
        every(LookForDialogs, "uncover", [this] { tell(&Guide::uncover); });
        every(1, "lost", [this] { giveUpIfLost(); });
        tell(&Guide::show);
    }
    void onExit() override { tell(&Guide::rest); }
    void onGone(Node*) override { tell(&Guide::stop); }

    Guide* guide;

private:
    // What was to be touched has gone or is hidden, and no answer brings the next step: nothing could end it.
    void giveUpIfLost() {
        constexpr int Patience = 5;  // Seconds.
        if (!guide || !guide->isRunning()) return;
        const GuideStep& step = guide->m_steps[guide->m_step];
        const bool isLost = guide->m_overlay && step.clickable &&
                            !(step.lit && step.lit->isOnStage() && step.lit->isVisibleInTree());
        m_lostFor = isLost && !MNetwork::instance()->running() ? m_lostFor + 1 : 0;
        if (m_lostFor >= Patience) guide->stop();
    }
    void tell(void (Guide::*what)()) {
        if (guide) (guide->*what)();
    }

    int m_lostFor = 0;
};

Guide::~Guide() { stop(); }

void Guide::start(std::vector<GuideStep> steps) {
    stop();
    Node* page = pageOf(steps);
    if (!page || steps.empty()) return;
    m_steps = std::move(steps);
    m_step = 0;
    const Ref<Watch> watch = make<Watch>(*this);
    m_watch = watch;
    page->addChild(watch);
}

void Guide::next() {
    if (m_step + 1 >= m_steps.size()) return stop();
    ++m_step;
    if (m_watch && m_watch->isOnStage()) show();
}

void Guide::stop() {
    m_step = m_steps.size();
    hide();
    const Ref<Watch> watch(std::exchange(m_watch, nullptr).get());
    if (!watch) return;
    watch->guide = nullptr;
    if (watch->isOnStage()) watch->removeFromParent();
}

void Guide::hide() {
    if (m_overlay) m_overlay->destroy(ShadeFadeTime);
    m_overlay = nullptr;
}

// A step that somebody else has taken away, as the dialog of gains does, doesn't come back.
void Guide::rest() { m_overlay ? hide() : stop(); }

void Guide::show() {
    UITutorial::instance()->destroy(ShadeFadeTime);  // Also that of a page which is still fading away.
    const GuideStep& step = m_steps[m_step];
    if (!step.lit && (step.clickable || !step.speech)) {  // The page would be blocked for good.
        logWarning("Step %zu of a lesson has nothing to light", m_step + 1);
        return stop();
    }
    m_overlay = UITutorial::instance();
    if (step.lit) {
        UITutorialTarget target = UITutorialTarget::create(step.lit, step.clickable);
        target.setSpotlight(GuideStep::spriteOf(step.light));
        target.isRound = step.light == GuideStep::Round;
        target.setIndicator(GuideStep::spriteOf(step.pointer), step.seat);
        m_overlay->setTarget(std::move(target));
    }
    if (step.alsoLit) {
        UITutorialTarget target = UITutorialTarget::create(step.alsoLit, false);
        target.setSpotlight(GuideStep::spriteOf(step.alsoLight));
        target.isRound = step.alsoLight == GuideStep::Round;
        m_overlay->addTarget(std::move(target));
    }
    m_overlay->setShade(!step.lit);
    if (step.speech) m_overlay->addChild(step.speech);
    m_overlay->show(step.delay);
    m_wasCovered = true;
    uncover();
}

// A dialog over what is to be touched could never be closed: the player opened it before the lesson began, or
// a timer or an answer brought it since. One that has only just come may still go by itself.
void Guide::uncover() {
    const bool closes = m_wasCovered;
    const bool isWaiting = isRunning() && m_overlay && m_steps[m_step].clickable && m_steps[m_step].lit;
    const std::vector<VWidget*> dialogs =
        isWaiting ? dialogsOver(*m_steps[m_step].lit) : std::vector<VWidget*>();
    m_wasCovered = !closes && !dialogs.empty();
    if (closes)
        for (VWidget* dialog : dialogs) dialog->exit();
}
