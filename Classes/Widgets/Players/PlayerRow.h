#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"

// What a list says of a player. A robot has no uid, and so no card.
struct PlayerLine {
    std::string uid, name;
    std::string leader;  // A hero's id.
    std::string title;   // Its id; empty for none.
    int level = 0;
    int leaderLevel = 0;            // Above 0 the head bears the hero's marks too.
    std::string note;               // Behind the level: a role, a guild, the last visit.
    std::function<void()> pressed;  // In place of the card.

    static PlayerLine of(const std::string& uid, std::string note = {});
    static PlayerLine withLastVisit(const std::string& uid);
};

// Another player in a row of a list, 440 × 112 from its lower left corner: head, name, title, level and a
// note. It opens that player's card, and the title tells what it is while it is held. The plate behind it and
// the buttons beside it are the row's own.
class PlayerRow : public Node {
public:
    static Ref<PlayerRow> create() { return loadView<PlayerRow>("player_row"); }
    static const ViewBindings<PlayerRow> bindings;

    void show(const PlayerLine& player);

private:
    void showHero(const std::string& id, int level);
    void fit(bool hasTitle);
    void onMenuPlayer();

    Ref<Sprite> m_pSpriteHead, m_pSpriteNature, m_pSpriteCareer;
    Ref<Node> m_pNodeHero, m_pNodeTitle, m_pStars;
    Ref<Label> m_pLabelHeroLevel, m_pLabelName, m_pLabelLevel, m_pLabelNote;
    Ref<UIMenuItemImage> m_pMenuItemPlayer;
    PlayerLine m_player;
};

inline void showPlayer(At row, const PlayerLine& player) {
    if (auto* shown = row.as<PlayerRow>()) shown->show(player);
}
