#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

struct Feature;

// One line of the inbox: award mails, a system message, or something that waits elsewhere.
struct InboxRow {
    enum Kind {
        Awards = 1,
        SystemMessage,
        TowerLost,
        FriendRequests,
        FriendMessages,
        FriendGifts,
        FriendWater,
        FarmResources,
        FarmCrops,
        GuildForum,
        GuildRequests
    };

    Kind kind = Awards;
    std::string picture;
    std::string text;
    const Feature* leadsTo = nullptr;
    std::string message;  // A system message's key; empty until its mail has come.
};

// The inbox. It keeps the server's mails, and hands those with awards to MAward and the plain ones to
// MNSystem. Its rows go by the counters of the player's record, which the server sends long before the mails.
class MNotification : public Module {
public:
    static MNotification* instance();

    static std::vector<InboxRow> rows();
    static int count() { return static_cast<int>(rows().size()); }

    static void getAward(ForView<> fetched);  // All mails.
    // With {"box": true} the bell that stays on the owner; else the list at once. The owner hears of the end,
    // with "jump" when the player has gone on to another page.
    void openPage(const JsonValue& parameters, View* owner) override;

    // Posts "notification" when mails have come or gone.
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_mails = nullptr; }

private:
    JsonValue m_mails;  // By their keys.
};
