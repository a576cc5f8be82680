/*
 * Turns one wave of the rules into moving figures. The constructor makes a BattleHero for each
 * unit; once the field has entered, the enemies come in, open() shows the opening step, and the
 * fight then waits for fightBegin(). From there next() and fightNext() form a loop: a step with an
 * action goes to m_player, whose callback calls next() again, while other steps are shown at once.
 * A guide's talk breaks the loop with m_waitsForGuide set, and an event picks it up again.
 * endWave() hands the heroes' health and energy back to BattleManager.
 */
#include "Classes/Battle/Field/BattleField.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleLog.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/DroppedGifts.h"
#include "Classes/Battle/Field/Steps/Reactions.h"
#include "Classes/Battle/Panels/BattleTop.h"
#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

namespace {

// Above the fighters and what they drop, whose depths follow their feet.
enum FieldDepth { BuffZ = 400, BarZ = 600, DarkZ = 900, LowHpZ = 989, EffectZ = 9009, TipZ = 9100 };
// Positions count from 1, so an enemy's tag is a base plus pos - 1: the third stands at 6 + 2 = 8,
// or beside a giant at 26 + 2 = 28.
enum LayoutTag { FriendIn = 4, FirstEnemy = 6, Giant = 26, FriendOut = 999 };

rules::WaveSetup waveSetup() {
    BattleManager& battle = theBattle();
    return {.kind = battle.getBattlePattern(),
            .data = battle.getBattleValue()["data"],
            .skills = MCondition::instance()->skills(),
            .recordBattle = [&battle](const std::string& line) { battle.log().recordBattle(line); },
            .recordBattleRound = [&battle](const std::string& line) { battle.log().recordBattleRound(line); },
            .nameOfId =
                [](const std::string& sid) {
                    // The id alone decides which table is asked, wherever in it "monster_" stands.
                    const bool isMonster = contains(sid, "monster_");
                    return isMonster ? MMonster::nameOfId(sid) : HeroTypes::nameOfId(sid);
                }};
}

BattleGuideScript::Moment guideMoment() { return {theBattle().getNowFightTimes(), theBattle().getRound()}; }

EffectArt frontOf(const BattleHero& hero) {
    return {"download/animates/hero/", HeroTypes::frontModelOfId(hero.getModelId()), {}};
}

// Only position 1 counts, so a large monster elsewhere leaves the ordinary places in use. The size
// is looked up by the monster's model, not by its sid.
bool isGiant(const rules::Unit& unit) {
    return unit.team == TeamType::Enemy && unit.pos == 1 && unit.isMonster() &&
           HeroTypes::sizeOfId(MMonster::modelOfId(unit.sid)) > 1;
}

BattleHero::Stand standAt(const Node& layout, int tag) {
    const Node* slot = layout.child(tag);
    return slot ? BattleHero::Stand{slot->position(), slot->scaleX()} : BattleHero::Stand{};
}

}  // namespace

// BattleManager must hold the wave by now and the scene must have its top panel: waveSetup() reads
// the one, and the tip layer takes its height from the other.
BattleField::BattleField(BattleScene& scene, const Node& layout)
    : m_scene(scene),
      m_layout(layout),
      m_battle(std::make_unique<rules::Battle>(waveSetup(), theBattle().formula())),
      m_gifts(std::make_unique<DroppedGifts>(*this, [&scene](GiftItem& gift, double delay) {
          scene.getTopPannel().collectDropItem(gift, delay);
      })) {
    addChild(m_buffLights, BuffZ);
    addChild(m_bars, BarZ);
    addChild(m_tips, TipZ);
    m_tips->setSize({Director::DesignSize.width, scene.getTopPannel().lowerEdge()});
    // Must come before the first place(), since standOf() reads it to choose between the two sets
    // of enemy places.
    m_hasGiant = std::ranges::any_of(m_battle->units(), isGiant);
    // In the order of the rules' units, because heroOf() uses a unit's index as an index into
    // m_heroes.
    for (const rules::Unit& unit : m_battle->units()) place(unit);
    everyFrame("prepare", [this](double) { prepareNextHero(); });
    announceTeamSkill();

    // Also after a talk that was written for a wave's end.
    for (const BattleNews<> talkIsOver : {BattleEvent::GuideGoesOn, BattleEvent::NextFight})
        m_events.on(talkIsOver, [this] {
            // The flag is cleared before the fight goes on, so a pause ends once, and these events
            // do nothing when no guide is waited for. An opening talk leads back to fightBegin(),
            // a later one to next().
            if (std::exchange(m_waitsForGuide, false)) m_hasBegun ? next() : fightBegin();
        });
}

