/*
 * Carries out page changes one at a time. runScene() and pushScene() drop what isUnwanted()
 * refuses and hand the rest to Pages::ask(), which makes the change at once or queues it until
 * takeTurn(), called by a timer, finds the stage quiet. replaceTop() and coverTop() do the work
 * and mark the frame, so a further request in that frame waits too. onEnterFinished() takes the
 * loading cover down once nothing waits. popScene() acts directly, without the queue.
 */
#include "Classes/ViewBase/VScene.h"

#include <deque>
#include <map>

#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/core/Log.h"
#include "engine/time/Actions.h"
#include "platform/Device.h"

namespace {

constexpr double PageFadeTime = 0.2;
// The one that runs, and the one that a player is likely to go back to.
constexpr std::size_t KeptScenes = 2;

// What the pages share: those that are kept, and the changes that wait for their turn.
struct Pages : Module {
    using Change = std::function<void()>;
    static Pages& instance() { return *Session::manager<Pages>(); }

    // A page pushed without a fade stands at once; a second tap in that frame still comes too early.
    bool isChanging() const {
        return Director::instance().isTransiting() ||
               changedInFrame == Director::instance().scheduler().frame();
    }
    // Touch 0 counts as no tap, so a change from a timer is not taken for a second tap. Say touch
    // 7 runs a page: another change out of touch 7 equals causingTouch and may wait its turn,
    // while one from touch 8 during the fade is dropped.
    bool isUnwanted() const {
        const long touch = Director::instance().touches().currentEvent();
        const bool isSecondTap = touch != 0 && touch != causingTouch && VScene::isTransiting();
        return isSecondTap || Director::instance().isClearingAway();
    }
    void ask(Change change) {
        causingTouch = Director::instance().touches().currentEvent();
        if (!VScene::isTransiting() && !Director::instance().isClearingAway()) return change();
        waiting.push_back(std::move(change));
        Loading::show(true, false);
        Director::instance().scheduler().start(*this, {.name = "turn"}, [this](double) { takeTurn(); });
    }
    void takeTurn() {
        if (isChanging()) return;
        // front() needs a filled queue, so the timer must stop with the last entry. The entry
        // leaves the queue before it runs, or isTransiting() would still count it below.
        const Change change = std::move(waiting.front());
        waiting.pop_front();
        if (waiting.empty()) Director::instance().scheduler().stop(*this, "turn");
        change();
        // A change may do nothing, as when its page is already on top. Then no new page enters to
        // take the cover down, so it is done here.
        if (!VScene::isTransiting()) Loading::show(false, true);
    }

    std::deque<Ref<VScene>> recent;
    std::map<std::string, Ref<VScene>> named;
    std::deque<Change> waiting;
    long changedInFrame = -1;
    long causingTouch = 0;  // All that one tap leads to is wanted.
};

}  // namespace

VScene* VScene::top() {
    const Node* scene = Director::instance().runningScene();
    return scene ? scene->childAs<VScene>(0) : nullptr;
}

bool VScene::isTransiting() { return Pages::instance().isChanging() || !Pages::instance().waiting.empty(); }

Ref<Node> VScene::wrap(const JsonValue& parameters) {
    setValue(parameters);
    Ref<Node> scene = make<Node>();
    // The page has to be the scene's first child, since top() looks for it at index 0.
    scene->addChild(this, 0, 0);
    return scene;
}

void VScene::runScene(const JsonValue& parameters) {
    if (Pages::instance().isUnwanted()) return;
    Pages::instance().ask([page = Ref<VScene>(this), parameters] { page->replaceTop(parameters); });
}

void VScene::runSceneSurely(const JsonValue& parameters) {
    Pages& pages = Pages::instance();
    // The timer must not outlive the entries, as takeTurn() reads the front of the queue without a
    // check. ask() starts it again if a fade is still going on, so even this change waits for
    // that.
    pages.waiting.clear();
    Director::instance().scheduler().stop(pages, "turn");
    pages.ask([page = Ref<VScene>(this), parameters] { page->replaceTop(parameters); });
}

void VScene::pushScene(const JsonValue& parameters, bool fade) {
    if (Pages::instance().isUnwanted()) return;
    Pages::instance().ask([page = Ref<VScene>(this), parameters, fade] { page->coverTop(parameters, fade); });
}

