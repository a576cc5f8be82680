#pragma once

#include "Classes/Widgets/Bars/VWPointMeter.h"

// What a boss has left, as a bar and as figures. It stands on its middle, 560 wide.
class BossHealth : public Node {
public:
    static Ref<BossHealth> create() { return loadView<BossHealth>("boss_health"); }
    static const ViewBindings<BossHealth> bindings;

    void show(std::int64_t left, std::int64_t whole);

private:
    Ref<Bar> m_pSpriteHP;
    Ref<Label> m_pLabelHP;
};

// The points that attacks on bosses cost.
class VWSPBossSP : public VWPointMeter {
public:
    static Ref<VWSPBossSP> createFromCCB() { return loadView<VWSPBossSP>("spboss_sp.ccbi"); }
    static const ViewBindings<VWSPBossSP> bindings;
    VWSPBossSP() : VWPointMeter(Pool::SP, "讨伐精力上限恢复至%1%:") {}
};

// The bonus for a quick victory that can still be had. It stands on its middle, 560 × 110.
class QuickBonus : public Node {
public:
    static Ref<QuickBonus> create() { return loadView<QuickBonus>("quick_bonus"); }
    static const ViewBindings<QuickBonus> bindings;

    void show(const JsonValue& tier, int currency);  // As chess::quickTier() gives it; an Element's type.

private:
    Ref<Sprite> m_pSpriteAward;
    Ref<Label> m_pLabelAwardTime, m_pLabelAward, m_pLabelRemain;
};