// Defined here because the header only declares rules::Battle and DroppedGifts, and a unique_ptr
// needs the whole type to delete it.
BattleField::~BattleField() = default;

void BattleField::lightSpeaker(std::optional<std::string_view> card) {
    for (BattleHero* hero : m_heroes) {
        // A giant's portrait stands right before it: two of the same would be one tangle.
        const bool speaks = (hero->getID() == card || hero->getModelId() == card) && !isGiant(hero->unit());
        hero->setDark(card && !speaks, card.has_value());
    }
}

// An own hero's position is its tag, but the friend's home is out of sight until showFriend()
// moves it. An enemy whose place beside the giant is not in the layout falls back to the ordinary
// one.
BattleHero::Stand BattleField::standOf(TeamType team, int pos) const {
    if (const int besideGiant = Giant + pos - 1;
        team == TeamType::Enemy && m_hasGiant && m_layout.child(besideGiant))
        return standAt(m_layout, besideGiant);
    if (team == TeamType::Enemy) return standAt(m_layout, FirstEnemy + pos - 1);
    return standAt(m_layout, pos == rules::friendPos ? FriendOut : pos);
}

// Appends to m_heroes, so that the indices of those already there stay true. Own heroes and the
// enemies of a Guard battle are tied to a display of the scene; the others get a bar.
BattleHero& BattleField::place(const rules::Unit& unit) {
    const Ref<BattleHero> hero = make<BattleHero>(unit, standOf(unit.team, unit.pos), *m_buffLights);
    addChild(hero);
    m_heroes.push_back(hero);
    const bool isGuardBoss = !hero->isOwn() && theBattle().kind().ending == BattleKind::Ending::Guard;
    if (hero->isOwn() || isGuardBoss)
        hero->setDisplay(m_scene.displayOf(*hero));
    else
        hero->addBar(*m_bars);
    return *hero;
}

BattleHero* BattleField::heroOf(rules::UnitIndex unit) const {
    return unit >= 0 && unit < static_cast<int>(m_heroes.size()) ? m_heroes[unit].get() : nullptr;
}

// The first match wins. addNewHero() gives the leaving hero position 0, so a search for its old
// place finds the newcomer.
BattleHero* BattleField::getTeamHero(TeamType team, int pos) const {
    for (BattleHero* hero : m_heroes)
        if (hero->getTeamType() == team && hero->getTeamPos() == pos) return hero;
    return nullptr;
}

std::vector<BattleHero*> BattleField::team(TeamType team) const {
    std::vector<BattleHero*> heroes;
    for (BattleHero* hero : m_heroes)
        if (hero->getTeamType() == team && !hero->unit().isFriend) heroes.push_back(hero);
    return heroes;
}

void BattleField::announceTeamSkill() const {
    const JsonValue& skill = theBattle().getBattleValue()["data"]["corps"]["beskill"];
    if (skill["id"].isNull()) return BattleEvent::NoTeamSkill.post();
    BattleEvent::TeamSkillKnown.post(skill["id"].asText());
    if (skill["casted"].asInt() < 1)
        BattleEvent::TeamSkillIn.post(skill["before_condition"].asInt());
    else
        BattleEvent::TeamSkillCast.post();
}

void BattleField::onEnterFinished() {
    Node::onEnterFinished();
    // A node can enter more than once, but the enemies must come in only the first time.
    if (std::exchange(m_hasEntered, true)) return;
    letEnemiesIn();
}

