/*
 * Fills the dialogs that open over a board and carries out what the player chooses there.
 * CellDialog calls fill on first entry and finds its event through "chess_id" and "cell" in
 * value(), which whoever opens it must supply. Fighting, surrendering and shopping go to the
 * models, and a dialog that waits for an answer acts in the callback. VWChessRemote stands apart:
 * it has no cell, and hands back the chosen point as its result.
 */
#include "Classes/Modules/Adventure/Chess/Board/CellDialogs.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

// Filling again on a later entry would make VWChessShop follow the model twice.
void CellDialog::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) fill();
}

// Looked up anew at each call, so a dialog that stays open, like the shop, sees what has changed
// since.
ChessEvent CellDialog::event() const { return MChess::eventOfChess(board(), value()["cell"].asInt()); }

const ViewBindings<VWChessEvent> VWChessEvent::bindings = {
    {"m_pLabelName", &VWChessEvent::m_pLabelName},     {"m_pLabelDesc", &VWChessEvent::m_pLabelDesc},
    {"m_pLabelLight", &VWChessEvent::m_pLabelLight},   {"m_pSpriteIcon", &VWChessEvent::m_pSpriteIcon},
    {"m_pSpriteTimes", &VWChessEvent::m_pSpriteTimes}, {"onMenuClose", &VWChessEvent::exit, silent},
};

// Goes by effect(), whereas the board draws its cells by type(). An effect not listed leaves just
// name and description.
void VWChessEvent::fill() {
    const ChessEvent met = event();
    // The icon is made visible here, as not every effect has a picture to show.
    const auto show = [this](const std::string& picture, const std::string& text) {
        showFitted(at(m_pSpriteIcon).visible(true), picture, 60);
        at(m_pLabelLight).text(text);
    };
    const auto plus = [](Amount amount) { return '+' + std::to_string(amount); };
    at(m_pLabelName).text(met.name());
    fitLines(at(m_pLabelDesc), met.desc());
    if (met.effect() == chess::Buff) show(met.buffIcon(), met.buffDesc());
    if (met.effect() == chess::LightWon) show("ui/item/light.png", plus(met.light()));
    if (met.effect() == chess::Rush) show("ui/drift/cyly_sj_3.png", plus(met.factor()));
    // The amount is shown as the model gives it, without a plus and in the colour of a shortage.
    if (met.effect() == chess::LightLost) {
        show("ui/item/light.png", std::to_string(met.light()));
        at(m_pLabelLight).color(ShortageColor);
    }
    // The light to be multiplied stands beside a picture of the factor: a factor of 2 takes
    // cyly_sj_x2.png.
    if (met.effect() == chess::Multiplier) {
        show("ui/item/light.png", plus(met.lightToMultiply()));
        at(m_pSpriteTimes)
            .visible(true)
            .picture("ui/drift/cyly_sj_x" + std::to_string(met.factor()) + ".png");
    }
    // Leaves after 2.3 seconds even if the player does not close it.
    once(2.3, "leave", [this] { exit(); });
}

const ViewBindings<VWChessRobber> VWChessRobber::bindings = {
    {"m_pSpriteLeader", &VWChessRobber::m_pSpriteLeader},
    {"m_pLabelName", &VWChessRobber::m_pLabelName},
    {"m_pLabelLevel", &VWChessRobber::m_pLabelLevel},
    {"m_pLabelLight", &VWChessRobber::m_pLabelLight},
    {"m_pLabelStrength", &VWChessRobber::m_pLabelStrength},
    {"m_pLabelDesc", &VWChessRobber::m_pLabelDesc},
    {"m_pLabelVictory", &VWChessRobber::m_pLabelVictory},
    {"m_pLabelFailing", &VWChessRobber::m_pLabelFailing},
    {"m_pLabelSurrender", &VWChessRobber::m_pLabelSurrender},
    {"m_pNodeFormation", &VWChessRobber::m_pNodeFormation},
    {"onMenuFight", &VWChessRobber::onMenuFight},
    {"onMenuSurrender", &VWChessRobber::onMenuSurrender},
    {"onMenuClose", &VWChessRobber::onMenuClose},
};

