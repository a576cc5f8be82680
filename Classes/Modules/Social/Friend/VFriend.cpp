/*
 * Shows one list of players under three tabs and draws it from what MFriend knows. A change in the
 * model or of the tab runs list(), which refills m_uids for the current tab, and the table then
 * builds its rows from m_uids through lineOf; so list() has to come before the table is
 * revalidated. The buttons only send MFriend's requests and leave m_uids alone: the list changes
 * when the followModel callback runs again. Until that callback has run once, m_hasList keeps a
 * change of tab from listing anybody.
 */
#include "Classes/Modules/Social/Friend/VFriend.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Social/Friend/VWFriendSearch.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/FriendRow.h"
#include "engine/time/Actions.h"
#include "libs/richtext/AsWritten.h"

namespace {

// Indexed by Tab, so the order must stay Friends, Requests, Gifts, and a further tab needs its own
// entry.
constexpr const char* EmptyFriendTabs[] = {"还没有好友，点“添加好友”结识同道吧", "暂时没有人申请成为你的好友",
                                           "有了好友，每天都能互赠体力"};

// The total is read when the toast is made, so this is called from a request's callback and not
// when the request is sent.
void tellOfStamina(int added) {
    toast(MLanguage::getString("增加了%1%点体力，当前体力为%2%", {added, PlayerPoints::AP()}));
}

}  // namespace

const ViewBindings<VFriend> VFriend::bindings = {
    {"m_pNodeTabs", &VFriend::m_pNodeTabs},
    {"m_pNodeTable", &VFriend::m_pNodeTable},
    {"m_pNodeEmpty", &VFriend::m_pNodeEmpty},
    {"m_pMenuItemOne", &VFriend::m_pMenuItemOne},
    {"m_pLabelCount", &VFriend::m_pLabelCount},
    {"m_pLabelPrompt", &VFriend::m_pLabelPrompt},
    {"onMenuAdd", &VFriend::onMenuAdd},
    {"onMenuOne", &VFriend::onMenuOne},
    {"onMenuBack", &VFriend::onMenuBack, PressSound{"higher.mp3"}},
};

VFriend::VFriend() = default;
VFriend::~VFriend() = default;

void VFriend::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    const std::string tab = value()["tab"].asText();
    m_tabs = Tabs::create({.names = {"好友", "申请", "礼物"},
                           .current = tab == "apply"  ? Requests
                                      : tab == "gift" ? Gifts
                                                      : Friends,
                           .chosen = [this](int) {
                               // m_table is still null while the tabs are being created, so this
                               // callback relies on being called only after onEnter has built the
                               // table.
                               if (m_hasList) list();
                               m_table->revalidate(false);
                           }});
    m_pNodeTabs->addChild(m_tabs);
    // Nobody's name is known before the list has come.
    m_table = addFriendTable(
        m_pNodeTable, [this] { return std::ssize(m_uids); }, [this](int row) { return lineOf(m_uids[row]); });
    // Registered before keepAsking starts, so that the first answer already finds its listener.
    followModel([this] {
        m_hasList = true;
        list();
        m_table->setStyle(0);
        m_table->revalidate(true);
        m_table->setStyle(1);
    });
    // Only the gifts are refreshed by the clock; the other two tabs wait for the model or a change
    // of tab.
    everySecond(*this, [this] {
        if (m_tabs->current() == Gifts) m_table->refresh();
    });
    m_pLabelPrompt->run(act::fadeOut(5));
    awaitList(m_pNodeEmpty);
    keepAsking(*this, MFriend::getFriends);
}

