/*
 * Keeps the system mails as a list of key and text, rebuilt whole by each setMails.
 */
#include "Classes/Modules/Town/Notification/MNSystem.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"

MNSystem* MNSystem::instance() { return Session::manager<MNSystem>(); }

void MNSystem::setMails(const JsonValue& mails) {
    m_messages.clear();
    for (const auto& [key, mail] : mails.members())
        m_messages.push_back({std::string(key), textOfMail(mail)});
    // Message has no time of its own, so the sort looks it up in the mails by key. Mails of the
    // same time keep the order they had.
    std::ranges::stable_sort(m_messages, std::greater(),
                             [&](const Message& message) { return mails[message.key]["add_time"].asTime(); });
}

MNSystem::Message MNSystem::messageAt(int index) {
    return index >= 0 && index < count() ? instance()->m_messages[index] : Message();
}

void MNSystem::deleteMessage(const std::string& key, ForView<> deleted) {
    // An empty key belongs to a row whose mail hasn't come; nothing is sent then, and `deleted`
    // isn't called.
    if (!key.empty()) MNetwork::requestFor(deleted, {"Inbox.remove_content", key});
}

std::string MNSystem::textOfMail(const JsonValue& mail) {
    const JsonValue& content = mail["content"];
    return content.isList() ? MLanguage::getStringServer(content) : content.asText();
}
