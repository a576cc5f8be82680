#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Tells the player something that has to be acknowledged. `done` runs once, when the prompt has gone for
// whatever reason. Toolbox.h has the short way: tell().
class VWPrompt : public VWidget {
public:
    struct Texts {
        std::string body;
        std::string ok;                             // "确定" when empty.
        bool richText = true;                       // False: the body is shown as it is written.
        std::string other = {};                     // A second way on, in place of `done`.
        std::function<void()> otherwise = nullptr;  // Without it there is only the one.
    };

    static Ref<VWPrompt> createFromCCB(std::function<void()> done, const Texts& texts);

    VWPrompt();
    static const ViewBindings<VWPrompt> bindings;

private:
    void onMenuOther();

    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeOther, m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemOther, m_pMenuItemOK;
    std::function<void()> m_otherwise;
};
