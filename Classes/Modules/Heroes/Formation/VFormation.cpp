/*
 * Runs the lineup page: five cards that are refilled for whichever team the page turner stands at.
 * On the first entry open() builds the turner from the page's parameters; on each entry the cards
 * are loaded again, so changes made on a page above show up. Buttons send their requests to
 * MFormation, and the callbacks reload the cards once the lineups have changed. Choosing a leader
 * is a mode of its own, in which a tap on a card names the leader instead of opening the picker.
 * The way out depends on how the page was reached.
 */
#include "Classes/Modules/Heroes/Formation/VFormation.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/TowerRulePanel.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITutorial.h"
#include "libs/richtext/RichText.h"

namespace {

// Ordered by team number, since the team is the index; the texts pass through MLanguage before
// they are shown.
constexpr const char* TeamNames[MFormation::TeamCount] = {"队伍一",     "队伍二",     "队伍三",    "队伍四",
                                                          "竞技场阵容", "公会战阵容", "无尽塔阵容"};
constexpr Rect SwipeArea{24, 116, 1128, 490};
constexpr float DotStep = 26;
constexpr Vec2 NoticeEnd{1160, 664};
// The tags of the two children of m_pNodeDefault, one of which is shown.
enum DefaultTag { MakeDefault, IsDefault };

}  // namespace

// The arrows are silent because a turn plays its own sound once the new page comes.
const ViewBindings<VFormation> VFormation::bindings = {
    {"m_pNodeContainer", &VFormation::m_pNodeContainer},
    {"m_pNodeHeros", &VFormation::m_pNodeHeros},
    {"m_pNodeStance", &VFormation::m_pNodeStance},
    {"m_pNodeVice", &VFormation::m_pNodeVice},
    {"m_pNodeHeading", &VFormation::m_pNodeHeading},
    {"m_pNodeIndicator", &VFormation::m_pNodeIndicator},
    {"m_pNodeDefault", &VFormation::m_pNodeDefault},
    {"m_pNodeRule", &VFormation::m_pNodeRule},
    {"m_pNodeCombinationGlow", &VFormation::m_pNodeCombinationGlow},
    {"m_pNodeLeaderHint", &VFormation::m_pNodeLeaderHint},
    {"m_pLabelTitle", &VFormation::m_pLabelTitle},
    {"m_pLabelName", &VFormation::m_pLabelName},
    {"m_pLabelCombat", &VFormation::m_pLabelCombat},
    {"m_pLabelCost", &VFormation::m_pLabelCost},
    {"m_pSpriteBackGlow", &VFormation::m_pSpriteBackGlow},
    {"m_pButtonLeft", &VFormation::m_pButtonLeft},
    {"m_pButtonRight", &VFormation::m_pButtonRight},
    {"m_pMenuItemBack", &VFormation::m_pMenuItemBack},
    {"m_pMenuItemAuto", &VFormation::m_pMenuItemAuto},
    {"m_pMenuItemCombination", &VFormation::m_pMenuItemCombination},
    {"m_pWMenu", &VFormation::m_pWMenu},
    {"onButtonLeft", &VFormation::onButtonLeft, silent},
    {"onButtonRight", &VFormation::onButtonRight, silent},
    {"onMenuDefault", &VFormation::onMenuDefault},
    {"onMenuLeader", &VFormation::onMenuLeader},
    {"onMenuAuto", &VFormation::onMenuAuto},
    {"onMenuEquip", &VFormation::onMenuEquip},
    {"onMenuCombination", &VFormation::onMenuCombination},
    {"onMenuSetRule", &VFormation::onMenuSetRule},
    {"onMenuBack", &VFormation::onMenuBack, PressSound{"higher.mp3"}},
};

void VFormation::onLoaded() {
    // The cards are made once and stay for all teams. Their handlers hold just the slot; the team
    // is asked for at the press.
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const Ref<SlotCard> card = m_cards[slot] = SlotCard::createFromCCB();
        card->slotButton().pressed([this, slot] { onMenuSelect(slot); });
        card->detailButton().pressed([this, slot] { onButtonDetail(slot); });
        if (Node* const place = at(m_pNodeHeros, slot).node()) place->addChild(card, 0, 0);
    }
    playEffect(m_pNodeCombinationGlow, {.folder = "download/animates/formation/",
                                        .name = "skill_scons",
                                        .blend = LightBlend,
                                        .loops = true});
}

void VFormation::onEnter() {
    VScene::onEnter();
    // The turner has to exist before the loading below, which asks it where a turn can lead. It is
    // made once, so the team stays when the player returns from the picker.
    if (isFirstEntry()) open();
    loadFormations();
    loadNeighbours();
    teach();
}

