#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

struct Feature;

// Awards that are used in one place, with the way there.
struct AwardGroup {
    std::vector<Element> awards;
    const char* caption = "";  // Of the button; there is none without a way.
    const Feature* leadsTo = nullptr;

    // In the order of the list; what is spent in no place of its own comes last.
    static std::vector<AwardGroup> of(const JsonValue& award);
    float height() const;
};

// What the player has just taken out of the inbox, each group beside a button to where it is spent.
class VWAwardTaken : public VWidget {
public:
    // `closed` hears where the player wants to go; null: nowhere.
    static Ref<VWAwardTaken> createFromCCB(const JsonValue& award, ForView<const Feature*> closed);
    static const ViewBindings<VWAwardTaken> bindings;
    VWAwardTaken()
        : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

private:
    void list(std::vector<AwardGroup> groups);
    Ref<UITableCell> cellOf(const AwardGroup& group);

    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    std::vector<AwardGroup> m_groups;
    const Feature* m_chosen = nullptr;
};
