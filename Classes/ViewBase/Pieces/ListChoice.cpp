/*
 * Keeps which of a list's names is picked, as a row, and stores the value that belongs to it.
 * Construction translates the names, then looks up the initial value and after it the stored one.
 * ask() opens a selector whose answer goes through choose(), which stores it, before the caller is
 * told.
 */
#include "Classes/ViewBase/Pieces/ListChoice.h"

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Dialogs/VWSelector.h"

ListChoice::ListChoice(Form form) : m_form(std::move(form)) {
    for (std::string& name : m_form.names) name = MLanguage::getString(name);
    // One value for each name: with three names, {5, 7} becomes {5, 7, 0}. No values at all stay
    // none, since valueOf() then gives the row itself.
    m_form.values.resize(m_form.values.empty() ? 0 : m_form.names.size());
    chooseForNow(m_form.initial);
    if (m_form.key.empty()) return;
    // What was stored by another version of the list may not be there any more: then the initial one stays.
    chooseForNow(m_form.ofDevice ? Settings::device().getInt(m_form.key, value())
                                 : PlayerSettings::getIntegerForKey(m_form.key, value()));
}

// A value that no row has leaves the row as it was; of several rows with the same value the last
// one wins.
void ListChoice::chooseForNow(int value) {
    for (int row = 0; row < static_cast<int>(m_form.names.size()); ++row)
        if (valueOf(row) == value) m_row = row;
}

const std::string& ListChoice::name() const {
    return m_form.names.empty() ? Module::STRING_NULL : m_form.names[m_row];
}

void ListChoice::choose(int row) {
    if (row < 0 || row >= static_cast<int>(m_form.names.size())) return;
    m_row = row;
    if (m_form.key.empty()) return;
    if (!m_form.ofDevice) return PlayerSettings::setIntegerForKey(m_form.key, value());
    Settings::device().keep(m_form.key, value());
}

void ListChoice::ask(Node& page, std::function<void()> changed) {
    // Picking the present row again neither stores nor reports anything.
    const auto chosen = [this, changed = std::move(changed)](int row) {
        if (row == m_row || row >= static_cast<int>(m_form.names.size())) return;
        choose(row);
        changed();
    };
    const auto selector = VWSelector::createFromCCB(
        {.names = m_form.names, .current = m_row, .picture = m_form.picture, .chosen = chosen});
    if (selector) selector->addTo(&page);
}

std::vector<std::string> namesOf(int count, std::string (*nameOf)(int)) {
    std::vector<std::string> names;
    for (int row = 0; row < count; ++row) names.push_back(nameOf(row));
    return names;
}

std::vector<std::string> namesOf(const std::vector<int>& values, std::string (*nameOf)(int)) {
    std::vector<std::string> names;
    for (const int value : values) names.push_back(nameOf(value));
    return names;
}
