/*
 * Asks for fresh data as a page goes out of date: the guild itself while that is awaited,
 * otherwise whatever the page's own renew() asks for.
 */
#include "Classes/Modules/Guild/Shared/GuildPage.h"

#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"

void GuildPage::onEnter() {
    OfGuild::onEnter();
    if (!isFirstEntry()) return;
    askAgain(
        *this, [this] { MGuild::isAwaited() ? MGuild::renew() : renew(); }, MGuild::nextChange);
}

void GuildPage::onMenuBack() { isPushed() ? fadeAndPop() : MGuild::showGuild({.refresh = false}); }

void GuildPage::orBackToHub() {
    ifStillHere(*this, [] { MGuild::showGuild({.refresh = false}); });
}
