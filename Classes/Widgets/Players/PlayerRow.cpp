/*
 * Gathers what is known of another player into a PlayerLine and shows it in a row. show() keeps
 * the line, then fills head, title, texts and hero marks from it. fit() and showHero() read the
 * kept line as well, and so does a later press on the row.
 */
#include "Classes/Widgets/Players/PlayerRow.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

PlayerLine PlayerLine::of(const std::string& uid, std::string note) {
    return {.uid = uid,
            .name = OtherPlayers::nameOfUID(uid),
            .leader = OtherPlayers::leaderOfUID(uid),
            .title = OtherPlayers::getPlayerTitleOfuid(uid),
            .level = OtherPlayers::levelOfUID(uid),
            .leaderLevel = OtherPlayers::leaderLvOfUID(uid),
            .note = std::move(note)};
}

// The time of the last activity takes the place of the note.
PlayerLine PlayerLine::withLastVisit(const std::string& uid) {
    return of(uid, OtherPlayers::activeTimeOfUID(uid));
}

const ViewBindings<PlayerRow> PlayerRow::bindings = {
    {"m_pSpriteHead", &PlayerRow::m_pSpriteHead},
    {"m_pNodeTitle", &PlayerRow::m_pNodeTitle},
    {"m_pLabelName", &PlayerRow::m_pLabelName},
    {"m_pLabelLevel", &PlayerRow::m_pLabelLevel},
    {"m_pLabelNote", &PlayerRow::m_pLabelNote},
    {"m_pMenuItemPlayer", &PlayerRow::m_pMenuItemPlayer},
    {"m_pNodeHero", &PlayerRow::m_pNodeHero},
    {"m_pStars", &PlayerRow::m_pStars},
    {"m_pSpriteNature", &PlayerRow::m_pSpriteNature},
    {"m_pSpriteCareer", &PlayerRow::m_pSpriteCareer},
    {"m_pLabelHeroLevel", &PlayerRow::m_pLabelHeroLevel},
    {"onMenuPlayer", &PlayerRow::onMenuPlayer},
};

void PlayerRow::show(const PlayerLine& player) {
    // Kept before anything else: fit() and showHero() below go by the level in m_player, and would
    // otherwise use that of the player shown before.
    m_player = player;
    // An id without an icon counts as no title, so the name then gets the full room.
    const bool hasTitle = !MTitle::iconOfId(player.title).empty();
    showFitted(at(m_pSpriteHead),
               player.leader.empty() ? "ui/common/wzhy.png" : HeroTypes::pathHeadOfId(player.leader), 92);
    frame(at(m_pSpriteHead), HeroTypes::gradeOfId(player.leader));
    showHero(player.leader, player.leaderLevel);
    if (auto* title = at(m_pNodeTitle).visible(hasTitle).child(0).as<VWElement>(); title && hasTitle) {
        title->setShowBox(false);
        title->setElement({.type = Element::Title, .id = player.title});
    }
    at(m_pLabelName).text(player.name);
    fit(hasTitle);
    at(m_pLabelLevel).visible(player.level > 0).text(MTool::toStringLevel(player.level));
    at(m_pLabelNote).text(player.note);
    // A robot's row can still be pressed if it brings an action of its own; with neither action
    // nor uid there is nothing to open.
    at(m_pMenuItemPlayer).enabled(player.pressed || !player.uid.empty());
}

// Texts and button end where the row does.
void PlayerRow::fit(bool hasTitle) {
    // In a row 440 wide, 318 remain to the right of the head: the name gets 258 beside a title,
    // and the note 228 behind a level.
    constexpr float Left = 122, TitleWidth = 60, LevelWidth = 90;
    const float room = size().width - Left;
    if (m_pLabelName) m_pLabelName->setRoom(room - (hasTitle ? TitleWidth : 0));
    if (m_pLabelNote) m_pLabelNote->setRoom(room - (m_player.level > 0 ? LevelWidth : 0));
    if (m_pMenuItemPlayer) m_pMenuItemPlayer->setSize({size().width, m_pMenuItemPlayer->size().height});
}

void PlayerRow::showHero(const std::string& id, int level) {
    const int stars = HeroTypes::gradeOfId(id);
    // A hero without a level or a grade shows no marks at all, and the early return leaves their
    // old contents hidden.
    const bool isKnown = level > 0 && stars > 0;
    at(m_pNodeHero).visible(isKnown);
    if (!isKnown) return;
    showStars(at(m_pStars), stars);
    // The tab grows with the stars, 15 for each and 8 for the margins: five make it 83 wide.
    if (Node* tab = at(m_pNodeHero, 0).node()) tab->setSize({15.f * static_cast<float>(stars) + 8, 20});
    at(m_pSpriteNature).picture(HeroTypes::natureImgOfId(id));
    at(m_pSpriteCareer).picture(HeroTypes::careerImgOfId(id));
    // The hero's level is written only where it differs from the player's, which the row shows
    // already.
    at(m_pLabelHeroLevel).visible(level != m_player.level).text(MTool::toStringLevel(level));
}

// The line's own action goes before the card. It runs from a copy because refilling the row
// assigns m_player, which would replace the function while it is still running.
void PlayerRow::onMenuPlayer() {
    const PlayerLine player = m_player;  // What follows may fill this row anew.
    player.pressed ? player.pressed() : MPlayerData::showCard(player.uid);
}