void VWChessRobber::fill() {
    const JsonValue& robber = MChess::robberOf(board());
    const ChessEvent met = event();
    at(m_pSpriteLeader).picture(HeroTypes::imageOfId(robber["leader"]["sid"].asText()));
    at(m_pLabelName).text(onOneLine(robber["name"].textView()));
    at(m_pLabelLevel).text(MTool::toStringLevel(robber["level"].asInt()));
    at(m_pLabelStrength).text(robber["strength"].asInt());
    at(m_pLabelLight).text(value()["light"].asAmount());
    fitText(at(m_pLabelDesc), met.desc(), 24);
    // An unknown robber hides all three stakes behind a question mark, though the signs stay.
    const auto stake = [&](Amount light) { return met.isUnknown() ? "?" : std::to_string(light); };
    at(m_pLabelVictory).text("+ " + stake(met.awardOfVictory()));
    at(m_pLabelFailing).text("- " + stake(met.lostOfFailing()));
    at(m_pLabelSurrender).text("- " + stake(met.lostOfSurrender()));
    // The lineup counts from 1 and names a hero, whose data is then found in "samurai". Place 0
    // reads lineup "1"; a place without a hero is hidden.
    for (int place = 0; place < m_pNodeFormation->childCount(); ++place) {
        const JsonValue& hero = robber["samurai"][robber["lineup"][std::to_string(place + 1)].toText()];
        auto* shown = at(m_pNodeFormation, place).visible(!hero.isNull()).as<VWHero>();
        if (!shown || hero.isNull()) continue;
        shown->setHero(hero["sid"].asText(), hero["level"].asInt(), 0);
        shown->nameAfter(robber["uid"].toText());
    }
}

// The fight is told which board it belongs to, and the dialog does not close itself here.
void VWChessRobber::onMenuFight() {
    if (isLeaving()) return;
    MLevel::showAttack({&MChess::RobberFight, JsonValue::object({{"chess_id", board()}})});
}

// Closes in the callback of surrender, not on the press itself.
void VWChessRobber::onMenuSurrender() {
    if (!isLeaving()) MChess::surrender(board(), {this, [](VWChessRobber& dialog) { dialog.exit(); }});
}

void VWChessRobber::onMenuClose() {
    if (isLeaving()) return;
    const auto leave = [](VWChessRobber& dialog) {
        // Showing the board may take this dialog away, so going home is tied to its still being
        // here.
        MChess::instance()->showView(JsonValue::object({{"chess", dialog.board()}}), nullptr);
        ifStillHere(dialog, [] { goHome(); });
    };
    confirm("是否要退出次元领域?", {this, leave});
}

const ViewBindings<VWChessShop> VWChessShop::bindings = {
    {"m_pWElementSpecial", &VWChessShop::m_pWElementSpecial},
    {"m_pPrice", &VWChessShop::m_pPrice},
    {"m_pSpriteBox", &VWChessShop::m_pSpriteBox},
    {"m_pLabelName", &VWChessShop::m_pLabelName},
    {"m_pLabelProbability", &VWChessShop::m_pLabelProbability},
    {"m_pLabelGold", &VWChessShop::m_pLabelGold},
    {"m_pNodeRule", &VWChessShop::m_pNodeRule},
    {"onMenuSearch", &VWChessShop::onMenuSearch},
    {"onMenuRule", &VWChessShop::onMenuRule},
    {"onMenuClose", &VWChessShop::onMenuClose},
};

// Constructor and destructor stand here because the header merely declares VWElement and PriceTag,
// which the Ref members may need in full.
VWChessShop::VWChessShop() : CellDialog(modalDialog(-129)) {}
VWChessShop::~VWChessShop() = default;

// showBox runs now and again when the model reports a change, so chance, price and gold need no
// update after a search.
void VWChessShop::fill() {
    showBox();
    followModel([this] {
        if (event().type() == chess::Box) showBox();  // Not when the board has ended meanwhile.
    });
}