void VScene::replaceTop(const JsonValue& parameters) {
    Director& director = Director::instance();
    VScene* old = top();
    // Checked before wrap(), which would give the page new parameters and hang it into a second
    // scene.
    if (old == this) return;
    const Ref<Node> scene = wrap(parameters);
    // The first page of all has nothing to fade from and isn't listed in `recent`.
    if (!old) return director.run(scene);

    Pages::instance().changedInFrame = director.scheduler().frame();
    old->onSceneWillBeReplaced();
    // While it fades, neither its timers nor a dialog that is just closing may lead elsewhere.
    director.runningScene()->setPaused(true);
    Loading::show(true, false);
    if (Device::lowMemory()) {
        logInfo("Low memory: kept pages go");
        removeUnusedCache();
    } else {
        auto& recent = Pages::instance().recent;
        // It is the page coming in that is listed, not the one leaving. With A and B listed, C
        // makes three and A goes. Pages with a name are held in `named` instead, from onEnter()
        // on.
        if (m_isKept && m_name.empty()) recent.emplace_back(this);
        if (recent.size() > KeptScenes) recent.pop_front();
    }
    director.run(scene, PageFadeTime);
}

void VScene::coverTop(const JsonValue& parameters, bool fade) {
    if (top() == this) return;
    Pages::instance().changedInFrame = Director::instance().scheduler().frame();
    const Ref<Node> scene = wrap(parameters);
    // Told before push(), while top() still gives the page below.
    if (VScene* below = top()) below->onSceneWillBePushed();
    Loading::show(true, true);
    m_pushed = true;
    Director::instance().push(scene, fade ? PageFadeTime : 0);
}

void VScene::popScene() {
    if (top() != this) return;
    // The scene may hold the last reference to this page, which must live until the method has
    // returned.
    const Ref<VScene> keep(this);
    onSceneWillBeReplaced();
    m_pushed = false;
    Director::instance().pop();
}

void VScene::fadeAndPop() {
    constexpr double Fading = 0.3;
    if (top() != this) return;
    Loading::show(true, false);
    setShowingResult(true);  // Listed anew, it would flicker.
    fadeOut(Fading);
    // popScene() checks again that this page is on top, since 0.3 seconds have passed. The dark
    // layer goes onto the scene that runs after the pop and clears within 0.1 seconds.
    once(Fading, "pop", [this] {
        Loading::show(false, true);
        popScene();
        const Ref<ColorLayer> dark = make<ColorLayer>();  // Out of which the page below comes back.
        Director::instance().runningScene()->addChild(dark, 1'000'000);
        dark->run(act::sequence({act::fadeOut(PageFadeTime / 2), act::remove()}));
    });
}

void VScene::leaveBy(const WayBack& way) {
    // `way` may replace this page and let go of it, yet ifStillHere() still needs it.
    const Ref<VScene> keep(this);
    way();
    ifStillHere(*this, [] { goHome(); });
}

void VScene::shakeScreen() {
    constexpr float Covering = 1.03f;  // Else its ground would part from the stage's edges.
    // The moves add up to nothing: down to -10, three times up to 10 and back to -10, then to 0.
    // They take 0.025 + 3 × 0.1 + 0.025 = 0.35 seconds, as long as the scaling below. Change both
    // together.
    run(act::sequence(
        {act::moveBy(0.025, {0, -10}),
         act::repeat(3, act::sequence({act::moveBy(0.05, {0, 20}), act::moveBy(0.05, {0, -20})})),
         act::moveBy(0.025, {0, 10})}));
    run(act::sequence({act::scaleTo(0.025, Covering), act::wait(0.3), act::scaleTo(0.025, 1)}));
}

void VScene::removeUnusedCache() {
    // The pages go first, as the pictures they show would otherwise still be in use.
    dropKeptPages();
    Picture::dropUnused();
}

void VScene::dropKeptPages() {
    // Pages may keep others alive: they go when the lists are in order again.
    std::exchange(Pages::instance().recent, {}).clear();
    std::exchange(Pages::instance().named, {}).clear();
}

void VScene::onEnter() {
    View::onEnter();
    // Later entries don't register the name again, so an older page that comes back can't push out
    // a newer one of its name.
    if (!isFirstEntry()) return;
    if (!m_name.empty()) Pages::instance().named[m_name] = this;
    every(1, "record", [] { PlayerRecord::instance()->keepUpToDate(); });
}

void VScene::onEnterFinished() {
    View::onEnterFinished();
    // With changes still waiting the cover stays up, because takeTurn() is about to start the next
    // one.
    if (Pages::instance().waiting.empty()) Loading::show(false, true);
    if (const std::string name = music(); !name.empty()) MSound::playBackgroundMusic(name);
}
