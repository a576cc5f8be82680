#pragma once

#include <string>
#include <vector>

#include "engine/Sprite.h"

// A slim strip over all pages. It slides in from the left, lets notices pass once, and slides out again.
class VNotice : public Node {
public:
    VNotice();

    // In place of those that still pass; without any, these go on.
    void showNotice(const std::vector<std::string>& texts);

private:
    void keepOff();
    void slideOut();

    Ref<NineSlice> m_bar;
};
