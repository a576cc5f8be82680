#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The server's plain messages to the player, the newest first.
class MNSystem : public Module {
public:
    static MNSystem* instance();

    void setMails(const JsonValue& mails);
    struct Message {
        std::string key;  // Its mail's.
        std::string text;
    };
    static int count() { return static_cast<int>(instance()->m_messages.size()); }
    static Message messageAt(int index);  // Empty past the end.
    static void deleteMessage(const std::string& key, ForView<> deleted);

    // A mail's "content" is a text, or a message of the server's texts.
    static std::string textOfMail(const JsonValue& mail);

    void onLogout() override { m_messages.clear(); }

private:
    std::vector<Message> m_messages;
};
