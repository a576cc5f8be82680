#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/Layer.h"
#include "engine/text/Label.h"

// A strip through which nodes pass from right to left, one after the other, round after round:
//     UIMarquee::create({380, 44}, text, {.size = 30})
class UIMarquee : public Layer {
public:
    static constexpr int Forever = 0;

    // Nodes that are asked for when their turn comes.
    struct Source {
        std::function<int()> count;
        std::function<Ref<Node>(int index)> item;
        std::function<void()> finished;  // All rounds are over; may be left out.
    };

    UIMarquee(Size size, std::vector<Ref<Node>> items, int rounds);
    UIMarquee(Size size, Source source, int rounds);
    static Ref<UIMarquee> create(Size size, std::vector<Ref<Node>> items, int rounds = Forever) {
        return make<UIMarquee>(size, std::move(items), rounds);
    }
    static Ref<UIMarquee> create(Size size, Ref<Node> item, int rounds = Forever) {
        return create(size, std::vector{item}, rounds);
    }
    static Ref<UIMarquee> create(Size size, std::string_view text, Label::Style style, Color color = {},
                                 int rounds = Forever);
    static Ref<UIMarquee> createWithDelegate(Size size, Source source, int rounds = Forever) {
        return make<UIMarquee>(size, std::move(source), rounds);
    }

    void setSpeed(float pointsPerSecond) { m_speed = std::max(1.f, pointsPerSecond); }
    void setInterval(double seconds) { m_interval = seconds; }  // After each round.

    void onEnter() override;

private:
    void startRound();
    void startNext();
    double send(Ref<Node> item, float offset);
    void after(double seconds, void (UIMarquee::*step)());

    Ref<Node> m_content;
    std::vector<Ref<Node>> m_items;  // Of a source: null until its turn comes.
    Source m_source;
    std::size_t m_next = 0;
    float m_speed = 80;
    double m_interval = 0;
    int m_rounds;
    int m_round = 0;
    bool m_started = false;
};
