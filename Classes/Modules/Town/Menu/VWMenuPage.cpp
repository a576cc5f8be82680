/*
 * Builds the menu page from a single table, in which each entry names its column, its feature and
 * its pictures. Loading the page turns every entry that is shown into a cell, and a press on the
 * cell opens the feature. hasNew() reads the same table without needing a page, so the mark
 * outside and the dots inside follow the same rule. The page grows out of its top right corner and
 * shrinks back into it.
 */
#include "Classes/Modules/Town/Menu/VWMenuPage.h"

#include <algorithm>
#include <array>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/Menu/VCityPacks.h"
#include "Classes/Modules/Town/Menu/VWSound.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/UI/UITool.h"

struct MenuEntry {
    // The values index the arrays in onLoaded(), so a new column needs its node at the same place
    // there. ColumnCount must stay last, as it gives their size.
    enum Column { Player, Hero, Equipment, Possessions, Gains, Main, ColumnCount };

    Column column;
    const char* name;  // As scripts and logs know it.
    const Feature& feature;
    const char* caption;            // text/cd_1/cd_….png
    const char* ground = nullptr;   // ui/arena/cd_d_….png in place of the cell's own.
    bool needsInvitations = false;  // The publisher may switch these off.

    bool isShown() const {
        // The whole column goes while the gate is closed, even where a feature in it is open by
        // itself. onLoaded() tests the same gate to close the gap, and the two must agree.
        if (column == Equipment && !Gates::EquipMerge.isOpen()) return false;
        return feature.isOpen() && !(needsInvitations && GameTerms::isSwitchedOff(GameTerms::inviteOfStem()));
    }
};

namespace {

// Wraps a dialog in a plain function that a Feature can be made from. A dialog that could not be
// created is passed over.
template <class Dialog>
void showDialog() {
    if (const auto dialog = Dialog::createFromCCB()) dialog->show({}, {.zOrder = 101});
}

// These two are dialogs, not pages from Features; as Feature objects they fit the table like the
// rest. The table keeps references to them, so they must live as long as it does.
const Feature SettingsDialog{showDialog<VWSound>};
const Feature GiftCodeDialog{showDialog<VCityPacks>};

// The order within a column is the order of its rows from the top. Entries that set
// needsInvitations name their fields, which lets them leave out the ground before it.
const MenuEntry MenuEntries[] = {
    {MenuEntry::Player, "onMenuPlayer", Features::PlayerCard, "xx"},
    {MenuEntry::Player, "onMenuFriend", Features::Friends, "hy"},
    {.column = MenuEntry::Player,
     .name = "onMenuInvite",
     .feature = Features::InviteCode,
     .caption = "yq",
     .needsInvitations = true},
    {MenuEntry::Player, "onMenuSetting", SettingsDialog, "sz"},
    {MenuEntry::Player, "onMenuBeStrong", Features::BeStrong, "bq", "y"},
    {MenuEntry::Hero, "onMenuHero", Features::Heroes, "wj", "y"},
    {MenuEntry::Hero, "onMenuHeroStren", Features::Strengthening, "qh", "y"},
    {MenuEntry::Hero, "onMenuAwake", Features::Awakening, "jx", "y"},
    {MenuEntry::Hero, "onMenuPotential", Features::Potential, "wjql", "y"},
    {MenuEntry::Hero, "onMenuFormation", Features::Lineups, "zr", "y"},
    {MenuEntry::Equipment, "onMenuEquip", Features::Equipment, "zb"},
    {MenuEntry::Equipment, "onMenuGoblin", Features::Spirits, "wdyq", "z"},
    {MenuEntry::Equipment, "onMenuEquipForge", Features::Forge, "dz"},
    {MenuEntry::Equipment, "onMenuEquipStren", Features::EquipStrengthening, "zbqh"},
    {MenuEntry::Equipment, "onMenuEquipInlay", Features::Inlay, "xq"},
    {MenuEntry::Possessions, "onMenuBag", Features::Bag, "bb"},
    {MenuEntry::Possessions, "onMenuIllustration", Features::Handbook, "tj"},
    {MenuEntry::Possessions, "onMenuRaiders", Features::Help, "gl"},
    {MenuEntry::Possessions, "onMenuJuQing", Features::Story, "jq"},
    {MenuEntry::Gains, "onMenuEgg", Features::Summoning, "zh", "y"},
    {MenuEntry::Gains, "onMenuStore", Features::Store, "sr"},
    {MenuEntry::Gains, "onMenuTask", Features::Tasks, "rw"},
    {.column = MenuEntry::Gains,
     .name = "onMenuCode",
     .feature = GiftCodeDialog,
     .caption = "dhm",
     .needsInvitations = true},
    {MenuEntry::Gains, "onMenuExploration", Features::Expeditions, "wjts", "z"},
    {MenuEntry::Main, "onMenuGuild", Features::Guild, "c_gh"},
    {MenuEntry::Main, "onMenuLevel", Features::Campaign, "c_zc"},
    {MenuEntry::Main, "onMenuDrift", Features::Drift, "c_pl"},
    {MenuEntry::Main, "onMenuArena", Features::Arena, "c_jjc"},
    {MenuEntry::Main, "onMenuFarm", Features::Farm, "c_nc"},
};

}  // namespace

