/*
 * Declares a yes or no question made from a set of texts and one answer callback.
 */
#pragma once

#include <string>

#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/LoadView.h"

// Asks, with a title and a warning.
class VWConfirmWarning : public VWQuestion {
public:
    // Title, body and warning are shown as given, even when empty; the button words alone have a
    // fallback.
    struct Texts {
        std::string title, body, warning;
        std::string cancel;  // "取消" when empty.
        std::string ok;      // "确定" when empty.
    };

    // May return null, so check it before adding it to a parent.
    static Ref<VWConfirmWarning> createFromCCB(Answer answer, const Texts& texts);

    VWConfirmWarning();
    static const ViewBindings<VWConfirmWarning> bindings;

private:
    Ref<Label> m_pLabelTitle;
    Ref<Label> m_pLabelBody;
    Ref<Label> m_pLabelWarning;
    Ref<Node> m_pNodeCancel;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemOK;
};
