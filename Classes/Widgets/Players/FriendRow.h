#pragma once

#include <functional>
#include <string>

#include "Classes/Widgets/Players/PlayerRow.h"

// A player in the lists of friends, requests, gifts, water and found players: who it is, a fact in the
// middle, and up to two buttons.
struct FriendLine {
    struct Button {
        std::string caption;            // Empty: there is none.
        std::function<void()> pressed;  // Without it the button rests: "已赠送".
        int waiting = 0;                // For its red dot.
    };

    PlayerLine player;
    int friendship = -1;  // Its level; -1 where it isn't shown.
    std::string fact;
    Button left, right;
    bool clicks = true;  // Its buttons are heard.
};

constexpr float FriendRowHeight = 128;
// A table of such rows that fills the holder.
Ref<UITable> addFriendTable(Node* holder, std::function<int()> count, std::function<FriendLine(int)> lineAt);