// One a frame, while the enemies come, so that no blow waits for a file. What a skill does to its targets is
// large, and is prepared by the step that needs it.
void BattleField::prepareNextHero() {
    // Equal numbers mean there is nothing left to do. A hero that addNewHero() appends makes them
    // differ again, and a later frame prepares it.
    if (m_prepared == m_heroes.size()) return;
    const BattleHero& hero = *m_heroes[m_prepared++];
    const rules::Unit& unit = hero.unit();
    const MCondition& tables = *MCondition::instance();
    hold(tables.attackEffect(unit.occupation, hero.range()));
    MSound::prepareSound(tables.attackSound(unit.occupation, hero.range()));
    for (const auto& [stage, skills] : unit.record["skills"].members())
        for (const auto& [skill, row] : skills.members()) {
            hold(tables.getSkillCastEffect(skill));
            effects::read(tables.getSkillOnEffect(skill));
        }
    if (!hero.isOwn()) return;
    // Own heroes may turn to the player after a won wave. Reading the file now spares endWave()
    // that work when it holds the pixels.
    effects::read(frontOf(hero));
    if (unit.isDoctor()) hold(frontOf(hero));  // Who turns to those behind.
}

// The times add up: three enemies start at 0.7, 1.2 and 1.7 seconds, and open() follows at 2.5.
// Without enemies it follows after 1 second.
void BattleField::letEnemiesIn() {
    constexpr double Apart = 0.5, EntryTime = 0.8;
    std::vector<act::Step> entries{act::wait(0.2)};
    for (BattleHero* enemy : team(TeamType::Enemy))
        entries.insert(entries.end(), {act::wait(Apart), act::call([enemy] { enemy->enterAction(); })});
    entries.insert(entries.end(), {act::wait(EntryTime), act::call([this] { open(); })});
    run(act::sequence(std::move(entries)));
}

void BattleField::open() {
    // Only Starting is replaced, so a status that was set during the entry stays.
    if (theBattle().getStatus() == FightStatus::Starting) theBattle().setStatus(FightStatus::Fighting);
    const rules::Step opening = m_battle->spellGiftSkill();
    tellOf(opening);
    for (const rules::Event& event : opening.before) showReaction(*this, event);
    BattleEvent::Opened.post();
}

void BattleField::fightBegin() {
    // The opening talk is handed out once, so the call that follows it gets past this line. If
    // m_hasBegun were set earlier, the listener would go straight to next() and skip the
    // tutorial's round talk.
    if (m_hasBegun || stopsFor(theBattle().guide().takeOpeningTalk(theBattle().getNowFightTimes()))) return;
    m_hasBegun = true;
    if (theBattle().getBattlePattern() != Battle_Pattern::Tutorial || !stopsForRoundTalk()) next();
}

void BattleField::next() {
    if (!stopsForHeroTalk()) fightNext();
}

void BattleField::fightNext() {
    // Passed on right before the rules decide, so a choice made while a step is playing counts
    // from the next one. The team skill is ordered again for each call until tellOf() sees it cast
    // and clears the wish.
    m_battle->setAutoBattle(theBattle().getAutoBattle());
    if (theBattle().getCastOwnTeamSkill()) m_battle->orderTeamSkill();

    // Steps without an action are worked off here in one go. tellOf() comes first because it moves
    // the round on, and the talks asked for at the loop's end depend on the round.
    do {
        rules::Step step = m_battle->fightNext();
        tellOf(step);
        // The step is moved into the player, so nothing here may read it afterwards.
        if (step.isAction()) return m_player.play(std::move(step), [this] { next(); });
        for (const rules::Event& event : step.before) showReaction(*this, event);
        if (step.kind == rules::Step::Kind::Over) return endWave(step.result);
    } while (!stopsForRoundTalk() && !stopsForHeroTalk());
}

void BattleField::tellOf(const rules::Step& step) {
    using enum rules::Step::Kind;
    if (step.kind == Over) return;
    for (const rules::SkillUse& use : step.skillUses)
        MVantorix::trackUseSkill(MCondition::instance()->getSkillName(use.skill), use.label);
    // Several steps can share a round, so the event is posted only when the number changes, and
    // after BattleManager has the new one.
    if (step.round != theBattle().getRound()) {
        theBattle().setRound(step.round);
        BattleEvent::RoundShown.post();
    }
    if (step.isCountDown) BattleEvent::LastRounds.post();
    if (step.teamSkillRounds) BattleEvent::TeamSkillIn.post(*step.teamSkillRounds);
    if (step.kind == TeamSkill && step.team == TeamType::Own) {
        theBattle().setCastOwnTeamSkill(false);
        BattleEvent::TeamSkillCast.post();
    }
}