std::string VFormation::music() const { return team() == MFormation::GuildTeam ? Music::Guild : Music::City; }

void VFormation::open() {
    const int asked = value()["team"].isInt() ? value()["team"].asInt() : MFormation::defaultFormation();
    // A team outside the seven, such as NoTeam or TrialTeam, falls back to the first one.
    const int first = asked >= 0 && asked < MFormation::TeamCount ? asked : 0;
    // Six pages reach from the normal teams to the guild's, and four are the normal ones alone;
    // the tower's team is not among them.
    const int pages = showsAll() ? MFormation::GuildTeam + 1 : MFormation::NormalTeamCount;
    const auto turned = [this] {
        MSound::playSound("slide.mp3");
        loadFormations();
    };
    // The cards are refilled while the sheet is out of sight, but the neighbours' pictures wait
    // until it rests, as reading them could make the slide stutter.
    m_turner = make<PageTurner>(PageTurner::Form{.sheet = m_pNodeContainer,
                                                 .area = SwipeArea,
                                                 .count = pages,
                                                 .page = first,
                                                 .turned = turned,
                                                 .settled = [this] { loadNeighbours(); }});
    addChild(m_turner);
    // Sets whether the turner takes touches, so it can't come before the turner is made.
    setLeaderMode(false);
    select(value()["index"].asInt());

    // The row is centred by half its length: four dots span 3 steps of 26, so it starts at -39,
    // six at -65.
    at(m_pNodeIndicator)
        .firstChildren(pages)
        .place({-DotStep * (pages - 1) / 2, m_pNodeIndicator->position().y});
    m_pNodeHeading->setVisible(!standsAlone());
    m_pWMenu->setCityVisible(showsAll() || (!standsAlone() && !isForBattle()));
    if (standsAlone()) at(m_pLabelTitle).text(MLanguage::getString(TeamNames[team()]));
    if (standsAlone() && team() == MFormation::GuildTeam) showGuildNotice();
    UITutorial::instance()->destroy(0.2);  // That of the page which led here.
}

void VFormation::showGuildNotice() {
    const bool isWar = MGuild::isVersusShown();
    const Ref<Node> notice =
        RichText::createText(isWar ? MGuild::descOfVersusBuff()
                                   : MLanguage::getString("战斗开始时间请点击上一级查看【</Red对战计划表>】"),
                             {.size = 25});
    notice->setAnchor({1, 0.5f});
    notice->setPosition(NoticeEnd);
    const Ref<Node> icon = isWar ? MGuild::iconOfVersusBuff() : nullptr;
    // The text ends at a fixed point and grows to the left, so the icon's place depends on its
    // width. A text of 300 and an icon of 40 put the icon at 1160 - (300 + 20 + 2) = 838.
    if (icon) icon->setPosition(NoticeEnd - Vec2{notice->size().width + icon->size().width / 2 + 2, 0});
    // Outside the war there is no icon, and the loop passes over it.
    for (const Ref<Node>& part : {notice, icon}) {
        if (!part) continue;
        addChild(part);
        letShine(at(part));
    }
}

JsonValue VFormation::parameters() const {
    // The page's own parameters with the present team and slot put in, so that a page opened with
    // them comes up where the player is now.
    JsonValue present = value();
    present.set("team", team());
    present.set("index", m_slot);
    return present;
}

// The usual end of a request: the page shows what the answer has changed.
ForView<> VFormation::reloading() {
    return {this, [](VFormation& page) { page.loadFormations(); }};
}

void VFormation::loadFormations() {
    loadHeading();
    for (int slot = 0; slot < MFormation::SlotCount; ++slot)
        m_cards[slot]->show(team(), slot, portraitOf(team(), slot));
    at(m_pLabelCombat).text(MFormation::strengthOfFormation(team()));
    at(m_pLabelCost)
        .text(formatText("%1%/%2%", {MFormation::costOfFormation(team()), MPlayerData::leadership()}));
    // Just the four normal teams can be the default, so the others have no such button.
    at(m_pNodeDefault)
        .visible(team() < MFormation::NormalTeamCount)
        .onlyChild(team() == MFormation::defaultFormation() ? IsDefault : MakeDefault);
    m_pNodeCombinationGlow->setVisible(MFormation::isCombinationAvailable(team()));
    // A rule is shown for the tower's team alone, even if the parameters carry one.
    if (const std::string rule = value()["rule"].asText(); team() == MFormation::TowerTeam && !rule.empty())
        showTowerRule(m_pNodeRule.get(), rule, team());
}

