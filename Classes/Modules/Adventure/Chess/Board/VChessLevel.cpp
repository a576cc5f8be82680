/*
 * Plays a turn on a dice board and keeps the counters at what has been shown, not at what the
 * player already owns. roll asks the server, showDie tumbles the die, goForward walks the figure
 * and showEventContent opens the dialog of the cell. When that dialog closes, onChildExit leads to
 * showAward, which lets the gains fly and then has revalidate count up. m_shown holds the counts
 * on display; m_blocker bars touches from the die to the dialog and again while the award plays.
 */
#include "Classes/Modules/Adventure/Chess/Board/VChessLevel.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Chess/Board/BoardView.h"
#include "Classes/Modules/Adventure/Chess/Board/CellDialogs.h"
#include "Classes/Modules/Adventure/Chess/Board/LightAwards.h"
#include "Classes/Modules/Adventure/Chess/VChessBoss.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/Tallies.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Bars/VWDriftHead.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIHold.h"

const ViewBindings<VChessLevel> VChessLevel::bindings = {
    {"m_pWDriftHead", &VChessLevel::m_pWDriftHead},
    {"m_pTallies", &VChessLevel::m_pTallies},
    {"m_pLightAwards", &VChessLevel::m_pLightAwards},
    {"m_pSpriteBg", &VChessLevel::m_pSpriteBg},
    {"m_pNodeChess", &VChessLevel::m_pNodeChess},
    {"m_pNodeThumb", &VChessLevel::m_pNodeThumb},
    {"m_pNodeBuff", &VChessLevel::m_pNodeBuff},
    {"m_pNodeDouble", &VChessLevel::m_pNodeDouble},
    {"m_pLabelTitle", &VChessLevel::m_pLabelTitle},
    {"m_pLabelCost", &VChessLevel::m_pLabelCost},
    {"m_pLabelProgress", &VChessLevel::m_pLabelProgress},
    {"onMenuRoll", &VChessLevel::onMenuRoll},
    {"onMenuControl", &VChessLevel::onMenuControl},
    {"onMenuAward", &VChessLevel::onMenuAward},
    {"onMenuBack", &VChessLevel::onMenuBack, PressSound{"higher.mp3"}},
};

// Defined here, as the header only declares the view classes that its Ref members point to.
VChessLevel::VChessLevel() = default;
VChessLevel::~VChessLevel() = default;

void VChessLevel::onEnter() {
    VScene::onEnter();
    // What follows adds children and a timer, so a second entry must not repeat it.
    if (!isFirstEntry()) return;
    m_board = value()["chess_id"].asText();
    PlayerSettings::setStringForKey("chess", m_board);
    at(m_pSpriteBg).picture(MChess::pathOfBg(m_board));
    at(m_pLabelTitle).text(MChess::nameOfChess(m_board));
    // Left to itself the meter could run ahead of the walk; revalidate sets it when the turn has
    // been played.
    m_pWDriftHead->meterOfBP().setAutoUpdate(false);
    m_pTallies->setCurrency(Element::Light);
    // The local Ref holds the view until m_pNodeChess owns it, since m_view is weak. m_view has to
    // be set before showProgress, which reads the cell from it.
    const Ref<BoardView> view = make<BoardView>(m_board, m_pNodeChess->size(), m_pNodeThumb);
    m_pNodeChess->addChild(view);
    m_view = view;
    showProgress();
    listBuffs();
    // After a fight with a robber the counters start from what they showed before it, so that
    // onEnterFinished can play the difference. Otherwise they start from the present counts.
    revalidate(MChess::countsBeforeRobber(m_board).value_or(MChess::Counts::ofPlayer()), 0);
    // The cost is read once, the player's points at each tick, so the shortage mark follows points
    // that come or go while the page is open.
    everySecond(*this, [this, cost = MChess::costOfRun(m_board)] {
        showShortage(at(m_pLabelCost).text(cost), PlayerPoints::DP() < cost, {});
        at(m_pNodeDouble).visible(ServerClock::isAvailable(MConfig::activity("chess_double")));
    });
}

