/*
 * Offers a page of buttons that each play one prepared cut-in, all on the same splash. ultimate
 * and ofSide fill in the description, plays wraps it into a handler, and makeOpeners makes the
 * buttons from these.
 */
#include "Classes/Battle/CutIns/BattleSplash.h"
#include "tools/gallery/Gallery.h"

namespace {

// A button for each cut-in, in each element and for each side. They play at half a battle's speed.
Ref<Node> makeCutInPage() {
    using enum CutIn::Kind;
    const Ref<BattleSplash> splash = make<BattleSplash>();
    // The handler holds copies of the splash and the cut-in, since it is pressed long after this
    // function and its locals are gone. The empty callback means that nothing follows a cut-in.
    const auto plays = [splash](const CutIn& cutIn) { return [=] { splash->play(cutIn, [] {}); }; };
    const auto ultimate = [&](const char* hero, int style, int career) {
        return plays({.skill = "skill_1101", .hero = hero, .style = style, .career = career});
    };
    const auto ofSide = [&](CutIn::Kind kind, TeamType team, const char* skill) {
        // The own side names three heroes, while the enemy's third name is left empty.
        return plays({.kind = kind,
                      .team = team,
                      .skill = skill,
                      .hero = "card_4101",
                      .spirit = "yq_501",
                      .heroes = {"card_4101", "card_5012", team == TeamType::Own ? "card_5019" : ""}});
    };
    const Ref<Node> page = GalleryPage::makeOpeners({
        {"fire", ultimate("card_5012", 1, 2)},
        {"water", ultimate("card_5002", 2, 3)},
        {"wood", ultimate("card_3001", 3, 1)},
        {"light", ultimate("card_5019", 6, 4)},
        {"dark", ultimate("card_5001", 7, 2)},
        {"team", ofSide(TeamSkill, TeamType::Own, "skill_6001")},
        {"their team", ofSide(TeamSkill, TeamType::Enemy, "skill_6003")},
        {"spirit", ofSide(Spirit, TeamType::Own, "skill_1101")},
        {"summons", ofSide(Summons, TeamType::Enemy, "skill_1101")},
    });
    // The page is the menu that holds the buttons, and they have the default order, so 1 draws the
    // splash over them.
    page->addChild(splash, 1);
    return page;
}

const GalleryPage cutInPage("cut_ins", makeCutInPage);

}  // namespace
