#pragma once

#include <string>

#include "tools/server/WebPages.h"

namespace standin {

// What the chat's pages and the company that it keeps for a lonely player share. "saved" has the profiles,
// the room's last lines and the unread whispers; "memory" who is there.
namespace chat {

inline JsonValue& saved(Visit& visit) { return visit.saved.edit("chat"); }
inline JsonValue& memory(Visit& visit) { return visit.memory.edit("chat"); }

// No receiver: to the room. Gives the message.
JsonValue post(Visit& visit, const std::string& sender, const std::string& receiver, const std::string& text);

// --- The other players (ChatCompany.cpp); `uid` is the player in whose world they live.
std::vector<std::string> company(Visit& visit, const std::string& uid);
std::string infoOfOther(Visit& visit, const std::string& uid, const std::string& other);  // Empty for nobody.
void letOthersTalk(Visit& visit, const std::string& uid);
void expectAnswer(Visit& visit, const std::string& uid, const std::string& other);

}  // namespace chat

}  // namespace standin
