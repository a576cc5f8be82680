#include "Classes/Modules/Town/Notification/MNSystem.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"

MNSystem* MNSystem::instance() { return Session::manager<MNSystem>(); }

void MNSystem::setMails(const JsonValue& mails) {
    m_messages.clear();
    for (const auto& [key, mail] : mails.members()) m_messages.push_back({std::string(key), mail});
    std::ranges::stable_sort(m_messages, std::greater(),
                             [](const Message& message) { return message.mail["add_time"].asTime(); });
}

std::string MNSystem::contentOfIndex(int index) {
    return index >= 0 && index < count() ? textOfMail(instance()->m_messages[index].mail) : "";
}

void MNSystem::deleteMessage(int index, ForView<> deleted) {
    if (index < 0 || index >= count()) return;
    MNetwork::requestFor(deleted, {"Inbox.remove_content", instance()->m_messages[index].key});
}

std::string MNSystem::textOfMail(const JsonValue& mail) {
    const JsonValue& content = mail["content"];
    return content.isList() ? MLanguage::getStringServer(content) : content.asText();
}
