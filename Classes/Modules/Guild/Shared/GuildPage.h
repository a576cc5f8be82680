#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/OpenView.h"

// What the guild's pages have in common: the music, the way back to the hub, content that is built once, and
// a guild that is up to date. A page for members gives way to the hub when the player is none any more.
class GuildPage : public VScene {
public:
    std::string music() const override { return Music::Guild; }
    void onEnter() override;

protected:
    virtual void build() = 0;  // At the first entry.
    virtual bool isForMembers() const { return true; }
    virtual void onMenuBack();
    // After a way back that asks the server: should it fail, the hub opens.
    void orBackToHub();
};

// The same for its dialogs.
class GuildDialog : public VWidget {
public:
    void onEnter() override;

protected:
    explicit GuildDialog(int priority = -128) : VWidget(heard(modalDialog(priority))) {}
    virtual void build() = 0;
};
