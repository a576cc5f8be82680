#pragma once

#include <array>
#include <cstdint>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"

class CCHierarchiesSprite;
class GiftItem;

// The top of a stage's battle: its name, a flag for each wave with a little runner between them, and four
// counters of what the enemies have dropped.
class BattteTopPannle : public Node {
public:
    static Ref<BattteTopPannle> createPannel() { return loadView<BattteTopPannle>("BattleTopPannel.ccbi"); }
    static const ViewBindings<BattteTopPannle> bindings;

    BattteTopPannle();
    ~BattteTopPannle() override;
    void onLoaded();

    void collectDropItem(const GiftItem& gift, double delay);

private:
    void count(int counter, int amount);
    void buildFlags(int waves, const std::string& stage);
    float restBefore(int wave) const;
    void runTo(float x);
    void onWaveWon();
    void flinch(bool isHard);

    Ref<Node> m_mile_stone;
    Ref<Label> m_stageLabel;
    Ref<Node> m_pNodeCounters;  // Tagged as GiftItem counts them; each has its icon, 1, and its figure, 2.
    Ref<Node> m_runnerPlace = make<Node>();
    Ref<CCHierarchiesSprite> m_runner;
    std::array<std::int64_t, 4> m_totals{};
    BattleListener m_events{*this};
};
