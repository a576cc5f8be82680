#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Tables/Table.h"

struct BattleLaunch;

// The player's friends, those who ask to become one, and the other players who offer their leader for the
// next battle. Names, levels and heroes of all these are OtherPlayers' to tell, by their uid.
class MFriend : public Module, public MUpdateDependency {
public:
    using Uid = const std::string&;
    using Uids = std::vector<std::string>;
    enum Order { ByNews, ByGift, ByWater };
    struct Message {
        std::string sender, text, time;
    };

    static MFriend* instance() { return Session::manager<MFriend>(); }

    void openPage(const JsonValue& parameters, View* owner) override;  // "tab": "apply" or "gift"
    void onUpdateFinished() override { m_friendships.load(); }
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

    // --- Friends
    static Uids friends(Order order = ByNews);
    static int countOfFriends();
    static bool isFriend(Uid uid) { return recordOf(uid)["status"].asInt() == 1; }
    static bool isFollowing(Uid uid) { return recordOf(uid)["follow"].asInt() == 1; }
    static int amityOfFriend(Uid uid) { return recordOf(uid)["intimacy"].asInt(); }
    static int levelOfFriendship(Uid uid) { return recordOf(uid)["friend_lv"].asInt(); }
    static int countOfNewMessage(Uid uid);
    static std::vector<Message> messagesOf(Uid uid);  // In the order of reading.
    static Uids applicants();
    static std::string timeOfApply(Uid uid);

    // --- Gifts and water. The times are empty for "never".
    static bool giftOfFriend(Uid uid) { return recordOf(uid)["gift"].asInt() == 1; }  // One waits.
    static bool canGiveOfFriend(Uid uid);
    static int giftFromFriend(Uid uid);  // Its stamina.
    static int countOfGifts();
    static std::string giftTimeOfFriend(Uid uid);
    static bool isOneButtonAavailable() { return instance()->m_player.canGiveAll; }
    static bool canGetWater(Uid uid) { return recordOf(uid)["water"].asInt() == 1; }
    static bool canSendWater(Uid uid);
    static std::string waterTimeOfFriend(Uid uid);
    static bool isOneWaterAavailable() { return instance()->m_player.canWaterAll; }

    // --- Requests
    static void getFriends();
    static void find(const std::string& name, ForView<Uids> found);
    static const char* whyNoRequest(Uid uid);  // Null when they may be asked.
    static void apply(Uid uid, ForView<> sent);
    static void accept(Uid uid, bool agrees);
    static void remove(Uid uid);
    static void getGift(Uid uid, ForView<> collected);
    static void sendGift(Uid uid);
    static void oneButtonGift(ForView<int> stamina);
    static void sendMessage(Uid uid, const std::string& text, ForView<> sent);
    static void refeshMessage(Uid uid, ForView<> ended);  // However the request has ended.

    // --- Over the running page
    static void showApproach(Uid uid);  // A message to a friend, else the request to become one.
    static void showFriend(const JsonValue& player);  // That request; see VWFriendResult.
    // After a battle, with the record of its assistant: offers a stranger's friendship.
    static void offerFriendship(const JsonValue& assistant);

    // --- Assistants
    // A launch names its assistant by the place in this list: "assistant", or -1 for none.
    // Asks who would help, and leads on to the choice among them, or past it if the player wants no choice.
    static void getAssistants(const BattleLaunch& launch);
    static int countOfAssistants();
    static std::string assistantAtIndex(int index);  // Empty where there is none.
    static bool isAssistantFriend(const std::string& uid);
    static int amityOfAssistant(const std::string& uid);
    static int indexOfAutoAssistant();  // The first of the strongest.
    static bool isAssistantAutomatic();
    static void setAssistantAutomatic(bool automatic);

private:
    struct Player {
        JsonValue friends, requests;  // By uid; null: no longer.
        bool canGiveAll = false, canWaterAll = false;
        JsonValue assistants;  // By uid.
        std::vector<std::string> assistantOrder;
    };

    static const JsonValue& recordOf(Uid uid) { return instance()->m_player.friends[uid]; }
    void sortAssistants();

    Table m_friendships{"json/friend.json"};
    Player m_player;
};
