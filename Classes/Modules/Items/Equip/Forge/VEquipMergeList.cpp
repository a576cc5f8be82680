/*
 * Lists the recipes, one to a row, and leads to the forge. RecipeGrid does the common work: it
 * asks its subclass for the ids, keeps them, and fills rows and answers taps by index into them.
 * The list with tabs keeps its tab, kind and stars in EquipPages::recipeChoice(), writing each
 * change there, so that it opens again as it was left. The list of gems uses no filters and sets
 * that shared choice to the gem tab.
 */
#include "Classes/Modules/Items/Equip/Forge/VEquipMergeList.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Items/EquipCard.h"

namespace {

enum RecipeRowTag {
    RowPicture,
    RowPlate,
    RowName,
    RowStars,
    RowStat,
    RowCareers,
    RowSlot,
    RowHeld,
    RowState,
    RowButton
};
constexpr int RulesOfEquipment = 3;

// Beside the kinds of weapons, armour and helmets.
Ref<Node> careersOfKind(int kind) {
    // Indexed by the kind, so the rows must match kindOfRecipe(): kind 0 is all and has no icon,
    // kind 2 stands for careers 2 and 3.
    const std::vector<int> Careers[] = {{}, {1}, {2, 3}, {4}};
    const Ref<Node> icons = make<Node>();
    std::vector<At> marks;
    for (const int career : Careers[kind]) {
        icons->addChild(make<Sprite>(), 0, career);
        marks.push_back(at(icons, career));
        showFitted(marks.back(), MEquip::careerPicture(career), 48);
    }
    takeTurns(marks);
    return icons;
}

// The player's filters on that tab. A kind goes along only to where it means the same.
EquipPages::RecipeChoice choiceOnTab(int tab) {
    EquipPages::RecipeChoice choice = EquipPages::recipeChoice();
    // Compared before the tab is overwritten. From weapons to helmets kind 2 stays, as both have
    // the same names; on to the treasures it falls back to 0. Stars and the way back to the hero
    // go along in any case.
    if (kindsOfTab(tab) != kindsOfTab(choice.tab)) choice.kind = 0;
    choice.tab = tab;
    return choice;
}

// The lesson lights the first row, which is best something that the player lacks and can make.
void putNewcomerFirst(std::vector<std::string>& recipes) {
    const auto newcomer = std::ranges::find_if(
        recipes, [](const std::string& id) { return Product::of(id).held == 0 && !shortageOf(id); });
    // Moves that one to the front and the ones before it back by one: A, B, C, D with C as
    // newcomer becomes C, A, B, D. Without a newcomer the order stays.
    if (newcomer != recipes.end()) std::rotate(recipes.begin(), newcomer, newcomer + 1);
}

}  // namespace

void RecipeGrid::showRecipes(Form form, float left) {
    form.ground = "smithy";
    form.emptyText = "没有这样的图纸，换个条件看看";
    form.cellFile = "equipMerge_cell";
    // The area is as wide as a cell, which makes the single column. Just its left edge differs
    // between the pages, to leave room for the tabs.
    form.area = {left, 40, 990, 575};
    form.cell = {990, 160};
    form.columns = 1;
    showGrid(std::move(form));
}

int RecipeGrid::list() {
    // Kept until the next listing, since fill() and tapped() get no more than an index into it.
    m_recipes = listRecipes();
    return static_cast<int>(m_recipes.size());
}

void RecipeGrid::fill(At row, int index) {
    const std::string& recipe = m_recipes[index];
    const Product product = Product::of(recipe);
    const char* shortage = shortageOf(recipe);
    showFramed(row.child(RowPicture).opacity(shortage ? 128 : 255), product.picture, product.stars);
    // Something without stars still gets the plate of the first quality.
    row.child(RowPlate).picture(plateOfQuality(std::max(1, product.stars)));
    row.child(RowName).text(product.name).color(colorOfQuality(product.stars));
    row.child(RowStars).firstChildren(product.stars);
    row.child(RowStat).text(product.amount > 0 ? product.stat + "+" + std::to_string(product.amount)
                                               : product.stat);
    showCareers(row.child(RowCareers), recipe, 44);
    row.child(RowSlot).text(product.isGem ? MLanguage::getString("部位：") + product.slot : "");
    row.child(RowHeld).text(wordsAnd("持有数", product.held));
    showShortage(row.child(RowState).text(MLanguage::getString(shortage ? shortage : "素材齐全")), shortage,
                 GoodColor);
    // The look alone changes with a shortage. The tap opens the forge either way, where the player
    // sees what is lacking.
    row.child(RowButton).picture(shortage ? "ui/kit/medium_blue.png" : "ui/kit/medium_gold.png");
    row.child(RowButton, 0).text(MLanguage::getString(shortage ? "查看" : product.isGem ? "合成" : "锻造"));
}

