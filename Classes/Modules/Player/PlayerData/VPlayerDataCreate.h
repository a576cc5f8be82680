#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class UITextBox;

// A new player picks the hero to begin with from a carousel, and types or draws a name.
class VPlayerDataCreate : public VScene {
public:
    static Ref<VPlayerDataCreate> create() { return loadView<VPlayerDataCreate>("login_create.ccbi"); }
    static const ViewBindings<VPlayerDataCreate> bindings;

    void setRandomData(const JsonValue& names) { m_randomNames = names; }
    void setLoginMenuEnable();  // After the server refused the name.

    void onEnter() override;
    void onExit() override;

private:
    // The carousel counts its places from the right.
    std::string leaderAt(int place) const { return m_leaders[m_leaders.size() - 1 - place].asText(); }
    void addNameBox();
    void addCarousel();
    void moveHead(At head, int place, float nearness);
    void choose(int place);
    void showRatings(const std::string& leader);
    void askForNames();
    void onButtonRandom();
    void onButtonLogin();
    void onButtonBack();

    Ref<Node> m_pNodeLeaders, m_pNodeRatings, m_pSpriteLight;
    Ref<Sprite> m_pSpriteLeader, m_pSpriteAtkType, m_pSpriteProperty;
    Ref<Label> m_pLabelLeader, m_plabelAtkOrHeal;
    Ref<MenuItem> m_pMenuItemLogin;
    Weak<UITextBox> m_nameBox;
    JsonValue m_leaders, m_randomNames;
    int m_place = -1;
    int m_greetedPlace = -1;
    int m_nextName = 0;
};
