/*
 * Declares a widget that sets itself up on its first entry and afterwards redraws from the model;
 * fill() is static because a row needs nothing but its scene's id.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/text/Label.h"

// The dungeon's scenes of today, inside the dialog of the missions.
class VWGuildLevel : public VWidget {
public:
    static Ref<VWGuildLevel> createFromCCB() { return loadView<VWGuildLevel>("guild_level.ccbi"); }
    static const ViewBindings<VWGuildLevel> bindings;

    void onEnter() override;

private:
    void showFacts();
    static void fill(At row, const std::string& scene);

    Ref<Node> m_pNodeTries, m_pNodeTable, m_pNodeEmpty;
    Ref<Label> m_pLabelCount, m_pLabelLevel, m_pLabelGP;
    Ref<UITable> m_table;
};