void VWChessShop::showBox() {
    const ChessEvent box = event();
    m_pWElementSpecial->setElement(box.specialOfShop());
    // Shut again, as showPrize leaves the open chest behind.
    at(m_pSpriteBox).picture("ui/drift/chest_1.png");
    at(m_pLabelName).text(box.specialOfShop().name());
    at(m_pLabelProbability).text(MLanguage::getString("%1%%%几率得到", {box.chanceOfSpecial()}));
    at(m_pLabelGold).text(MPlayerData::gold());
    // Comes to 0 while the free opening is unused, and is the same amount that onMenuSearch puts
    // to hasDiamonds.
    m_pPrice->setPrice({.type = Element::Gold, .count = price()});
}

void VWChessShop::onMenuSearch() {
    // Comes before the checks, so the rule gives way even when the search is refused.
    at(m_pNodeRule).visible(false);
    if (isLeaving() || !hasDiamonds(price())) return;
    MChess::shopping(board(),
                     {this, [](VWChessShop& dialog, const JsonValue& prize) { dialog.showPrize(prize); }});
}

// The times fit together: the chest rattles until 0.6, the prize starts to grow at 0.9, is full at
// 1.4 and goes at 1.9, which is Rattles + Shines, when the gain window opens. Change one and the
// others must follow.
void VWChessShop::showPrize(const JsonValue& prize) {
    constexpr double Rattles = 0.6, Shines = 1.3;
    // Covers the whole show, so that no second search or closing comes in between.
    blockTouchesFor(*this, Rattles + Shines);
    // Stays set until the "gain" step takes it back, so the two calls must remain a pair.
    setShowingResult(true);
    at(m_pSpriteBox).run(act::shake(Rattles, 6, 2));
    // The prize is captured as a copy, because the reference may be gone when the timer fires.
    once(Rattles, "open", [this, prize] {
        at(m_pSpriteBox).picture("ui/drift/chest_1_open.png");
        playEffect(m_pSpriteBox, lightAt("download/animates/chess/search", m_pSpriteBox->size().middle(), 1));
        const Ref<Sprite> won = Element::elementOfData(prize).icon();
        // A prize without an icon still gets the open chest, the light and the gain window.
        if (!won) return;
        m_pSpriteBox->addChild(won, 2);
        at(won)
            .place(m_pSpriteBox->size().middle())
            .scale(0)
            .run(act::sequence({act::wait(0.3), act::scaleTo(0.5, 1), act::wait(0.5), act::remove()}));
    });
    once(Rattles + Shines, "gain", [this, prize] {
        setShowingResult(false);
        if (const Ref<VWGain> gain = VWGain::createFromCCB(VWGain::Award)) gain->addTo(this, prize);
    });
}

// With the free opening used up there is nothing to lose, and the dialog closes without a
// question.
void VWChessShop::onMenuClose() {
    if (!event().isFreeShopping()) return exit();
    confirm("您还没有免费次数没有使用，是否真的退出？", {this, [](VWChessShop& dialog) { dialog.exit(); }});
}

const ViewBindings<VWChessRemote> VWChessRemote::bindings = {
    {"m_pSpriteRemote", &VWChessRemote::m_pSpriteRemote},
    {"m_pLabelRemain", &VWChessRemote::m_pLabelRemain},
    {"onMenuSelect", &VWChessRemote::onMenuSelect},
    {"onMenuClose", &VWChessRemote::exit},
};

void VWChessRemote::onLoaded() {
    at(m_pSpriteRemote).picture(MItem::imageOfId(MChess::RemoteDie));
    at(m_pLabelRemain).text(MBag::countOfId(MChess::RemoteDie));
}

// The tag of the pressed face is the point itself, so the layout decides which number a face
// stands for. It is stored before exit, as the result is handed over at the end, and a press while
// leaving no longer changes it.
void VWChessRemote::onMenuSelect(Node& face) {
    if (!isLeaving()) updateData(JsonValue::object({{"point", face.tag()}}));
    exit();
}
