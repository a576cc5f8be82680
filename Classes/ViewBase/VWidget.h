#pragma once

#include "Classes/ViewBase/View.h"

// Where a widget goes in its parent.
struct VWidgetParam {
    int zOrder = 100;
    int tag = Node::NoTag;
    Vec2 position;
    double delay = 0;  // Until it shows itself.
};

// A dialog, panel or anything else on a page. How it comes, goes and treats touches is set once, by what
// derives from it. Buttons, lists and cells on it react at its own level, whatever that is.
class VWidget : public View {
public:
    enum class Animation { None, Scale, Fade, Slide };  // Slide: in from the left, and back.
    struct Manner {
        bool swallow = false;  // Takes every touch away from what lies below.
        Animation show = Animation::None;
        Animation hide = Animation::None;
        bool modal = false;  // A black shade lies under it.
        int priority = -128;
        int shadeOpacity = 192;
        bool isHeard = false;  // As it comes.
    };
    // Most dialogs grow from the middle, over a shade, and let no touch through.
    static constexpr Manner modalDialog(int priority = -128) {
        return {.swallow = true,
                .show = Animation::Scale,
                .hide = Animation::Scale,
                .modal = true,
                .priority = priority};
    }
    static constexpr Manner heard(Manner manner) {
        manner.isHeard = true;
        return manner;
    }

    void addTo(Node* parent, const JsonValue& parameters = View::JSON_NULL, VWidgetParam placement = {});
    // Over the running page.
    void show(const JsonValue& parameters = View::JSON_NULL, VWidgetParam placement = {});
    // Leaves, once, with its animation. Until it has gone nothing below it can be touched, if it swallows.
    virtual void exit();

    // Wherever it is, and however small while it comes and goes.
    bool touchBegan(Touch&) override { return true; }
    bool stopsTouchAt(Vec2) const override { return isTouchEnabled() && swallowsTouches(); }
    bool liftsTouches() const override { return !m_exited; }
    void onEnter() override;
    void onGone(Node* parent) override;

    // Every dialog below forgets whom it wanted to tell, and what: before all of them are thrown away.
    static void silence(Node& node);

protected:
    VWidget() : VWidget(Manner{}) {}
    explicit VWidget(const Manner& manner);

    // Runs once when the widget has gone, for whatever reason: how a dialog hands over its result.
    void tellWhenLeft(std::function<void()> tell) { m_tell = std::move(tell); }
    bool isLeaving() const { return m_exited; }
    void setHide(Animation hide) { m_manner.hide = hide; }
    void liftShade();  // For an exit() of its own.
    double delay() const { return m_delay; }

private:
    void layShade(Node& parent, int z);
    void appear();

    Manner m_manner;
    std::function<void()> m_tell;
    double m_delay = 0;
    Weak<ColorLayer> m_shade;
    bool m_hadShade = false;
    bool m_exited = false;
};
