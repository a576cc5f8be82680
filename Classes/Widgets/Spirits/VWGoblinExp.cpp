/*
 * Shows the experience of one spirit as text and bar, read anew by a repeating callback.
 */
#include "Classes/Widgets/Spirits/VWGoblinExp.h"

#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"

const ViewBindings<VWGoblinExp> VWGoblinExp::bindings = {
    {"m_pSpriteExp", &VWGoblinExp::m_pSpriteExp},
    {"m_pLabelExp", &VWGoblinExp::m_pLabelExp},
};

void VWGoblinExp::setGoblinKey(const std::string& key) {
    // The key is captured by copy, as the callback outlives this call.
    everySecond(*this, [this, key] {
        const int needed = MGoblin::expOfUpgrade(key);
        // Nothing needed means the highest level.
        at(m_pLabelExp).text(needed == 0 ? "MAX/MAX" : formatText("%1%/%2%", {MGoblin::exp(key), needed}));
        at(m_pSpriteExp).percent(MGoblin::progressOfExp(key));
    });
}
