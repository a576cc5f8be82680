/*
 * Declares the dialog for one member's bouts. createFromCCB passes the log and the bouts through
 * loadView to the constructor.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// One member's attacks or defences, a sentence each.
class VWGuildVersusLog : public GuildDialog {
public:
    static Ref<VWGuildVersusLog> createFromCCB(MGuild::Log log, std::vector<MGuild::Bout> bouts) {
        return loadView<VWGuildVersusLog>("guild_versus_log.ccbi", log, std::move(bouts));
    }
    static const ViewBindings<VWGuildVersusLog> bindings;
    // The bouts are taken by value and moved in, so the dialog owns its list and later changes
    // elsewhere do not alter it.
    explicit VWGuildVersusLog(MGuild::Log log = MGuild::Attacks, std::vector<MGuild::Bout> bouts = {})
        : m_log(log), m_bouts(std::move(bouts)) {}

private:
    void build() override;
    std::string sentenceOf(const MGuild::Bout& bout) const;

    Ref<Node> m_pNodeList;
    MGuild::Log m_log;
    std::vector<MGuild::Bout> m_bouts;
};
