#pragma once

#include <vector>

#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/ViewBase/LoadView.h"

// The month's days, five to a row across their holder, each with its award and a seal once the player has
// come so far. It begins with the last of those in sight.
class SignInGrid : public Node {
public:
    static SignInGrid* on(Node& holder);

    void refresh();
    // The seals of these days fall anew, with one sound for all.
    void stamp(const std::vector<int>& days);

private:
    std::vector<MCheckIn::Day> m_days;
    int m_signed = 0;  // As shown.
    Ref<UITable> m_table;
};
