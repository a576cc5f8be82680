/*
 * Lists the dungeon's scenes in a table, with the guild's level, its points and the tries left
 * shown beside it. The table asks MLevel for the count and for a scene by its index, so no copy of
 * the list is kept here. A change of the model reloads the scenes, then redraws the rows and then
 * the figures.
 */
#include "Classes/Modules/Guild/Mission/VWGuildLevel.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VWGuildLevel> VWGuildLevel::bindings = {
    {"m_pNodeTries", &VWGuildLevel::m_pNodeTries},   {"m_pLabelCount", &VWGuildLevel::m_pLabelCount},
    {"m_pLabelLevel", &VWGuildLevel::m_pLabelLevel}, {"m_pLabelGP", &VWGuildLevel::m_pLabelGP},
    {"m_pNodeTable", &VWGuildLevel::m_pNodeTable},   {"m_pNodeEmpty", &VWGuildLevel::m_pNodeEmpty},
};

void VWGuildLevel::onEnter() {
    VWidget::onEnter();
    // A node can enter more than once. A second pass would add another table and another follower
    // of the model.
    if (!isFirstEntry()) return;
    m_table = addGuildList(m_pNodeTable, {"guild_level_cell", 140, MLevel::countOfGuildScene,
                                          [](At row, int i) { fill(row, MLevel::guildSceneAtIndex(i)); }});
    showFacts();
    followModel([this] {
        // The reload comes first, because the rows and the count in showFacts() are both read from
        // MLevel.
        MLevel::loadGuildScene();
        m_table->refresh();
        showFacts();
    });
}

void VWGuildLevel::showFacts() {
    const int left = MGuildMission::triesLeftInDungeon();
    showShortage(at(m_pLabelCount).text(left), left < 1);
    at(m_pLabelLevel).text(MLanguage::getString("公会等级 %1%", {MGuild::level()}));
    at(m_pLabelGP).text(MLanguage::getString("公会战点 %1%", {MGuild::GP()}));
    // The tries and the note for an empty list exclude each other: one scene or more shows the
    // first, none the second.
    at(m_pNodeTries).visible(MLevel::countOfGuildScene() > 0);
    at(m_pNodeEmpty).visible(MLevel::countOfGuildScene() == 0);
}

void VWGuildLevel::fill(At row, const std::string& scene) {
    // These values pick the children of the cell, so their order is bound to the layout of
    // guild_level_cell.
    enum { Name, Terms, Drops, Status, Tries, Icon };
    enum { Go, Locked, UsedUp };
    const int level = MLevel::guildLevelOfScene(scene), left = MLevel::remainTimesOfGuildScene(scene);
    const Amount points = MLevel::GPOfScene(scene);
    row.child(Icon).picture(MLevel::iconOfGuildScene(scene));
    row.child(Name).text(MLevel::nameOfScene(scene));
    // Each of the two terms is coloured by itself, and meeting it exactly is enough: a scene of
    // level 5 is "good" at guild level 5 and "bad" at 4.
    row.child(Terms, 0)
        .text(MLanguage::getString("公会%1%级", {level}))
        .style(MGuild::level() >= level ? "good" : "bad");
    row.child(Terms, 1)
        .text(MLanguage::getString("战点%1%", {points}))
        .style(MGuild::GP() >= points ? "good" : "bad");
    row.child(Tries).text(MLanguage::getString("剩余次数 %1%", {left})).style(left < 1 ? "bad" : "plain");
    showAwardStrip(row.child(Drops), Element::elementsOfData(MLevel::dropOfGuildScene(scene)));
    // Being locked outranks being used up: a closed scene with 0 tries left shows Locked. `left`
    // counts this scene's own tries, apart from the dungeon's tries of the day, which are asked
    // below.
    const At status = row.child(Status).onlyChild(!MLevel::isGuildSceneOpen(scene) ? Locked
                                                  : left < 1                       ? UsedUp
                                                                                   : Go);
    // The day's tries are asked again at the press, since they may have run out after the row was
    // drawn. `scene` is captured as a copy because the reference ends with fill().
    status.child(Go).ready(MGuildMission::triesLeftInDungeon() > 0).pressed([scene] {
        if (MGuildMission::triesLeftInDungeon() < 1) return toast("今日公会副本次数已用完");
        MGuildMission::showGuildLevel(scene);
    });
    status.child(Locked).ready(false).pressed([=] {
        toast(MLanguage::getStringServer("guild_activity", JsonValue::list({level, points})));
    });
}
