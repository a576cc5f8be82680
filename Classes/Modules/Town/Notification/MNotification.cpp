/*
 * Builds the inbox's rows and keeps its mails up to date. rows asks each source for its count and
 * makes a row where there is something to tell, then adds the system messages. updateData merges
 * what the server sends into m_mails, passes the mails by type to MAward and MNSystem, and posts
 * "notification". The rows go by counters and the lists by mails, so the two may differ for a
 * while.
 */
#include "Classes/Modules/Town/Notification/MNotification.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/Modules/Town/Notification/MNSystem.h"
#include "engine/Notifications.h"
#include "engine/core/Text.h"

namespace {

enum MailType { AwardMail = 1, SystemMail };

// The count decides whether there is a row and fills the %1% of the text. Sources that only know
// yes or no give 1 or 0, and their texts have no %1%. Without leadsTo, as with the awards, the row
// opens no page of another feature.
struct InboxSource {
    InboxRow::Kind kind;
    int (*count)();
    const char* picture;  // ui/inbox/….png
    const char* text;
    const Feature* leadsTo = nullptr;
};

// In the order of the list. The system messages follow, a row each.
constexpr InboxSource InboxSources[] = {
    {InboxRow::Awards, MPlayerData::countOfAward, "awards", "您有%1%件未收取的物品"},
    {InboxRow::TowerLost, MPlayerData::failingOfTower, "tower", "无尽之塔您所占领的%1%层被击败",
     &Features::Tower},
    {InboxRow::FriendRequests, MPlayerData::countOfApply, "request", "您收到%1%个新的好友申请",
     &Features::FriendRequests},
    {InboxRow::FriendMessages, MPlayerData::countOfMessage, "message", "您收到%1%条来自好友的消息",
     &Features::Friends},
    {InboxRow::FriendGifts, MPlayerData::countOfGifts, "gift", "有%1%个好友送礼物给您啦",
     &Features::FriendGifts},
    {InboxRow::FriendWater, [] { return Gates::FirstField.isOpen() ? MPlayerData::countOfWater() : 0; },
     "water", "有%1%个好友给您送水啦", &Features::FarmHelp},
    {InboxRow::FarmResources, [] { return int{Gates::Farm.isOpen() && MFarm::canSearchResource()}; },
     "resources", "你的农场可以采集资源了", &Features::Farm},
    {InboxRow::FarmCrops, [] { return int{Gates::Farm.isOpen() && MFarm::isRipe()}; }, "crops",
     "你的农场作物已经成熟了", &Features::Farm},
    {InboxRow::GuildRequests, MPlayerData::countOfGuildApply, "applicant", "有%1%个人申请加入您公会",
     &Features::Guild},
    {InboxRow::GuildForum, MPlayerData::countOfGuildForum, "forum", "您收到%1%条公会留言",
     &Features::GuildForum},
};

std::string pictureOf(const char* name) { return formatText("ui/inbox/%1%.png", {name}); }

// Keeps the mails' keys, since taking an award or deleting a message names its mail by key.
JsonValue mailsOfType(const JsonValue& mails, MailType type) {
    JsonValue found;
    for (const auto& [key, mail] : mails.members())
        if (mail["type"].asInt() == type) found.set(key, mail);
    return found;
}

}  // namespace

MNotification* MNotification::instance() { return Session::manager<MNotification>(); }

std::vector<InboxRow> MNotification::rows() {
    constexpr int MostMessages = 999;
    std::vector<InboxRow> rows;
    for (const InboxSource& source : InboxSources)
        if (const int count = source.count(); count > 0)
            rows.push_back({source.kind, pictureOf(source.picture),
                            MLanguage::getString(source.text, {count}), source.leadsTo});
    // The counter sets how many rows there are, not the mails at hand. If it says 3 before any
    // mail has come, messageAt returns empty messages and three rows without text or key appear;
    // they still count. More than 999 are never listed.
    for (int i = 0; i < std::min(MPlayerData::countOfSystemMessage(), MostMessages); ++i) {
        const auto [key, text] = MNSystem::messageAt(i);
        rows.push_back(
            {.kind = InboxRow::SystemMessage, .picture = pictureOf("system"), .text = text, .message = key});
    }
    return rows;
}

void MNotification::getAward(ForView<> fetched) { MNetwork::requestFor(fetched, {"Inbox.get_client_data"}); }

void MNotification::updateData(const JsonValue& data) {
    // Data without an inbox says nothing about mails, so they stay as they are and nobody is told.
    if (!data.has("inbox")) return;
    // A whole record replaces the mails, so old ones must go first. Otherwise the data holds only
    // changes: a null removes its key, anything else adds or replaces a mail.
    if (isWholeRecord()) m_mails = {};
    for (const auto& [key, mail] : data["inbox"].members()) {
        if (mail.isNull())
            m_mails.remove(key);
        else
            m_mails.set(key, mail);
    }
    // Both get their full set each time, not just the changes, because their setMails starts from
    // an empty list.
    MAward::instance()->setMails(mailsOfType(m_mails, AwardMail));
    MNSystem::instance()->setMails(mailsOfType(m_mails, SystemMail));
    // Comes last, so that whoever listens finds MAward and MNSystem up to date.
    Notifications::post("notification");
}
