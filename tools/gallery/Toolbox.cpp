/*
 * Sets out small interface tools on one page, so that they can be tried by hand: looping motions,
 * a glowing button, long press, stepper and bar, a ticking label, a choice of order and a guide.
 * The constructor builds everything, and what happens later runs in callbacks. These use the
 * members for what must outlast the constructor, such as the guide and the line at the bottom that
 * tells what was pressed. put() and button() do the placing.
 */
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "engine/Sprite.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UIMenu.h"
#include "tools/gallery/Gallery.h"

namespace {

// One of each tool of docs/views.md.
class ToolboxPage : public Node {
public:
    ToolboxPage() {
        const act::Step loops[] = {act::blink(), act::pulse(), act::bob(0.4, {0, 20}), act::spin(2)};
        // Each sun runs the loop of its own index; they stand at 120, 210, 300 and 390.
        for (int i = 0; i < 4; ++i)
            put(Sprite::create("ui/kit/sun.png"), {static_cast<float>(120 + i * 90), 620})->run(loops[i]);

        const Ref<VWButton> glowing = VWButton::create("kszd", "buy");
        put(glowing, {640, 600});
        // m_said is made at the very end. The callbacks look it up through `this` when they run,
        // and by then it is set.
        onLongPress(button("hold me", {900, 600}, [this] { say("tap"); }), [this] { say("held"); });
        button("light", {1100, 600}, [glowing] { glowing->highLight(); });

        // The track goes in before the bar at the same place, so that the bar lies over it.
        put(Sprite::create("ui/kit/track.png"), {250, 480});
        const Ref<Bar> bar = makeBar(put(Sprite::create("ui/kit/bar_gold.png"), {250, 480}));
        const Ref<Label> count = put(make<Label>("", 30), {640, 480});
        // The highest count and the full bar are both 200 and have to change together; a count of
        // 50 fills a quarter.
        UIStepper::create(button("-", {520, 480}), button("+", {760, 480}), {.highest = 200},
                          [=](int number) {
                              count->setText(std::to_string(number));
                              fillBar(bar, number, 200, 0.2);
                          });

        const Ref<Label> seconds = put(make<Label>("", 30), {1000, 480});
        // The counter lives in the lambda, hence `mutable`, and the first text is "0 s".
        everySecond(*this, [=, passed = 0]() mutable { seconds->setText(std::to_string(passed++) + " s"); });

        const Ref<Label> order = put(make<Label>(m_order.name(), 30), {400, 320});
        // The label is rewritten in the callback of ask(), when the choice has been made, and not
        // right after the press.
        button("order", {200, 320},
               [=, this] { m_order.ask(*this, [=, this] { order->setText(m_order.name()); }); });

        // Made before the guide button, whose lambda copies this pointer.
        Node* second = button("then this", {900, 320}, [this] { m_guide.next(); });
        button("guide", {640, 320}, [=, this] {
            // The guide lights the two buttons one after the other. Both are clickable, because it
            // is their own press that calls next() and moves the guide on.
            m_guide.start({{.lit = m_first, .clickable = true, .pointer = GuideStep::Hand, .seat = 6},
                           {.lit = second,
                            .clickable = true,
                            .light = GuideStep::Round,
                            .pointer = GuideStep::Down,
                            .seat = 3}});
        });
        // Made after the guide button, so that lambda cannot copy it and reads m_first when
        // pressed.
        m_first = button("first this", {640, 180}, [this] { m_guide.next(); });
        m_said = put(make<Label>("-", 28), {640, 60});
    }

private:
    template <class T>
    T* put(Ref<T> node, Vec2 place) {
        node->setPosition(place);
        addChild(node);
        return node;
    }
    // Places the menu around the item, but returns the item, which is what the steps of the guide
    // and the stepper work on.
    Node* button(const char* text, Vec2 place, std::function<void()> press = nullptr) {
        const Ref<MenuItem> item = GalleryPage::makeButton(text, std::move(press));
        put(UIMenu::createWithItem(item), place);
        return item;
    }
    void say(const char* text) { m_said->setText(text); }

    // Names and values belong together by position: the first name stands for 4, the second for 2,
    // the third for 7.
    ListChoice m_order{
        {.key = "gallery_order", .names = {"按等级", "按星级", "按属性"}, .values = {4, 2, 7}}};
    Guide m_guide;
    Ref<Label> m_said;
    // Weak, since the button is already kept alive by the page it stands on.
    Weak<Node> m_first;
};

const GalleryPage page("toolbox", [] { return make<ToolboxPage>(); });

}  // namespace
