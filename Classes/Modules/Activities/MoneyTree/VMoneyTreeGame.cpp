#include "Classes/Modules/Activities/MoneyTree/VMoneyTreeGame.h"

#include <cmath>

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/input/Touch.h"
#include "engine/text/BitmapLabel.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"

namespace {

constexpr Rect TreeArea{393, 107, 500, 500};
constexpr int StartTick = 4;

Vec2 anywhereIn(int x, int y, int width, int height) {
    return {static_cast<float>(x + randomInt(0, width - 1)),
            static_cast<float>(y + randomInt(0, height - 1))};
}

void loopCalmly(CCHierarchiesSprite& figure, const char* motion) {
    figure.play(motion, {.loops = true, .speed = 0.5});
}

}  // namespace

const ViewBindings<VMoneyTreeGame> VMoneyTreeGame::bindings = {
    {"m_pNodeTreeFull", &VMoneyTreeGame::m_pNodeTreeFull},
    {"m_pNodeTreeHalf", &VMoneyTreeGame::m_pNodeTreeHalf},
    {"m_pNodeTreeblight", &VMoneyTreeGame::m_pNodeTreeblight},
    {"m_pNodeField", &VMoneyTreeGame::m_pNodeField},
    {"m_pNodeNotice", &VMoneyTreeGame::m_pNodeNotice},
    {"m_pMenuItemBack", &VMoneyTreeGame::m_pMenuItemBack},
    {"m_pLabelCoin", &VMoneyTreeGame::m_pLabelCoin},
    {"m_pLabelDiamond", &VMoneyTreeGame::m_pLabelDiamond},
    {"m_pLabelDaojishi", &VMoneyTreeGame::m_pLabelDaojishi},
    {"m_ComboLabel", &VMoneyTreeGame::m_ComboLabel},
    {"m_pWMenu", &VMoneyTreeGame::m_pWMenu},
    {"onButtonBack", &VMoneyTreeGame::onButtonBack, PressSound{"back.mp3"}},
};

void VMoneyTreeGame::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    m_tree = MMoneyTree::getStructData();
    m_damage = MMoneyTree::getTotalZhandouli();
    at(m_pNodeTreeFull).picture(formatText("ui/tree/tree_full%1%.png", {m_tree.nature + 1}));
    at(m_pNodeTreeHalf).picture(formatText("ui/tree/tree_half%1%.png", {m_tree.nature + 1}));
    at(m_pLabelDaojishi).text(m_tree.seconds);
    if (m_pWMenu) m_pWMenu->setCityVisible(false);
    addHeroes();
    showBalances();
    followModel([this] { showBalances(); });
    setTouchEnabled(true);
    toast("游戏即将开始，3秒后请疯狂点击摇钱树");
    every(1, "countdown", [this] { countDown(); });
}

// The middle place is the tree's.
void VMoneyTreeGame::addHeroes() {
    int place = 0;
    for (const std::string& key : MMoneyTree::getArrayHeros()) {
        if (place == 2) ++place;
        const Vec2 home{330.f + 124 * place++, 157};
        const Ref<CCHierarchiesSprite> figure = MHero::frontOfKey(key);
        if (!figure || !m_pNodeField) continue;
        figure->setScale(0.8f);
        figure->setPosition(home);
        m_pNodeField->addChild(figure);
        loopCalmly(*figure, "idle");
        m_heroes.push_back({figure.get(), home});
    }
}

void VMoneyTreeGame::showBalances() {
    at(m_pLabelCoin).text(MPlayerData::coin());
    at(m_pLabelDiamond).text(MPlayerData::gold());
}

// --- Time

void VMoneyTreeGame::countDown() {
    const int tick = m_tick++;
    if (tick >= 1 && tick <= StartTick) showCount(StartTick - tick);
    if (tick == StartTick) {
        m_isRunning = true;
        every(1, "strike", [this] { hitTree(); });
    }
    if (tick <= StartTick) return;
    const int left = m_tree.seconds - (tick - StartTick - 1);
    at(m_pLabelDaojishi).text(std::max(0, left));
    if (left < 1) finish();
}

