/*
 * Draws rivals in the forms that the competitions share: a strip of cards, a lineup, a row of a
 * ranking and a line of heads. The functions fill nodes from a Rival, a RivalTeam or plain ids and
 * keep no state of their own. Only the strip stays live, since it asks its source for the rivals
 * again each time it counts or fills.
 */
#include "Classes/Modules/Competition/Duels/RivalCards.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "engine/scene/SceneFile.h"

namespace {

// Tags of the children in the scene files, numbered from 0 in this order, so inserting or moving a
// name would address a different child.
enum RivalCardTag { CardHero, CardOwn, CardName, CardRank, CardStrength, CardButton, CardNote };
enum RivalSlotTag { SlotFilled, SlotEmpty, SlotRole };
enum RivalHeroTag { HeroName, HeroPicture, HeroLeader, HeroGrade, HeroNature, HeroLevel, HeroCareer };

void showHeroIcon(At icon, const std::string& owner, const std::string& id, int level) {
    auto* hero = icon.as<VWHero>();
    if (!hero) return;
    hero->setHero(id, level, 0);
    hero->nameAfter(owner);
    // The icon is only a picture here; on a card, presses belong to its own button.
    hero->setEnable(false);
}

void fillRivalCard(At card, const Rival& rival, const RivalStrip& strip) {
    showHeroIcon(card.child(CardHero), rival.uid, rival.leader, rival.leaderLevel);
    if (auto* hero = card.child(CardHero).as<VWHero>()) hero->setLevelVisible(strip.showsLevels);
    card.child(CardOwn).visible(rival.isOwn());
    card.child(CardName).text(rival.name);
    card.child(CardRank).text(MLanguage::getString("第%1%名", {rival.rank}));
    card.child(CardStrength).text(MLanguage::getString("战斗力 %1%", {rival.strength}));
    card.child(CardNote).text(strip.note(rival));
    // The player's own card can be pressed only if the strip offers it. The rival is copied into
    // the handler, as the list it came from may be replaced before the press. It is copied once
    // more for the call, so the argument stays valid even if chosen refills the card and so
    // replaces this handler.
    card.child(CardButton).enabled(strip.offersOwn || !rival.isOwn()).pressed([rival, chosen = strip.chosen] {
        chosen(Rival(rival));
    });
}

}  // namespace

Ref<UITable> listRivals(Node* holder, RivalStrip strip) {
    // Five cards of 250 fill the width of 1250 exactly.
    const Ref<UITable> table = UITable::create(
        {.size = {1250, 372},
         .cell = {250, 372},
         .columns = UITable::OneRow,
         .count = [rivals = strip.rivals] { return rivals().size(); },
         .file = "bettle_arena_cell",
         .fill = [strip](At card, int index) { fillRivalCard(card, strip.rivals().at(index), strip); }});
    table->addTo(holder);
    return table;
}

// Null when the strip has no content at that index, so callers have to check.
Node* buttonOfRival(const UITable& strip, int index) {
    const At card = strip.contentAt(index);
    return card ? card.child(CardButton).node() : nullptr;
}

// Rebuilds the row from nothing, so it can be called first with an empty team and again with the
// real one. count must not exceed the five places of a team, as at() throws beyond them.
void showRivalTeam(Node* row, const RivalTeam& team, const std::string& uid, int count) {
    constexpr int FrontRow = 3;
    if (!row) return;
    row->removeAllChildren();
    for (int slot = 0; slot < count; ++slot) {
        const auto& [id, level] = team.heroes.at(slot);
        const Ref<Node> place = SceneFile::load("rival_hero");
        if (!place) return;
        row->addChild(place);
        at(place, SlotEmpty).visible(id.empty());
        // With five slots, 0 to 2 are the front row and 3 and 4 show this mark, whether or not
        // somebody stands there.
        at(place, SlotRole).visible(slot >= FrontRow);
        const At hero = at(place, SlotFilled).visible(!id.empty());
        // The parts below need a hero's type, and their parent is hidden in an empty place anyway.
        if (id.empty()) continue;
        const int grade = HeroTypes::gradeOfId(id);
        hero.child(HeroName).text(OtherPlayers::playerCardNameOfUID(uid, id)).color(colorOfQuality(grade));
        hero.child(HeroPicture).picture(HeroTypes::pathImgOfId(id));
        // A team without a leader has -1 here, so no slot is marked.
        hero.child(HeroLeader).visible(slot == team.leader);
        showStars(hero.child(HeroGrade), grade);
        hero.child(HeroNature).picture(HeroTypes::natureImgOfId(id));
        hero.child(HeroCareer).picture(HeroTypes::careerImgOfId(id));
        hero.child(HeroLevel).text(MTool::toStringLevel(level));
    }
}

void showRankRow(At row, int rank, const PlayerLine& player) {
    // These take tags 0 to 2; a caller that adds parts of its own to the row must use later ones.
    enum { Player, Medal, OwnPlate };
    showPlayer(row.child(Player), player);
    showRank(row.child(Medal), rank);
    row.child(OwnPlate).visible(player.uid == MPlayerData::UID());
}

void showHeads(At holder, const std::vector<std::string>& heroes, int places) {
    for (int place = 0; place < places; ++place) {
        // With two heroes and five places, places 2 to 4 are hidden. An empty id inside the list
        // hides its own place, and the heads after it do not move up.
        const bool isTaken = place < std::ssize(heroes) && !heroes[place].empty();
        auto* head = holder.child(place).visible(isTaken).as<VWCharacter>();
        if (head && isTaken) head->setHero(heroes[place]);
    }
}
