#include "Classes/Battle/Panels/BattleTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Panels/BattleCombineSkill.h"
#include "Classes/Battle/Panels/Guild/BattleDefendTop.h"
#include "Classes/Battle/Panels/BattlePauseDialog.h"
#include "Classes/Battle/Panels/Guild/BattleVersusTop.h"
#include "Classes/Battle/Panels/BattteTopPannle.h"
#include "Classes/Battle/Panels/SwitchButton.h"
#include "Classes/Battle/Scene/BattleFlow.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Actions.h"

const ViewBindings<BattleTop> BattleTop::bindings = {
    {"m_pNodeOwn", &BattleTop::m_pNodeOwn},         {"m_pSpriteTitle", &BattleTop::m_pSpriteTitle},
    {"m_RoundNode", &BattleTop::m_RoundNode},       {"m_RoundLabel", &BattleTop::m_RoundLabel},
    {"m_speedMenu", &BattleTop::m_speedMenu},       {"m_pNodeAuto", &BattleTop::m_pNodeAuto},
    {"m_pauseMenu", &BattleTop::m_pauseMenu},       {"m_SkipBattleMenu", &BattleTop::m_SkipBattleMenu},
    {"m_pNodeNatures", &BattleTop::m_pNodeNatures}, {"m_pNodeTeamSkill", &BattleTop::m_pNodeTeamSkill},
    {"m_pNodeFriend", &BattleTop::m_pNodeFriend},   {"onPause", &BattleTop::onPause},
    {"onSkipBattle", &BattleTop::onSkipBattle},
};

namespace {

struct TopLayout {
    enum Panel { None, Stage, Guard, Versus };
    enum Control { Pause = 1, Auto = 2, Skip = 4, TeamSkill = 8 };

    Panel panel;
    int controls;
    const char* title = nullptr;  // The picture's name, where no panel says what is fought.
};

const TopLayout& topLayoutOf(Battle_Pattern kind) {
    using enum TopLayout::Panel;
    using enum TopLayout::Control;
    // In the order of Battle_Pattern.
    static constexpr TopLayout layouts[] = {
        {Stage, Pause | Auto | TeamSkill},  {None, Pause | Skip, "drift"},
        {Guard, Auto | TeamSkill},          {Stage, TeamSkill},
        {None, Skip | TeamSkill, "arena"},  {None, Pause | Skip, "super_boss"},
        {None, Skip | TeamSkill, "robber"}, {None, Pause | Skip, "chess_boss"},
        {Stage, Pause | Auto | TeamSkill},  {None, Skip | TeamSkill, "tower"},
        {Stage, Pause | Auto | TeamSkill},  {None, Skip | TeamSkill, "trial"},
        {Guard, Auto | TeamSkill},          {None, Pause | Skip, "trial_boss"},
        {Versus, Skip | TeamSkill},
    };
    const auto index = static_cast<std::size_t>(kind);
    return layouts[index < std::size(layouts) ? index : 0];
}

}  // namespace

BattleTop::BattleTop(BattleScene& scene) : m_scene(scene) {
    m_events.on(BattleEvent::RoundShown, [this] { showRounds(); });
    m_events.on(BattleEvent::LastRounds, [this] { m_RoundLabel->setColor({255, 110, 90}); });
    m_events.on(BattleEvent::NaturesMet, [this](int attacker, int target) { playWuxing(attacker, target); });
    // A guard's wait between two bosses is counted in real seconds.
    m_events.on(BattleEvent::GuardChecked, [this](int) { m_speed->setTouchEnabled(false); });
}

BattleTop::~BattleTop() = default;

void BattleTop::onLoaded() {
    const Battle_Pattern kind = BattleManager::sharedManager()->getBattlePattern();
    const TopLayout& layout = topLayoutOf(kind);
    if (layout.panel == TopLayout::Stage) m_pNodeOwn->addChild(m_stage = BattteTopPannle::createPannel());
    if (layout.panel == TopLayout::Guard) m_pNodeOwn->addChild(m_guard = BattleDefendTop::createPannel());
    if (layout.panel == TopLayout::Versus) m_pNodeOwn->addChild(BattleVersusTop::createPannel());
    at(m_pSpriteTitle).visible(layout.title);
    if (layout.title) at(m_pSpriteTitle).picture(std::string("ui/battle/title_") + layout.title + ".png");

    at(m_pauseMenu).visible(layout.controls & TopLayout::Pause);
    at(m_SkipBattleMenu).visible(layout.controls & TopLayout::Skip).enabled(false);
    if (!(layout.controls & TopLayout::Pause)) m_SkipBattleMenu->setPosition(m_pauseMenu->position());
    if (layout.controls & TopLayout::TeamSkill) m_pNodeTeamSkill->addChild(BattleCombineSkill::create());
    if (layout.controls & TopLayout::Auto) addAutoSwitch();
    addSpeedSwitch(kind == Battle_Pattern::GuildVersus ||
                   (kind != Battle_Pattern::Tutorial && MPlayerData::isShowSpeedControl()));
}

