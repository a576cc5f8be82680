#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// A guild in a row of a list, 560 × 112 from its lower left corner: badge, portrait, name, level, chairman
// and the number of members.
class GuildRow : public Node {
public:
    static Ref<GuildRow> createFromCCB() { return loadView<GuildRow>("guild_row.ccbi"); }
    static const ViewBindings<GuildRow> bindings;

    void show(const std::string& guild);
    void hidePortrait() { at(m_pNodeHead).visible(false); }

private:
    Ref<Node> m_pNodeHead;
    Ref<Sprite> m_pSpriteBadge, m_pSpriteHead;
    Ref<Label> m_pLabelName, m_pLabelLevel, m_pLabelChairman, m_pLabelMembers;
};

inline void showGuildRow(At row, const std::string& guild) {
    if (auto* shown = row.as<GuildRow>()) shown->show(guild);
}
