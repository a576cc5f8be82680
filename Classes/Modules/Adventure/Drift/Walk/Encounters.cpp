// What each encounter of the walk shows, and how it ends.
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/Drift/Task/VWDriftTask.h"
#include "Classes/Modules/Adventure/Drift/Walk/BoxGame.h"
#include "Classes/Modules/Adventure/Drift/Walk/DriftChest.h"
#include "Classes/Modules/Adventure/Drift/Walk/VDriftScene.h"
#include "Classes/Modules/Adventure/Drift/Walk/VWDriftFever.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/Tallies.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/Particles.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UISlidableItem.h"
#include "libs/UI/UITool.h"

namespace {

// The number of places in the seal row, and of seals that begin the box game.
constexpr int SealsOfGame = 5;
// Where finds for the fever bar and the spark of fever time fly to.
constexpr Vec2 FeverPlace{900, 36};

// What an award shows of itself where no icon flies, or nothing.
std::string pictureOfFind(const JsonValue& award) {
    // The order decides when an award holds several things. Money and BP come first and give no
    // picture; friendship wins over an item, and an item over experience.
    if (award.has("money") || award.has("bp")) return {};
    if (award.has("friendship")) return "ui/item/friendpoint.png";
    if (award.has("item")) return "ui/item/kj.png";
    return award.has("exp") ? "ui/item/monster_" + std::to_string(randomInt(1, 2)) + ".png" : "";
}

// Sends a seal along the given steps and then removes it, so callers need not clean up. It serves
// both directions: from the chest into the row, and from the row into the box game.
void sendSeal(Node& stage, Vec2 from, float scale, std::vector<act::Step> way) {
    const Ref<Sprite> seal = Sprite::create("ui/common/pumpkin.png");
    way.push_back(act::remove());
    at(seal).place(from).scale(scale).run(act::sequence(way));
    stage.addChild(seal, 5);
}

}  // namespace

// clang-format off
const VDriftScene::Kind VDriftScene::Kinds[] = {
    /* Walk */            {&VDriftScene::showObject,      &VDriftScene::chooseNext},
    /* Award */           {&VDriftScene::showFinds,       &VDriftScene::chooseNext},
    /* AreaAward */       {&VDriftScene::showAreaAward,   &VDriftScene::showMap},
    /* GoOn */            {&VDriftScene::go,              &VDriftScene::chooseNext},
    /* Chest */           {&VDriftScene::showChest,       nullptr},
    /* ChestOpened */     {&VDriftScene::showChestOpened, &VDriftScene::chooseNext},
    /* BoxGame */         {&VDriftScene::showBoxGame,     &VDriftScene::playGame},
    /* BoxReveal */       {&VDriftScene::go,              &VDriftScene::endGame},
    /* BoxResult */       {&VDriftScene::showBoxResult,   &VDriftScene::chooseNext},
    /* FeverReady */      {&VDriftScene::showFever,       &VDriftScene::takeFeverAward},
    /* FeverTime */       {&VDriftScene::showFeverTime,   &VDriftScene::chooseNext},
    /* Commission */      {&VDriftScene::showCommission,  &VDriftScene::chooseNext},
    /* Boss */            {&VDriftScene::showBoss,        &VDriftScene::attack},
    /* SPBoss */          {&VDriftScene::showBoss,        &VDriftScene::chooseNext},
    /* Idle */            {nullptr,                       &VDriftScene::chooseNext},
    /* GoOnLater */       {&VDriftScene::showGoingOn,     &VDriftScene::finish},
    /* SubAreaComplete */ {&VDriftScene::showComplete,    &VDriftScene::showMap},
};
// clang-format on

void VDriftScene::go() {
    // Kinds is indexed by the kind of encounter, so its rows must stand in the order of the
    // enumeration. This check notices a missing row, but not two that are swapped.
    static_assert(std::size(Kinds) == Encounter::SubAreaComplete + 1);
    // Timers and dialogs end up here, possibly after the scene has gone.
    if (isGone()) return;
    // A server that goes round without a stop has left the figure beyond the flag.
    if (m_step > MDrift::countOfStepsOfSubArea(m_subArea) + 2) return MDrift::showScene(m_area, m_subArea);
    // A kind without an end waits for something else: the chest goes on when the player chooses a
    // way to open it.
    if (const auto end = Kinds[m_met.kind].end) (this->*end)();
}

