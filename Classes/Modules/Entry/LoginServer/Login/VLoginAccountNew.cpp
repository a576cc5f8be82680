/*
 * Runs the page on which a player logs in, through the channel or with an account out of the saved
 * list. The channel's way is a wait: after its report a timer polls MLoginServer::isLogin(), and a
 * timeout comes back as a notification that frees the buttons again. The other way rests on
 * SavedAccounts, whose numbers, counted from 1, are also the table's row numbers. m_selected is
 * only the marked row; the chosen name and password live in SavedAccounts. Code that changes them
 * must then call showAccount, showWaysOn and the table's revalidate, as choose and forget do.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountNew.h"

#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/ClientSettings.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/Gate/GateFigures.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountLogin.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountRegister.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Notifications.h"
#include "engine/core/Settings.h"
#include "libs/UI/UITool.h"
#include "libs/UI/UITouchableItem.h"

namespace {

constexpr int FormTag = 1000;    // One form at a time.
constexpr int OtherAccount = 0;  // The first row: somebody who isn't saved yet.
constexpr const char *LoginFailed = "vantorix_login_fail", *LoginResult = "login result";
constexpr PressSound Pressed{"botton.mp3"};

// From a menu item this leads past its menu to the area around both, which is what showButtons and
// showWaysOn show or hide. A missing item or parent gives null.
Node* grandparent(const Node* node) { return node && node->parent() ? node->parent()->parent() : nullptr; }

// The switch is on the parent, not on the item, so whatever shares that menu is switched along
// with it.
void enableMenuOf(const Node* item, bool enabled) {
    if (item && item->parent()) item->parent()->setTouchEnabled(enabled);
}

}  // namespace

// The strings have to match the names used in login.ccbi, and each handler's string is paired with
// a method here. A new button needs its entry here as well as its member or method in the class.
const ViewBindings<VLoginAccountNew> VLoginAccountNew::bindings = {
    {"m_pSpriteBg0", &VLoginAccountNew::m_pSpriteBg0},
    {"m_pSpriteLogo", &VLoginAccountNew::m_pSpriteLogo},
    {"m_pLabelVersion", &VLoginAccountNew::m_pLabelVersion},
    {"m_pMenuItemFastLogin", &VLoginAccountNew::m_pMenuItemFastLogin},
    {"m_pMenuItemRequest", &VLoginAccountNew::m_pMenuItemRequest},
    {"m_pMenuItemSaved", &VLoginAccountNew::m_pMenuItemSaved},
    {"m_pMenuItemWeibo", &VLoginAccountNew::m_pMenuItemWeibo},
    {"m_pMenuItemBinding", &VLoginAccountNew::m_pMenuItemBinding},
    {"m_pMenuItemExpand", &VLoginAccountNew::m_pMenuItemExpand},
    {"m_pMenuItemAccount", &VLoginAccountNew::m_pMenuItemAccount},
    {"m_pMenuItemModifyPassword", &VLoginAccountNew::m_pMenuItemModifyPassword, optional},
    {"m_pMenuItemLogout", &VLoginAccountNew::m_pMenuItemLogout},
    {"m_pNodeSakura", &VLoginAccountNew::m_pNodeSakura},
    {"m_pNodeHero", &VLoginAccountNew::m_pNodeHero},
    {"onButtonFastLogin", &VLoginAccountNew::onButtonFastLogin, Pressed},
    {"onButtonRequest", &VLoginAccountNew::onButtonRequest, Pressed},
    {"onButtonSaved", &VLoginAccountNew::onButtonSaved, Pressed},
    {"onButtonWeiBoLogin", &VLoginAccountNew::onButtonWeiBoLogin, Pressed},
    {"onButtonExpand", &VLoginAccountNew::onButtonExpand, silent},
    {"onButtonAccount", &VLoginAccountNew::onButtonAccount, silent},
    {"onButtonBinding", &VLoginAccountNew::onButtonBinding, Pressed},
    {"onMenuModifyPassword", &VLoginAccountNew::onMenuModifyPassword, silent},
    {"onButtonLogout", &VLoginAccountNew::onButtonLogout, silent},
};

Ref<VLoginAccountNew> VLoginAccountNew::create(bool isAfterLogout) {
    Ref<VLoginAccountNew> page = loadView<VLoginAccountNew>("login.ccbi");
    // Set in time although the page is already loaded: the flag is read in callThirdSDk, which
    // runs only when the router has answered the request made in onEnter.
    if (page) page->m_isAfterLogout = isAfterLogout;
    return page;
}

// --- Coming in

void VLoginAccountNew::onLoaded() {
    setTouchEnabled(true);
    setSwallowsTouches(true);
    at(m_pMenuItemLogout).parent().visible(false);
    // Else the page would close the list before its arrow does, which would then open it again.
    if (m_pMenuItemExpand) m_pMenuItemExpand->parent()->setSwallowsTouches(true);
    showGateFigures(m_pNodeHero, m_pNodeSakura);
}

// Everything below the check happens once per page. Without it, coming back to the page would log
// out again, ask the router again and put a second table on the panel.
void VLoginAccountNew::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    // Who changes the account comes from the server list. The channel reports nobody while one is logged in.
    if (MLoginServer::isLogin()) MLoginServer::logout();
    GameTerms::loadErrorJson();
    MLanguage::loadLanguageJson();
    at(m_pLabelVersion)
        .text(MUpdate::instance()->versionText(":" + std::to_string(ClientSettings::PackNumber)));
    // The channel is started from the router's answer, not from here, so the buttons and the list
    // can be on screen before it. The callback is tied to this page.
    MLoginServer::rout({this, [](VLoginAccountNew& page) { page.callThirdSDk(); }});
    // find gives 0 for a name that isn't in the list, and row 0 is the one for another account.
    // The maximum turns 0 into 1, so that the mark never falls on row 0. It has to be settled
    // before makeList, because fillRow compares each row with it.
    m_selected = std::max(1, SavedAccounts::find(SavedAccounts::chosenName()));
    makeList();
    showButtons();
    // Freeing the buttons also stops the polling timer, so a failure ends the wait whoever posts
    // it. The message follows a second later, under a timer key that is the notification's own
    // name.
    Notifications::observe(this, LoginFailed, [this](const std::string&) {
        waitForLogin(false);
        once(1, LoginFailed, [] { tell("登陆失败"); });
    });
}

// Sets the page up for one of two cases. With a channel its login buttons show and the account's
// name area is hidden; without one it is the other way round, and showWaysOn adds registering or
// binding.
void VLoginAccountNew::showButtons() {
    const bool hasChannel = MPlugin::instance()->isAvailable();
    // One step further up than the areas below: this node holds them, so it is faded in as a whole
    // and made visible before its areas are decided one by one.
    Node* channels = grandparent(m_pMenuItemFastLogin ? m_pMenuItemFastLogin->parent() : nullptr);
    for (Node* area : {channels, child(0)}) {
        if (!area) continue;
        UITool::setOpacityWith(area, 0);
        UITool::fadeInWith(area, 0.2);
    }
    at(channels).visible(true);
    at(grandparent(m_pMenuItemFastLogin)).visible(hasChannel);
    at(grandparent(m_pMenuItemWeibo)).visible(hasChannel);
    // Registering and binding start out hidden in both cases. Only showWaysOn brings one of them
    // back, so it must run after these lines.
    at(grandparent(m_pMenuItemRequest)).visible(false);
    at(grandparent(m_pMenuItemBinding)).visible(false);
    at(grandparent(m_pMenuItemModifyPassword)).visible(false);
    at(this, 0).visible(!hasChannel);
    showAccount();
    if (!hasChannel) showWaysOn();
    // Only the height is set; the horizontal place stays as the layout has it.
    const auto raise = [](Node* item, float y) {
        if (item) item->setPosition(item->position().x, y);
    };
    raise(m_pMenuItemFastLogin, 132.4f);
    raise(m_pMenuItemWeibo, 252.4f);
    raise(m_pMenuItemLogout, 92.4f);
}

// --- The channel

void VLoginAccountNew::callThirdSDk() {
    // After a logout the channel isn't started from here, so it can't log the same user in again
    // at once.
    if (m_isAfterLogout) return;
    once(0.1, "channel", [] {
        MPlugin::instance()->plugin_init(
            JsonValue::object({{"type", Settings::device().getText("loginType_jp")}}));
    });
}

// The report of a user and the login result arrive separately, so this looks once a second for the
// result. The counter lives in the timer's closure: 15 becomes 14 on the first fruitless look and
// 0 on the fifteenth, which posts the failure. The observer from onEnter then stops the timer
// through waitForLogin(false).
void VLoginAccountNew::sche_gotoGameServer() {
    constexpr int Patience = 15;  // Seconds: longer than the user center has.
    waitForLogin(true);
    every(1, LoginResult, [this, left = Patience]() mutable {
        if (MLoginServer::isLogin()) {
            // Stopped before the server list opens, so that a later tick can't open it a second
            // time.
            stopTimer(LoginResult);
            MGameServer::showServerList();
        } else if (--left == 0) {
            Notifications::post(LoginFailed);
        }
    });
}

// Meanwhile no second login can begin.
void VLoginAccountNew::waitForLogin(bool waits) {
    enableMenuOf(m_pMenuItemWeibo, !waits);
    enableMenuOf(m_pMenuItemFastLogin, !waits);
    // Only the end of a wait stops the polling. The start leaves the timer to sche_gotoGameServer,
    // which sets it right afterwards.
    if (!waits) stopTimer(LoginResult);
}

void VLoginAccountNew::onButtonFastLogin() {
    MPlugin::instance()->plugin_login(JsonValue::object({{"type", "FACEBOOK"}, {"loginType", "FACEBOOK"}}));
}

void VLoginAccountNew::onButtonWeiBoLogin() {
    // What was reported before a logout or a failure is no login any more.
    if (MLoginServer::getLoginSdk() && MLoginServer::isLogin()) return;
    MPlugin::instance()->plugin_login(JsonValue::object({{"loginType", "DORVA"}}));
    // Whatever the channel does, the page can be used again.
    Loading::show(true, true);
    // The busy overlay goes after five seconds whether or not the channel has answered.
    once(5, "patience", [] { Loading::show(false, true); });
}

void VLoginAccountNew::onButtonLogout() { MPlugin::instance()->plugin_logout(); }
void VLoginAccountNew::onMenuModifyPassword() { MDevice::openURL(MLoginServer::passwordURL()); }

// --- Forms

void VLoginAccountNew::openRegistration(const char* type) {
    // The form is added under FormTag, so a form that is still open is found here and a second tap
    // does nothing. openLogin uses the same tag, so the two kinds exclude each other as well.
    if (child(FormTag)) return;
    if (const auto form = VLoginAccountRegister::create())
        form->addTo(this, JsonValue::object({{"type", type}}), {.tag = FormTag});
}

void VLoginAccountNew::openLogin(const std::string& name, const std::string& password,
                                 MLoginAccount::Verdict verdict) {
    if (child(FormTag)) return;
    const auto form = VLoginAccountLogin::create();
    if (!form) return;
    // Filled before the flaw is shown, so that the remark stands beside the name and password it
    // is about. Without a refused account the strings are empty and the verdict is Accepted, the
    // first value of the enum.
    form->fill(name, password);
    form->showFlaw(verdict);
    form->addTo(this, JSON_NULL, {.tag = FormTag});
}

// Logs in with the chosen account without showing a form, as long as its password is known. The
// form opens only when the password is missing or the server turns the pair down, and then it is
// already filled in.
void VLoginAccountNew::onButtonSaved() {
    using Verdict = MLoginAccount::Verdict;
    const std::string name = SavedAccounts::chosenName(), password = SavedAccounts::chosenPassword();
    if (password.empty()) return openLogin(name);
    // Name and password are copied into the callback, because the answer comes after this method
    // has returned. It isn't called at all when the request itself is refused; MLoginAccount shows
    // that message.
    const auto answered = [=](VLoginAccountNew& page, Verdict verdict) {
        verdict == Verdict::Accepted ? VLoginAccountLogin::enter(name, password)
                                     : page.openLogin(name, password, verdict);
    };
    MLoginAccount::instance()->newLogin(name, password, {this, answered});
}

// --- The list of accounts

void VLoginAccountNew::makeList() {
    // Row 0 stands for another account and row n for saved account n, hence the count plus one.
    // With two accounts there are three rows, which just fill the height of 180 at 60 each; a
    // third makes the list scroll.
    m_accounts = UITable::create({.size = {410, 180},
                                  .cell = {410, 60},
                                  .count = [] { return SavedAccounts::count() + 1; },
                                  .file = "login_cell",
                                  .fill = [this](At cell, int row) { fillRow(cell, row); },
                                  .bar = "ui/common/tdt.png",
                                  .barOffset = -3});
    m_accounts->enableScrollX(false);
    m_accounts->setEdgeWidth(0);
    m_accounts->setPosition(640, 150);
    // The panel starts hidden to match m_isListOpen, which starts false. toggleList flips both
    // together, so neither should be changed alone.
    at(this, 1).visible(false);
    if (Node* panel = child(1)) panel->addChild(m_accounts);
}

// Sets every part for both kinds of row, since a cell may have shown another row before.
void VLoginAccountNew::fillRow(At cell, int row) {
    const bool isSaved = row != OtherAccount;
    const At content = cell.child(0);
    fitText(content.child(1).visible(isSaved), SavedAccounts::name(row), 24);
    content.child(2).visible(!isSaved);
    for (const int tag : {0, 5}) {  // Both buttons that forget it: a menu and its item have the same tag.
        content.child(tag).visible(isSaved);
        auto* forgetItem = content.child(tag, tag).as<MenuItem>();
        if (!forgetItem) continue;
        // The row number is fixed in the handler when the cell is filled. After a removal the
        // later accounts have other numbers, which is why forget has the table filled again.
        forgetItem->setHandler([this, row](MenuItem&) { askToForget(row); });
        forgetItem->parent()->setSwallowsTouches(true);  // Else the row would be chosen, too.
    }
    if (auto* area = content.child(3).as<UITouchableItem>()) {
        Ref<Sprite> ground = Sprite::create("ui/common/d_g.png");
        ground->setScale(1.7f, 1.5f);
        area->setNormalItem(ground);
        area->ignoreDragging(false);
        area->setEvents({.tapped = [this, row](UITouchableItem&) { choose(row); }});
    }
    cell.child(10).visible(row == m_selected);
}

void VLoginAccountNew::toggleList() {
    constexpr double FadeTime = 0.1;
    m_isListOpen = !m_isListOpen;
    m_accounts->enableScrollY(m_isListOpen);
    // A fade that is still running is stopped first, else a quick second tap would leave two fades
    // working against each other.
    UITool::stopAllActionsWith(child(1));
    if (m_isListOpen)
        UITool::appearWith(child(1), FadeTime);
    else
        UITool::disappearWith(child(1), FadeTime);
    // While the list is open the buttons of these menus don't react, so a tap on the list can't
    // set off one of them.
    for (const Node* item :
         {m_pMenuItemSaved.get(), m_pMenuItemBinding.get(), m_pMenuItemRequest.get(), m_pMenuItemWeibo.get()})
        enableMenuOf(item, !m_isListOpen);
}

// Closes the open list on a touch outside its frame and takes that touch. A touch inside the
// frame, or with the list closed, is declined and left to others.
bool VLoginAccountNew::touchBegan(Touch& touch) {
    const Node* frame = child({1, 0});
    if (!m_isListOpen || (frame && frame->isInside(touch))) return false;
    toggleList();
    return true;
}

void VLoginAccountNew::choose(int row) {
    // The mark and the chosen account stay as they are here: the login form may still be closed
    // without a login.
    if (row == OtherAccount) return openLogin();
    m_selected = row;
    // The check matters because toggleList only flips: on a closed list it would open it.
    if (m_isListOpen) toggleList();
    // Has to come before showAccount and showWaysOn, which both read the chosen name back from
    // SavedAccounts.
    SavedAccounts::choose(row);
    showAccount();
    showWaysOn();
    m_accounts->revalidate(true);
}

void VLoginAccountNew::showAccount() {
    const std::string name = SavedAccounts::chosenName();
    fitText(at(this, 0, 1), name.empty() ? MLanguage::getString("账号登录") : name, 28);

    // Whoever has an account came to use it: a new one is then the second choice.
    const bool isSaved = SavedAccounts::count() > 0 && !name.empty();
    // With a saved account the second button goes 88 below the login button, so 300 becomes 212;
    // without one it takes the login button's own place. Binding and registering share the spot
    // because showWaysOn shows only one of them.
    const Vec2 second = m_pMenuItemSaved->position() - Vec2{0, isSaved ? 88.f : 0};
    at(m_pMenuItemSaved).visible(isSaved);
    at(m_pMenuItemBinding).place(second);
    at(m_pMenuItemRequest)
        .place(second)
        .picture(isSaved ? "ui/kit/button_blue.png" : "ui/kit/button_gold.png");
}

void VLoginAccountNew::showWaysOn() {
    // A guest is known only by the chosen name being the translated word for guest.
    // VLoginAccountRegister compares in the same way, so the two have to stay alike.
    const bool isGuest = SavedAccounts::chosenName() == MLanguage::getString("游客");
    at(grandparent(m_pMenuItemBinding)).visible(isGuest);
    at(grandparent(m_pMenuItemRequest)).visible(!isGuest);
}

void VLoginAccountNew::askToForget(int row) {
    // The dialog may outlive the page, so it holds the page weakly and does nothing once the page
    // is gone.
    const auto dialog = VWConfirmExt::createFromCCB(
        [self = Weak<VLoginAccountNew>(this), row] {
            if (self) self->forget(row);
        },
        {.body = MLanguage::getString("您将让这个账号不显示在列表里?"),
         .cancel = MLanguage::getString("取消"),
         .ok = MLanguage::getString("确定")});
    if (dialog) dialog->addTo(this);
}

// Removing a row moves the later accounts up by one, and the mark has to follow. With rows 1 to 3
// and 3 marked, forgetting 1 moves the mark to 2, still the same account. Forgetting 3 itself
// marks min(3, 2) = 2, another account, which is then chosen. Forgetting a row after the mark
// changes nothing about it.
void VLoginAccountNew::forget(int row) {
    SavedAccounts::remove(row);
    const int count = SavedAccounts::count();
    if (count == 0) {
        // With the list empty the chosen account and the guest's data go too, so nothing is left
        // that the page could offer for a login.
        SavedAccounts::choose("", "");
        SavedAccounts::forgetGuest();
        if (m_isListOpen) toggleList();
    } else if (row == m_selected) {
        m_selected = std::min(row, count);
        SavedAccounts::choose(m_selected);
    } else if (row < m_selected) {
        --m_selected;
    }
    showAccount();
    showWaysOn();
    m_accounts->revalidate(false);
}
