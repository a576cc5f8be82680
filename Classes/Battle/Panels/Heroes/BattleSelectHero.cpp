/*
 * Lets the player pick one of the two back positions: the panel rises, its two halves slide in
 * from the sides, and a lesson may follow once all stands still. A click passes the position to
 * the callback, redraws that half from the battle's present data and closes the panel. The
 * callback is also the mark of being open: closing takes it away, so a second close does nothing,
 * and it must not be empty at creation.
 */
#include "Classes/Battle/Panels/Heroes/BattleSelectHero.h"

#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/UI/UITool.h"

const ViewBindings<BattleSelectHero> BattleSelectHero::bindings = {
    {"m_pannel", &BattleSelectHero::m_pannel},
    {"m_LeftHeroMenu", &BattleSelectHero::m_LeftHeroMenu},
    {"m_RightHeroMenu", &BattleSelectHero::m_RightHeroMenu},
    {"m_LeftCareer", &BattleSelectHero::m_LeftCareer},
    {"m_RightCareer", &BattleSelectHero::m_RightCareer},
    {"m_LeftWuxing", &BattleSelectHero::m_LeftWuxing},
    {"m_RightWuxing", &BattleSelectHero::m_RightWuxing},
    {"onSelectHeroIn", &BattleSelectHero::onSelectHeroIn},
};

namespace {

constexpr int BackRow[] = {4, 5};
constexpr double Slide = 0.3;

void slideIn(Node* part, double delay, double seconds, Vec2 from) {
    if (!part) return;
    // The goal is read before the part is moved off, so it comes to rest where the layout had it:
    // a part at 100 with an offset of 380 starts at 480 and returns to 100.
    const act::Timed way = act::moveTo(seconds, part->position());
    way->ease(ease::sineOut);
    part->setPosition(part->position() + from);
    part->run(act::sequence({act::wait(delay), way}));
}

void slideOut(Node* part, float way) {
    if (!part) return;
    part->run(act::moveBy(Slide, {way, 0}));
    UITool::fadeOutWith(part, way != 0 ? Slide : 0.2);
}

}  // namespace

Ref<BattleSelectHero> BattleSelectHero::createPannel(std::function<void(int)> chosen) {
    const Ref<BattleSelectHero> panel = loadView<BattleSelectHero>("battle_select_hero.ccbi");
    if (!panel) return nullptr;
    panel->m_chosen = std::move(chosen);
    for (const int pos : BackRow) panel->fill(panel->sideOf(pos));
    panel->setTouchEnabled(true);
    return panel;
}

BattleSelectHero::Side BattleSelectHero::sideOf(int pos) const {
    enum { LeftFacts = 21, RightFacts };
    // Any position but 4 is taken for the right half, so callers must pass 4 or 5. The sign turns
    // distances outwards: 200 becomes -200 on the left.
    if (pos == BackRow[0])
        return {pos, m_LeftHeroMenu, m_LeftCareer, m_LeftWuxing, at(m_pannel, LeftFacts).node(), -1};
    return {pos, m_RightHeroMenu, m_RightCareer, m_RightWuxing, at(m_pannel, RightFacts).node(), 1};
}

void BattleSelectHero::fill(const Side& side) {
    enum { Attack = 1, Defense, Hp, Name };
    const BattleManager& battle = theBattle();
    const JsonValue& hero = battle.getHeroByOnlyId(battle.getHeroOnlyIdByPos(side.pos));
    const std::string card = hero["sid"].asText();
    const bool isThere = !card.empty();
    // An empty place is disabled but counts as ready; a hero without hit points is the reverse,
    // enabled but not ready.
    at(side.head).enabled(isThere).ready(!isThere || hero["hp"].asInt() > 0);
    at(side.career).visible(isThere);
    at(side.nature).visible(isThere);
    at(side.facts, Name).text(isThere ? HeroTypes::nameOfId(card) : MLanguage::getString("空位"));
    if (!isThere) return;

    const auto show = [&](int tag, const char* caption, const char* value) {
        at(side.facts, tag).text(MLanguage::getString(caption) + std::to_string(hero[value].asInt()));
    };
    show(Attack, "攻击：", "attack");
    show(Defense, "防御：", "defense");
    show(Hp, "生命：", "hp");
    showFramed(at(side.head, MenuItem::Normal), HeroTypes::pathHeadOfId(card), HeroTypes::gradeOfId(card));
    at(side.career).picture(HeroTypes::careerImgOfId(card));
    at(side.nature).picture(HeroBar::pictureOfNature(hero["stype"].asInt()));
}

