#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Spirits/VWGoblinFacts.h"

class UIPageView;

// The page of one of the player's spirits, with the ways to raise it. The player turns through them as the
// bag lists them; pushed, it shows the one alone.
class VGoblin : public VScene {
public:
    static Ref<VGoblin> createFromCCB(const std::string& key);  // Empty: the first.

    void onEnter() override;
    std::string music() const override { return Music::Spirits; }
    void onChildExit(View* child, const JsonValue& value) override;

    static const ViewBindings<VGoblin> bindings;

private:
    void followSpirits();
    std::vector<std::string> keysToTurn() const;
    void updatePage();
    void turnTo(const std::string& key);
    void showGround();
    void onMenuBack();
    void onMenuFeed();
    void onMenuBaptize();
    void onMenuMutate();
    void onMenuLast();
    void onMenuNext();

    Ref<Node> m_pNodeBg, m_pNodePage, m_pNodeArrows;
    Ref<VWGoblinFacts> m_pFacts;
    Weak<UIPageView> m_pPageView;
    std::string m_key;
    std::vector<std::string> m_keys;
};
