#pragma once

#include <string>

class JsonValue;

// Pushes the page of a hero from the rankings. `info` is what the server tells of its owner: "samurai",
// "equip" and "spirit".
void showBestHero(const JsonValue& info, const std::string& key);