// Binds a request to this sub-area and to its two outcomes: a new encounter goes to meet(), a
// failure to onFailed().
DriftWalk VDriftScene::walk() {
    return {m_area,
            m_subArea,
            ForView<Encounter>(this, [](VDriftScene& page, const Encounter& met) { page.meet(met); }),
            {this, [](VDriftScene& page) { page.onFailed(); }}};
}

// The object and the chest are still there to be tried again; the other kinds have locked or closed their
// way.
void VDriftScene::onFailed() {
    setRefused(true);
    // Fever asks its question again, since the dialog that sent the request has closed. Going on
    // had locked the way out, so it falls back to the map.
    if (m_met.kind == Encounter::FeverReady) return showFever();
    if (m_met.kind == Encounter::GoOnLater) return showMap();
    if (!m_game) return;
    // The kind is set back so that the next pick runs playGame() again through go(); setupGame()
    // then unlocks the boxes that pick() had disabled.
    m_met.kind = Encounter::BoxGame;
    m_game->setupGame();
}

// Steps still owed count as walked: at step 7 with 2 owed, the encounter for step 9 is asked for.
void VDriftScene::chooseNext() { meet({Encounter::next(m_area, m_subArea, m_step + m_stepsOwed)}); }

void VDriftScene::attack() {
    MDrift::attack(m_area, m_subArea);
    ifStillHere(*this, [this] { setRefused(true); });
}

void VDriftScene::finish() {
    // An award still to be taken has to be requested first, and its answer arrives as the next
    // encounter. Otherwise the sub-area is complete right away.
    MDrift::canTakeAward(m_area, m_subArea) ? walk().takeAward() : meet({Encounter::SubAreaComplete});
}

// Puts a thing to be slid across in the middle of the stage, in place of the one before; both the
// drift object and the bosses use it. It starts at scale 0, so the caller must run the action that
// makes it appear.
UISlidableItem& VDriftScene::setOut(const char* picture, std::function<void()> slid) {
    constexpr int Shaking = 1;
    removeObject();
    const Ref<Sprite> thing = Sprite::create(picture);
    const auto shake = [thing = thing.get()](UISlidableItem&) {
        // Tagged so that the shaking can be stopped alone, without ending other actions of the
        // sprite.
        thing->run(act::forever(act::shake(0.05, 2, 2)))->setTag(Shaking);
    };
    const auto rest = [thing = thing.get()](UISlidableItem&) { thing->stopByTag(Shaking); };
    // The sound and the explosion come first, as `slid` may lead on to another encounter or page.
    const auto cut = [this, slid](UISlidableItem&) {
        MSound::playSound("scratch.mp3");
        playEffect(m_pNodeStage, lightAt("download/animates/drift/explosion_1", SCREEN_CENTER(), 3));
        slid();
    };
    const auto hint = [this](UISlidableItem&) { showSlideHint(); };
    const Ref<UISlidableItem> object = UISlidableItem::create(thing, {shake, rest, cut, hint});
    object->notes().member = "m_object";
    at(object).place(SCREEN_CENTER()).scale(0);
    m_pNodeStage->addChild(object, 1);
    m_object = object;
    return *object;
}

void VDriftScene::removeObject() {
    // The member is cleared at once while the node still fades for 0.2 seconds. A second call thus
    // does nothing, and a new object can take its place meanwhile.
    Node* object = std::exchange(m_object, nullptr);
    if (!object) return;
    UITool::fadeOutWith(object, 0.2);
    object->run(act::sequence({act::wait(0.2), act::remove()}));
}