void BattleSelectHero::onEnterFinished() {
    Node::onEnterFinished();
    // Only the first entrance slides; a later one leaves everything in place.
    if (std::exchange(m_hasRisen, true)) return;
    slideIn(this, 0, Slide, {0, -size().height});
    for (const int pos : BackRow) {
        const Side side = sideOf(pos);
        slideIn(side.head, Slide, 0.15, {200 * side.outwards, 0});
        slideIn(side.facts, Slide, Slide, {380 * side.outwards, 0});
        for (Node* part : {static_cast<Node*>(side.head), side.facts}) {
            UITool::setOpacityWith(part, 0);
            UITool::fadeInWith(part, 0.15, Slide);
        }
    }
    // The last part comes to rest after 0.3 + 0.3 seconds; the lesson waits 0.05 longer, as it
    // reads the panel's place on the screen.
    once(2 * Slide + 0.05, "guide", [this] { showGuideTip(); });
}

void BattleSelectHero::showGuideTip() {
    const BattleManager& battle = theBattle();
    const bool isGuided =
        battle.getBattlePattern() == Battle_Pattern::Tutorial || battle.guide().isTalkMode();
    // In the tutorial or in talk mode the tip comes whenever the panel opens, otherwise only while
    // the back row does not count as taught; auto battle goes without it.
    if (battle.getAutoBattle() || (!isGuided && BattleGuideScript::isBackTeamTaught())) return;
    BattleGuideScript::recordGuideShowBackTeam();
    // The speaker is placed on the side away from the panel, so as not to cover the heroes.
    const bool isOnTheLeft = worldBox().middle().x < View::SCREEN_CENTER().x + 100;
    const VWTutorialNPC::Staging staging{
        .npc = isOnTheLeft ? Vec2{1050, 256} : Vec2{230, 256},
        .text = {640, 640},
        .ok = {isOnTheLeft ? 1100.f : 180.f, 540},
        .then = ForView<>(this, [](BattleSelectHero& panel) { panel.m_guide.stop(); })};
    m_guide.start({{.lit = this,
                    .clickable = true,
                    .delay = 0,
                    .speech = VWTutorialNPC::createFromCCB(battle.guide().getGuideShowBackTip2(), staging)}});
}

void BattleSelectHero::onSelectHeroIn(MenuItem& head) {
    if (isLeaving()) return;
    m_chosen(head.tag());
    // Filled after the callback, so the half that slides away shows who holds the position once
    // the choice has been handled.
    fill(sideOf(head.tag()));
    for (const int pos : BackRow) {
        const Side side = sideOf(pos);
        // The chosen half leaves towards its own side; the other gets a distance of zero and fades
        // where it stands.
        const float outwards = pos == head.tag() ? side.outwards : 0;
        slideOut(side.head, 350 * outwards);
        slideOut(side.facts, 200 * outwards);
    }
    dismiss();
}

void BattleSelectHero::dismiss() {
    if (!std::exchange(m_chosen, nullptr)) return;
    m_guide.stop();
    // The lesson may still be pending and the rise still under way; neither may go on while the
    // panel sinks.
    stopTimers();
    stopActions();
    UITool::fadeOutWith(this, Slide);
    run(act::sequence({act::moveBy(Slide, {0, -size().height}), act::remove()}));
}