void VFriend::list() {
    const int tab = m_tabs->current();
    m_uids = tab == Requests ? MFriend::applicants()
                             : MFriend::friends(tab == Gifts ? MFriend::ByGift : MFriend::ByNews);
    showEmpty(m_pNodeEmpty, m_uids.empty());
    at(m_pNodeEmpty, 1).text(MLanguage::getString(EmptyFriendTabs[tab]));
    at(m_pMenuItemOne).visible(tab == Gifts && !m_uids.empty()).ready(MFriend::isOneButtonAavailable());
    at(m_pLabelCount).text(formatText("%1%/%2%", {MFriend::countOfFriends(), MPlayerData::maxNumOfFriend()}));
    int unread = 0;
    // Counted over the friends and not over m_uids, which holds the applicants under Requests: two
    // friends with 3 and 1 new messages give a dot of 4, whichever tab is open.
    for (const std::string& uid : MFriend::friends(MFriend::ByNews))
        unread += MFriend::countOfNewMessage(uid);
    showDotCount(m_tabs->buttonAt(Friends), unread);
    showDotCount(m_tabs->buttonAt(Requests), static_cast<int>(MFriend::applicants().size()));
    showDotCount(m_tabs->buttonAt(Gifts), MFriend::countOfGifts());
}

// The lambdas hold copies of uid, since list() replaces the strings in m_uids while buttons made
// from them may still be on the screen.
FriendLine VFriend::lineOf(const std::string& uid) {
    FriendLine line{.player = PlayerLine::withLastVisit(uid)};
    if (m_tabs->current() != Requests) line.friendship = MFriend::levelOfFriendship(uid);
    if (m_tabs->current() == Friends) {
        line.left = {"留言", [uid] { MFriend::showApproach(uid); }, MFriend::countOfNewMessage(uid)};
        line.right = {"解除", [this, uid] { askToRemove(uid); }};
    } else if (m_tabs->current() == Requests) {
        line.fact = MLanguage::getString("申请时间：%1%", {MFriend::timeOfApply(uid)});
        line.left = {"拒绝", [uid] { MFriend::accept(uid, false); }};
        line.right = {"同意", [uid] { MFriend::accept(uid, true); }};
    } else {
        const std::string time = MFriend::giftTimeOfFriend(uid);
        line.fact =
            time.empty() ? MLanguage::getString("从未送礼") : MLanguage::getString("上次送礼：%1%", {time});
        if (MFriend::giftOfFriend(uid)) line.left = {"领取", [this, uid] { collect(uid); }};
        // A label without an action, which stays unless the next line finds that a gift can still
        // be given.
        line.right = {"已赠送"};
        if (MFriend::canGiveOfFriend(uid)) line.right = {"赠送", [uid] { MFriend::sendGift(uid); }};
    }
    return line;
}

// Amity above 0 would be lost with the friendship, so the question says so; at 0 the plain
// question is enough.
void VFriend::askToRemove(const std::string& uid) {
    const char* question = MFriend::amityOfFriend(uid) > 0
                               ? "解除好友会好感度会清空，确定要解除与 %1% 的关系吗？"
                               : "确定要解除与 %1% 的关系吗？";
    confirm(MLanguage::getString(question, {asWritten(OtherPlayers::nameOfUID(uid))}),
            [uid] { MFriend::remove(uid); });
}

void VFriend::collect(const std::string& uid) {
    MFriend::getGift(uid, {this, [uid](VFriend&) { tellOfStamina(MFriend::giftFromFriend(uid)); }});
}

void VFriend::onMenuAdd() { addDialog<VWFriendSearch>(*this); }

void VFriend::onMenuOne() {
    // At the limit or above it nothing is requested, so a full player neither collects nor gives
    // with this button.
    if (PlayerPoints::AP() >= PlayerPoints::APLimit()) return toast("您当前的体力已满，无法领取");
    if (!MFriend::isOneButtonAavailable()) return;
    // The answer's number is the stamina gained; at 0 nothing was collected, and the toast speaks
    // only of gifts sent.
    MFriend::oneButtonGift(
        {this, [](VFriend&, int added) { added > 0 ? tellOfStamina(added) : toast("已送礼"); }});
}

void VFriend::onMenuBack() { goHome(); }
