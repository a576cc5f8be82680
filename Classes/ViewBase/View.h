#pragma once

#include <functional>

#include "Classes/ModuleBase/Module.h"
#include "engine/Layer.h"
#include "engine/core/JsonValue.h"

// Whatever the player sees of the game: a page (VScene) or something on a page (VWidget).
class View : public Layer {
public:
    static const JsonValue& JSON_NULL;
    static const std::string& STRING_NULL;
    static constexpr Vec2 SCREEN_CENTER() { return {640, 360}; }

    const JsonValue& value() const { return m_value; }
    // Merges into the parameters. Null only asks for a fresh look; overrides show what changed.
    virtual void updateData(const JsonValue& data);

    // A view right below this one has left for good, with its parameters.
    virtual void onChildExit(View* /*child*/, const JsonValue& /*value*/) {}
    // Who opened this view; null once they have gone.
    View* owner() const { return m_owner; }
    virtual void setOwner(View* owner) { m_owner = owner; }

    void fadeIn(double seconds);
    void fadeOut(double seconds);

    void onEnter() override;
    void onExit() override;
    void onGone(Node* parent) override;

protected:
    void setValue(JsonValue value) { m_value = std::move(value); }
    // Until it first leaves the stage.
    bool isFirstEntry() const { return m_firstEntry; }

    // `show` runs after each good reply, behind that reply's own handler; for a covered view once, as it
    // returns.
    void followModel(std::function<void()> show);
    // When a reply has taken the view's subject away, `leave` runs in place of `show`, as soon as the view is
    // in front. So `show` may rely on the subject.
    void leaveWithout(std::function<bool()> hasSubject, std::function<void()> leave);
    // While a result is revealed, `show` rests, also that of the view which this one stands on. It runs
    // afterwards.
    void setShowingResult(bool isShowing);
    bool isShowingResult() const;  // This view, or one on it.

private:
    void listenToModel();
    void catchUp();
    void leaveWhenInFront();

    std::function<void()> m_showModel, m_leave;
    std::function<bool()> m_hasSubject;
    bool m_isBehindModel = false;
    bool m_isShowingResult = false;
    JsonValue m_value;
    Weak<View> m_owner;
    bool m_firstEntry = true;
};
