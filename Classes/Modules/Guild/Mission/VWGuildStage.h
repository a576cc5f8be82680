/*
 * Declares the dialog that keeps one fight's launch from its opening until the start button hands
 * it on.
 */
#pragma once

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/text/Label.h"

// A stage of the dungeon before the fight.
class VWGuildStage : public GuildDialog {
public:
    static Ref<VWGuildStage> createFromCCB(const BattleLaunch& fight = {&MGuildMission::StageFight}) {
        return loadView<VWGuildStage>("guild_stage.ccbi", fight);
    }
    // The default launch names the kind of fight but no stage. Both build() and onMenuStart() read
    // the text "stage" from it, so a caller has to put the id in beforehand.
    explicit VWGuildStage(BattleLaunch fight = {&MGuildMission::StageFight}) : m_fight(std::move(fight)) {}
    static const ViewBindings<VWGuildStage> bindings;

private:
    void build() override;
    void onMenuStart();

    BattleLaunch m_fight;
    Ref<Label> m_pLabelName, m_pLabelDes, m_pLabelTjCombat, m_pLabelExp, m_pLabelWjExp;
    Ref<Node> m_pNodeDrops;
    Ref<MenuItem> m_pMenuItemStart;
    Ref<PriceTag> m_pPrice;
};
