#pragma once

#include "Classes/ViewBase/LoadView.h"

// What the battles of a guild show alike: a name with its points, the player's battle points and the
// guild's pool, and a counter that climbs with the damage done.
class GuildMeters : public Node {
public:
    static Ref<GuildMeters> create();  // Never null.
    static const ViewBindings<GuildMeters> bindings;

    void showGuild(const std::string& name, Amount points);
    void updateBP(double glide);
    void placeMerits(Vec2 place) { at(m_pNodeMerits).place(place); }
    void setCombo(int combo);
    // Point by point, and never downwards.
    void climbTo(int combo);
    // In ten steps at most. Downwards it jumps.
    void rushTo(int combo);
    void completeCombo() { setCombo(m_target); }

private:
    void tick(int step);
    void showCombo();

    Ref<Label> m_GuidNameLabel, m_GuidPointLabel;
    Ref<Bar> m_BpSprite, m_PublicBpSprite;
    Ref<Label> m_BpLabel, m_PublicBpLabel;
    Ref<Node> m_pNodeMerits;
    Ref<BitmapLabel> m_ComboLabel;
    int m_shown = 0;
    int m_target = 0;
};
