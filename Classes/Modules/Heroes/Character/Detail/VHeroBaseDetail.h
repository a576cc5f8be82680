#pragma once

#include "Classes/Modules/Heroes/Character/Detail/VHeroSheet.h"

// A kind of hero at its best, owned or not; only to look at. Parameters: "only_back" closes the ways out but
// the way back, "combination" opens its combination skills at once, "others" is one that somebody else shows.
class VHeroBaseDetail : public VHeroSheet {
public:
    static Ref<VHeroBaseDetail> createFromCCB(std::string_view id, bool isGuided);

    // It is a look aside from anywhere: from the tower, the guild or a stage.
    std::string music() const override { return {}; }
    void onEnter() override;
    static const ViewBindings<VHeroBaseDetail> bindings;

private:
    void showSkills(int tab);
    void onMenuSkill();

    bool m_isGuided = false;
};
