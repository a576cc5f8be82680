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
    static int count() { return static_cast<int>(instance()->m_messages.size()); }
    static std::string contentOfIndex(int index);  // Empty past the end.
    static void deleteMessage(int index, ForView<> deleted);

    // A mail's "content" is a text, or a message of the server's texts.
    static std::string textOfMail(const JsonValue& mail);

    void onLogout() override { m_messages.clear(); }

private:
    struct Message {
        std::string key;
        JsonValue mail;
    };

    std::vector<Message> m_messages;
};