// What the player left undone on this cell, or did in a battle, is taken up.
void VChessLevel::onEnterFinished() {
    VScene::onEnterFinished();
    // Entering again, for instance after another page, must not replay the award or reopen a
    // dialog.
    if (std::exchange(m_hasBegun, true)) return;
    // The saved counts are taken and cleared in one step, so the next visit does not play the same
    // difference again.
    const bool wasRobbed = std::exchange(MChess::countsBeforeRobber(m_board), std::nullopt).has_value();
    const ChessEvent here = event();
    if (here.effect() == chess::Robber && here.isFinished() && wasRobbed) return showAward();
    revalidate(MChess::Counts::ofPlayer(), 1);
    // "finished" comes from the parameters of MChess::showChess. With it the boss's award is
    // shown, and the robber and box below are not looked at.
    if (const Ref<VWGain> gain =
            value()["finished"].asBool() ? VWGain::createFromCCB(VWGain::DiceBoard) : nullptr) {
        JsonValue award = MChess::awardsOfBoss(m_board);
        award.set("chess_id", m_board);
        return gain->addTo(this, award);
    }
    // False, because the player has not just arrived: a robber already known for this board is met
    // without a new request.
    if (here.effect() == chess::Robber && !here.isFinished()) meetRobber(false);
    // The box has not been opened yet, so its dialog is offered again. Going through
    // showEventContent keeps the checks for the boss and for a wrong position.
    if (here.effect() == chess::Box && here.isFreeShopping()) showEventContent();
}

void VChessLevel::onChildExit(View* child, const JsonValue& result) {
    // A "point" above 0 starts a roll whichever child brought it, before the child's type is
    // looked at.
    if (const int point = result["point"].asInt(); point > 0) return roll(point);
    if (!dynamic_cast<CellDialog*>(child)) return;
    // The dialog closed without leaving for a battle. Counts kept from here on would make a later
    // entry start from old numbers.
    MChess::countsBeforeRobber(m_board).reset();
    // A box left unopened is not stamped, since it can still be used; the counters are merely
    // brought up to date.
    if (event().effect() == chess::Box && event().isFreeShopping())
        return revalidate(MChess::Counts::ofPlayer(), 1);
    showAward();
}

// Goes by the cell on which the figure stands, which can lag behind the server's position while a
// move is played.
ChessEvent VChessLevel::event() const { return MChess::eventOfChess(m_board, m_view->cell()); }

// The old blocker goes first, so two calls with true still leave just one, and a call with false
// without a blocker does no harm.
void VChessLevel::setBusy(bool busy) {
    if (m_blocker) m_blocker->removeFromParent();
    m_blocker = busy ? blockTouches(*this) : nullptr;
}

// The boss's place at end() is not counted: on cell 12 with an end of 30 the label reads 12/29.
void VChessLevel::showProgress() {
    at(m_pLabelProgress).text(std::to_string(m_view->cell()) + '/' + std::to_string(m_view->end() - 1));
}

// A point of 0 leaves the number to the server; one above 0 is sent along with the command.
void VChessLevel::roll(int point) {
    // Who stands at a robber whose dialog never came is to meet them first.
    if (event().effect() == chess::Robber && !event().isFinished()) return meetRobber(false);
    MChess::roll(m_board, point, {this, [](VChessLevel& page, const MChess::Roll& roll) {
                                      // Kept until showAward takes it at the end of the walk. A
                                      // face outside 1 to 6 starts no die and therefore no walk.
                                      page.m_runReward = roll.reward;
                                      if (roll.face >= 1 && roll.face <= 6) page.showDie(roll.face);
                                  }});
    // Refused beside what only newer tables know: that may be a robber, too.
    ifStillHere(*this, [this] {
        // showDie sets the blocker, so without one no move is being played.
        if (!m_blocker && event().isUnknown() && !event().isFinished()) meetRobber(true);
    });
}

