#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/OpenView.h"

// What the guild's pages and dialogs have in common: content that is built once; and what is for members
// alone leaves when the player is none any more.
template <class Kind>
class OfGuild : public Kind {
public:
    void onEnter() override {
        Kind::onEnter();
        if (!this->isFirstEntry()) return;
        build();
        if (isForMembers()) this->leaveWithout(MGuild::hasGuild, [this] { leaveLostGuild(); });
    }

protected:
    using Kind::Kind;
    virtual void build() = 0;
    virtual bool isForMembers() const = 0;
    virtual void leaveLostGuild() = 0;
};

// A page also has the music, the way back to the hub, and a guild that is up to date.
class GuildPage : public OfGuild<VScene> {
public:
    std::string music() const override { return Music::Guild; }
    void onEnter() override;

protected:
    bool isForMembers() const override { return true; }
    void leaveLostGuild() override { MGuild::showLostGuild(); }
    // Asks for what it shows, once that may be out of date.
    virtual void renew() { MGuild::renew(); }
    virtual void onMenuBack();
    // After a way back that asks the server: should it fail, the hub opens.
    void orBackToHub();
};

// Most dialogs stand on a page that leaves; those of the hub, which stays, say so themselves.
class GuildDialog : public OfGuild<VWidget> {
protected:
    explicit GuildDialog(int priority = -128) : OfGuild(heard(modalDialog(priority))) {}
    bool isForMembers() const override { return false; }
    void leaveLostGuild() override { exit(); }
};
