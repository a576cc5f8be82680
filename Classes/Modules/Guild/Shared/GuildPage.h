#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/OpenView.h"

// What the guild's pages have in common: the music, the way back to the hub, and content that is built once.
class GuildPage : public VScene {
public:
    std::string music() const override { return Music::Guild; }
    void onEnter() override;

protected:
    virtual void build() = 0;  // At the first entry.
    virtual void onMenuBack();
    // After a way back that asks the server: should it fail, the hub opens.
    void orBackToHub();
    // For a page of the own guild: the hub takes its place when the player is no longer a member.
    void leaveWithoutGuild();
};

// The same for its dialogs.
class GuildDialog : public VWidget {
public:
    void onEnter() override;

protected:
    explicit GuildDialog(int priority = -128) : VWidget(heard(modalDialog(priority))) {}
    virtual void build() = 0;
};