void VChessLevel::showDie(int face) {
    constexpr double Tumbles = 0.7, Rests = 0.8;
    const auto pictureOf = [](int points) { return "ui/drift/die_" + std::to_string(points) + ".png"; };
    setBusy(true);
    MSound::playSound("dice_01.mp3");
    const Ref<Sprite> die = Sprite::create(pictureOf(face));
    die->setPosition(180, 200);
    // The timer belongs to the sprite and so captures a plain pointer; a Ref in it would make the
    // sprite hold itself.
    die->every(0.08, "tumble", [=, die = die.get()] { die->setPicture(pictureOf(randomInt(1, 6))); });
    // The timers stop first, or the next tumble would replace the face that was rolled.
    const auto settle = [=, die = die.get()] { die->stopTimers(), die->setPicture(pictureOf(face)); };
    die->run(
        act::sequence({act::together({act::jumpTo(Tumbles, {700, 360}, 110, 2), act::rotateBy(Tumbles, 720)}),
                       act::call(settle), act::scaleTo(0.1, 1.3f), act::wait(Rests), act::remove()}));
    addChild(die, 30);
    // The walk starts after 0.7 + 0.8 = 1.5 seconds. The die is removed 0.1 later, since its
    // sequence also spends 0.1 on growing.
    once(Tumbles + Rests, "walk", [this, face] { goForward(face); });
}

// Serves both the die and a rush. The value of react is the delay before the cell's content is
// shown, and touches stay blocked until then.
void VChessLevel::goForward(int cells) {
    m_view->walk(cells, [this] {
        showProgress();
        once(m_view->react(), "content", [this] { showEventContent(); });
    });
}

// The order of the checks matters. A rush is no sign of a wrong position, because the server
// already counts its cells while the figure still stands where it begins.
void VChessLevel::showEventContent() {
    setBusy(false);
    // The page is also built anew when it has missed a reply, and stands elsewhere than the server thinks.
    const bool isAstray =
        event().effect() != chess::Rush && m_view->cell() != MChess::postionOfChess(m_board);
    // Comes before isAstray, so that reaching the end opens the boss page whatever position the
    // record holds.
    if (m_view->cell() >= m_view->end()) return showBoss();
    if (isAstray) return MChess::showChess(m_board, false);
    if (event().effect() == chess::Robber) return meetRobber(true);
    if (event().effect() == chess::Box) return openDialog<VWChessShop>("chess_shop.ccbi");
    openDialog<VWChessEvent>("chess_event.ccbi");
}

void VChessLevel::showBoss() { runPage<VChessBoss>(JsonValue::object({{"chess_id", m_board}})); }

// On arrival the robber whom the board knows may still be the one before.
void VChessLevel::meetRobber(bool hasArrived) {
    // The counts on display are saved before the dialog opens, because a fight leaves this page
    // and the next one has to start its counters from them.
    const ForView<> known{this, [](VChessLevel& page) {
                              MChess::countsBeforeRobber(page.m_board) = page.m_shown;
                              page.openDialog<VWChessRobber>("chess_robber.ccbi");
                          }};
    hasArrived || MChess::robberOf(m_board).isNull() ? MChess::getRobber(m_board, known) : known();
}

// The dialog gets the light on display, not what the player owns by now, so it agrees with the
// counter and does not give the outcome away. If the file does not load, nothing opens.
template <class Dialog>
void VChessLevel::openDialog(const char* file) {
    if (const Ref<Dialog> dialog = loadView<Dialog>(file))
        dialog->addTo(this, JsonValue::object(
                                {{"chess_id", m_board}, {"cell", m_view->cell()}, {"light", m_shown.light}}));
}

