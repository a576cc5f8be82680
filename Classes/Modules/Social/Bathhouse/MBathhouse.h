#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Social/Bathhouse/Model/ChatRoom.h"

// The hot spring. The game's server opens and closes the player's stay; the chat goes through the chat kit.
class MBathhouse : public Module {
public:
    static MBathhouse* instance();

    void setUp(std::string chatUrl) { m_chatUrl = std::move(chatUrl); }
    bool isAvailable() override;
    static bool isOpen();  // The server has named a room.
    void onLogout() override { endChat(); }

    // --- The ways in and out
    // `boast` is said to the world on arrival. Without a way back to the kitchen's door.
    static void enterBathhouse(const std::string& boast = {}, const WayBack& back = {});
    static void leaveBathhouse(const WayBack& way = {});
    static bool isStaying();
    static void finishLeaving();  // Tells the server, unless it knows.
    static void showRoom(const std::string& boast = {},
                         const WayBack& back = {});  // For who is staying already.

    // --- The chat
    static ChatRoom& room();
    static void enter(ChatRoom::Events events);  // Nothing without a stay.
    static void endChat() { instance()->m_room.reset(); }
    static std::string textOfFailure(int code);
    // A profile with a name that can be shown, and no hero or title that the tables lack.
    static JsonValue userInfo(const std::string& uid);
    static std::vector<std::string> friends();  // Those in the room first.

private:
    std::string m_chatUrl;
    bool m_isEntering = false;  // To ask again for the end of the last stay would end the one that begins.
    std::unique_ptr<ChatRoom> m_room;  // Of this player, from its first use.
};
