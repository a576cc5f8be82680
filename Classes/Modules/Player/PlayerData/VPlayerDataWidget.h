#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// A player's card: leader, name, level, strength, guild and motto. With the parameter "uid" it is another
// player's; the own one shows the experience, and sends a new motto when the card is left.
class VPlayerDataWidget : public VWidget {
public:
    static Ref<VPlayerDataWidget> createFromCCB() { return loadView<VPlayerDataWidget>("hero_home.ccbi"); }
    // Over the running page. Without a uid: the player's own.
    static void showFor(const std::string& uid = {});
    static const ViewBindings<VPlayerDataWidget> bindings;

    VPlayerDataWidget() : VWidget({.swallow = true, .modal = true}) {}
    void onEnter() override;

private:
    std::string uid() const { return value()["uid"].toText(); }
    void showMyself();
    void showMotto();
    void sendMotto();
    void showFriendOrApply();
    void showLeader(const std::string& id, const std::string& name);
    void onMenuCLose();
    void onMenuGuild();
    void onMenuInvite();
    void onMenuAdd();

    Ref<Node> m_pNodePanel, m_pNodeOwn, m_pNodeCode, m_pNodeInvite, m_pNodeAdd;
    Ref<Label> m_pLabelPlayerName, m_pLabelName, m_pLabelLv, m_pLabelLvProgress, m_pLabelGetGP,
        m_pLabelGuildName, m_pLabelInviteCode, m_pLabelSign;
    Ref<Sprite> m_pSpriteLeader, m_pSpriteNature, m_pSpriteCareer, m_pSpriteLvProgress;
    Ref<HeroStars> m_pStars;
    Ref<MenuItem> m_pMenuItemGuild;
    Ref<EditBox> m_pEditSign;
    std::string m_motto;  // Without what the player has typed since.
    bool m_isClosing = false;
};