bool BattleField::stopsForRoundTalk() { return stopsFor(theBattle().guide().takeRoundTalk(guideMoment())); }

bool BattleField::stopsForHeroTalk() {
    const rules::Unit* unit = m_battle->getNextFightHero();
    // With nobody to act or the result decided, no talk may hold the fight up: the rules must be
    // asked again to deliver their Over step.
    if (!unit || m_battle->checkResult() != Battle_Result::Undecided) return false;
    BattleGuideScript& guide = theBattle().guide();
    if (stopsFor(guide.takeHeroTalk(guideMoment(), unit->sid, unit->team, unit->pos))) return true;

    // The hero's panel shows this tip, and lets the fight go on.
    if (unit->team != TeamType::Own || !heroOf(unit->index)->display()) return false;
    // Taken only after the checks above, since the tip is handed out once and would be lost on a
    // hero without a display.
    const std::string tip = guide.takeWuxingTip();
    if (tip.empty()) return false;
    BattleEvent::GuidePoints.post(unit->sid, BattleEvent::Pointer::Nature, tip);
    return m_waitsForGuide = true;
}

// Clears the flag as well when there is no talk, so that the result and m_waitsForGuide agree.
bool BattleField::stopsFor(const JsonValue& talk) {
    if (!talk.isNull()) m_scene.showGuide(talk);
    return m_waitsForGuide = !talk.isNull();
}

void BattleField::endWave(Battle_Result result) {
    BattleManager& battle = theBattle();
    battle.endWave(result, m_battle->getRecordBeSkill());
    const bool turnsToPlayer =
        result == Battle_Result::Win && battle.kind().ending == BattleKind::Ending::Waves;
    for (BattleHero* hero : team(TeamType::Own)) {
        if (turnsToPlayer) hold(frontOf(*hero));
        // The final health and energy are read from the rules, not from the figure on the screen.
        const rules::UnitState left = m_battle->unit(hero->unit().index).state();
        battle.keepHero(hero->unit().onlyKey, left.hp, left.energy);
        // One after the other: position 1 turns after 0.45 seconds, 2 after 0.7 and 3 after 0.95.
        // runToNextBattleAnimate() stops this timer by its name.
        if (turnsToPlayer) hero->once(0.2 + 0.25 * hero->getTeamPos(), "turn", [hero] { hero->face(true); });
    }
    showLowHpFlash(false);
    BattleEvent::WaveOver.post(result);
}

bool BattleField::orderUltimate(BattleHero& hero) {
    // The figure is asked first, so the rules get no order for a hero that refuses it. It is
    // marked only once the rules have agreed.
    if (!hero.isCastSkill() || !m_battle->orderUltimate(hero.unit().index)) return false;
    hero.markOrdered();
    return true;
}

std::string BattleField::getBeSkillTips(const BattleHero& hero) const {
    return m_battle->getBeSkillTips(hero.unit().index);
}

void BattleField::after(double seconds, std::function<void()> next) {
    // In this case `next` runs before after() returns, so a caller must have its own state in
    // order before the call.
    if (seconds <= Action::SameMoment) return next();
    run(act::sequence({act::wait(seconds), act::call(std::move(next))}));
}

effects::Timing BattleField::play(const EffectArt& art, effects::How how) {
    // Replaces the caller's z: 9009 plus 0 to 63 gives 9072 at most, which stays below the tips at
    // 9100.
    how.z = EffectZ + effects::depthOf(art);
    return effects::play(this, art, how);
}

effects::Timing BattleField::playOn(const BattleHero& hero, const EffectArt& art, effects::How how) {
    how.place = hero.position();
    how.scale = hero.scaleX();
    return play(art, how);
}

