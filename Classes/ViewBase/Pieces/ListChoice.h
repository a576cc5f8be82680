#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

class Node;

// The filter or the order of a list: one of some names, remembered for the player. A member of its page:
//     ListChoice m_filter{{.key = "hero_filter", .names = MHero::filterNames()}};
//     m_filter.ask(*this, [this] { showList(); });
class ListChoice {
public:
    struct Form {
        std::string key;  // Of the settings; empty: it isn't stored.
        std::vector<std::string> names;
        std::vector<int> values;  // What each name stands for, and is stored; empty: its row.
        int initial = 0;          // The value while none is stored.
        bool ofDevice = false;    // Stored for all players of the device.
        std::function<Ref<Node>(int row)> picture;  // Beside the name, while the player picks.
    };

    ListChoice() = default;
    explicit ListChoice(Form form);

    bool isOffered() const { return !m_form.names.empty(); }
    int row() const { return m_row; }
    int value() const { return valueOf(m_row); }
    const std::string& name() const;
    void choose(int row);
    void chooseForNow(int value);  // Nothing is stored.
    // Lets the player pick; `changed` runs after another one was chosen.
    void ask(Node& page, std::function<void()> changed);

private:
    int valueOf(int row) const { return m_form.values.empty() ? row : m_form.values[row]; }

    Form m_form;
    int m_row = 0;
};

// The names of the rows from 0, or of some values: namesOf(5, MEquip::nameOfFilter).
std::vector<std::string> namesOf(int count, std::string (*nameOf)(int));
std::vector<std::string> namesOf(const std::vector<int>& values, std::string (*nameOf)(int));
