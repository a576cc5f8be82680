#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Tells the player something that has to be acknowledged. `done` runs once, when the prompt has left for
// whatever reason.
class VWPrompt : public VWidget {
public:
    struct Texts {
        std::string body;
        std::string ok;        // "确定" when empty.
        bool richText = true;  // False: the body is shown as it is written.
    };

    static Ref<VWPrompt> createFromCCB(std::function<void()> done, const Texts& texts);

    void onEnter() override;

    VWPrompt();
    static const ViewBindings<VWPrompt> bindings;

private:
    void onMenuOK() { exit(); }

    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemOK;
};

// The same with a title, above everything on the page; it goes at once, after `confirmed`.
class VWPromptDialog : public VWidget {
public:
    static Ref<VWPromptDialog> createFromCCB(const std::string& title, const std::string& body,
                                             const std::string& ok = {});

    void setConfirmCallback(std::function<void()> confirmed) { m_confirmed = std::move(confirmed); }
    void show();

    VWPromptDialog();
    static const ViewBindings<VWPromptDialog> bindings;

private:
    void onMenuOK();

    Ref<Label> m_pLabelTitle;
    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    std::function<void()> m_confirmed;
};

// The rules of a feature: a page of text to scroll.
class VWRule : public VWidget {
public:
    // On the parent, or else over the running page.
    static void showRule(int index, Node* parent = nullptr);
    static Ref<VWRule> createFromCCB(int index);

    void onEnter() override;

    VWRule();
    static const ViewBindings<VWRule> bindings;

private:
    void onMenuClose() { exit(); }

    Ref<Node> m_pNodeRule;
    Ref<Node> m_pNodeTitle;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    int m_index = 0;
};
