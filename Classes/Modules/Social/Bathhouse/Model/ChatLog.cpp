/*
 * Turns the kit's raw messages into checked entries and keeps the latest of each channel in order
 * of their ids. `add` asks `channelOf` where a message belongs, parses its payload with
 * `contentOf` and files it through `insert`, which refuses an id that is there already. `latestOf`
 * thins out a batch by the same channels beforehand, so that lines which wouldn't stay cost
 * nothing more.
 */
#include "Classes/Modules/Social/Bathhouse/Model/ChatLog.h"

#include <algorithm>
#include <ranges>

#include "Classes/ModuleBase/MTool.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Text.h"

namespace {

constexpr int LongestLine = 200;

const char* keyOfContent(int kind) { return kind == ChatContent::Text ? "text" : "id"; }

// The text is cut to 200 characters before its bytes are corrected. An id keeps its blanks; a said
// text has them drawn together.
ChatContent contentOf(const JsonValue& payload) {
    const int kind = payload["type"].asInt();
    std::string text(firstCharacters(payload[keyOfContent(kind)].textView(), LongestLine));
    MTool::correctUtfBytes(text);
    // Many blanks would put what follows on a row of its own, as if somebody else had said it.
    return {kind, kind == ChatContent::Text ? withSingleBlanks(text) : text};
}

}  // namespace

std::string ChatContent::payload(const std::string& guild) const {
    JsonValue json = JsonValue::object({{"type", kind}, {keyOfContent(kind), text}});
    if (!guild.empty()) json.set("guild", guild);
    return json.write();
}

// A receiver decides first, so a whisper stays private even if its payload names a guild.
std::optional<ChatEntry::Channel> ChatLog::channelOf(const ChatMessage& message) const {
    if (!message.receiver.empty()) return ChatEntry::Private;
    if (!contains(message.text, "guild")) return ChatEntry::World;  // By far the most.
    // The search above may also hit the word in somebody's text; the parsed member decides.
    const std::string guild = JsonValue::parse(repairUtf8(message.text))["guild"].asText();
    if (guild.empty()) return ChatEntry::World;
    return m_isComrade(guild, message.sender) ? std::optional(ChatEntry::Guild) : std::nullopt;
}

std::vector<ChatMessage> ChatLog::latestOf(const std::vector<ChatMessage>& messages) const {
    std::vector<ChatMessage> latest;
    std::array<std::size_t, 3> counts{};
    // Counted from the newest backwards and for each channel apart: of 60 world lines and 3
    // whispers, the last 50 lines and the 3 whispers remain.
    for (const ChatMessage& message : messages | std::views::reverse)
        if (const auto channel = channelOf(message); channel && ++counts[*channel] <= Longest)
            latest.push_back(message);
    // Back to the order in which they came.
    std::ranges::reverse(latest);
    return latest;
}

std::optional<ChatEntry> ChatLog::add(const ChatMessage& message, Arrival arrival) {
    const auto channel = channelOf(message);
    if (!channel) return {};
    const ChatEntry entry{.id = message.id,
                          .channel = *channel,
                          .sender = message.sender,
                          .receiver = message.receiver,
                          .content = contentOf(JsonValue::parse(repairUtf8(message.text)))};
    if (!insert(entry.channel, entry)) return {};
    // The whisper has passed the check for duplicates in its own channel by now.
    if (entry.channel == ChatEntry::Private && arrival == Live) insert(ChatEntry::World, entry);
    return entry;
}

bool ChatLog::insert(ChatEntry::Channel channel, const ChatEntry& entry) {
    std::deque<ChatEntry>& entries = m_entries[channel];
    // Messages may come out of order, since history arrives after live lines; the search keeps the
    // ids ascending.
    const auto place = std::ranges::lower_bound(entries, entry.id, {}, &ChatEntry::id);
    if (place != entries.end() && place->id == entry.id) return false;
    entries.insert(place, entry);
    // The smallest id goes, so an old entry that comes late to a full channel is dropped at once.
    if (entries.size() > Longest) entries.pop_front();
    return true;
}

void ChatLog::forgetRoom() {
    m_entries[ChatEntry::World].clear();
    m_entries[ChatEntry::Guild].clear();
}
