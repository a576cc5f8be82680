/*
 * Shows the server the account will play on, lets the player pick another from a table, and starts
 * the session. onEnter fills m_servers from the login result, and the rows, the choice and the
 * labels read from there. The table and the menus take turns: setMenuEnable turns one off as it
 * turns the other on, so it may only be called once m_table is made. Starting leads through
 * newChLogin to onSession, which either opens the update view or loads the tables on this page.
 */
#include "Classes/Modules/Entry/GameServer/VGameServer.h"

#include "Classes/Channel/MChannel.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/Gate/GateFigures.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/core/Text.h"
#include "libs/UI/UITool.h"

namespace {

constexpr int FirstBadge = 3, LastBadge = 7;  // Tags of the badges, by the server's state.
constexpr double FadeTime = 0.1;

// The state picks one of five children: state 0 shows tag 3, state 2 shows tag 5. A state outside
// 0 to 4 matches no tag, and then no badge is visible.
void showBadge(At holder, const JsonValue& server) {
    const int badge = server["server_status"].toInt() + FirstBadge;
    for (int tag = FirstBadge; tag <= LastBadge; ++tag) holder.child(tag).visible(tag == badge);
}

std::string numberOf(const JsonValue& server) {
    return server["server_id"].toText() + MLanguage::getString("区");
}

}  // namespace

const ViewBindings<VGameServer> VGameServer::bindings = {
    {"m_pLabelVersion", &VGameServer::m_pLabelVersion},
    {"m_pLabelLoading", &VGameServer::m_pLabelLoading},
    {"m_pMenuItemServ", &VGameServer::m_pMenuItemServ},
    {"m_pUIMenuItemLast", &VGameServer::m_pUIMenuItemLast},
    {"m_pMenuItemStart", &VGameServer::m_pMenuItemStart},
    {"m_pLabelServer", &VGameServer::m_pLabelServer},
    {"m_pLabelServerNum", &VGameServer::m_pLabelServerNum},
    {"m_pLabelServerName", &VGameServer::m_pLabelServerName},
    {"m_pSpriteBg", &VGameServer::m_pSpriteBg},
    {"m_pSpriteLogo", &VGameServer::m_pSpriteLogo},
    {"m_pNodeHero", &VGameServer::m_pNodeHero},
    {"m_pNodeSakura", &VGameServer::m_pNodeSakura},
    {"onButtonCh", &VGameServer::onButtonCh, silent},
    {"onButtonStart", &VGameServer::onButtonStart, PressSound{"botton.mp3"}},
    {"onMenuServer", &VGameServer::onMenuServer, silent},
    {"onMenuLastServer", &VGameServer::onMenuLastServer, silent},
};

void VGameServer::onLoaded() {
    at(m_pLabelLoading).text(MLanguage::getString("加载中...")).visible(false);
    at(this, 0).visible(false);
    showGateFigures(m_pNodeHero, m_pNodeSakura);
}

void VGameServer::onEnter() {
    VScene::onEnter();
    removeUnusedCache();
    m_servers = MGameServer::getLoginResultArray()["game_server"];
    at(m_pLabelVersion).text(MUpdate::instance()->versionText());
    showServer(m_servers[MGameServer::get_gameServerId()]);
    // Without a server each try would only offer another: the way on is a new login.
    at(m_pMenuItemStart).enabled(!m_servers.empty());

    // Two columns of 540 take 1080 of the 1090 in width, and 360 / 90 leaves room for four rows,
    // so eight servers are seen at once. The count is read from m_servers whenever the table asks.
    m_table = UITable::create({.size = {1090, 360},
                               .cell = {540, 90},
                               .columns = 2,
                               .count = [this] { return m_servers.size(); },
                               .file = "login_change_new_cell",
                               .fill = [this](At cell, int index) { fillRow(cell, index); },
                               .style = 1,
                               .bar = "ui/common/tdt.png",
                               .barOffset = -10});
    m_table->enableScrollX(false);
    m_table->setEdgeWidth(0);
    m_table->setPosition(663, 255);
    if (Node* panel = child(0)) panel->addChild(m_table);
    // Comes last because it reaches into m_table: the page opens with the menus live and the table
    // hidden.
    setMenuEnable(true);
}

