#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class RichText;

// An award or a price in one line: small picture, name, and "x5" or "owned/needed".
class VWElementSmall : public VWidget {
public:
    static Ref<VWElementSmall> createFromCCB(const Element& element = {});

    void setElement(const Element& element);
    void setTouchable(bool touchable);
    void setShowFrame(bool shown);
    void setShowName(bool shown);
    void setShowOwn(bool shown);  // Of heroes, equipment and items; red where it doesn't suffice.
    void setFontColor(Color color);
    void setForHuoyue();  // As the page of activity points has it.

    void onLoaded();

    static const ViewBindings<VWElementSmall> bindings;

private:
    void showCount();

    Ref<Sprite> m_pSpriteIcon;
    Ref<Sprite> m_pSpriteFrame;
    Ref<Label> m_pLabelName;
    Ref<Label> m_pLabelCount;
    Ref<Label> m_pLabelDesc;
    Ref<Node> m_pNodeTips;
    Ref<RichText> m_shortage;
    Element m_element;
    Ref<Node> m_area;  // Held, it shows the name.
    bool m_showOwn = false;
};
