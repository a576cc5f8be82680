#pragma once

#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The way into the game: the channel's login, or an account of the game's own out of the list of those that
// were used here before. Without a channel only the latter.
class VLoginAccountNew : public VScene {
public:
    // After a logout the channel doesn't log in by itself.
    static Ref<VLoginAccountNew> create(bool isAfterLogout);
    static const ViewBindings<VLoginAccountNew> bindings;

    // The channel has reported a user: as soon as the login result is there, the server list follows.
    void sche_gotoGameServer();

    void onLoaded();
    void onEnter() override;
    bool touchBegan(Touch& touch) override;

private:
    void callThirdSDk();
    void waitForLogin(bool waits);
    void showButtons();

    void onButtonFastLogin();
    void onButtonWeiBoLogin();
    void onButtonRequest() { openRegistration("register"); }
    void onButtonBinding() { openRegistration("binding"); }
    void onButtonExpand() { toggleList(); }
    void onButtonSaved();
    void onButtonAccount() { toggleList(); }
    void onMenuModifyPassword();
    void onButtonLogout();

    void openRegistration(const char* type);
    // Filled with an account that was refused, if there was one.
    void openLogin(const std::string& name = {}, const std::string& password = {},
                   MLoginAccount::Verdict verdict = {});
    void makeList();
    void fillRow(At cell, int row);
    void toggleList();
    void choose(int row);
    void askToForget(int row);
    void forget(int row);
    void showAccount();
    void showWaysOn();  // A guest may bind the account, everybody else register another.

    Ref<Sprite> m_pSpriteBg0;
    Ref<Sprite> m_pSpriteLogo;
    Ref<Label> m_pLabelVersion;
    Ref<UIMenuItemImage> m_pMenuItemFastLogin;
    Ref<UIMenuItemImage> m_pMenuItemSaved;
    Ref<UIMenuItemImage> m_pMenuItemRequest;
    Ref<UIMenuItemImage> m_pMenuItemWeibo;
    Ref<UIMenuItemImage> m_pMenuItemBinding;
    Ref<UIMenuItemImage> m_pMenuItemExpand;
    Ref<UIMenuItemImage> m_pMenuItemAccount;
    Ref<UIMenuItemImage> m_pMenuItemModifyPassword;
    Ref<UIMenuItemImage> m_pMenuItemLogout;
    Ref<Node> m_pNodeSakura;
    Ref<Node> m_pNodeHero;
    Ref<UITable> m_accounts;
    int m_selected = 1;
    bool m_isAfterLogout = false;
    bool m_isListOpen = false;
};