// --- Choosing

void VGameServer::showServer(const JsonValue& server) {
    const std::string name = server["server_name"].asText();
    fitText(at(m_pLabelServer),
            formatPrintf(MLanguage::getString("%s区  %s"), {server["server_id"].toText(), name}), 28);
    at(m_pLabelServerNum).text(numberOf(server));
    fitText(at(m_pLabelServerName), name, 24);
    showBadge(at(this, 0, 0), server);
}

// Each fill gives the button a handler with the index of that moment, so a cell that is filled for
// another server also chooses that other one.
void VGameServer::fillRow(At cell, int index) {
    const JsonValue& server = m_servers[index];
    const At content = cell.child(0);
    showBadge(content, server);
    content.child(1).text(numberOf(server));
    fitText(content.child(2), server["server_name"].asText(), 28);
    if (auto* button = content.child(0, 1).as<MenuItem>())
        button->setHandler([this, index](MenuItem&) { choose(index); });
}

// The index is a place in m_servers and is handed on unchanged, so MGameServer has to count the
// servers in the same order.
void VGameServer::choose(int index) {
    MGameServer::instance()->newSelectServer(index);
    UITool::disappearWith(child(0), FadeTime);
    setCovered(false);
    showServer(m_servers[index]);
}

void VGameServer::onMenuServer() {
    UITool::appearWith(child(0), FadeTime);
    setCovered(true);
}

// Closes the list at once, without a fade and without a choice: the server shown before stays.
void VGameServer::onMenuLastServer() {
    at(this, 0).visible(false);
    setCovered(false);
}

// By the list, whose fading would turn a shade black.
void VGameServer::setCovered(bool covered) {
    at(m_pSpriteBg).color(covered ? Color{64, 64, 64} : Color{});
    at(m_pLabelVersion).visible(!covered);
    at(m_pNodeHero).visible(!covered);
    at(m_pNodeSakura).visible(!covered);
    setMenuEnable(!covered);
}

// One flag drives both sides in opposite directions, so a touch can't reach the menus while the
// table lies open. Turning the menus off therefore also makes the table visible, whatever the
// reason for the call.
void VGameServer::setMenuEnable(bool enabled) {
    m_table->enableScrollY(!enabled);
    m_table->setVisible(!enabled);
    for (const int menu : {0, 1, 2})
        if (Node* node = child({1, menu})) node->setTouchEnabled(enabled);
}

// --- Going on

void VGameServer::onButtonCh() { MLoginAccount::instance()->showView(); }

void VGameServer::onButtonStart() {
    // Back from choosing a name and hero: the session stands, unless another server was chosen since.
    const bool isBack = value()["lastScene"].asText() == "CreatePlyer";
    // The login is skipped only if all three hold; in every other case newChLogin is asked and the
    // answer arrives in onSession.
    if (isBack && MGameServer::sessionId().empty() && MGameServer::instance()->isSessionOfChosenServer()) {
        MChannel::setServer_tw(
            JsonValue::object({{"serverId", std::to_string(MGameServer::getServerNum())}}));
        return MPlayerData::showCreation();
    }
    MGameServer::instance()->newChLogin(
        {this, [](VGameServer& page, bool isUpdateDue) { page.onSession(isUpdateDue); }});
}

// When an update is due no tables are read here: the page hides its controls and leaves the rest
// to the update view. Otherwise it stays and shows the progress in its own label.
void VGameServer::onSession(bool isUpdateDue) {
    if (isUpdateDue) {
        at(this, 1).visible(false);
        return MUpdate::instance()->showView(JSON_NULL, this);
    }
    setLoading(true);
    MUpdate::instance()->loadDependencies(
        *this, [this](int loaded) { at(m_pLabelLoading).text(MUpdate::instance()->progressText(loaded)); });
}

void VGameServer::setLoading(bool loading) {
    at(m_pLabelLoading).visible(loading);
    at(m_pMenuItemStart).visible(!loading);
    for (const int group : {0, 2, 3}) at(this, 1, group).visible(!loading);
    // This call shows the table as a side effect, so the next line must follow it to hide the
    // table again during loading.
    setMenuEnable(false);
    m_table->setVisible(!loading);
}
