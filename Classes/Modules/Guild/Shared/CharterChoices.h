#pragma once

#include <functional>

#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "engine/At.h"

// The two buttons by which a dialog picks how a guild takes members, and whom. A search has "all" in place of
// "by approval".
class CharterChoices {
public:
    enum Use { ForGuild, ForSearch };
    explicit CharterChoices(Use use);

    // Each button has its caption as child 0.
    void bind(Node& dialog, At joinButton, At requestButton);
    void choose(int join, int request);  // Before bind().
    int join() const { return m_join.value(); }
    int request() const { return m_request.value(); }

private:
    ListChoice m_join, m_request;
};