void VFormation::loadHeading() {
    at(m_pLabelName).text(MLanguage::getString(TeamNames[team()]));
    // An arrow disappears where there is no page to go to.
    m_pButtonLeft->setVisible(m_turner->canTurn(-1));
    m_pButtonRight->setVisible(m_turner->canTurn(1));
    // The dots are tagged from 0, like the teams.
    for (const Ref<Node>& dot : m_pNodeIndicator->children())
        at(dot).picture(dot->tag() == team() ? "ui/formation/dot_on.png" : "ui/formation/dot.png");
}

// So that no picture has to be read while the page moves.
void VFormation::loadNeighbours() {
    // The portraits are called for just to fill the store, and the results are dropped. canTurn
    // keeps this within the pages.
    for (const int step : {-1, 1})
        for (int slot = 0; slot < MFormation::SlotCount && m_turner->canTurn(step); ++slot)
            portraitOf(team() + step, slot);
}

Ref<Node> VFormation::portraitOf(int team, int slot) {
    const std::string& key = MFormation::heroInFormation(team, slot);
    if (key.empty()) return nullptr;
    // Each hero's picture is made once and held here by key, so it outlives its removal from a
    // card and returns at once when the page turns back.
    Ref<Node>& portrait = m_portraits[key];
    if (!portrait) portrait = MHero::formationImageOfKey(key);
    return portrait;
}

void VFormation::select(int slot) {
    // A slot out of range selects the first.
    m_slot = slot >= 0 && slot < MFormation::SlotCount ? slot : 0;
    for (const Ref<SlotCard>& card : m_cards) card->setSelected(card == m_cards[m_slot]);
}

void VFormation::setLeaderMode(bool choosing) {
    // Only main slots can lead, so the supporters' cards are left as they are.
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot) m_cards[slot]->setDimmed(choosing);
    m_isChoosingLeader = choosing;
    m_pNodeLeaderHint->setVisible(choosing);
    // Swiping is off while a leader is chosen, as the choice belongs to the team in view. It also
    // stays off for a team that stands alone and while the tutorial forces a step.
    m_turner->setTouchEnabled(!choosing && !standsAlone() && !MTutorial::isForcing());
}

// More than a test: it also tells the player why, so it should be asked once for a press, after
// the checks that are to pass in silence.
bool VFormation::isLockedByWar() const {
    if (team() != MFormation::GuildTeam) return false;
    const char* reason = MGuild::isInVersus()            ? "霸业战已开始，不能再更换阵型"
                         : !MGuild::canChangeFormation() ? "公会战已开始，不能再更换阵型"
                                                         : nullptr;
    if (reason) toast(reason);
    return reason != nullptr;
}

void VFormation::onMenuSelect(int slot) {
    if (m_turner->isTurning()) return;
    // The same touch may have begun a drag on the turner; without this the sheet could stay
    // shifted or turn under the picker.
    m_turner->dropDrag();
    // Comes before the war lock, which was already asked when the mode began.
    if (m_isChoosingLeader) return chooseLeader(slot);
    // A running guide gets past the lock, so that its step can be finished.
    if (!m_guide.isRunning() && isLockedByWar()) return;
    m_guide.stop();
    if (MTutorial::step() == MTutorial::LineupStep) MTalkingData::trackEvent("formation");
    select(slot);
    MFormation::instance()->showSelection(parameters());
}

void VFormation::chooseLeader(int slot) {
    // A copy, because the callback uses the key after the answer has rewritten the lineups.
    const std::string key = MFormation::heroInFormation(team(), slot);
    // A supporter or an empty place can't lead; the mode goes on and waits for another tap.
    if (slot >= MFormation::MainSlotCount || key.empty()) return;
    // The mode ends with the answer and not with the tap, so after a failed request the player can
    // choose again.
    const auto chosen = [slot, key](VFormation& page) {
        constexpr double ReadingSeconds = 5;
        page.setLeaderMode(false);
        page.select(slot);
        page.loadFormations();
        const std::string skill = MHero::leaderSkillDescOfKey(key);
        VWPopup::showPopup(
            MLanguage::getString("主将技:") + (skill.empty() ? MLanguage::getString("无") : skill), {},
            ReadingSeconds);
    };
    MFormation::instance()->setLeader(team(), slot, {this, chosen});
}

void VFormation::onButtonDetail(int slot) {
    const std::string hero = MFormation::heroInFormation(team(), slot);
    // The next team may have come under the finger, with an empty place.
    if (m_turner->isTurning() || m_isChoosingLeader || hero.empty()) return;
    m_turner->dropDrag();
    m_launch.team = team();
    // Everything is captured by value now, as this page may be gone when the player returns. A
    // launch that has a kind leads back into the preparation of its battle, others to the page
    // with its own way back. The slot marked then is the one selected before, not the one whose
    // detail was opened.
    const auto wayHere = [page = parameters(), back = wayBack(), launch = m_launch, slot = m_slot] {
        launch.kind ? MFormation::showFor(launch, slot) : MFormation::show(page, back);
    };
    MHero::instance()->turnToHeroDetail(hero, {.back = wayHere, .isSingle = true});
}

