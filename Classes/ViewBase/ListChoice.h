#pragma once

#include <functional>
#include <string>
#include <vector>

class Node;

// The filter or the order of a list: one of some names, remembered for the player. A member of its page:
//     ListChoice m_filter{{.key = "hero_filter", .names = MHero::filterNames()}};
//     m_filter.ask(*this, [this] { showList(); });
class ListChoice {
public:
    struct Form {
        std::string key;  // Of the player's settings.
        std::vector<std::string> names;
        std::vector<int> values;  // What each name stands for, and is stored; empty: its row.
    };

    explicit ListChoice(Form form);

    int row() const { return m_row; }
    int value() const { return valueOf(m_row); }
    const std::string& name() const;
    void choose(int row);
    // Lets the player pick; `changed` runs after another one was chosen.
    void ask(Node& page, std::function<void()> changed);

private:
    int valueOf(int row) const { return m_form.values.empty() ? row : m_form.values[row]; }

    Form m_form;
    int m_row = 0;
};
