#pragma once

#include <functional>

#include "Classes/Modules/Social/Bathhouse/Model/ChatLog.h"
#include "engine/Node.h"

// An entry as the chat's list shows it. Another player's name can be tapped.
Ref<Node> cellOfMessage(const ChatEntry& entry, float width,
                        std::function<void(const Node& name)> nameTapped);