void VFormation::onButtonLeft() {
    // The turner still obeys turn() when its touches are off, so the mode has to be checked here.
    if (!m_isChoosingLeader) m_turner->turn(-1);
}

void VFormation::onButtonRight() {
    if (!m_isChoosingLeader) m_turner->turn(1);
}

void VFormation::onMenuDefault() {
    // During a turn the button may still be that of the page before.
    if (team() != MFormation::defaultFormation() && team() < MFormation::NormalTeamCount)
        MFormation::instance()->setDefault(team(), reloading());
}

void VFormation::onMenuLeader() {
    // A second press leaves the mode, with no lock or turn in the way.
    if (m_isChoosingLeader) return setLeaderMode(false);
    if (m_turner->isTurning() || isLockedByWar()) return;
    // One hero in a main slot is enough to begin; with none the press does nothing, as nobody
    // could be chosen.
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        if (!MFormation::heroInFormation(team(), slot).empty()) return setLeaderMode(true);
}

void VFormation::onMenuAuto() {
    if (m_isChoosingLeader || isLockedByWar()) return;
    m_guide.stop();  // It would keep the player from whatever the request has to say.
    const ForView<> filled{this, [](VFormation& page) {
                               page.loadFormations();
                               page.afterAutoLineup();
                           }};
    // A rule decides which request is sent; scene and nature play no part then.
    if (!value()["rule"].isNull())
        return MFormation::instance()->autoLineupTower(team(), value()["rule"].asText(), filled);

    // The kinds are told apart by address. For these two fights the scene goes along, for others
    // it stays empty.
    const bool limitsHeroes =
        m_launch.kind == &MLevel::LimitFight || m_launch.kind == &MGuildMission::StageFight;
    // Outside the war the guild's team is filled with the guard boss's nature in mind; -1 stands
    // for no preference.
    const bool facesGuardBoss = team() == MFormation::GuildTeam && !MGuild::isVersusShown();
    MFormation::instance()->autoLineup(team(),
                                       facesGuardBoss ? MMonster::natureOfId(MGuild::bossOfGuard()) : -1,
                                       limitsHeroes ? value()["scene"].asText() : "", filled);
}

void VFormation::onMenuEquip() {
    if (m_isChoosingLeader) return;
    // Asked first because the gear is taken from heroes of other teams. The team is captured at
    // the press, so the answer applies to it whatever page is in view by then.
    confirm("是否确认将其他阵上武将最好的装备卸下，穿戴在当前阵上？",
            {this, [team = team()](VFormation& page) {
                 MFormation::instance()->autoEquip(team, page.reloading());
             }});
}

void VFormation::onMenuCombination() {
    m_guide.stop();
    MFormation::instance()->showCombination(team());
}

void VFormation::onMenuSetRule() {
    // Goes to the last floor with the rule marked as set, but not before the server has accepted
    // it.
    const WayBack toTower = [] { MTower::enter({.floor = MTower::getLastFloor(), .hasSetRule = true}); };
    MTower::tower_set_rule(value()["rule"].asText(),
                           {this, [toTower](VFormation& page) { page.leaveBy(toTower); }});
}

void VFormation::onMenuBack() {
    m_guide.stop();
    // The order matters: a pushed page simply uncovers the one below, then an explicit way back
    // counts, then the battle that is being prepared. Only without these does the team decide.
    if (isPushed()) return popScene();
    if (wayBack()) return leaveBy(wayBack());
    if (isForBattle()) {
        // The player may have turned to another team, and the battle is to start with the one in
        // view.
        m_launch.team = team();
        return MLevel::showAttack(m_launch);
    }
    standsAlone() ? leaveBy([this] { backToOwnerOfTeam(); }) : goHome("house");
}

void VFormation::backToOwnerOfTeam() {
    if (team() == MFormation::ArenaTeam) {
        // The arena's lesson moves on when the player comes back from the lineup, if it is due at
        // all.
        if (Lessons::Arena.isDue()) Lessons::Arena.setPhase(Lessons::LinedUp);
        MArena::showArenaMain({});
    } else if (team() == MFormation::GuildTeam) {
        MGuild::showGuard(false);
    } else {
        // Here the team is the tower's, and its rules are opened on arrival.
        MTower::enter({.floor = MTower::getLastFloor(), .opensRules = true});
    }
}
