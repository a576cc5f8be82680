#pragma once

#include <string>

#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/LoadView.h"

class RichText;

// Asks, with what it costs and a box to tick for "don't ask again". A no is told only to who asks for it.
class VWConfirmExt : public VWQuestion {
public:
    struct Question {
        std::string body;
        std::string cancel;    // Empty: there is only the OK button.
        std::string ok;        // "确定" when empty.
        std::string currency;  // Picture and text of what it costs; empty: nothing.
        std::string amount;
        std::function<void(bool checked)> check;  // The box "不再提示"; without it there is no box.
        bool richText = true;
        std::function<void()> declined = nullptr;  // Also when the dialog goes by itself.
    };

    static Ref<VWConfirmExt> createFromCCB(std::function<void()> confirmed, const Question& question);

    void isUsedRichText(bool used);
    void setCurX(const std::string& picture, const std::string& amount);
    void setButtonNum();  // One button, in the middle.

    VWConfirmExt();
    static const ViewBindings<VWConfirmExt> bindings;

private:
    void addCheckBox(std::function<void(bool)> check);

    Ref<Sprite> m_pSpriteCurX;
    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeCheck;
    Ref<Label> m_pLabelCurX;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    Ref<RichText> m_body;
};
