/*
 * Runs the dialog that shows what was won and then leads on to where the player continues. The
 * type, checked at creation, picks title and button text, whether a tap beside the board closes
 * it, and which page follows. On its first entry it sets up its texts and appears at once or after
 * its delay; appear() then turns the award data into prizes and hands them to the board. One
 * button leaves it, and two more may lead to bosses.
 */
#include "Classes/Widgets/Awards/VWGain.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/PrizeBoard.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITutorial.h"

namespace {

struct Look {
    const char* title = "text/z_hdwp.png";
    const char* onward = "OK";
};
// Indexed by the dialog's type, so the order must follow that enum. An empty entry keeps both
// defaults.
constexpr Look Looks[] = {
    {},
    {.title = "text/z_bx.png"},
    {.onward = "继续漂流"},
    {"text/z_jl.png", "继续漂流"},
    {"text/z_bx.png", "继续漂流"},
    {"text/z_qywc.png", "继续漂流"},
    {"text/z_plwc.png", "选择任务"},
    {.onward = "继续漂流"},
    {.title = "text/txt_jxj.png"},
    {.title = "text/txt_awj.png"},
    {.title = "text/txt_tgjl.png"},
    {},
};
// Catches a type added without a look, but not two that are swapped.
static_assert(std::size(Looks) == VWGain::MoneyTree + 1);

// Light for a board's boss that fell fast.
Amount awardOfQuickDefeat(const std::string& board) {
    const JsonValue extra = MChess::awardOfExtra(board, MChess::defeatTimeOfBoss(board));
    // Zero where nothing remains to be had; prizes() then leaves the light out.
    return extra["remain"].asInt() > 0 ? extra["award"].asAmount() : 0;
}

}  // namespace

const ViewBindings<VWGain> VWGain::bindings = {
    {"m_pBoard", &VWGain::m_pBoard},
    {"m_pMenuItemContinue", &VWGain::m_pMenuItemContinue},
    {"m_pSpriteTitle", &VWGain::m_pSpriteTitle},
    {"m_pNodeOK", &VWGain::m_pNodeOK},
    {"m_pNodeSPAppear", &VWGain::m_pNodeSPAppear},
    {"m_pNodeSPRequest", &VWGain::m_pNodeSPRequest},
    {"m_pMenuItemSPAppear", &VWGain::m_pMenuItemSPAppear},
    {"m_pMenuItemSPRequest", &VWGain::m_pMenuItemSPRequest},
    {"onMenuContinue", &VWGain::onMenuContinue},
    {"onMenuSPAppear", &VWGain::onMenuSPAppear},
    {"onMenuSPRequest", &VWGain::onMenuSPRequest},
};

// Before the ordinary widgets and lists.
VWGain::VWGain()
    : VWidget({.swallow = true, .hide = Animation::Fade, .modal = true, .priority = -138, .isHeard = true}) {}

Ref<VWGain> VWGain::createFromCCB(int type) {
    Ref<VWGain> dialog = loadView<VWGain>("gain.ccbi");
    // An unknown type becomes a plain award, which keeps the index into Looks within range.
    if (dialog) dialog->m_type = type >= Award && type <= MoneyTree ? type : static_cast<int>(Award);
    return dialog;
}

void VWGain::tell(const JsonValue& award, std::function<void()> then) {
    const auto gain = Element::elementsOfData(award).empty() ? nullptr : createFromCCB(Award);
    // With nothing to show, or no dialog, the caller's next step runs at once, so a chain of
    // awards isn't cut.
    if (!gain) return then();
    // Set before the award is shown, so that the next step is in place however soon the dialog is
    // left.
    gain->tellWhenLeft(std::move(then));
    gain->show(award);
}