void BattleField::showFriend(bool comes) {
    BattleHero* helper = getTeamHero(TeamType::Own, rules::friendPos);
    if (!helper) return;
    // The home changes first, because the walk reads its goal from there.
    helper->setHome(standAt(m_layout, comes ? FriendIn : FriendOut));
    helper->walkTo(helper->home().feet, comes ? 0.5 : 0.8);
    while (!comes && !helper->buffs().empty()) helper->removeBuff(helper->buffs().back());
    BattleTop& top = m_scene.getTopPannel();
    comes ? top.showFriend(helper->getID()) : top.disFriend();
}

void BattleField::showLowHpFlash(bool isOn) {
    if (isOn && !m_lowHpFlash) {
        // Made at the first alarm, and from then on only shown or hidden. Switching it off before
        // that does nothing.
        m_lowHpFlash = Sprite::create("ui/battle/canxue.png");
        const Size picture = m_lowHpFlash->size(), window = Director::DesignSize;
        // Each axis is stretched by itself to fill the window. The lower limit of 1 prevents a
        // division by zero for a picture without a size.
        m_lowHpFlash->setScale(window.width / std::max(1.f, picture.width),
                               window.height / std::max(1.f, picture.height));
        m_lowHpFlash->setPosition(window.middle());
        m_lowHpFlash->run(act::blink(0.8, 120, 255));
        addChild(m_lowHpFlash, LowHpZ);
    }
    if (m_lowHpFlash) m_lowHpFlash->setVisible(isOn);
}

void BattleField::darken(double seconds) {
    const Ref<ColorLayer> dark = make<ColorLayer>(Color{0, 0, 0}, 10);
    addChild(dark, DarkZ);
    // The parts are 0.3, 0.5 and 0.2 of the time and fill it exactly: of 2 seconds, 0.6 darken, 1
    // holds and 0.4 brighten. Then the layer removes itself.
    dark->run(act::sequence({act::fadeTo(0.3 * seconds, 120), act::wait(0.5 * seconds),
                             act::fadeTo(0.2 * seconds, 20), act::remove()}));
}

void BattleField::dropAwards(BattleHero& hero) {
    if (!theBattle().kind().dropsGifts) return;
    std::vector<Rect> standing;
    for (const BattleHero* other : m_heroes)
        if (other->state().canAct()) standing.push_back(other->homeBox());
    m_gifts->dropAwardsOf(hero, standing);
}

void BattleField::showDrops(bool shown) { m_gifts->showLying(shown); }

void BattleField::collectAllDropItem() { m_gifts->collectAll(); }

void BattleField::addNewHero(int pos, const JsonValue& record) {
    constexpr double Run = 0.9;
    if (BattleHero* old = getTeamHero(TeamType::Own, pos)) {
        // The old hero gives up display and position before place() asks the scene for the
        // newcomer's display. It ends hidden but stays in m_heroes, whose order heroOf() relies
        // on.
        old->setDisplay(nullptr);
        old->setTeamPos(0);
        old->run(act::sequence(
            {act::wait(0.2), act::moveTo(Run, {-old->width() - 140, old->position().y}), act::hide()}));
    }
    rules::Unit unit(TeamType::Own, pos, record);
    BattleHero& hero = place(unit);
    hero.face(true);
    hero.setPosition(Director::DesignSize.width + hero.width(), hero.home().feet.y);
    hero.walkTo(hero.home().feet, Run);
}

void BattleField::switch2Hero(int a, int b) {
    // Both are looked up before either changes: after the first setTeamPos() two heroes share a
    // position, and a search could find the wrong one.
    const std::pair<BattleHero*, int> moves[] = {{getTeamHero(TeamType::Own, a), b},
                                                 {getTeamHero(TeamType::Own, b), a}};
    if (!moves[0].first || !moves[1].first) return;
    for (const auto& [hero, pos] : moves) {
        hero->setTeamPos(pos);
        hero->setHome(standOf(TeamType::Own, pos));
        hero->walkTo(hero->home().feet, 0.8);
        hero->setDisplay(m_scene.displayOf(*hero));
    }
}

void BattleField::runToNextBattleAnimate() {
    for (BattleHero* hero : team(TeamType::Own)) {
        // A hero that has not turned to the player yet must not do so on the march.
        hero->stopTimer("turn");
        hero->march(BattleManager::DurTime - 0.2);
    }
}
