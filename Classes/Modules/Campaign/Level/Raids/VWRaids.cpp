/*
 * Plays the result of a sweep as a timed sequence: a progress bar, then experience and currencies,
 * then items, and at last a stamp. play() sets the timers from the number of sweeps and locks the
 * buttons until the stamp falls. Sweeping again keeps the dialog open: sweepAgain() sends the
 * request, and replay() stores the new answer in m_sweep and starts play() once more. The rewards
 * come from m_sweep, but levels and bars come from the player's and heroes' current data.
 */
#include "Classes/Modules/Campaign/Level/Raids/VWRaids.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UITool.h"

namespace {

// These numbers address children of the loaded panel, so they have to change together with its
// scene file. Nothing here uses 3.
enum ResultTag { ResultHeroes, ResultCurrencies, ResultPlayer = 4 };
enum HeroPlaceTag { PlaceHero, PlaceBar, PlaceGain };

std::string gained(Amount amount) { return formatText("+%1%", {amount}); }

}  // namespace

void VWRaids::onEnter() {
    VWidget::onEnter();
    // Entering again must not restart the sequence or put a second effect on the node.
    if (!isFirstEntry()) return;
    playEffect(m_pNodeProgress,
               {.folder = "download/animates/level/", .name = "sweep", .place = {640, 500}, .loops = true});
    m_sweep = value();
    play();
}

// Ten sweeps run for 3.5 seconds, with the result at 4, the items at 4.2 and the stamp at 4.5; a
// single one runs for 0.5, with the stamp at 1.5. A new level delays the stamp to 3 seconds if it
// would come sooner.
void VWRaids::play() {
    allowButtons(false);
    m_pNodeResult->removeAllChildren();
    m_pNodeItems->removeAllChildren();
    if (auto* below = dynamic_cast<View*>(parent())) below->updateData({});

    const int times = m_sweep["times"].asInt();
    const double seconds = times > 1 ? 3.5 : 0.5;
    showProgress(times, seconds);
    once(seconds + 0.5, "result", [this] { showResult(); });
    once(seconds + 0.7, "items", [this] { showItems(); });
    // The words that celebrate a new level stand in the same place.
    constexpr double LevelIsCelebrated = 3;
    // Experience starts over with each level, so having less than was just gained means that a
    // level was passed: 30 left after gaining 50. This needs the player's data to be updated
    // already.
    const bool isNewLevel = MPlayerData::exp() < m_sweep["award"]["exp"].asAmount();
    once(std::max(seconds + 1, isNewLevel ? LevelIsCelebrated : 0), "stamp", [this] {
        // The table is made only when there are items, hence the check.
        if (m_table) m_table->forceScroll(0, -static_cast<int>(m_items.size()), true);
        showStamp();
        allowButtons(true);
    });
}

void VWRaids::showProgress(int times, double seconds) {
    m_pNodeProgress->setVisible(true);
    const std::string sweeping = MLanguage::getString("扫荡中···");
    m_pNodeProgress->run(act::custom(seconds, [=, this](Node&, float done) {
        // `done` runs from 0 to 1. Halfway through ten sweeps the bar is at 50 and the count at 5.
        // The text grows along with it, 3 of 6 characters by then, and starts with one so that the
        // label is not blank.
        m_pBarProgress->setPercent(100 * done);
        const int characters = std::max(1, int(std::ceil(done * countCharacters(sweeping))));
        m_pLabelSweeping->setText(firstCharacters(sweeping, characters));
        m_pLabelBattleTime->setText(formatPrintf(MLanguage::getString("%d次战斗"), {int(done * times)}));
    }));
}

void VWRaids::showResult() {
    m_pNodeProgress->setVisible(false);
    const Ref<Node> panel = SceneFile::load("level_stage_sd_cell.ccbi");
    m_pNodeResult->addChild(panel);
    const JsonValue& award = m_sweep["award"];
    showHeroes(at(panel, ResultHeroes), award["samurai_exp"].asAmount());
    showCurrencies(at(panel, ResultCurrencies), award);

    const At player = at(panel, ResultPlayer);
    player.child(0).text(formatPrintf(MLanguage::getString("人物等级：%d"), {MPlayerData::level()}));
    // At the highest level nothing more is needed: the text says so, and the bar is filled as 1 of
    // 1, which also avoids a maximum of 0.
    const Amount exp = MPlayerData::exp(), needed = MPlayerData::expOfUpgrade();
    player.child(1).text(needed > 0 ? formatText("%1%/%2%", {exp, needed}) : MLanguage::getString("已满级"));
    fillBar(player.child(2).as<Bar>(), needed > 0 ? exp : 1, std::max<Amount>(needed, 1), 0.2);
}

