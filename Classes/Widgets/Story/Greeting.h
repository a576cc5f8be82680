#pragma once

#include <string>

class Node;

// A host's speech bubble, "greeting" in a scene file, pops up with these words once the host has come in.
// "%1%" in them is the player's name: greet(m_pNodeGreeting, MConfig::greetingOfHouse()).
void greet(Node* bubble, const std::string& words);
constexpr double GreetingStands = 0.6;  // Seconds after the call.
