/*
 * Builds a pop-up menu from one constant table, whose rows tie a feature to a column, a caption
 * picture and the conditions for showing it. onLoaded() walks the table and places a cell for each
 * shown entry whose column exists; pressing a cell opens that entry's feature. hasNew() asks the
 * same table whether a feature has news. onEnter() grows the page out of a corner, and exit()
 * shrinks it back and removes it.
 */
#include "Classes/Modules/Menu/VWMenuPage.h"

#include <algorithm>
#include <array>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/City/Features.h"
#include "Classes/Modules/Menu/VCityPacks.h"
#include "Classes/Modules/Menu/VWSound.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Easing.h"
#include "engine/core/Text.h"
#include "libs/UI/UITool.h"

struct MenuEntry {
    // The values serve both as child indices under m_pNodeColumns and as indices into the row
    // counters, so their order must follow the scene's. ColumnCount stays last because it sizes
    // the counters.
    enum Column { Player, Hero, Equipment, Possessions, Gains, Main, ColumnCount };

    Column column;
    // Held by reference, so the feature must outlive the table; the two dialogs below are
    // therefore named objects at namespace scope and not temporaries.
    const Feature& feature;
    const char* caption;            // text/cd_1/cd_….png
    const char* ground = nullptr;   // ui/arena/cd_d_….png in place of the cell's own.
    bool needsInvitations = false;  // The publisher may switch these off.

    bool isShown() const {
        // This gate closes the whole column, on top of each feature's own condition, in step with
        // the line that onLoaded() hides.
        if (column == Equipment && !Gates::EquipMerge.isOpen()) return false;
        return feature.isOpen() && !(needsInvitations && leadingInt(MPlayerData::inviteOfStem()) == 1);
    }
};

namespace {

// Each instantiation is a plain function without arguments, which is the form a Feature is given
// here. When the dialog can't be created, nothing opens.
template <class Dialog>
void showDialog() {
    if (const auto dialog = Dialog::createFromCCB()) dialog->show({}, {.zOrder = 101});
}

const Feature SettingsDialog{"设置", showDialog<VWSound>};
const Feature GiftCodeDialog{"兑换码", showDialog<VCityPacks>};

// Table order is the order from top to bottom within a column. A hidden entry takes no row, so
// those below it move up: with all of the first column shown, "sz" is row 3 at y = -348; without
// "yq" it is row 2 at -232.
const MenuEntry MenuEntries[] = {
    {MenuEntry::Player, Features::PlayerCard, "xx"},
    {MenuEntry::Player, Features::Friends, "hy"},
    {.column = MenuEntry::Player, .feature = Features::InviteCode, .caption = "yq", .needsInvitations = true},
    {MenuEntry::Player, SettingsDialog, "sz"},
    {MenuEntry::Player, Features::BeStrong, "bq", "y"},
    {MenuEntry::Hero, Features::Heroes, "wj", "y"},
    {MenuEntry::Hero, Features::Strengthening, "qh", "y"},
    {MenuEntry::Hero, Features::Awakening, "jx", "y"},
    {MenuEntry::Hero, Features::Potential, "wjql", "y"},
    {MenuEntry::Hero, Features::Lineups, "zr", "y"},
    {MenuEntry::Equipment, Features::Equipment, "zb"},
    {MenuEntry::Equipment, Features::Spirits, "wdyq", "z"},
    {MenuEntry::Equipment, Features::Forge, "dz"},
    {MenuEntry::Equipment, Features::EquipStrengthening, "zbqh"},
    {MenuEntry::Equipment, Features::Inlay, "xq"},
    {MenuEntry::Possessions, Features::Bag, "bb"},
    {MenuEntry::Possessions, Features::Handbook, "tj"},
    {MenuEntry::Possessions, Features::Help, "gl"},
    {MenuEntry::Possessions, Features::Story, "jq"},
    {MenuEntry::Gains, Features::Summoning, "zh", "y"},
    {MenuEntry::Gains, Features::Store, "sr"},
    {MenuEntry::Gains, Features::Tasks, "rw"},
    {.column = MenuEntry::Gains, .feature = GiftCodeDialog, .caption = "dhm", .needsInvitations = true},
    {MenuEntry::Gains, Features::Expeditions, "wjts", "z"},
    {MenuEntry::Main, Features::Guild, "c_gh"},
    {MenuEntry::Main, Features::Campaign, "c_zc"},
    {MenuEntry::Main, Features::Drift, "c_pl"},
    {MenuEntry::Main, Features::Arena, "c_jjc"},
    {MenuEntry::Main, Features::Farm, "c_nc"},
};

}  // namespace