void VMoneyTreeGame::showCount(int number) {
    const Ref<Sprite> picture = Sprite::create(formatText("ui/tree/tree_z%1%.png", {number}));
    picture->setPosition(SCREEN_CENTER());
    addChild(picture);
    picture->run(act::sequence({act::wait(0.6), act::fadeOut(0.4), act::remove()}));
}

void VMoneyTreeGame::stop() {
    m_isRunning = false;
    stopTimer("countdown");
    stopTimer("strike");
}

void VMoneyTreeGame::finish() {
    stop();
    MMoneyTree::endGame(m_strikes,
                        {this, [](VMoneyTreeGame& game, const JsonValue& award) { game.showAward(award); }});
    for (const auto& [figure, home] : m_heroes) {
        if (!figure) continue;
        figure->stopActions();
        figure->setPosition(home);
        loopCalmly(*figure, "skill");
    }
}

void VMoneyTreeGame::showAward(const JsonValue& award) {
    if (const auto gain = VWGain::createFromCCB(VWGain::MoneyTree)) gain->show(award, {.delay = 1});
}

void VMoneyTreeGame::onButtonBack() {
    stop();
    MMoneyTree::instance()->showView();
    ifStillHere(*this, [] { goHome(); });
}

// --- Strikes

void VMoneyTreeGame::touchEnded(Touch& touch) {
    if (!m_isRunning || !TreeArea.contains(touch.place())) return;
    playEffect(this, {.folder = "download/animates/other/", .name = "tree_p", .place = touch.place()});
    MSound::playSound("shake.mp3");
    hitTree();
    ++m_taps;
    if (m_ComboLabel) m_ComboLabel->setText(std::to_string(m_taps));
    for (const JsonValue& milestone : MMoneyTree::getAwardBox().items())
        if (milestone.toInt() == m_strikes) noticeMilestone();
}

void VMoneyTreeGame::hitTree() {
    if (m_heroes.empty()) return;
    ++m_strikes;
    dash(m_heroes[randomInt(0, static_cast<int>(m_heroes.size()) - 1)]);
    if (m_timelines) m_timelines->run("doudong");
    showDamage();
    showTree();
}

void VMoneyTreeGame::dash(const Striker& hero) {
    constexpr float ShortestDash = 350;
    constexpr double Haste = 3;
    CCHierarchiesSprite* const figure = hero.figure;
    if (!figure) return;
    Vec2 from, to;
    while (std::hypot(to.x - from.x, to.y - from.y) < ShortestDash)
        from = anywhereIn(240, 60, 800, 600), to = anywhereIn(240, 60, 800, 600);
    figure->stopActions();
    figure->play("attack", {.speed = Haste});
    figure->run(act::sequence({act::moveTo(0.2 / Haste, from), act::moveTo(0.7 / Haste, to),
                               act::place(hero.home), act::call([figure] { loopCalmly(*figure, "idle"); })}));
}

void VMoneyTreeGame::showDamage() {
    const auto number = make<BitmapLabel>("-" + std::to_string(m_damage), "ui/atlaslabel/cr.fnt");
    number->setPosition(anywhereIn(500, 500, 300, 100));
    m_pNodeField->addChild(number, 1);
    number->run(act::sequence({act::wait(0.5), act::moveBy(0.3, {0, 90}), act::remove()}));
}

void VMoneyTreeGame::showTree() {
    const double left = m_tree.monsterHp - 1.0 * m_damage * m_strikes;
    const double percent = m_tree.monsterHp > 0 ? left * 100 / m_tree.monsterHp : 0;
    at(m_pNodeTreeFull).visible(percent > 70);
    at(m_pNodeTreeHalf).visible(percent > 30 && percent <= 70);
    at(m_pNodeTreeblight).visible(percent <= 30);
}

void VMoneyTreeGame::noticeMilestone() {
    if (!m_pNodeNotice) return;
    m_pNodeNotice->setVisible(true);
    UITool::stopAllActionsWith(m_pNodeNotice);
    UITool::runActionWith(m_pNodeNotice,
                          act::sequence({act::fadeIn(0.3), act::wait(0.5), act::fadeOut(0.3)}));
}
