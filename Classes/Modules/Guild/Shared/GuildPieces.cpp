/*
 * Builds the lists, award strips, day tabs and captions that guild pages share. The functions keep
 * no state of their own: each takes the place to fill and reads what it needs from MGuild at that
 * moment, so a page calls them again to show a change. The award strip is the exception in effort,
 * as it empties its holder and builds a new table each time.
 */
#include "Classes/Modules/Guild/Shared/GuildPieces.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "engine/core/Text.h"

Ref<UITable> addGuildList(Node* holder, GuildRows rows) {
    return listRows(holder, {.cell = {0, rows.height},
                             .count = std::move(rows.count),
                             .file = rows.file,
                             .fill = std::move(rows.fill),
                             .barOffset = 0});
}

void showAwardStrip(At holder, std::vector<Element> awards, StripBegins side) {
    Node* place = holder.node();
    if (!place) return;
    place->removeAllChildren();
    const Size room = place->size();
    const int fitting = static_cast<int>(room.width / room.height), count = static_cast<int>(awards.size());
    // Spare cells are kept so that a short strip still fills the holder. In a room of 500 × 100
    // five cells fit, so three awards give five cells, and seven awards give seven that scroll.
    const int cells = std::max(fitting, count);
    const auto fill = [=](At cell, int column) {
        // From the right the columns count backwards: with five cells and three awards, column 4
        // holds award 0, column 2 holds award 2, and columns 0 and 1 get indices 4 and 3, which
        // are hidden.
        const int index = side == StripBegins::Left ? column : cells - column - 1;
        auto* shown = cell.child(0).visible(index < count).as<VWElement>();
        if (shown && index < count) shown->setElement(awards[index]);
    };
    const Ref<UITable> strip = UITable::create({.size = room,
                                                .cell = {room.height, room.height},
                                                .columns = UITable::OneRow,
                                                .count = [=] { return cells; },
                                                .file = "guild_award_strip_cell",
                                                .fill = fill});
    strip->enableScrollX(count > fitting);
    strip->addTo(place);
    strip->revalidate(false);
    // The first award of a strip that begins at the right is in the last column, so that end has
    // to be scrolled into view.
    strip->setScrollProgressX(side == StripBegins::Left ? 0 : 1);
}

Ref<Tabs> addDayTabs(Node* holder, std::function<void(int)> pressed) {
    const auto allows = [pressed = std::move(pressed)](int tab) {
        pressed(tab - 1);
        // Refusing the press keeps the old tab lit until selectDayTab() is called.
        return false;
    };
    const Ref<Tabs> tabs =
        Tabs::create({.names = {"上一场", "本场", "下一场"}, .current = 1, .allows = allows});
    if (holder) holder->addChild(tabs);
    return tabs;
}

// Days further off share the outer tabs: -4 gives tab 0, and 3 gives tab 2.
void selectDayTab(Tabs& tabs, int day) { tabs.select(std::clamp(day, -1, 1) + 1); }

// Day -1 reads Near[0] and day 1 reads Near[2]; the two checks before it keep the index in range.
// Day -3 is written as "3天前".
std::string nameOfPastDay(int day) {
    constexpr const char* Near[] = {"昨日", "今日", "明日"};
    if (day < -1) return MLanguage::getString("%1%天前", {-day});
    return day > 1 ? "" : MLanguage::getString(Near[day + 1]);
}

void showGuildBadge(At sprite, const std::string& badge) { sprite.picture(MGuild::imageOfBadge(badge)); }

void showWarGrade(At title, int grade) {
    if (title.visible(grade > 0); grade > 0) title.picture(formatText("text/guild_by_lv%1%z.png", {grade}));
}

std::string wordsOfGuild(const std::string& signature) {
    return signature.empty() ? MLanguage::getString("会长很懒，什么都没写") : signature;
}

void showJoinButton(At button, const std::string& guild, const char* words) {
    const bool isOwn = guild == MGuild::guildId(), isAsked = MGuild::hasApply(guild);
    const bool isFull = MGuild::numOfGuild(guild) >= MGuild::maxNumOfGuild(guild);
    // A full guild only loses the ready state: its button stays enabled and keeps the caller's
    // words.
    button.enabled(!isOwn && !isAsked).ready(!isOwn && !isAsked && !isFull);
    button.child(0).text(MLanguage::getString(isOwn ? "我的公会" : isAsked ? "已申请" : words));
}

void showGuildMember(At playerRow, const std::string& uid) {
    showPlayer(playerRow, PlayerLine::of(uid, textOfAge(MGuild::lastVisitOfMember(uid))));
}
