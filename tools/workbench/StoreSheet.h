#pragma once

#include <functional>

#include "Classes/ViewBase/VWidget.h"

// The test store's question, above everything that the game shows.
class StoreSheet : public VWidget {
public:
    // `answer` runs once, when the sheet has gone.
    static void show(const JsonValue& order, std::function<void(bool pays)> answer);
    StoreSheet();

private:
    void choose(bool pays);

    bool m_pays = false;
};