// Plays the difference between m_shown and the player's present counts, one flight for each count
// that changed, and lets the counters follow.
void VChessLevel::showAward() {
    setBusy(true);
    m_view->stamp();
    // A rush goes on before anything is counted: with a factor of 3 the figure walks from cell 10
    // to 13. m_shown and m_runReward stay as they are, so the gains are played after the last
    // cell.
    if (event().effect() == chess::Rush) return once(0.5, "walk", [this] { goForward(event().factor()); });
    updateBuffs();
    const MChess::Counts now = MChess::Counts::ofPlayer();
    // Taken out, so that the award of a later dialog does not play it again.
    const JsonValue reward = std::exchange(m_runReward, nullptr);
    const char* green = "drift/growth_light";
    if (now.coin != m_shown.coin) fly(*this, {"ui/item/coin.png", Tallies::CoinPlace});
    if (now.exp != m_shown.exp) fly(*this, {"ui/item/jingy.png", Tallies::ExpPlace, green});
    // A reward with "bp" flies even if the count is unchanged; "clan_exp" beside it turns the glow
    // green.
    if (now.bp != m_shown.bp || reward.has("bp"))
        fly(*this, {"text/bp.png", Tallies::BPPlace, reward.has("clan_exp") ? green : "drift/gold_light"});
    if (now.light != m_shown.light)
        fly(*this, {now.light > m_shown.light ? "ui/item/light.png" : "ui/item/light_sub.png",
                    Tallies::CurrencyPlace, "chess/flicker_4"});
    if (now.friendship != m_shown.friendship) popUp(*this, "ui/item/friendpoint.png", 0.5);
    // The counters wait a second for the flights. The counts are read anew then, so a change
    // during that second is included.
    once(1, "count", [this] { setBusy(false), revalidate(MChess::Counts::ofPlayer(), 1); });
}

// The one place that sets m_shown, so the counters and the base for the next difference stay
// together. showLight gets no count from here: it reads the player's light from MChess itself.
void VChessLevel::revalidate(const MChess::Counts& counts, double seconds) {
    m_shown = counts;
    m_pTallies->showCurrency(counts.light, seconds);
    m_pTallies->showCoin(counts.coin, seconds);
    m_pTallies->showExp({counts.exp, counts.expOfUpgrade, counts.level}, seconds);
    m_pWDriftHead->updateBP(counts.bp);
    m_pLightAwards->showLight(seconds);
}

void VChessLevel::listBuffs() {
    const auto make = [] {
        const Ref<Node> icon = SceneFile::load("chess_buff");
        if (icon) showWhileHeldInList(icon, icon->child(1));
        return icon;
    };
    const auto fill = [this](At icon, int index) {
        const ChessEvent buff = MChess::eventOfChess(m_board, m_buffCells[index]);
        showFitted(icon.child(0), buff.buffIcon(), 48);
        icon.child(1).text(buff.buffDesc());
    };
    // A quarter of the width for each cell puts four buffs in sight. The table asks for its count
    // through the callback, so it follows m_buffCells.
    m_buffs = UITable::create({.size = m_pNodeBuff->size(),
                               .cell = {m_pNodeBuff->size().width / 4, m_pNodeBuff->size().height},
                               .columns = UITable::OneRow,
                               .count = [this] { return m_buffCells.size(); },
                               .make = make,
                               .fill = fill});
    m_buffs->addTo(m_pNodeBuff);
    updateBuffs();
}

void VChessLevel::updateBuffs() {
    // The cells have to be replaced before the table is revalidated, as its callbacks read them.
    m_buffCells = MChess::buffsOfChess(m_board);
    m_buffs->revalidate(false);
    m_buffs->forceScroll(0, -static_cast<int>(m_buffCells.size()), false);
}

void VChessLevel::onMenuRoll() {
    PlayerPoints::DP() < MChess::costOfRun(m_board) ? MBag::offerMore(Pool::DP) : roll(0);
}

void VChessLevel::onMenuControl() {
    // Without a remote die the player is sent to the shop instead; the dialog itself sends no roll
    // from here.
    if (MBag::countOfId(MChess::RemoteDie) < 1)
        return confirm("遥控骰子数量不足,是否去商店购买?", MStore::pushStore);
    if (const Ref<VWChessRemote> dialog = loadView<VWChessRemote>("chess_remote.ccbi")) dialog->addTo(this);
}

void VChessLevel::onMenuAward() {
    // The board is captured by value, not through this page, which may be gone when the store is
    // left.
    MChess::showStore([board = m_board] { MChess::showChess(board, false); });
}

void VChessLevel::onMenuBack() {
    leaveBy([this] { MChess::instance()->showView(JsonValue::object({{"chess", m_board}}), nullptr); });
}
