/*
 * Declares the strategy page, which is both a record of a war and the place where a defence is
 * set. m_log and m_order decide what m_members holds, and m_picked overrides the saved lineup
 * while it has a value.
 */
#pragma once

#include <optional>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "engine/text/Label.h"

// The members at war of the guild that "guild_id" names, with their attacks or defences. Before the fight the
// chairman sets the own guild's defenders here.
class VGuildVersusStrategy : public GuildPage {
public:
    static Ref<VGuildVersusStrategy> createFromCCB() {
        return loadView<VGuildVersusStrategy>("guild_versus_strategy.ccbi");
    }
    static const ViewBindings<VGuildVersusStrategy> bindings;

private:
    // Serves as both the names and the values of m_order, which keeps the two lists in step.
    static inline const std::vector<int> Orders = {MGuild::ByStrength, MGuild::ByPoints, MGuild::ByActivity};

    void build() override;
    MGuild::Log log() const;
    bool maySetDefence() const;
    MGuild::Ids defenders() const;
    bool isDefenceFull() const;
    void relist();
    void refresh();
    void showButtons();
    void fill(At row, const std::string& uid);
    void pick(const std::string& uid);
    void endPicking();
    void send(const MGuild::Ids& defenders);
    void onMenuManual();
    void onMenuAuto();
    void onMenuOK();
    void onMenuFilter();
    void onMenuOrder();
    void onMenuBack() override;

    Ref<VWMenu> m_pWMenu;
    Ref<Label> m_pLabelTitle, m_pLabelCount;
    Ref<MenuItem> m_pMenuItemFilter, m_pMenuItemOrder, m_pMenuItemAuto, m_pMenuItemManual, m_pMenuItemOK;
    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    // The names are matched to MGuild::Log by position, so they cannot be reordered on their own.
    ListChoice m_log{{.names = {MLanguage::getString("进攻数据"), MLanguage::getString("迎战数据")}}};
    ListChoice m_order{{.key = "guild_versus_order",
                        .names = namesOf(Orders, MGuild::nameOfOrder),
                        .values = Orders,
                        .initial = MGuild::ByStrength}};
    std::string m_guild, m_war;
    // The rows read this list by index, so replacing it calls for a table revalidation, as in
    // relist.
    MGuild::Ids m_members;
    std::optional<MGuild::Ids> m_picked;  // While the chairman picks by hand.
    // Set once in build: true for a past war, and for today's if it had begun by then.
    bool m_hasStarted = false;
    Ref<UITable> m_table;
};
