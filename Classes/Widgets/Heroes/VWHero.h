#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Cards/GradeCard.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// A hero in a list: name, head, nature, career, level and one caption. 195 × 132 points from its lower left
// corner. Scene files hold empty ones; filling it again replaces all that it showed.
class VWHero : public VWidget {
public:
    enum Caption : int { Stars, Awakening, Cost, Equipment, CaptionCount };

    static Ref<VWHero> createFromCCB();
    static Ref<VWHero> createFromCCB(std::string_view id, int level, int awakeLevel);

    void setHero(std::string_view id, int level, int awakeLevel);
    void setHero(std::string_view key);  // One of the player's; only such a one shows equipment.
    // That player's leader. A tap opens the player's card; without a uid the icon takes no touches.
    void setUID(const std::string& uid);
    // After the hero was set: it is that player's, or a robot's, so a leader card doesn't bear the player's
    // name.
    void nameAfter(const std::string& uid);
    void setEnable(bool enabled);
    void setPropType(int caption);
    void setLevelVisible(bool visible);  // Until the hero or the caption is next set.

    VWHero() { setTouchEnabled(false); }
    static const ViewBindings<VWHero> bindings;

private:
    void fill(std::string_view id, int level, int awakeLevel);
    void updateShowProp();
    void showEquipment();
    void onMenuSelect();

    Ref<GradeCard> m_pCard;
    Ref<Sprite> m_pSpriteNature, m_pSpriteCareer;
    Ref<Label> m_pLabelLevel, m_pLabelCost;
    Ref<AwakeMarks> m_pAwakeMarks;
    Ref<Node> m_pNodeEquips;
    Ref<UIMenuItemImage> m_pMenuItemSelect;
    std::string m_id, m_key, m_uid;
    int m_awakeLevel = 0;
    int m_caption = Stars;
};
