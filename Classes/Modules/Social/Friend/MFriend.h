#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"

// The player's friends, and the other players who offer their leader for the next battle. Names, levels
// and heroes of all these are MPlayerData's to tell, by their uid.
class MFriend : public Module {
public:
    static MFriend* instance() { return Session::manager<MFriend>(); }

    void showView(const JsonValue& parameters, View* owner = nullptr) override;
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

    static bool isFriend(const std::string& uid);
    static int countOfFriends();
    // Over the running page: a message to a friend, else the request to become one.
    static void showApproach(const std::string& uid);
    // After a battle, with the record of its assistant: offers a stranger's friendship.
    static void offerFriendship(const JsonValue& assistant);
    static const char* whyNoRequest(const std::string& uid);  // Null when they may be asked.
    static void apply(const std::string& uid, ForView<> sent);

    // A launch names its assistant by the place in this list: "assistant", or -1 for none.
    // Asks who would help, and leads on to the choice among them, or past it if the player wants no choice.
    static void getAssistants(JsonValue launch);
    static int countOfAssistants();
    static std::string assistantAtIndex(int index);  // Empty where there is none.
    static bool isAssistantFriend(const std::string& uid);
    static int amityOfAssistant(const std::string& uid);
    static int indexOfAutoAssistant();  // The first of the strongest.
    static bool isAssistantAutomatic();
    static void setAssistantAutomatic(bool automatic);

private:
    struct Player {
        JsonValue friends;     // By uid; null: no longer.
        JsonValue assistants;  // By uid.
        std::vector<std::string> assistantOrder;
    };

    void sortAssistants();

    Player m_player;
};
