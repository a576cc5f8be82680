/*
 * Plays the reward page as a timed sequence and then leads on. showResult() starts the stars,
 * coins, experience and level together, each delayed so that they seem to follow one another. A
 * tap goes through nextScene() to the new heroes, which are pushed on top of this page; when they
 * are done, onEnterFinished() runs again and goes on to the items or out.
 */
#include "Classes/Battle/Results/BattlePrize.h"

#include "Classes/Battle/Results/MCombatSettlement.h"
#include "Classes/Battle/Results/VWPlayerUpdateTip.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "Classes/Widgets/Reveal/HeroShow.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void BattlePrize::showResult() {
    showStars();
    showCoinExp();
    showLevel();
    showStarGuide();
}

void BattlePrize::onEnterFinished() {
    ResultPage::onEnterFinished();
    // False on the first entry. True means that the heroes' scene has closed and this page is on
    // top again.
    if (m_isRevealing) showGetItem();
}

void BattlePrize::decorate(Node& marker, const Outcome::Hero& hero) {
    const Outcome won = outcome();
    const Amount exp =
        (won.isLimited() ? MLevel::limitStageOfId(won.stage()) : MLevel::stageOfId(won.stage())).teamExp;
    if (exp <= 0) return;
    const int heroes = std::ssize(won.heroes());

    const Ref<Node> gain = SceneFile::load("battle_prize_hero.ccbi");
    marker.addChild(gain, 1);
    // Compares the level noted in the outcome with the present one, so the gain must already be
    // booked when this runs.
    const bool hasRisen = MHero::levelOfKey(hero.key) > hero.level;
    const double fills = hasRisen ? 1 : 0;
    // Both cases take 1.5 seconds: a hero who rose fills the bar in 1 and then reaches his new
    // percentage in 0.5, another takes the whole time for it. Several levels at once still show as
    // one full round.
    at(gain, 0).run(act::sequence({hasRisen ? act::percent(fills, 0, 100) : nullptr,
                                   act::percent(1.5 - fills, 0, MHero::percentOfLevel(hero.key))}));
    // The text appears after 1 second, as the full bar starts anew.
    if (hasRisen)
        at(gain, 2)
            .text(MLanguage::getString("升到%1%级", {MHero::levelOfKey(hero.key)}))
            .scale(0.2f)
            .run(act::sequence({act::wait(fills), act::show(), act::scaleTo(0.3, 1)->ease(ease::backOut)}));
    // The experience is split evenly and rounded up: 100 among 3 heroes shows (100 + 2) / 3 = 34.
    at(gain, 1).text(formatText("%1% +%2%", {MLanguage::getString("经验"), (exp + heroes - 1) / heroes}));
    at(gain, 1).run(act::jumpBy(1, {}, 32, 1)->ease(ease::sineInOut));
}

void BattlePrize::showStars() {
    constexpr double touchesDown = 0.12;  // After which the star only swings back.
    // Bounded by the stars that the scene has places for.
    for (int i = 1; i <= std::min(outcome().stars(), m_pNodeStars->childCount()); ++i) {
        const auto sound = [i] { MSound::playSound(formatText("star_%1%.mp3", {i}), touchesDown); };
        // The stars land one after another, starting at 0.5, 0.9 and 1.3 seconds, each for 0.3. A
        // third is done at 1.6, just before the coins sound at 1.7.
        at(m_pNodeStars, i)
            .scale(5)
            .run(act::sequence({act::wait(0.4 * i + 0.1), act::show(), act::call(sound),
                                act::scaleTo(0.3, 1)->ease(ease::backOut)}));
    }
}

void BattlePrize::showCoinExp() {
    const JsonValue award = outcome().award();
    at(m_CoinLabel).text(award["coin"].asAmount());
    constexpr double afterStars = 1.7;
    if (award["coin"].asInt() > 0) once(afterStars, "coins", [] { MSound::playSound("coin.mp3"); });
    at(m_ExpLabel).text(outcome().expGained());
    at(m_FarmLabel).text(award["farmpoint"].asAmount());
    // Stages without farm points lose that column, and the other two close the gap, each by 0.3 of
    // its own width: a node 200 wide moves by 60.
    if (!award["farmpoint"].isNull()) return;
    m_FarmNode->setVisible(false);
    m_CoinNode->setPosition(m_CoinNode->position() + Vec2{0.3f * m_CoinNode->size().width, 0});
    m_ExpNode->setPosition(m_ExpNode->position() - Vec2{0.3f * m_ExpNode->size().width, 0});
}

