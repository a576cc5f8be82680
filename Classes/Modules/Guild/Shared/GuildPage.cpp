#include "Classes/Modules/Guild/Shared/GuildPage.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"

void GuildPage::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    build();
    askAgain(
        *this, [] { MGuild::renew(); }, MGuild::nextChange);
    if (!isForMembers()) return;
    leaveWithout(MGuild::hasGuild, [] {
        MGuild::checkGuild();
        MGuild::showGuild({.refresh = false});
    });
}

void GuildPage::onMenuBack() { isPushed() ? fadeAndPop() : MGuild::showGuild({.refresh = false}); }

void GuildPage::orBackToHub() {
    ifStillHere(*this, [] { MGuild::showGuild({.refresh = false}); });
}

void GuildDialog::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    build();
}