void VWRaids::showHeroes(At places, Amount exp) {
    const int team = MFormation::defaultFormation();
    // The award holds the team's total, so 300 for three heroes shows +100 on each. The lower
    // bound of 1 prevents a division by zero for an empty team.
    const Amount share = exp / std::max(1, MFormation::countOfHerosInTeam(team));
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const std::string& key = MFormation::heroInFormation(team, slot);
        const At place = places.child(slot).visible(!key.empty());
        if (key.empty()) continue;
        place.child(PlaceHero).as<VWHero>()->setHero(key);
        fillBar(place.child(PlaceBar).as<Bar>(), MHero::percentOfLevel(key), 100, 0.2);
        place.child(PlaceGain).text(MLanguage::getString("经验") + gained(share));
        place.child(PlaceGain).run(
            act::sequence({act::wait(0.2), act::moveBy(0.5, {0, 80}), act::wait(0.5), act::fadeOut(0.3)}));
    }
}

// Experience and coins appear even at 0, the other two only when gained. `shown` counts the
// visible entries and so closes gaps: without "farmpoint", "friendship" moves from the fourth
// place to the third.
void VWRaids::showCurrencies(At entries, const JsonValue& award) {
    const char* const kinds[] = {"exp", "coin", "farmpoint", "friendship"};
    constexpr int alwaysShown = 2;
    int shown = 0;
    for (int i = 0; i < std::ssize(kinds); ++i) {
        const Amount amount = award[kinds[i]].asAmount();
        const bool isShown = i < alwaysShown || amount != 0;
        entries.child(i)
            .visible(isShown)
            .place({entries.node()->size().width * shown, 0})
            .child(0)
            .text(gained(amount));
        shown += isShown;
    }
}

void VWRaids::showItems() {
    // Kept in a member because the table's callbacks read the list whenever they are called, after
    // this method has returned.
    m_items = Element::elementsWithoutAnyPointOfData(m_sweep["award"]);
    m_pLabelNoGet->setVisible(m_items.empty());
    if (m_items.empty()) return;
    const Ref<UITable> table = UITable::create({
        .size = {1060, 140},
        .cell = {180, 140},
        .columns = UITable::OneRow,
        .count = [this] { return m_items.size(); },
        .file = "level_stage_sd_item",
        .fill = [this](At cell, int i) { cell.child(0).as<VWElement>()->setElement(m_items[i]); },
        .style = 1,
    });
    table->setEdgeWidth(0);
    table->addTo(m_pNodeItems);
    m_table = table;
}

void VWRaids::showStamp() {
    stampOn(*m_pNodeStamp, "text/qhcg_4.png");
    // Both timers belong to the stamp's node, so that sweepAgain() can cancel them there.
    m_pNodeStamp->once(0.2, "sound", [] { MSound::playSound("stamp.mp3"); });
    m_pNodeStamp->once(StampFall, "shake", [] {
        if (VScene* page = VScene::running()) page->shakeScreen();
    });
}

void VWRaids::allowButtons(bool allowed) {
    for (MenuItem* button : {m_pMenuItemClose.get(), m_pMenuItemAgainOne.get(), m_pMenuItemAgainTen.get()})
        button->setEnabled(allowed);
}

// While the request runs nothing can be touched anyway; so if it fails, the buttons are as they were.
void VWRaids::sweepAgain(int times) {
    // Removes the old stamp along with any sound or shake still due, before the new request goes
    // out.
    m_pNodeStamp->stopTimers();
    m_pNodeStamp->removeAllChildren();
    MRaids::raidsAnyTimes(m_sweep["stageId"].asText(), times,
                          {this, [](VWRaids& dialog, const JsonValue& sweep) { dialog.replay(sweep); }});
}

// The old results fade for 0.1 seconds, and play() removes them after 0.5. The buttons are locked
// here already, so that no tap gets in during that pause.
void VWRaids::replay(const JsonValue& sweep) {
    m_sweep = sweep;
    allowButtons(false);
    m_pLabelNoGet->setVisible(false);
    UITool::fadeOutWith(m_pNodeResult, 0.1);
    UITool::fadeOutWith(m_pNodeItems, 0.1);
    once(0.5, "again", [this] { play(); });
}

void VWRaids::onMenuClose() { MRaids::leave(*this, m_back); }

// The names on the left are plain strings that have to match those in the dialog's scene file;
// renaming a member in the code does not change them.
const ViewBindings<VWRaids> VWRaids::bindings = {
    {"m_pNodeProgress", &VWRaids::m_pNodeProgress},
    {"m_pNodeResult", &VWRaids::m_pNodeResult},
    {"m_pNodeItems", &VWRaids::m_pNodeItems},
    {"m_pNodeStamp", &VWRaids::m_pNodeStamp},
    {"m_pBarProgress", &VWRaids::m_pBarProgress},
    {"m_pLabelSweeping", &VWRaids::m_pLabelSweeping},
    {"m_pLabelBattleTime", &VWRaids::m_pLabelBattleTime},
    {"m_pLabelNoGet", &VWRaids::m_pLabelNoGet},
    {"m_pMenuItemClose", &VWRaids::m_pMenuItemClose},
    {"m_pMenuItemAgainOne", &VWRaids::m_pMenuItemAgainOne},
    {"m_pMenuItemAgainTen", &VWRaids::m_pMenuItemAgainTen},
    {"onMenuClose", &VWRaids::onMenuClose},
    {"onMenuAgainOne", &VWRaids::onMenuAgainOne},
    {"onMenuAgainTen", &VWRaids::onMenuAgainTen},
};
