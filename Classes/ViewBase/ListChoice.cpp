/*
 * Keeps the chosen row of a list of names and stores its value under the form's key, so that the
 * next construction finds it again. The names are translated once, up front.
 */
#include "Classes/ViewBase/ListChoice.h"

#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"

ListChoice::ListChoice(Form form) : m_form(std::move(form)) {
    for (std::string& name : m_form.names) name = MLanguage::getString(name);
    // Empty values stay empty and each row stands for itself; otherwise three names with two
    // values get 0 for the third.
    m_form.values.resize(m_form.values.empty() ? 0 : m_form.names.size());
    // What was stored by another version of the list may not be there any more: then the first.
    const int stored = MPlayerData::getIntegerForKey(m_form.key, valueOf(0));
    // If two rows share the stored value, the later one wins.
    for (int row = 0; row < static_cast<int>(m_form.names.size()); ++row)
        if (valueOf(row) == stored) m_row = row;
}

const std::string& ListChoice::name() const {
    return m_form.names.empty() ? Module::STRING_NULL : m_form.names[m_row];
}

void ListChoice::choose(int row) {
    if (row < 0 || row >= static_cast<int>(m_form.names.size())) return;
    m_row = row;
    MPlayerData::setIntegerForKey(m_form.key, value());
}

void ListChoice::ask(Node& page, std::function<void()> changed) {
    select(
        m_form.names, m_row,
        [this, changed = std::move(changed)](int row) {
            choose(row);
            changed();
        },
        &page);
}
