#include "Classes/ViewBase/VScene.h"

#include <deque>
#include <map>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/Busy.h"
#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/core/Log.h"
#include "platform/Device.h"

namespace {

constexpr double FadeTime = 0.2;
constexpr std::size_t KeptScenes = 3;

// What the pages share: those that are kept, and the one that waits for its turn.
struct Pages : Module {
    static Pages& instance() { return *Session::manager<Pages>(); }

    std::deque<Ref<VScene>> recent;
    std::map<std::string, Ref<VScene>> named;
    Ref<VScene> waiting;
    JsonValue waitingParameters;
    long pushedInFrame =
        -1;  // A page pushed without a fade stands at once; a second tap still comes too early.
};

}  // namespace

VScene* VScene::top() {
    const Node* scene = Director::instance().runningScene();
    return scene ? scene->childAs<VScene>(0) : nullptr;
}

bool VScene::isTransiting() {
    return Director::instance().isTransiting() ||
           Pages::instance().pushedInFrame == Director::instance().scheduler().frame();
}

Ref<Node> VScene::wrap(const JsonValue& parameters) {
    setValue(parameters);
    Ref<Node> scene = make<Node>();
    scene->addChild(this, 0, 0);
    return scene;
}

void VScene::runScene(const JsonValue& parameters) {
    if (isTransiting()) return;
    Director& director = Director::instance();
    VScene* old = top();
    const Ref<Node> scene = wrap(parameters);
    if (!old) return director.run(scene);

    old->onSceneWillBeReplaced();
    Loading::show(true, false);
    if (Device::lowMemory()) {
        logInfo("Low memory: kept pages go");
        removeUnusedCache();
    } else {
        auto& recent = Pages::instance().recent;
        if (m_isKept && m_name.empty()) recent.emplace_back(this);
        if (recent.size() > KeptScenes) recent.pop_front();
        Picture::dropUnused();
    }
    director.run(scene, FadeTime);
}

void VScene::runSceneSurely(const JsonValue& parameters) {
    if (!isTransiting()) return runScene(parameters);
    Pages::instance().waiting = this;
    Pages::instance().waitingParameters = parameters;
    Director::instance().scheduler().start(Pages::instance(), {.name = "waiting"}, [](double) {
        if (isTransiting()) return;
        Pages& pages = Pages::instance();
        Director::instance().scheduler().stop(pages, "waiting");
        const Ref<VScene> next = std::exchange(pages.waiting, nullptr);
        next->runScene(std::exchange(pages.waitingParameters, {}));
    });
}

void VScene::pushScene(const JsonValue& parameters, bool fade) {
    if (isTransiting()) return;
    const Ref<Node> scene = wrap(parameters);
    if (VScene* below = top()) below->onSceneWillBePushed();
    Loading::show(true, true);
    m_pushed = true;
    Pages::instance().pushedInFrame = Director::instance().scheduler().frame();
    Director::instance().push(scene, fade ? FadeTime : 0);
}

void VScene::popScene() {
    if (top() != this) return;
    const Ref<VScene> keep(this);
    onSceneWillBeReplaced();
    m_pushed = false;
    Director::instance().pop();
}

void VScene::shakeScreen() {
    run(act::sequence(
        {act::moveBy(0.025, {0, -10}),
         act::repeat(3, act::sequence({act::moveBy(0.05, {0, 20}), act::moveBy(0.05, {0, -20})})),
         act::moveBy(0.025, {0, 10})}));
}

void VScene::removeUnusedCache() {
    // Pages may keep others alive: they go when the lists are in order again.
    const auto recent = std::exchange(Pages::instance().recent, {});
    const auto named = std::exchange(Pages::instance().named, {});
    Picture::dropUnused();
}

void VScene::onEnter() {
    View::onEnter();
    if (isFirstEntry() && !m_name.empty()) Pages::instance().named[m_name] = this;
}

void VScene::onEnterFinished() {
    View::onEnterFinished();
    Loading::show(false, true);
}