// Shows the object whose slide takes the next step. With too little energy the offer comes by
// itself after a second, or at once on a slide; declining it leads to the map.
void VDriftScene::showObject() {
    const auto offerEnergy = [this] {
        MBag::offerMore(Pool::DP, {.canceled = {this, [](VDriftScene& page) { page.showMap(); }}});
    };
    // Asked anew at the slide, because the player may have gained energy since the object
    // appeared. An award waiting to be taken also lets the walk go on.
    const auto canStep = [this] {
        return MDrift::canDrift(m_subArea) || MDrift::canTakeAward(m_area, m_subArea);
    };
    UISlidableItem& object = setOut("ui/item/drift_object.png", [=, this] {
        // A slide within the first second would otherwise bring the offer twice.
        stopTimer("energy");
        canStep() ? walk().go() : offerEnergy();
    });
    object.run(act::scaleTo(0.5, 1));
    object.run(act::bob(0.5, {0, 10}));
    if (!canStep()) once(1, "energy", offerEnergy);
    if (!Lessons::Drift.isDue() || !MTutorial::isDriftSlide()) return;
    showSlideHint();
    if (m_hint) m_hint->addChild(guideSays("yd_pl_12", {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN}));
}

void VDriftScene::showSlideHint() {
    // One hint at a time: the slidable item may ask for it again while it still shows.
    if (m_hint) return;
    constexpr Vec2 From{440, 260}, To{840, 460};
    const Ref<Node> hint = make<Node>();
    const Ref<Sprite> hand = Sprite::create("tutorial/xs_shou.png");
    hand->notes().member = "m_hand";
    hand->setAnchor({0.88f, 0.88f});  // The fingertip.
    // One round takes 2.3 seconds: the hand shrinks as if pressing, waits, moves from one ring to
    // the other and lifts again.
    hand->run(act::forever(act::sequence({act::place(From), act::scaleTo(0, 1.2f), act::scaleTo(0.5, 1),
                                          act::wait(0.5), act::moveTo(1, To), act::scaleTo(0.3, 1.2f)})));
    hint->addChild(hand, 1);
    for (const Vec2 end : {From, To})
        hint->addChild(
            at(Sprite::create("tutorial/xs_quan.png")).place(end).run(act::pulse(0.5, 1.6f)).node());
    m_pNodeStage->addChild(hint, 10);
    m_hint = hint;
}

// Lets the icons of what was found fly to their counters, then updates these and goes on. Normally
// icons leave at 0.6 seconds and land at 1.3. After several steps at once they leave at 0.2 and
// land at 0.9, and the walk pauses another 1.5 seconds for the picture.
void VDriftScene::showFinds() {
    constexpr double Flies = 0.7;
    const JsonValue& award = m_met.award;
    const bool isHurried = m_met.step > 1;
    const double leaves = isHurried ? 0.2 : 0.6;
    const auto send = [&](bool isFound, const std::string& picture, Vec2 to, const char* flash) {
        if (isFound)
            fly(*this, {.picture = picture, .to = to, .flash = flash, .leaves = leaves, .seconds = Flies});
    };
    const char *gold = "drift/gold_light", *green = "drift/growth_light";
    removeObject();
    // The bar still shows the old fever, and updateFever() moves it only after the landing, so a
    // higher value in the model means that some was gained on this step.
    send(MDrift::feverOfArea(m_area) > m_pSpriteProgress->percent(), "ui/drift/lansq.png", FeverPlace, gold);
    send(award.has("bp"), "text/bp.png", Tallies::BPPlace, award.has("clan_exp") ? green : gold);
    send(award.has("exp"), "ui/item/jingy.png", Tallies::ExpPlace, green);
    send(award.has("coin"), "ui/item/coin.png", Tallies::CoinPlace, gold);
    // Money flies only while the SP boss is available.
    send(award.has("money") && MSPBoss::instance()->isAvailable(), Element::pathOfType(Element::Money),
         Tallies::CurrencyPlace, gold);
    once(leaves, "lines", [this] { showRisingLines(); });
    // Waits for the icons to land, so that the counters don't run ahead of them.
    once(leaves + Flies, "count", [this] { updateCounters(0.2), updateFever(); });
    if (const std::string picture = isHurried ? "ui/item/quick.png" : pictureOfFind(award); !picture.empty())
        popUp(*this, picture, isHurried ? 1.4 : 0.2);

    // These finds are presented in a dialog of their own; the others need no answer, and the walk
    // goes on by itself.
    if (award.has("item") || award.has("friendship") || award.has("money"))
        once(leaves + Flies, "end", [this] { showGain(VWGain::DriftEncounter); });
    else
        once(leaves + Flies + (isHurried ? 1.5 : 0), "end", [this] { go(); });
}

