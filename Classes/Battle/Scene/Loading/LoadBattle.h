#pragma once

#include <string>
#include <vector>

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Stands between a fight reply and its battle while missing art is fetched. When some of it does not come
// the player may try again, or fight without; missing voices hold nobody up.
class LoadBattle : public VWidget {
public:
    // At once when nothing is missing.
    static void openBattle(const BattleLaunch& launch, const JsonValue& reply, std::vector<ResItem> missing);

    LoadBattle() : VWidget({.swallow = true, .modal = true}) {}
    static const ViewBindings<LoadBattle> bindings;

private:
    void fetch(std::vector<ResItem> items);
    void onFetched(std::vector<ResItem> failed, const std::vector<std::string>& voices);

    Ref<Label> m_percent_label;
    Ref<Node> m_load_label;
    BattleLaunch m_launch;
    JsonValue m_reply;
};
