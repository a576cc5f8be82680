#pragma once

#include <vector>

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Stands between a fight reply and its battle while missing art is fetched. Voices are waited for five
// seconds, art as long as the player likes: from the fifth second on they may fight without.
class LoadBattle : public VWidget {
public:
    // At once when nothing is missing.
    static void openBattle(const BattleLaunch& launch, const JsonValue& reply, std::vector<ResItem> missing);

    LoadBattle() : VWidget({.swallow = true, .modal = true}) {}
    static const ViewBindings<LoadBattle> bindings;

private:
    void fetch(std::vector<ResItem> items);
    void goOn();              // If there is nothing left to wait for.
    void leaveToComeLater();  // For the next time.
    void start();             // With what is there.

    Ref<Label> m_percent_label;
    Ref<Node> m_load_label;
    Ref<UIMenuItemImage> m_pMenuItemStart;
    BattleLaunch m_launch;
    JsonValue m_reply;
    std::vector<ResItem> m_items, m_missingArt;
    CCHttpDownload::Awaited m_art, m_voices;
    int m_done = 0;
    bool m_isLate = false;
    bool m_isStarted = false;
};