void VDriftScene::showRisingLines() {
    float rise = 120;
    for (const int type : {Element::Exp, Element::Coin}) {
        const Amount amount = m_met.award[Element::stringOfType(type)].asAmount();
        // A line that is left out takes up no height: coins rise 170 below experience's absence of
        // 120 only when both are shown, and 120 when they come alone.
        if (amount <= 0) continue;
        const Ref<Label> line = make<Label>(Element::nameOfType(type) + " +" + std::to_string(amount));
        at(line).style(type == Element::Exp ? "figure,good" : "figure").place(SCREEN_CENTER()).scale(0);
        line->setAnchor({0.5f, 0.5f});
        line->run(act::sequence({act::together({act::scaleTo(0.3, 1), act::moveBy(0.3, {0, rise})}),
                                 act::wait(0.5), act::fadeOut(0.5), act::remove()}));
        m_pNodeStage->addChild(line, 6);
        rise += 50;
    }
}

void VDriftScene::showGain(int type) {
    updateCounters(0.2);
    // With nothing to show, or when the dialog can't be made, the encounter ends at once;
    // otherwise the walk would stand still.
    const Ref<VWGain> gain =
        Element::elementsOfData(m_met.award).empty() ? nullptr : VWGain::createFromCCB(type);
    if (!gain) return go();
    gain->showSPDouble(type != VWGain::DriftArea);  // A sub-area's own award is never doubled.
    gain->showSPRequest(MDrift::isSPDrift(m_area) && type != VWGain::DriftArea);
    // A copy of the award, extended by the place, so that m_met stays as it came.
    JsonValue parameters = m_met.award;
    parameters.set("area", m_area);
    parameters.set("subArea", m_subArea);
    gain->addTo(this, parameters);
}

void VDriftScene::showAreaAward() {
    MSound::playSound("questclear.mp3");
    once(1, "end", [this] {
        // Follows the count of completed sub-areas: 3 give story 6, whereas showBoss(), which
        // comes before completion, adds one and gives 8.
        tellStory(2 * MDrift::countOfCompleted(m_area));
        showGain(VWGain::DriftArea);
    });
}

// Sets out the chest and waits: this kind has no end in the table, and the chosen way sends the
// request that brings the next encounter. The lesson is stopped first, as its target is about to
// leave.
void VDriftScene::showChest() {
    removeObject();
    const Ref<DriftChest> chest = DriftChest::create(
        MDrift::keyOfChestOfSubArea(m_area, m_subArea), MDrift::consumeOfChest(m_area, m_subArea),
        [this](const std::string& way) { m_guide.stop(), walk().openChest(way); });
    if (!chest) return;
    m_pNodeStage->addChild(chest, 2);
    m_chest = chest;
    dim(true, 1);
    if (MTutorial::isDriftChest())
        once(DriftChest::StandsAfter + 0.1, "lesson", [this] {
            // The chest may have been opened before the timer fires, and the lesson must not point
            // at its hammer then.
            if (m_met.kind == Encounter::Chest) Lesson::teach("drift chest", m_chest->hammer(), m_guide);
        });
}

