#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "engine/core/Bounds.h"

// What diamonds are spent on.
struct Spending {
    Amount price = 0;
    std::string question;       // Empty: none is asked.
    std::string place, reason;  // For the analytics; without a place nothing is reported.
    bool showsBalance = true;  // The question says how many diamonds there are; else its yes sounds of coins.
    bool asksFirst = false;    // Also a player with too few is asked, and only then offered the top-up.
};

// Offers the top-up when there are too few; else asks, and sends. `send` hands `paid` to its manager: when
// the server has agreed the spending is reported, wherever the player is by then, and `done` runs.
//     spendDiamonds({.price = 20, .question = "确定要刷新吗？", .place = "商店", .reason = "刷新"},
//                   MStore::refresh, {this, [](VStore& page) { page.showGoods(); }});
void spendDiamonds(const Spending& spending, std::function<void(ForView<> paid)> send, ForView<> done = {});

// Its first step alone: with too few it offers the top-up.
bool hasDiamonds(Amount price);
// Its second: asks, and shows how many the player has.
void confirmSpending(const std::string& body, std::function<void()> yes);
inline void confirmSpending(const std::string& body, ForView<> yes) {
    confirmSpending(body, std::function<void()>(yes));
}
