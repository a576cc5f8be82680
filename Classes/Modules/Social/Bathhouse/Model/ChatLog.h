#pragma once

#include <array>
#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "platform/ChatKit.h"

// What is said in the chat: a text, or the id of something that is shown.
struct ChatContent {
    enum Kind { Text = 3, Hero, Equip, Item };

    int kind = 0;
    std::string text;

    // With a guild's id it is only for its members.
    std::string payload(const std::string& guild = {}) const;
};

struct ChatEntry {
    enum Channel { World, Guild, Private };

    std::int64_t id = 0;
    Channel channel = World;
    std::string sender, receiver;
    ChatContent content;
};

// The latest entries of each channel. A payload is a stranger's word: who sent it, and to whom, only the kit
// says.
class ChatLog {
public:
    static constexpr std::size_t Longest = 50;
    using IsComrade = std::function<bool(const std::string& guild, const std::string& sender)>;
    // What came before the entry: only a live whisper also stands among the world's lines.
    enum Arrival { Live, Earlier };

    explicit ChatLog(IsComrade isComrade) : m_isComrade(std::move(isComrade)) {}

    // Of many lines at once those that would stay.
    std::vector<ChatMessage> latestOf(const std::vector<ChatMessage>& messages) const;

    // None for another guild's line, and for one that is there already.
    std::optional<ChatEntry> add(const ChatMessage& message, Arrival arrival);
    void forgetRoom();  // The whispers stay.
    const std::deque<ChatEntry>& entriesOf(ChatEntry::Channel channel) const { return m_entries[channel]; }

private:
    std::optional<ChatEntry::Channel> channelOf(const ChatMessage& message) const;
    bool insert(ChatEntry::Channel channel, const ChatEntry& entry);

    IsComrade m_isComrade;
    std::array<std::deque<ChatEntry>, 3> m_entries;
};
