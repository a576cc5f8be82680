#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Awards/PrizeBoard.h"

struct Feature;

// An award with the way to where it is used.
struct TakenAward {
    Element element;
    const char* caption = "";  // Of the button; there is none without a way.
    const Feature* leadsTo = nullptr;

    // What is used in one place stands together; what is spent in no place of its own comes last.
    static std::vector<TakenAward> of(const JsonValue& award);
};

// What the player has just taken out of the inbox, each thing with a button to where it is used.
class VWAwardTaken : public VWidget {
public:
    // `closed` hears where the player wants to go; null: nowhere.
    static Ref<VWAwardTaken> createFromCCB(const JsonValue& award, ForView<const Feature*> closed);
    static const ViewBindings<VWAwardTaken> bindings;
    VWAwardTaken()
        : VWidget({.swallow = true,
                   .show = Animation::Scale,
                   .hide = Animation::Fade,
                   .modal = true,
                   .shadeOpacity = 230}) {}

private:
    void show(const std::vector<TakenAward>& awards);

    Ref<PrizeBoard> m_pBoard;
    Ref<Sprite> m_pSpriteTitle;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    const Feature* m_chosen = nullptr;
};