void VDriftScene::showChestOpened() {
    constexpr double SealTakes = 2;
    // There is no chest if its view could not be loaded; the award is shown all the same.
    if (m_chest) m_chest->open();
    dim(false, DriftChest::OpensIn);
    const bool hasSeal = m_met.award.has("seal");
    if (hasSeal) {
        // With the game due, the seal goes to the fifth place whatever the count says. The clamp
        // keeps the index within the row: a count of 3 gives child 2, and 0 gives child 0.
        const int slot = MDrift::isThereGame(m_area, m_subArea) ? SealsOfGame : MDrift::countOfSeal(m_area);
        const Vec2 place = m_pNodeSeal->children()[std::clamp(slot, 1, SealsOfGame) - 1]->position();
        // After the chest has opened the flight takes 0.4 + 0.4 + 0.7 seconds, then the stamp
        // sounds and the seal rests for 0.5. That makes the 2 seconds of SealTakes, so
        // updateSeal() fills the place just as the flying seal vanishes.
        sendSeal(*this, SCREEN_CENTER(), 0,
                 {act::wait(DriftChest::OpensIn), act::scaleTo(0.4, 2.5f), act::wait(0.4),
                  act::together({act::moveTo(0.7, place)->ease(ease::in, 4), act::scaleTo(0.7, 0.78f)}),
                  act::call([] { MSound::playSound("stamp.mp3"); }), act::wait(0.5)});
    }
    once(DriftChest::OpensIn + (hasSeal ? SealTakes : 0), "end", [this] {
        updateSeal();
        showGain(VWGain::DriftChest);
    });
}

void VDriftScene::showBoxGame() {
    const Ref<BoxGame> game =
        BoxGame::create(MDrift::revealOfGameOfSubArea(m_area, m_subArea), [this] { go(); });
    if (!game) return;
    m_pNodeStage->addChild(game, 2);
    m_game = game;
    at(m_pNodeSeal).firstChildren(0);
    // The flying seals share one node, so that skipping can remove them together.
    const Ref<Node> gathering = make<Node>();
    game->addChild(gathering, 1);
    // Seals leave one after another: the slot tagged 4 at once, the one tagged 0 after 0.8
    // seconds. The last has faded at 2 seconds, shortly before the title appears at 2.2.
    for (const Ref<Node>& slot : m_pNodeSeal->children())
        sendSeal(*gathering, slot->position(), 0.78f,
                 {act::wait(0.2 * (SealsOfGame - 1 - slot->tag())),
                  act::together({act::jumpTo(1, {640, 540}, 60, 1), act::scaleTo(1, 2)}), act::fadeOut(0.2)});
    dim(true, 2);
    skipWith([this, gathering] { dim(true, 0), gathering->removeFromParent(), m_game->setupGame(); });
    // Skipping ends with the intro, since a later tap would set the boxes up again, even after a
    // pick.
    once(BoxGame::IntroTakes, "stands", [this] { skipWith(nullptr); });
}

void VDriftScene::showBoxResult() {
    // Worked out now and carried by value, as the game removes itself at about the time the
    // message comes up.
    const bool isWon = m_game && m_game->isWonBy(m_met.award);
    if (m_game) m_game->showResult(m_met.award);
    updateSeal();
    dim(false, BoxGame::ResultTakes);
    once(BoxGame::ResultTakes, "end", [this, isWon] {
        tell(isWon ? "恭喜你" : "真可惜，安慰奖",
             {this, [](VDriftScene& page) { page.showGain(VWGain::DriftFever); }});
    });
}

void VDriftScene::showFever() {
    // Agreeing runs the end of this kind, which takes the award; declining leaves for the map.
    // onFailed() comes back here to ask again.
    VWDriftFever::askOver(
        this, {this, [](VDriftScene& page, bool isWanted) { isWanted ? page.go() : page.showMap(); }});
}

// Coins rain after 2 seconds, the counters run from 2.8 and need 2.5, and the gain follows at 5.3.
// A skip leads to the same end early.
void VDriftScene::showFeverTime() {
    constexpr double Rains = 2, Counts = 2.5;
    MSound::playSound("fevertime_1.mp3");
    if (Node* spark = playEffect(this, lightAt("download/animates/drift/flicker_2", {1220, 36}, 5)))
        spark->run(act::moveTo(0.6, FeverPlace));
    once(Rains, "rain", [this] {
        MSound::playSound("coin.mp3");
        playEffect(m_pNodeStage,
                   {.folder = "download/animates/drift/", .name = "gold_growth", .place = SCREEN_CENTER()});
    });
    once(Rains + 0.8, "count", [=, this] { updateCounters(Counts); });
    // Drops the skip before showing the gain, so that a further tap can't show it a second time.
    const auto end = [this] { skipWith(nullptr), showGain(VWGain::DriftFever); };
    once(Rains + 0.8 + Counts, "end", end);
    skipWith(end);
}