void BattlePrize::showLevel() {
    const int level = MPlayerData::level(), gained = outcome().levelsGained();
    const Amount span = MPlayerData::expOfUpgrade();
    at(m_LvLabel).text(formatText("LV.%1%", {level}));
    at(m_NextLvLabel).text(level + 1);
    // Hidden together with its parent when there is no further level to reach, where the span is
    // 0.
    at(m_ExpPerLabel).text(span - MPlayerData::exp()).parent().visible(span > 0);
    // One full second-long round for each level gained, then half a second to the present
    // progress. The labels above show the new level from the start.
    m_ProcessSp->run(act::sequence({gained > 0 ? act::repeat(gained, act::percent(1, 0, 100)) : nullptr,
                                    act::percent(0.5, 0, std::floor(MPlayerData::progressOfExp()))}));
    if (gained == 0) return;

    // Fires as the last full round ends: after 2 seconds for two levels.
    once(gained, "level up", [this] {
        playEffect(
            m_pNodePanel,
            {.folder = "download/animates/other/", .name = "level_up", .place = SCREEN_CENTER(), .z = 100});
        at(m_LeveUpLabel).visible(true).scale(0.2f);
        m_LeveUpLabel->run(
            act::sequence({act::scaleTo(0.3, 1)->ease(ease::backOut), act::wait(1), act::fadeOut(0.3)}));
    });
    VWPlayerUpdateTip::createFromCCB()->addTo(m_pNodeTip);
}

// For campaign wins with two stars or fewer, until the tutorial about strengthening heroes has
// started.
void BattlePrize::showStarGuide() {
    if (outcome().kind() != Battle_Pattern::Campaign || outcome().stars() > 2 ||
        MTutorial::isHeroStrenthStart())
        return;
    // The lesson leads home at once, so what this page leads to is told before.
    const auto leadHome = [self = Weak<BattlePrize>(this)] {
        // Done even if the page has gone by then; leaving the outcome needs the page, hence the
        // weak reference.
        MTutorial::finishTutorial("hero_strength_start");
        if (self) ifStillHere(*self, [self] { self->outcome().leave(); });
    };
    const auto understood = [this, leadHome] {
        m_guide.stop();
        // Asked again, as the tutorial may have started while the speech was open. The finds are
        // told first, and leadHome runs once they have been.
        if (!MTutorial::isHeroStrenthStart()) VWGain::tell(outcome().finds(), leadHome);
    };
    m_guide.start({{.delay = 0,
                    .speech = guideSays("yd_wjqh_9", {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN,
                                                      .text = {440, 390},
                                                      .then = understood})}});
}

void BattlePrize::nextScene() {
    const JsonValue cards = outcome().award()["card"];
    // With the flag set, a further tap goes on to the items and doesn't show the heroes twice.
    if (m_isRevealing || cards.empty()) return showGetItem();
    m_isRevealing = true;
    HeroShow::createCard(cards, HeroShow::Source::Stage)->pushScene();
}

void BattlePrize::showGetItem() {
    // Nothing to list, so the page leaves directly and doesn't open an empty settlement.
    if (outcome().loot().empty()) return outcome().leave();
    MCombatSettlement::createFromCCB()->runScene(value());
}

const ViewBindings<BattlePrize> BattlePrize::bindings = {
    {"m_pSpriteGround", &BattlePrize::m_pSpriteGround}, {"m_pNodeHeroes", &BattlePrize::m_pNodeHeroes},
    {"m_pNodeLight", &BattlePrize::m_pNodeLight},       {"m_pLabelTap", &BattlePrize::m_pLabelTap},
    {"m_pNodePanel", &BattlePrize::m_pNodePanel},       {"m_pNodeStars", &BattlePrize::m_pNodeStars},
    {"m_pNodeTip", &BattlePrize::m_pNodeTip},           {"m_LeveUpLabel", &BattlePrize::m_LeveUpLabel},
    {"m_CoinNode", &BattlePrize::m_CoinNode},           {"m_ExpNode", &BattlePrize::m_ExpNode},
    {"m_FarmNode", &BattlePrize::m_FarmNode},           {"m_CoinLabel", &BattlePrize::m_CoinLabel},
    {"m_ExpLabel", &BattlePrize::m_ExpLabel},           {"m_FarmLabel", &BattlePrize::m_FarmLabel},
    {"m_ExpPerLabel", &BattlePrize::m_ExpPerLabel},     {"m_LvLabel", &BattlePrize::m_LvLabel},
    {"m_NextLvLabel", &BattlePrize::m_NextLvLabel},     {"m_ProcessSp", &BattlePrize::m_ProcessSp},
};