void RecipeGrid::tapped(int index) { EquipPages::showEquipMergeDetail(m_recipes[index]); }

const ViewBindings<VEquipMergeList> VEquipMergeList::bindings = {
    {"m_pMenuBase", &VEquipMergeList::m_pMenuBase},
    {"onMenuDes", &VEquipMergeList::onMenuDes},
};

void VEquipMergeList::onEnter() {
    RecipeGrid::onEnter();
    if (!isFirstEntry()) return;
    // Tabs count from 1 and the buttons from 0, hence the shifts by one below: the gems are tab 5
    // and button 4.
    const int tab = EquipPages::recipeChoice().tab;
    if (m_pMenuBase)
        m_pMenuBase->addChild(Tabs::create({.names = {"武器", "盔甲", "头盔", "家宝", "宝石"},
                                            .step = {0, -84},
                                            .current = tab - 1,
                                            .allows = [this](int index) { return mayOpen(index + 1); },
                                            .chosen = [this](int index) { onMenuSel(index + 1); }}));
    // Called directly, without mayOpen(), so the remembered tab opens even when it has no recipe
    // to show.
    onMenuSel(tab);
    if (Lessons::Merging.isDue()) guideOnceSettled([this] { guideToFirstRecipe(); });
}

void VEquipMergeList::guideToFirstRecipe() {
    // While the lesson is running the list must not scroll, or the lit first row would move away
    // from under the light.
    setScrolling(!Lesson::teach("recipes", buttonAt(0), EquipPages::guide()));
}

bool VEquipMergeList::mayOpen(int tab) const {
    // Tried with the filters that would go along, without changing the shared choice: with a
    // filter of 3 stars, a tab that has no recipe of 3 stars stays shut.
    if (!recipesOf(choiceOnTab(tab)).empty()) return true;
    toast(nameAmong({"暂时无材料进行【武器】锻造", "暂时无材料进行【盔甲】锻造", "暂时无材料进行【头盔】锻造",
                     "暂时无材料进行【家宝】锻造", "暂时无材料进行【宝石】锻造"},
                    tab - 1));
    return false;
}

void VEquipMergeList::onMenuSel(int tab) {
    // Stored first, then read through the reference: the form below starts its menus from the kind
    // and stars that survived the change of tab.
    const EquipPages::RecipeChoice& choice = EquipPages::recipeChoice() = choiceOnTab(tab);
    showRecipes({.title = "锻造",
                 .filter = {.names = kindsOfTab(tab),
                            .initial = choice.kind,
                            .picture = tab < MEquip::Treasure ? careersOfKind : nullptr},
                 .order = {.names = namesOf(MEquip::STAR_COUNT + 1, nameOfStars), .initial = choice.stars},
                 .ordersByStars = true},
                238);
}

std::vector<std::string> VEquipMergeList::listRecipes() {
    EquipPages::RecipeChoice& choice = EquipPages::recipeChoice();
    // Runs whenever the grid asks for its rows. The menus' present state is written back to the
    // shared choice before filtering, which is how the filters outlast the page.
    choice.kind = filter();
    choice.stars = order();
    std::vector<std::string> recipes = recipesOf(choice);
    if (Lessons::Merging.isDue()) putNewcomerFirst(recipes);
    return recipes;
}

void VEquipMergeList::onMenuDes() { VWRule::showRule(RulesOfEquipment); }

void VEquipMergeList::onMenuBack() {
    const EquipPages::RecipeChoice& choice = EquipPages::recipeChoice();
    // A pushed list lies over the page it came from and is just taken off. Otherwise the way leads
    // to the hero's page, if one was given, or to the city.
    if (isPushed()) return popScene();
    leaveBy(choice.heroPage.orElse(EquipPages::backToCity));
}

const ViewBindings<VGemMergeList> VGemMergeList::bindings = {};

void VGemMergeList::onEnter() {
    RecipeGrid::onEnter();
    if (!isFirstEntry()) return;
    // The way back from a gem leads to the list of all recipes, which then opens at the gems.
    EquipPages::recipeChoice() = {.tab = GemTab};
    showRecipes({.title = "宝石合成"}, 145);
}

// Goes by a choice of its own, with kind and stars at 0, so all known gem recipes appear.
std::vector<std::string> VGemMergeList::listRecipes() { return recipesOf({.tab = GemTab}); }

void VGemMergeList::onMenuBack() { EquipPages::backToCity(); }
