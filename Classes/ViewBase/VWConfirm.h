#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class RichText;

// Asks yes or no. The answer comes once, when the dialog has left the stage; a dialog that leaves because
// its page did has not been agreed to.
class VWConfirm : public VWidget {
public:
    using Answer = std::function<void(bool confirmed)>;
    struct Texts {
        std::string body;    // May hold rich text.
        std::string cancel;  // "取消" when empty.
        std::string ok;      // "确定" when empty.
        std::string soundOK = "click.mp3";
    };

    static Ref<VWConfirm> createFromCCB(Answer answer, const Texts& texts);

    void setLabelBodyPosition(Vec2 place);
    Vec2 getLabelBodyPosition() const;

    void onEnter() override;

    VWConfirm();
    static const ViewBindings<VWConfirm> bindings;

private:
    void onMenuOK();
    void onMenuCancel();

    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    Ref<RichText> m_body;
    std::string m_soundOK;
    bool m_confirmed = false;
};

// Asks, with what it costs and a box to tick for "don't ask again". Only a yes is told.
class VWConfirmExt : public VWidget {
public:
    struct Question {
        std::string body;
        std::string cancel;    // Empty: there is only the OK button.
        std::string ok;        // "确定" when empty.
        std::string currency;  // Picture and amount of what it costs; empty: nothing.
        std::string amount;
        std::function<void(bool checked)> check;  // The box "不再提示"; without it there is no box.
        bool richText = true;
    };

    static Ref<VWConfirmExt> createFromCCB(std::function<void()> confirmed, const Question& question);

    void isUsedRichText(bool used);
    void setCurX(const std::string& picture, const std::string& amount);
    void setButtonNum();  // One button, in the middle.

    void onEnter() override;

    VWConfirmExt();
    static const ViewBindings<VWConfirmExt> bindings;

private:
    void onMenuOK();
    void onMenuCancel();

    Ref<Sprite> m_pSpriteCurX;
    Ref<Label> m_pLabelBody;
    Ref<Label> m_pLabelCurX;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    Ref<RichText> m_body;
    Question m_question;
    bool m_confirmed = false;
};

// Asks, with a title and a warning.
class VWConfirmWarning : public VWidget {
public:
    struct Texts {
        std::string title, body, warning;
        std::string cancel;  // "取消" when empty.
        std::string ok;      // "确定" when empty.
    };

    static Ref<VWConfirmWarning> createFromCCB(VWConfirm::Answer answer, const Texts& texts);

    VWConfirmWarning();
    static const ViewBindings<VWConfirmWarning> bindings;

private:
    void onMenuOK();
    void onMenuCancel();

    Ref<Label> m_pLabelTitle;
    Ref<Label> m_pLabelBody;
    Ref<Label> m_pLabelWarning;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    bool m_confirmed = false;
};
