/*
 * Turns the game's own tables into five gallery pages: two with the figures of the hero table, one
 * for each model column, and three with the effects that a skill or buff column names. namesIn
 * gives the distinct names and placeInGrid lays them out from the top left. The tables are read
 * when a page is opened, so a new name in a table shows up without a change here.
 */
#include <set>

#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/text/Label.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIMenu.h"
#include "tools/gallery/Gallery.h"

namespace {

const std::string figuresFolder = "download/animates/hero/";

// What the rows of a table name in one column, each once.
std::set<std::string> namesIn(const char* file, const char* column) {
    Table table(file);
    table.load();
    std::set<std::string> names;
    for (const auto& [id, row] : table.rows().members()) names.insert(row[column].asText());
    // Rows that name nothing share one empty entry, which would otherwise become a figure or an
    // effect without a file.
    names.erase("");
    return names;
}

Ref<Node> makeMeadow() { return make<ColorLayer>(Color{96, 128, 88}, 255, Size{1280, 720}); }

// Whole division gives the row, counted from the top. With 18 columns of 71 by 106, index 0 lies
// at 35.5, 624, and index 18 starts the second row at 35.5, 518.
Vec2 placeInGrid(size_t index, size_t columns, Size cell) {
    return {(index % columns + 0.5f) * cell.width, 730 - (index / columns + 1) * cell.height};
}

// Every figure of the hero table from one side, and a button for each motion.
Ref<Node> makeCastPage(const char* modelColumn) {
    const Ref<Node> page = makeMeadow();
    // Weak, because the button handlers below take this list along: the figures belong to the
    // page, and no handler should keep them alive.
    std::vector<Weak<CCHierarchiesSprite>> figures;
    for (const std::string& model : namesIn("json/samurai_list.json", modelColumn)) {
        const Ref<CCHierarchiesSprite> figure = CCHierarchiesSprite::create(figuresFolder, model);
        figure->setScale(0.34f);
        figure->setPosition(placeInGrid(figures.size(), 18, {71, 106}));
        figure->play("idle", {.loops = true});
        page->addChild(figure);
        figures.emplace_back(figure);
    }
    const Ref<UIMenu> menu = UIMenu::create();
    menu->setPosition(0, 0);
    float x = 70;
    for (const char* motion :
         {"idle", "run", "attack", "attack2", "skill", "be_atk", "defense", "weak", "win"}) {
        // Each handler gets its own copy of the list as it is now, so the buttons have to be made
        // after the last figure has been added.
        const Ref<MenuItem> button = GalleryPage::makeButton(motion, [figures, motion] {
            for (const auto& figure : figures) figure->play(motion, {.loops = true});
        });
        button->setScale(0.85f);
        // exchange gives the old x and moves on by 142, so the nine buttons stand from 70 to 1206.
        button->setPosition(std::exchange(x, x + 142), 40);
        menu->addChild(button);
    }
    page->addChild(menu);
    return page;
}

// The effects that a table names, each on a bandit.
Ref<Node> makeEffectsPage(const char* file, const char* column, double slowness) {
    const Ref<Node> page = makeMeadow();
    size_t index = 0;
    for (const std::string& name : namesIn(file, column)) {
        const Ref<Node> place = make<Node>();
        // The bandit, the effect and the label all hang on this node and shrink with it: the
        // label's size of 40 shows as 20, and its offset of 34 as 17.
        place->setScale(0.5f);
        place->setPosition(placeInGrid(index++, 8, {160, 174}));
        page->addChild(place);
        playEffect(place,
                   {.folder = figuresFolder, .name = "card_8011_f", .animation = "idle", .loops = true});
        // One column can name both kinds: a .plist goes to the particles, any other name to an
        // animation.
        if (name.ends_with(".plist"))
            place->addChild(Particles::create("download/particles/" + name));
        else
            playEffect(
                place,
                {.folder = "download/animates/effects/", .name = name, .speed = 1 / slowness, .loops = true});
        // Cuts the ending off, so "a.plist" reads "a"; without a dot, find gives npos and the
        // whole name stays.
        const Ref<Label> label = make<Label>(name.substr(0, name.find('.')), 40);
        label->setPosition(0, -34);
        place->addChild(label);
    }
    return page;
}

const GalleryPage castPage("cast", [] { return makeCastPage("model_f"); });
const GalleryPage rearPage("cast_rear", [] { return makeCastPage("model_b"); });
// A slowness of 1.8 becomes a speed of about 0.56, 3 a third and 2 a half. It reaches the
// animations only, not the particles or the bandits.
const GalleryPage castingsPage("castings",
                               [] { return makeEffectsPage("json/skill_list.json", "effects1", 1.8); });
const GalleryPage hitsPage("hits", [] { return makeEffectsPage("json/skill_list.json", "effects2", 3); });
const GalleryPage buffsPage("buffs", [] { return makeEffectsPage("json/buff.json", "efficiency", 2); });

}  // namespace
