/*
 * Shows the running war: both guilds' scores, the enemy's defenders as cards, the attacks left and
 * the combo. showWar() redraws everything but the combo from MGuild's records, once on building
 * and again when the model reports a change. The combo runs out by time alone, so updateCombo()
 * reads it every second. When the war's phase changes, the page either lists the war again or
 * gives way to the schedule.
 */
#include "Classes/Modules/Guild/Versus/VGuildVersus.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildVersus> VGuildVersus::bindings = {
    {"m_pSpriteBadge", &VGuildVersus::m_pSpriteBadge},
    {"m_pSpriteBadgeEnemy", &VGuildVersus::m_pSpriteBadgeEnemy},
    {"m_pLabelGuildName", &VGuildVersus::m_pLabelGuildName},
    {"m_pLabelGuildNameEnemy", &VGuildVersus::m_pLabelGuildNameEnemy},
    {"m_pLabelWin", &VGuildVersus::m_pLabelWin},
    {"m_pLabelWinEnemy", &VGuildVersus::m_pLabelWinEnemy},
    {"m_pLabelTime", &VGuildVersus::m_pLabelTime},
    {"m_pSpriteProgress", &VGuildVersus::m_pSpriteProgress},
    {"m_pNodeList", &VGuildVersus::m_pNodeList},
    {"m_pLabelRemainTimes", &VGuildVersus::m_pLabelRemainTimes},
    {"m_pLabelCombo", &VGuildVersus::m_pLabelCombo},
    {"m_pLabelComboCountdown", &VGuildVersus::m_pLabelComboCountdown},
    {"onMenuBack", &VGuildVersus::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuFormation", &VGuildVersus::onMenuFormation},
    {"onMenuStrategy", &VGuildVersus::onMenuStrategy},
    {"onMenuSchedule", &VGuildVersus::onMenuSchedule},
    {"onMenuAward", &VGuildVersus::onMenuAward},
    {"onMenuRule", &VGuildVersus::onMenuRule},
};

void VGuildVersus::build() {
    showWar();
    followModel([this] { showWar(); });
    everySecond(*this, [this] { updateCombo(); });
    // Within the war the answer needs no handling here, as followModel() redraws the page. Once
    // the war is over, the schedule opens in its place.
    askAgain(
        *this,
        [] {
            MGuild::isInVersus() ? MGuild::getVersusList(MGuild::versusOfDay(0).id, [] {})
                                 : MGuild::showVersusSchedule({});
        },
        MGuild::nextPhaseOfVersus);
}

void VGuildVersus::showWar() {
    const std::string enemy = MGuild::guildOfVersus();
    const double ours = MGuild::scoreOfUs(), all = ours + MGuild::scoreOfEnemy();
    showGuildBadge(at(m_pSpriteBadge), MGuild::badge());
    showGuildBadge(at(m_pSpriteBadgeEnemy), MGuild::badgeOfGuild(enemy));
    at(m_pLabelGuildName).text(MGuild::name());
    at(m_pLabelGuildNameEnemy).text(MGuild::nameOfGuild(enemy));
    at(m_pLabelWin).text(MLanguage::getString("%1%分", {MGuild::scoreOfUs()}));
    at(m_pLabelWinEnemy).text(MLanguage::getString("%1%分", {MGuild::scoreOfEnemy()}));
    // The bar shows our share of all points: 30 against 10 is 30 of 40. Before anyone has scored
    // it stands at one half, which also avoids a total of zero.
    at(m_pSpriteProgress).percent(all > 0 ? ours : 1, all > 0 ? all : 2);
    at(m_pLabelTime).text(MGuild::timeOfVersus());
    at(m_pLabelRemainTimes)
        .text(formatText("%1%/%2%", {MGuild::remainTimesOfVersus(), MGuild::maxTimesOfVersus()}));

    MGuild::Ids defenders = MGuild::lineupOfVersus(enemy);
    // Makes the list exactly as long as the row of cards. An enemy with three defenders gets two
    // empty ids at the end, which showDefender() draws as vacant places.
    defenders.resize(MGuild::DefenderCount);
    for (int place = 0; place < MGuild::DefenderCount; ++place)
        showDefender(at(m_pNodeList, place), defenders[place]);
}

void VGuildVersus::showDefender(At card, const std::string& uid) {
    // The numbers are child positions and must match the card's layout. Those from Leader to Grade
    // count within the card's child 0, while Vacant is a child of the card itself.
    enum { Leader, Name, Strength, Challenges, State, Level, Nature, Career, Grade, Vacant = 10 };
    card.child(0).visible(!uid.empty());
    card.child(Vacant).visible(uid.empty());
    // A vacant card cannot be pressed, and leaving here keeps the empty id out of the lookups
    // below.
    if (card.enabled(!uid.empty()); uid.empty()) return;
    const int challenges = MGuild::challengeTimesOfEnemey(uid), most = MGuild::maxTimesOfEnemey();
    // The handler keeps its own copy of the id, because the list it came from is gone when the
    // card is pressed.
    const At facts = card.pressed([uid] { MGuild::showVersusEnemy(uid); }).child(0);
    const std::string leader = OtherPlayers::leaderOfUID(uid);
    facts.child(Leader).picture(HeroTypes::imageOfId(leader));
    facts.child(Nature).picture(HeroTypes::natureImgOfId(leader));
    facts.child(Career).picture(HeroTypes::careerImgOfId(leader));
    showStars(facts.child(Grade), HeroTypes::gradeOfId(leader));
    facts.child(Level).text(MTool::toStringLevel(OtherPlayers::leaderLvOfUID(uid)));
    facts.child(Name).text(OtherPlayers::nameOfUID(uid));
    facts.child(Strength).text(
        MLanguage::getString("战斗力 %1%", {MGuild::strengthOfVersus(MGuild::guildOfVersus(), uid)}));
    facts.child(Challenges).text(MLanguage::getString("迎战 %1%/%2%", {challenges, most}));
    // Picture 3 is for a defender nobody has challenged, 1 for one with challenges left, and 2
    // once the limit is reached: with a limit of 10, that is 0, 1 to 9, and 10 or more.
    facts.child(State).picture(formatText("ui/guild/guild_zj_%1%.png", {challenges == 0     ? 3
                                                                        : challenges < most ? 1
                                                                                            : 2}));
}

// When the time is up, comboOfVersus() gives 0 even if the record still holds a number, so the
// count and the countdown clear together without news from the server.
void VGuildVersus::updateCombo() {
    const long left = MGuild::remainOfCombo();
    at(m_pLabelCombo).text(MGuild::comboOfVersus());
    at(m_pLabelComboCountdown)
        .text(left > 0 ? MLanguage::getString("%1%后清零", {MTool::toStringMinuteSecond(left)}) : "");
}

void VGuildVersus::onMenuFormation() { MGuild::showVersusFormation(); }

// Opens on the player's own guild, not on the enemy whose defenders this page shows.
void VGuildVersus::onMenuStrategy() { MGuild::showVersusStrategy(MGuild::guildId()); }

void VGuildVersus::onMenuSchedule() { MGuild::showVersusSchedule({}); }

void VGuildVersus::onMenuAward() { MGuild::showVersusAward(); }

void VGuildVersus::onMenuRule() { MGuild::showVersusRule(); }
