#include "Classes/Modules/Guild/Shared/GuildPage.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/Toolbox.h"

void GuildPage::onEnter() {
    VScene::onEnter();
    if (isFirstEntry()) build();
}

void GuildPage::onMenuBack() { isPushed() ? fadeAndPop() : MGuild::showGuild(false, {}); }

void GuildPage::orBackToHub() {
    ifStillHere(*this, [] { MGuild::showGuild(false, {}); });
}

void GuildPage::leaveWithoutGuild() {
    leaveWithout(MGuild::hasGuild, [] {
        MGuild::checkGuild();
        MGuild::showGuild(false, {});
    });
}

void GuildDialog::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    build();
}
