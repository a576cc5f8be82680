/*
 * Answers MHero's requests to show, push or choose something about heroes with the same call of
 * notYet and the same word. The arguments are left unnamed because no body reads them, and no
 * hero's data is touched here. All of these methods return nothing, so a caller goes on as usual
 * and can't tell from the call whether a page came up.
 */
#include "Classes/Modules/Character/MHero.h"
#include "Classes/ViewBase/NotYet.h"

void MHero::showHeroBag(const JsonValue&) { notYet("武将"); }
void MHero::showHeroBagAndSell() { notYet("武将"); }
void MHero::showHeroDetailOfId(Id, const JsonValue&, bool) { notYet("武将"); }
void MHero::showHeroDetailOfKey(Key, const JsonValue&, bool) { notYet("武将"); }
void MHero::turnToHeroDetail(Key, const JsonValue&, bool) { notYet("武将"); }
void MHero::showHeroSkillOfKey(Key) { notYet("武将"); }
void MHero::pushHeroSkillOfKey(Key) { notYet("武将"); }
void MHero::showFriendLeader(const std::string&) { notYet("武将"); }
void MHero::showHero(Id) { notYet("武将"); }
void MHero::showSelection(const JsonValue&) { notYet("武将"); }
void MHero::showSelectPotentialHero() { notYet("武将"); }
void MHero::showHeroPotentialOfKey(Key, bool) { notYet("武将"); }
void MHero::pushHeroPotentialOfKey(Key, bool) { notYet("武将"); }
void MHero::showHeroPotPreviewOfKey(Key) { notYet("武将"); }
void MHero::showPotentialTutorial() { notYet("武将"); }
void MHero::enterStren() { notYet("武将"); }
void MHero::showSelectStrenHero() { notYet("武将"); }
void MHero::showSelectUsedCard(int) { notYet("武将"); }
void MHero::showSelectAllUsed(const JsonValue&) { notYet("武将"); }
void MHero::showHeroStrengthOfKey(Key) { notYet("武将"); }
void MHero::pushHeroStrengthOfKey(Key) { notYet("武将"); }
void MHero::didSelSingleCard(Key, int) { notYet("武将"); }
void MHero::quickShowStrengthOfkey(const JsonValue&) { notYet("武将"); }
void MHero::endQuickStren() { notYet("武将"); }
void MHero::showAwakeSelection() { notYet("武将"); }
void MHero::showAwakeHero(Key) { notYet("武将"); }
void MHero::pushAwakeHero(Key) { notYet("武将"); }