void VWGain::onEnter() {
    VWidget::onEnter();
    // A dialog may enter the scene again; its texts and its appearance are set up just once.
    if (!isFirstEntry()) return;
    updateData(JsonValue::object({{"view", "gain"}, {"type", m_type}}));
    // With a delay it stays unseen until appear(), while the title and texts below are prepared
    // already.
    setVisible(delay() <= 0);
    if (isVisible())
        appear();
    else
        once(delay(), "appear", [this] { appear(); });

    at(m_pSpriteTitle).picture(Looks[m_type].title);
    setCaption(m_pNodeOK, MLanguage::getString(Looks[m_type].onward));
    if (m_type == DriftMap) {
        at(this, 2, 3).visible(false);
        at(this, 2, 4).visible(true);
    }
    if (m_spRequest) showBossButtons();
}

void VWGain::appear() {
    setVisible(true);
    if (m_timelines) m_timelines->run("Default");
    // For 0.6 seconds a tap beside the board does nothing, so a tap meant for the page before
    // can't close the award unread.
    once(0.6, "read", [this] { m_isRead = true; });
    if (!m_pBoard) return;
    // Before the title is placed, as its height depends on how many prizes the board holds.
    m_pBoard->show(prizes());
    at(m_pSpriteTitle).place(m_pBoard->placeOfTitle());
}

void VWGain::showBossButtons() {
    const int requests = MSPBoss::countOfRequest();
    const bool hasBoss = MDrift::hasSPBoss();
    if (requests == 0 && !hasBoss) return;
    // One button at most is shown. An own boss comes first if no request waits, or if just one
    // does and the boss is already shared. With one request and an unshared boss, or with two
    // requests, the requests win.
    const bool ownFirst = hasBoss && requests < 2 && (MDrift::isSPBossShared() || requests == 0);
    at(ownFirst ? m_pNodeSPAppear : m_pNodeSPRequest).visible(true);
}

std::vector<Prize> VWGain::prizes() const {
    std::vector<Prize> prizes;
    // Put in front of the other prizes, and only if it isn't zero. On the stage the board sorts by
    // rank, so the lead then holds only among equals.
    if (const Amount light = m_type == DiceBoard ? awardOfQuickDefeat(value()["chess_id"].toText()) : 0)
        prizes.push_back({.element = {.type = Element::Light, .count = light},
                          .note = MLanguage::getString("(迅速讨伐奖励)")});
    for (const Element& item : Element::elementsOfData(value()))
        prizes.push_back(
            {.element = item,
             .isDoubled = item.type == Element::Money && m_spDouble && MSPBoss::isDoubleSPCoin()});
    return prizes;
}

// Beside the dialog too, so that one award after the other is taken with the finger in one place.
void VWGain::touchEnded(Touch& touch) {
    // The other types lead somewhere or ask for a choice, so they wait for their button.
    const bool onlyTells = m_type == Award || m_type == Chest;
    // Where the touch began counts: a drag from the board outwards doesn't close it. Once leaving,
    // a second tap has no effect.
    if (onlyTells && m_isRead && !isLeaving() && m_pBoard && !m_pBoard->covers(touch.start()))
        onMenuContinue();
}

void VWGain::onMenuSPRequest() {
    // Has to be in the data before value() is passed on to the report.
    updateData(JsonValue::object({{"tab", 2}}));
    MSPBoss::showReport(value());
}

void VWGain::onMenuSPAppear() { MSPBoss::showMyBoss(value()); }

void VWGain::onMenuContinue() {
    // A lesson that pointed here is over; only hidden, it would go on blocking the page.
    UITutorial::instance()->destroy(0.2);
    const std::string area = value()["area"].asText(), subArea = value()["subArea"].asText();
    // If the boss can't be attacked, a quick drift falls through to the plain exit() below.
    if (m_type == QuickDrift && MDrift::canAttackBoss(area, subArea))
        MDrift::showScene(area, subArea);
    else if (m_type == DiceBoard)
        MChess::instance()->showView(JsonValue::object({{"chess", value()["chess_id"]}}), nullptr);
    else if (m_type == MoneyTree)
        MMoneyTree::isOpen() ? MMoneyTree::instance()->showView() : goHome();
    else
        exit();
    // These two types don't call exit(): if the dialog is still here after the page was asked for,
    // home is the way out.
    if (m_type == DiceBoard || m_type == MoneyTree) ifStillHere(*this, [] { goHome(); });
}
