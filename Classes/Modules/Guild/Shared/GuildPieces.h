#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/At.h"

class Tabs;
class UITable;

// Small things that several of the guild's pages show alike.

struct GuildRows {
    const char* file;  // Of one row,
    float height;      // and the room that it takes.
    std::function<int()> count;
    std::function<void(At row, int index)> fill;
};
// A list as large as its holder.
Ref<UITable> addGuildList(Node* holder, GuildRows rows);

enum class StripBegins { Right, Left };
// As many cells as the holder has room for, the first at that end; more scroll sideways.
void showAwardStrip(At holder, std::vector<Element> awards, StripBegins side = StripBegins::Right);

// Yesterday, today and tomorrow, as -1, 0 and 1. The page lights a tab itself, once it shows that day.
Ref<Tabs> addDayTabs(Node* holder, std::function<void(int side)> pressed);
void selectDayTab(Tabs& tabs, int day);
std::string nameOfPastDay(int day);  // Up to tomorrow; empty for later ones.

void showGuildBadge(At sprite, const std::string& badge);
void showWarGrade(At title, int grade);
// A guild's declaration, or what stands for an empty one.
std::string wordsOfGuild(const std::string& signature);
// `words` give way to what the player is to that guild already.
void showJoinButton(At button, const std::string& guild, const char* words);
// Head, name and title, which open their card, with the last visit.
void showGuildMember(At playerRow, const std::string& uid);
