#pragma once

#include "Classes/ViewBase/LoadView.h"

// What the battles of a guild show alike: a name with its points, the player's battle points and the
// guild's pool, and a counter that climbs with the damage done.
class GuildMeters : public Node {
public:
    static Ref<GuildMeters> create() { return loadView<GuildMeters>("battle_guild_meters.ccbi"); }
    static const ViewBindings<GuildMeters> bindings;

    void showGuild(const std::string& name, int points);
    void updateBP(double glide);
    void setCombo(int combo);
    // A tenth of the way at each tick, and at least one. Downwards it jumps.
    void climbTo(int combo);
    void completeCombo() { setCombo(m_target); }

private:
    void tick(int step);

    Ref<Label> m_GuidNameLabel, m_GuidPointLabel;
    Ref<Bar> m_BpSprite, m_PublicBpSprite;
    Ref<Label> m_BpLabel, m_PublicBpLabel;
    Ref<BitmapLabel> m_ComboLabel;
    int m_shown = 0;
    int m_target = 0;
};
