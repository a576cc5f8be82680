#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/At.h"

// The head of a hero or a monster, 119 points each way from its lower left corner. While it is held it tells
// who that is. Scene files hold empty ones; filling it again replaces all that it showed.
class VWCharacter : public VWidget {
public:
    static Ref<VWCharacter> createFromCCB();
    static Ref<VWCharacter> createHeroFromCCB(std::string_view id);
    static Ref<VWCharacter> createMonsterFromCCB(std::string_view id);

    void setHero(std::string_view id, bool greyIfNotOwned = false);
    void setMonster(std::string_view id);
    void setAnyOne();
    void setShowInfo(bool shown) { m_showsInfo = shown; }

    VWCharacter() { setTouchEnabled(false); }
    void onLoaded();
    static const ViewBindings<VWCharacter> bindings;

private:
    void showHead(std::string_view heroId, const std::string& info, bool isLacking = false);

    Ref<Sprite> m_pSpriteIcon, m_pSpriteNone;
    Ref<Label> m_pLabelDesc;
    Ref<Node> m_pNodeTips;
    bool m_showsInfo = true;
};

// Whom a combination needs, on the heads below `row`; the places that are left take anyone.
void showCombinationHeads(At row, const std::vector<std::string>& heroes, bool greyIfNotOwned);
