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
        MGuild::showGuild(false, {});
    });
}

void GuildPage::onMenuBack() { isPushed() ? fadeAndPop() : MGuild::showGuild(false, {}); }

void GuildPage::orBackToHub() {
    ifStillHere(*this, [] { MGuild::showGuild(false, {}); });
}

void GuildDialog::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    build();
}
