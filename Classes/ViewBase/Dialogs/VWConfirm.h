#pragma once

#include <string>

#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/LoadView.h"

class RichText;

// Asks yes or no. Toolbox.h has the short way: ask(), confirm().
class VWConfirm : public VWQuestion {
public:
    struct Texts {
        std::string body;    // May hold rich text.
        std::string cancel;  // "取消" when empty.
        std::string ok;      // "确定" when empty.
        std::string soundOK = "click.mp3";
    };

    static Ref<VWConfirm> createFromCCB(Answer answer, const Texts& texts);

    void setLabelBodyPosition(Vec2 place);
    Vec2 getLabelBodyPosition() const;

    VWConfirm();
    static const ViewBindings<VWConfirm> bindings;

private:
    void onMenuOK();

    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    Ref<RichText> m_body;
    std::string m_soundOK;
};
