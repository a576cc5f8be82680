#include "Classes/Modules/Social/Bathhouse/Model/ChatLog.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Text.h"

namespace {

constexpr int LongestLine = 200;

const char* keyOfContent(int kind) { return kind == ChatContent::Text ? "text" : "id"; }

ChatContent contentOf(const JsonValue& payload) {
    const int kind = payload["type"].asInt();
    std::string text(firstCharacters(payload[keyOfContent(kind)].textView(), LongestLine));
    MTool::correctUtfBytes(text);
    return {kind, text};
}

}  // namespace

std::string ChatContent::payload(const std::string& guild) const {
    JsonValue json = JsonValue::object({{"type", kind}, {keyOfContent(kind), text}});
    if (!guild.empty()) json.set("guild", guild);
    return json.write();
}

std::optional<ChatEntry> ChatLog::add(const ChatMessage& message, Arrival arrival) {
    const JsonValue payload = JsonValue::parse(repairUtf8(message.text));
    ChatEntry entry{.id = message.id,
                    .sender = message.sender,
                    .receiver = message.receiver,
                    .content = contentOf(payload)};
    if (!entry.receiver.empty()) {
        entry.channel = ChatEntry::Private;
    } else if (const std::string guild = payload["guild"].asText(); !guild.empty()) {
        if (!m_isComrade(guild, entry.sender)) return {};
        entry.channel = ChatEntry::Guild;
    }
    if (!insert(entry.channel, entry)) return {};
    if (entry.channel == ChatEntry::Private && arrival == Live) insert(ChatEntry::World, entry);
    return entry;
}

bool ChatLog::insert(ChatEntry::Channel channel, const ChatEntry& entry) {
    std::deque<ChatEntry>& entries = m_entries[channel];
    const auto place = std::ranges::lower_bound(entries, entry.id, {}, &ChatEntry::id);
    if (place != entries.end() && place->id == entry.id) return false;
    entries.insert(place, entry);
    if (entries.size() > Longest) entries.pop_front();
    return true;
}

void ChatLog::forgetRoom() {
    m_entries[ChatEntry::World].clear();
    m_entries[ChatEntry::Guild].clear();
}
