/*
 * Keeps views in step with the model and tells a parent view when a child has gone. An
 * "update_data" notification marks the view as behind, and catchUp() then refreshes it, puts that
 * off while a result is shown, or makes it leave when its subject is gone. Whatever may end a
 * delay calls catchUp() again: entering the stage, the end of a result, or the loss of a child.
 */
#include "Classes/ViewBase/View.h"

#include <algorithm>

#include "Classes/ViewBase/VScene.h"
#include "engine/Notifications.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "libs/UI/UITool.h"

const JsonValue& View::JSON_NULL = Module::JSON_NULL;
const std::string& View::STRING_NULL = Module::STRING_NULL;

void View::updateData(const JsonValue& data) {
    // Null means no news: the value stays as it is.
    if (!data.isNull()) Module::updateData(m_value, data);
}

void View::fadeIn(double seconds) { UITool::fadeInWith(this, seconds); }
void View::fadeOut(double seconds) { UITool::fadeOutWith(this, seconds); }

void View::followModel(std::function<void()> show) {
    m_showModel = std::move(show);
    listenToModel();
}

void View::leaveWithout(std::function<bool()> hasSubject, std::function<void()> leave) {
    m_hasSubject = std::move(hasSubject);
    m_leave = std::move(leave);
    listenToModel();
}

void View::listenToModel() {
    Notifications::observe(this, "update_data", [this](const std::string&) {
        m_isBehindModel = true;
        if (isOnStage()) catchUp();
    });
}

void View::catchUp() {
    if (!m_isBehindModel) return;
    const bool hasSubject = !m_hasSubject || m_hasSubject();
    // Returns with the mark still set, so a later call makes up for it. A missing subject does not
    // wait for the result.
    if (hasSubject && isShowingResult()) return;
    m_isBehindModel = false;
    if (!hasSubject) return leaveWhenInFront();
    // Works on a copy, because the function may call followModel() and replace m_showModel while
    // it runs.
    if (const auto show = m_showModel) show();
}

void View::setShowingResult(bool isShowing) {
    m_isShowingResult = isShowing;
    // Marked even without a notification, so that the end of a result always brings a refresh.
    m_isBehindModel = true;
    catchUp();
    if (auto* below = dynamic_cast<View*>(parent())) below->catchUp();
}

bool View::isShowingResult() const {
    // Goes down through children that are views themselves; a view inside a plain node is not
    // found.
    return m_isShowingResult || std::ranges::any_of(children(), [](const Ref<Node>& child) {
               const auto* view = dynamic_cast<const View*>(child.get());
               return view && view->isShowingResult();
           });
}

// By a timer, which rests with a page that the reply's handler has covered or replaced.
void View::leaveWhenInFront() {
    nextFrame("subject", [this] {
        if (VScene::isTransiting()) return leaveWhenInFront();
        // Asked again, since the subject may have come back in the meantime. The exchange lets
        // `leave` run once.
        if (m_hasSubject && !m_hasSubject()) std::exchange(m_leave, [] {})();
    });
}

void View::onEnter() {
    Layer::onEnter();
    if (isFirstEntry()) logDebug("Entering %s", classNameOf(typeid(*this)).c_str());
    if (isFirstEntry()) m_isBehindModel = false;  // It is only about to show anything.
    catchUp();
}

void View::onExit() {
    Layer::onExit();
    // Cleared on leaving and not on entering, so that isFirstEntry() still holds in a derived
    // onEnter() after the base call.
    m_firstEntry = false;
}

void View::onGone(Node* parent) {
    auto* above = dynamic_cast<View*>(parent);
    if (!above) return;
    above->onChildExit(this, JsonValue(m_value));
    if (above->isOnStage()) above->catchUp();  // It may have waited for a result that was shown here.
}