void VDriftScene::showCommission() {
    removeObject();
    popUp(*this, "ui/drift/task.png", 0.2);
    once(1.1, "end", [this] {
        // Opens the flow at the card of this commission, after the picture has popped up. "from"
        // makes the card offer to drift on.
        VWDriftTask::create(m_met.task)->addTo(this, JsonValue::object({{"from", "drift"}}));
    });
}

void VDriftScene::showBoss() {
    struct Look {
        const char *picture, *particles;
    };
    const bool isSuper = m_met.kind == Encounter::SPBoss;
    // Bosses are counted from 0, so of three the last has index 2. The SP boss has a look of its
    // own and is not judged by this.
    const bool isLast = MDrift::bossIndexOfArea(m_area, m_subArea) == MDrift::countOfBossOfArea(m_area) - 1;
    const Look look = isSuper  ? Look{"ui/drift/boss3_d.png", "particles/special_purple.plist"}
                      : isLast ? Look{"ui/drift/boss2_d.png", "particles/specialblue_2.plist"}
                               : Look{"ui/drift/boss_d.png", "particles/specialpoint.plist"};
    const JsonValue place = JsonValue::object({{"area", m_area}, {"subArea", m_subArea}});
    // Sliding across an ordinary boss ends the encounter, which attacks it; the SP boss opens its
    // own view and is told the place to which it belongs.
    UISlidableItem& boss = setOut(look.picture, [=, this] { isSuper ? MSPBoss::showMyBoss(place) : go(); });
    MSound::playSound("boss_met.mp3");
    // Locked during the entrance, which would otherwise compete with a slide; the timer below
    // unlocks it.
    boss.setEnable(false);
    if (const Ref<Particles> aura = Particles::create(look.particles))
        boss.addChild(at(aura).place(boss.size().middle()).scale(2.4f).node());
    // The entrance starts from the scale 0 that setOut() left and lands after 1 + 0.3 + 0.1 = 1.4
    // seconds with a shake of the screen. The timer at 1.65 comes safely after it.
    boss.run(
        act::sequence({act::wait(1), act::together({act::scaleTo(0.3, 0.3f), act::moveTo(0.3, {640, 540})}),
                       act::together({act::scaleTo(0.1, 1), act::moveTo(0.1, SCREEN_CENTER())}),
                       act::call([this] { shakeScreen(); })}));
    if (!isSuper) MDrift::shownMarks(m_area) = MDrift::marksOf(m_area);  // The map needn't bring it in again.

    once(1.65, "appeared", [this, isSuper] {
        m_object->setEnable(true);
        if (isSuper) return;
        // Outside the lesson a story is told here. During it the guide lights up the boss instead,
        // and the hint for sliding follows when its speech is over.
        if (!Lessons::Drift.isDue()) return tellStory(2 * (MDrift::countOfCompleted(m_area) + 1));
        const auto hint = [this] { m_guide.stop(), showSlideHint(); };
        m_guide.start(
            {{.lit = m_object.get(),
              .light = GuideStep::Round,
              .speech = guideSays("yd_pl_14", {.text = {720, 110}, .ok = {1150, 110}, .then = hint})}});
    });
}

void VDriftScene::showGoingOn() {
    // The way out is locked because finish() may send a request for the award; if that fails,
    // onFailed() leads to the map.
    setLeavable(false);
    once(1, "end", [this] { go(); });
}

void VDriftScene::showComplete() {
    MSound::playSound("questclear.mp3");
    // Closing the message calls go(), whose end for this kind shows the map.
    tell("区域完成", {this, [](VDriftScene& page) { page.go(); }});
}