const ViewBindings<VWMenuPage> VWMenuPage::bindings = {
    {"m_pNodeColumns", &VWMenuPage::m_pNodeColumns},
    {"m_pNodeEquipLine", &VWMenuPage::m_pNodeEquipLine},
    {"m_pMenuItemClose", &VWMenuPage::m_pMenuItemClose},
    {"onMenuClose", &VWMenuPage::exit},
};

// Needs no page of its own, since it reads only the table, and stops at the first feature with
// news.
bool VWMenuPage::hasNew() {
    return std::ranges::any_of(MenuEntries,
                               [](const MenuEntry& entry) { return entry.feature.countOfNews() > 0; });
}

void VWMenuPage::onLoaded() {
    m_pNodeEquipLine->setVisible(Gates::EquipMerge.isOpen());
    std::array<int, MenuEntry::ColumnCount> rows{};
    for (const MenuEntry& entry : MenuEntries) {
        Node* column = at(m_pNodeColumns, entry.column).node();
        // The counter advances only for entries that are shown, which is what closes the gaps.
        if (column && entry.isShown()) addEntry(*column, entry, rows[entry.column]++);
    }
}

void VWMenuPage::addEntry(Node& column, const MenuEntry& entry, int row) {
    constexpr float RowHeight = 116;
    const Ref<Node> cell =
        SceneFile::load(entry.column == MenuEntry::Main ? "menu_page_main_cell.ccbi" : "menu_page_cell.ccbi");
    // The cell's scene must keep this layout: the button is the first child of child 0, the
    // caption picture is child 1 and the mark for news is child 2.
    auto* button = at(cell, 0, 0).as<UIMenuItemImage>();
    if (!button) return;
    if (entry.ground)
        button->setNormalImage(Sprite::create(formatText("ui/arena/cd_d_%1%.png", {entry.ground})));
    button->notes().member = entry.feature.name;
    // Capturing by reference holds good after the loop because the entries live in a constant
    // table for the whole run.
    at(button).pressed([&entry] { entry.feature.open(); });
    at(cell, 1).picture(formatText("text/cd_1/cd_%1%.png", {entry.caption}));
    at(cell, 2).visible(entry.feature.countOfNews() > 0);
    cell->setPosition(0, -RowHeight * static_cast<float>(row));
    column.addChild(cell);
}

void VWMenuPage::onEnter() {
    VWidget::onEnter();
    // The sound and the opening motion belong to the first entry; a page that enters again keeps
    // its place and size.
    if (!isFirstEntry()) return;
    MSound::playSound("slide.mp3");
    // Position and scaling both work from the anchor, so with the anchor at {1, 1} the page grows
    // out of the upper right corner instead of its middle.
    setPlacedByAnchor(true);
    setAnchor({1, 1});
    setPosition(Director::DesignSize.at({1, 1}));
    setScale(0);
    // Overshoots to 1.05 and settles at 1, in 0.3 seconds altogether.
    run(act::sequence({act::scaleTo(0.2, 1.05f)->ease(ease::in, 2), act::scaleTo(0.1, 1)}));
}

void VWMenuPage::exit() {
    // A second call during the closing motion returns here, so it can't start the motion over.
    if (std::exchange(m_isClosing, true)) return;
    // Disables every node below the page, so that no entry can be pressed while it shrinks; the
    // page itself stays touchable.
    UITool::walk(*this, [this](Node& node) { node.setTouchEnabled(&node == this); });
    // The opening motion may still be running and would compete with the closing one for the
    // scale.
    stopActions();
    run(act::sequence({act::scaleTo(0.1, 1.05f), act::scaleTo(0.2, 0)->ease(ease::in, 2), act::remove()}));
}