void BattleTop::addSpeedSwitch(bool isOffered) {
    BattleManager* battle = BattleManager::sharedManager();
    m_speed = make<SwitchButton>("ui/common/anniu/sdx1.png", "ui/common/anniu/sdx2.png",
                                 [battle](bool isFast) { battle->setBattleSpeedUp(isFast); });
    m_speed->setStatus(isOffered && BattleSettings::isRecordedFast(battle->getBattlePattern()));
    m_speed->setVisible(isOffered);
    m_speed->notes().member = "m_speedSwitch";
    m_speedMenu->addChild(m_speed);
}

void BattleTop::addAutoSwitch() {
    m_auto = make<SwitchButton>("ui/battle/auto_off.png", "ui/battle/auto_on.png",
                                [this](bool isOn) { onCheckAutoBattle(isOn); });
    m_auto->setStatus(
        BattleSettings::getRecordAutoBattle(BattleManager::sharedManager()->getBattlePattern()));
    m_auto->notes().member = "m_autoSwitch";
    m_pNodeAuto->addChild(m_auto);
}

void BattleTop::onCheckAutoBattle(bool isOn) {
    if (isOn && !BattleSettings::isAutoPermission()) {
        m_auto->setStatus(false);
        return toast(formatPrintf(MLanguage::getString("开启该功能需要达到 %d 级或者VIP %d"),
                                  {MPlayerData::getAutoLv(), MPlayerData::getAutoVipLv()}));
    }
    BattleManager& battle = *BattleManager::sharedManager();
    battle.setAutoBattle(isOn);
    BattleSettings::recordAutoBattle(battle.getBattlePattern(), isOn);
    if (isOn) m_guard ? m_guard->autoFightNextBoss() : m_scene.flow().autoNextBattle();
}

void BattleTop::onWaveCame() {
    m_speed->setTouchEnabled(true);
    m_RoundLabel->setColor({});
    showRounds();
    if (m_guard) m_guard->onWaveCame();
}

void BattleTop::showRounds() {
    m_RoundNode->setVisible(true);
    m_RoundLabel->setText(std::to_string(BattleManager::sharedManager()->getBeRound()));
}

void BattleTop::playWuxing(int attacker, int target) {
    if (attacker == target || attacker >= 6 || target >= 6) return;
    for (const auto& [nature, delay] : {std::pair{attacker, 0.0}, {target, 0.5}})
        if (Node* icon = m_pNodeNatures->child(nature))
            icon->run(act::sequence({act::wait(delay), act::scaleTo(0.5, 1.5f), act::scaleTo(0.2, 1)}));
}

void BattleTop::showFriend(const std::string& heroId) {
    at(m_pNodeFriend, 3).picture(MHero::pathHeadOfId(heroId));
    at(m_pNodeFriend, 1).text(BattleManager::sharedManager()->getFriendName());
    m_pNodeFriend->stopActions();
    m_pNodeFriend->run(act::sequence({act::show(), act::moveTo(0.2, {-m_pNodeFriend->size().width, 0})}));
}

void BattleTop::disFriend() {
    m_pNodeFriend->run(act::sequence({act::wait(0.3), act::moveTo(0.1, {}), act::hide()}));
}

void BattleTop::collectDropItem(const GiftItem& gift, double delay) {
    if (m_stage) m_stage->collectDropItem(gift, delay);
}

UnitDisplay* BattleTop::bossDisplay() const { return m_guard; }

void BattleTop::setSkipEnable(bool enabled) { at(m_SkipBattleMenu).enabled(enabled); }

void BattleTop::onSkipBattle() {
    setSkipEnable(false);
    BattleEvent::Skip.post();
}

void BattleTop::onPause() {
    if (const Ref<BattlePauseDialog> dialog = BattlePauseDialog::createDialog()) dialog->show();
}