const ViewBindings<VWMenuPage> VWMenuPage::bindings = {
    {"m_pSpriteBg", &VWMenuPage::m_pSpriteBg},
    {"m_pNodePlayer", &VWMenuPage::m_pNodePlayer},
    {"m_pNodeHero", &VWMenuPage::m_pNodeHero},
    {"m_pNodeEquip", &VWMenuPage::m_pNodeEquip},
    {"m_pNodeOwn", &VWMenuPage::m_pNodeOwn},
    {"m_pNodeGain", &VWMenuPage::m_pNodeGain},
    {"m_pNodeMain", &VWMenuPage::m_pNodeMain},
    {"m_pNodeEquipLine", &VWMenuPage::m_pNodeEquipLine},
    {"m_pMenuItemClose", &VWMenuPage::m_pMenuItemClose},
    {"onMenuClose", &VWMenuPage::exit},
};

bool VWMenuPage::hasNew() {
    // Entries that are not shown don't count, or the mark would promise something that the player
    // can't find on the page.
    return std::ranges::any_of(MenuEntries, [](const MenuEntry& entry) {
        return entry.isShown() && entry.feature.countOfNews() > 0;
    });
}

void VWMenuPage::onLoaded() {
    if (!Gates::EquipMerge.isOpen()) leaveOutEquipment();
    // In the order of MenuEntry::Column. A column whose node is missing is skipped with its
    // entries.
    const std::array<Node*, MenuEntry::ColumnCount> columns{m_pNodePlayer, m_pNodeHero, m_pNodeEquip,
                                                            m_pNodeOwn,    m_pNodeGain, m_pNodeMain};
    // The next free row of each column. It moves on only for entries that are shown, so hidden
    // ones leave no hole: without the invitation entry, the settings move up from row 3 to row 2.
    std::array<int, MenuEntry::ColumnCount> rows{};
    for (const MenuEntry& entry : MenuEntries)
        if (Node* column = columns[entry.column]; column && entry.isShown())
            addEntry(*column, entry, rows[entry.column]++);
}

// The columns at its left close the gap.
void VWMenuPage::leaveOutEquipment() {
    // The step from the hero column to the equipment column. With these at x 200 and 350 the gap
    // is 150: the hero column lands where the equipment stood, the player column follows by the
    // same step, and the background becomes 150 narrower.
    const Vec2 gap = m_pNodeEquip->position() - m_pNodeHero->position();
    m_pNodeEquipLine->setVisible(false);
    for (Node* column : {m_pNodePlayer.get(), m_pNodeHero.get()})
        column->setPosition(column->position() + gap);
    m_pSpriteBg->setSize({m_pSpriteBg->size().width - gap.x, m_pSpriteBg->size().height});
}

void VWMenuPage::addEntry(Node& column, const MenuEntry& entry, int row) {
    constexpr float RowHeight = 116;
    const Ref<Node> cell =
        SceneFile::load(entry.column == MenuEntry::Main ? "menu_page_main_cell.ccbi" : "menu_page_cell.ccbi");
    // Both cell layouts must keep this order of children: the button inside the first, then the
    // caption, then the dot. A cell without its button is dropped, and its row stays empty.
    auto* button = at(cell, 0, 0).as<UIMenuItemImage>();
    if (!button) return;
    if (entry.ground)
        button->setNormalImage(Sprite::create(formatText("ui/arena/cd_d_%1%.png", {entry.ground})));
    button->notes().member = entry.name;
    // The reference outlives the button, since the entries lie in a static table.
    at(button).pressed([&entry] { entry.feature.open(); });
    at(cell, 1).picture(formatText("text/cd_1/cd_%1%.png", {entry.caption}));
    if (auto* dot = at(cell, 2).as<RedDot>()) dot->setLit(entry.feature.countOfNews() > 0);
    // Rows run downwards from the column's node: row 0 lies at 0, row 2 at -232.
    cell->setPosition(0, -RowHeight * static_cast<float>(row));
    column.addChild(cell);
}

void VWMenuPage::onEnter() {
    VWidget::onEnter();
    // Only the first entry plays the opening; coming back to the page leaves it as it stands.
    if (!isFirstEntry()) return;
    MSound::playSound("slide.mp3");
    // Anchor and position both lie in the top right corner, so that scaling keeps this corner
    // fixed.
    setPlacedByAnchor(true);
    setAnchor({1, 1});
    setPosition(Director::DesignSize.at({1, 1}));
    setScale(0);
    run(act::sequence({act::scaleTo(0.2, 1.05f)->ease(ease::in, 2), act::scaleTo(0.1, 1)}));
}

void VWMenuPage::exit() {
    // The exchange returns the former value, so the first call goes on and any later one ends
    // here.
    if (std::exchange(m_isClosing, true)) return;
    // Nothing on the page can be pressed any more, but the page itself still takes touches, which
    // keeps them from what lies behind while it shrinks.
    UITool::walk(*this, [this](Node& node) { node.setTouchEnabled(&node == this); });
    // Ends an opening that may still be running, which would otherwise pull at the scale too. It
    // has to come before the closing is run, or it would stop that as well.
    stopActions();
    liftShade();
    // The opening in reverse, with its own removal at the end, as VWidget::exit() is not called
    // here.
    run(act::sequence({act::scaleTo(0.1, 1.05f), act::scaleTo(0.2, 0)->ease(ease::in, 2), act::remove()}));
}
