#pragma once

#include <array>
#include <cstdint>

#include "Classes/Battle/Panels/BattleTop.h"

class BattleScene;

// The top of a stage: its name, the road through its waves, auto fight, the team skill, and four counters of
// what the enemies drop. Against a boss it has a title and the skip in their place. Both can be paused, and
// both tell when the friend helps.
class BattteTopPannle : public BattleTop {
public:
    static Ref<BattteTopPannle> createPannel(BattleScene& scene) {
        return loadView<BattteTopPannle>("BattleTopPannel.ccbi", scene);
    }
    static const ViewBindings<BattteTopPannle> bindings;

    explicit BattteTopPannle(BattleScene& scene);
    void onLoaded();

    void showFriend(const std::string& heroId) override;
    void disFriend() override;
    void collectDropItem(const GiftItem& gift, double delay) override;

private:
    struct Counter {
        Node* icon;
        Label* label;
        const char* sparks;
    };

    bool isSpeedOffered() const override;
    void onAutoChosen() override;
    void showStageName(const std::string& name);
    Counter counterOf(int collectType) const;
    void count(int collectType, Amount amount);
    void onPause();

    BattleScene& m_scene;  // Which owns this.
    Ref<Node> m_pNodeStage;
    Ref<Node> m_DriftTop;  // Its first child has a title for each kind, by its tag.
    Ref<Node> m_mile_stone;
    Ref<Label> m_stageLabel;
    Ref<Sprite> m_hero_icon, m_soul_icon, m_farm_icon, m_coin_icon;
    Ref<Label> m_hero_label, m_item_label, m_farm_label, m_coin_label;
    Ref<UIMenuItemImage> m_pauseMenu;
    Ref<Node> m_pNodeFriend;

    std::array<std::int64_t, 4> m_totals{};
    BattleListener m_events{*this};
};
