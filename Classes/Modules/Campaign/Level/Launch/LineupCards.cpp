/*
 * Gathers a lineup into a ShownLineup and moves its cards in and out of the page.
 * ShownLineup::of() reads either the player's formations or the trial arena, so the card code need
 * not know the source. flyIn() makes a card for each filled slot and tags it with its position,
 * and flyOut() reads that tag to send the card off to the side it came from. Both also hide the
 * leader marks, children of a second node. To replace a lineup, call flyOut() first, since it
 * sends away whatever cards the row then holds.
 */
#include "Classes/Modules/Campaign/Level/Launch/LineupCards.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

// These are the child tags inside level_confirm_item.ccbi, counted from 0, so their order has to
// agree with that layout.
enum CardTag { CardPortrait, CardStars, CardNature, CardCareer, CardLevel, CardFrame, CardBack };
constexpr double slideSeconds = 0.2;

// The first slot stands in the middle of the front three.
int indexOfPos(int position) { return position <= 1 ? 1 - position : position; }

// Cards stand 165 apart, and a further 30 sets the reserves off from the main slots. With three
// main slots, position 2 lies at 330 and position 3 at 495 + 30 = 525.
Vec2 placeOfCard(int position) {
    return {165.f * position + (position < MFormation::MainSlotCount ? 0 : 30), 0};
}

// Along the slant of the cards, above and below the stage by turns.
Vec2 wingOfCard(int position) {
    return placeOfCard(position) + (position % 2 ? Vec2{251.49f, 606} : Vec2{-251.49f, -626});
}

// Hiding alone is not enough: a mark may still be waiting for the show() that flyIn() scheduled
// and would then turn up over the next lineup.
void hideMarks(Node& marks) {
    for (const Ref<Node>& mark : marks.children()) {
        mark->stopActions();
        mark->setVisible(false);
    }
}

}  // namespace

ShownLineup ShownLineup::of(int team) {
    const bool isTrial = team == MFormation::TrialTeam;
    ShownLineup lineup{.leader = isTrial ? MTrialArena::leader() : MFormation::leaderOfTeam(team),
                       .strength = isTrial ? MTrialArena::strength() : MFormation::strengthOfFormation(team),
                       .hasCombination = isTrial ? MTrialArena::isCombinationAvailable()
                                                 : MFormation::isCombinationAvailable(team)};
    // Set after the initializer because it needs the leader's slot, which is known only now.
    lineup.leaderSkill = isTrial
                             ? MHero::leaderSkillDescOfId(MTrialArena::heroInFormation(lineup.leader))
                             : MHero::leaderSkillDescOfKey(MFormation::heroInFormation(team, lineup.leader));
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        if (isTrial) {
            // The trial arena names its heroes by type, so the level comes from that type's facts.
            // The player's own heroes are named by key, which leads to both type and level.
            const std::string id = MTrialArena::heroInFormation(slot);
            lineup.heroes[slot] = {id, HeroFacts::ofType(id).level};
        } else {
            const std::string& key = MFormation::heroInFormation(team, slot);
            lineup.heroes[slot] = {MHero::idOfKey(key), MHero::levelOfKey(key)};
        }
    }
    return lineup;
}

// Empty slots are skipped, so the result may be shorter than the number of main slots or empty.
// VLevelConfirm::hasFrontHero() relies on the latter.
std::vector<std::string> ShownLineup::frontHeroes() const {
    std::vector<std::string> ids;
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        if (!heroes[slot].id.empty()) ids.push_back(heroes[slot].id);
    return ids;
}

// Expects a freshly loaded card, since the portrait is added as a child and not exchanged. The
// hero's grade decides both the stars and the colour of frame and back.
void LineupCards::fill(At card, const ShownLineup::Hero& hero) {
    const Ref<Node> portrait = MHero::levelImageOfId(hero.id);
    portrait->setAnchor({0, 0});
    portrait->setPosition(0, 0);
    card.child(CardPortrait).node()->addChild(portrait);
    const int grade = MHero::gradeOfId(hero.id);
    showStars(card.child(CardStars), grade);
    for (const int part : {CardFrame, CardBack}) card.child(part).color(colorOfQuality(grade));
    card.child(CardNature).picture(MHero::natureImgOfId(hero.id));
    card.child(CardCareer).picture(MHero::careerImgOfId(hero.id));
    card.child(CardLevel).text(MTool::toStringLevel(hero.level));
}

Ref<Action> LineupCards::slideTo(Vec2 place, double delay) {
    return act::sequence({act::wait(delay), act::moveTo(slideSeconds, place)->ease(ease::in, 3)});
}

// Positions count from left to right, while heroes are stored by slot: position 0 shows slot 1,
// position 1 shows slot 0, and the rest show their own. An empty slot leaves a gap.
void LineupCards::flyIn(Node& row, Node& marks, const ShownLineup& lineup, double delay) {
    MSound::playSound("slide.mp3");
    for (int position = 0; position < MFormation::SlotCount; ++position) {
        const ShownLineup::Hero& hero = lineup.heroes[indexOfPos(position)];
        if (hero.id.empty()) continue;
        const Ref<Node> card = SceneFile::load("level_confirm_item.ccbi");
        fill(card.get(), hero);
        card->setPosition(wingOfCard(position));
        row.addChild(card, 0, position);
        card->run(slideTo(placeOfCard(position), delay));
    }
    // The marks are tagged by position too, so a leader in slot 0 lights the mark tagged 1. It
    // waits for delay plus 0.2 seconds, the moment when the cards have landed.
    hideMarks(marks);
    for (const Ref<Node>& mark : marks.children())
        if (indexOfPos(mark->tag()) == lineup.leader && !lineup.heroes[lineup.leader].id.empty())
            mark->run(act::sequence({act::wait(delay + slideSeconds), act::show()}));
}

void LineupCards::flyOut(Node& row, Node& marks) {
    for (const Ref<Node>& card : row.children()) {
        // Ends a flight still under way, which would otherwise pull the card against the new move.
        card->stopActions();
        // The card removes itself at the end of its slide, not during this loop, so the list of
        // children stays intact while it is walked.
        card->run(act::sequence({slideTo(wingOfCard(card->tag()), 0), act::remove()}));
    }
    hideMarks(marks);
}
