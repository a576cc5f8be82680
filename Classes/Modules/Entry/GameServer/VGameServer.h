#pragma once

#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The game servers of the account. Starting loads the session of the chosen one; the same page then shows how
// the tables are read.
class VGameServer : public VScene {
public:
    static Ref<VGameServer> create() { return loadView<VGameServer>("login_change_new.ccbi"); }
    static const ViewBindings<VGameServer> bindings;

    void onLoaded();
    void onEnter() override;

private:
    void onButtonCh();
    void onButtonStart();
    void onMenuServer();
    void onMenuLastServer();

    void onSession(bool isUpdateDue);
    void setLoading(bool loading);
    void setCovered(bool covered);
    void setMenuEnable(bool enabled);
    void showServer(const JsonValue& server);
    void fillRow(At cell, int index);
    void choose(int index);

    Ref<Label> m_pLabelVersion;
    Ref<Label> m_pLabelLoading;
    Ref<UIMenuItemImage> m_pMenuItemServ;
    Ref<UIMenuItemImage> m_pUIMenuItemLast;
    Ref<UIMenuItemImage> m_pMenuItemStart;
    Ref<Label> m_pLabelServer;
    Ref<Label> m_pLabelServerNum;
    Ref<Label> m_pLabelServerName;
    Ref<Sprite> m_pSpriteBg;
    Ref<Sprite> m_pSpriteLogo;
    Ref<Node> m_pNodeHero;
    Ref<Node> m_pNodeSakura;
    Ref<UITable> m_table;
    JsonValue m_servers;
};
