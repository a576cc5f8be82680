/*
 * Builds what the battle panels share: the rounds, the switches for speed and auto fight, the
 * skip, the team skill's button and the play of the elements. The constructor binds the common
 * layout, and onLoaded then fills the places that the panel's layout offers. The switches pass the
 * player's choice to BattleManager, while battle events refresh the label and icons.
 */
#include "Classes/Battle/Panels/BattleTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Panels/BattleCombineSkill.h"
#include "Classes/Battle/Panels/SwitchButton.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "engine/time/Actions.h"

const ViewBindings<BattleTop> BattleTop::sharedBindings = {
    {"m_RoundLabel", &BattleTop::m_RoundLabel}, {"m_SpeedUpMenu", &BattleTop::m_SpeedUpMenu},
    {"m_FireSp", &BattleTop::m_FireSp},         {"m_WaterSp", &BattleTop::m_WaterSp},
    {"m_WoodSp", &BattleTop::m_WoodSp},
};

const ViewBindings<BattleTop> BattleTop::bindings = {
    {"m_SkipBattleMenu", &BattleTop::m_SkipBattleMenu, optional},
    {"m_pNodeAuto", &BattleTop::m_pNodeAuto, optional},
    {"m_castMenuNode", &BattleTop::m_castMenuNode, optional},
    {"onSkipBattle", &BattleTop::onSkipBattle, optional},
};

BattleTop::BattleTop() {
    constexpr Color Urgent{255, 110, 90};
    // Bound in the constructor, before the panel's own file is bound, so that onLoaded finds
    // m_SpeedUpMenu already set.
    bindView(*this, "battle_top.ccbi", sharedBindings.rows());
    m_events.on(BattleEvent::RoundShown, [this] { showRounds(); });
    m_events.on(BattleEvent::LastRounds, [=, this] { at(m_RoundLabel).color(Urgent); });
    m_events.on(BattleEvent::NaturesMet, [this](int attacker, int target) { playWuxing(attacker, target); });
}

BattleTop::~BattleTop() = default;

void BattleTop::onLoaded() {
    setSkipEnable(false);
    if (m_castMenuNode) m_castMenuNode->addChild(BattleCombineSkill::create());
    if (m_SpeedUpMenu) addSpeedSwitch();
    // A panel that hides this node, or a parent of it, must do so before it calls this method;
    // otherwise the switch is added.
    if (m_pNodeAuto && m_pNodeAuto->isVisibleInTree()) addAutoSwitch();
}

bool BattleTop::isSpeedOffered() const { return Gates::BattleSpeed.isOpen(); }

void BattleTop::addSpeedSwitch() {
    BattleManager* battle = BattleManager::sharedManager();
    m_speed = make<SwitchButton>("ui/common/anniu/sdx1.png", "ui/common/anniu/sdx2.png",
                                 [battle](bool isFast) { battle->setBattleSpeedUp(isFast); });
    // A recorded fast speed counts only where speed is offered; elsewhere the switch stays off and
    // hidden.
    m_speed->setStatus(isSpeedOffered() && BattleSettings::isRecordedFast(*battle->launch().kind));
    m_speed->setVisible(isSpeedOffered());
    m_speed->notes().member = "m_speedSwitch";
    m_SpeedUpMenu->addChild(m_speed);
}

void BattleTop::lockSpeed(bool isLocked) {
    if (m_speed) m_speed->setTouchEnable(!isLocked);
}

void BattleTop::addAutoSwitch() {
    m_auto = make<SwitchButton>("ui/battle/auto_off.png", "ui/battle/auto_on.png",
                                [this](bool isOn) { onCheckAutoBattle(isOn); });
    m_auto->setStatus(BattleSettings::getRecordAutoBattle(theBattle().getBattlePattern()));
    m_auto->notes().member = "m_autoSwitch";
    m_pNodeAuto->addChild(m_auto);
}

void BattleTop::onCheckAutoBattle(bool isOn) {
    // A refusal turns the switch back and leaves both the manager and the record as they were.
    // Switching off needs no permission.
    if (isOn && !BattleSettings::isAutoPermission()) {
        m_auto->setStatus(false);
        const std::string terms = MLanguage::getString("开启该功能需要达到 %d 级或者VIP %d");
        return VWPopup::showPopup(formatPrintf(terms, {GameTerms::getAutoLv(), GameTerms::getAutoVipLv()}),
                                  {}, 1.5);
    }
    BattleManager& battle = theBattle();
    battle.setAutoBattle(isOn);
    BattleSettings::recordAutoBattle(battle.getBattlePattern(), isOn);
    // Comes last, so an override finds auto fight already set in the manager.
    if (isOn) onAutoChosen();
}

void BattleTop::onWaveCame() {
    // Takes back the urgent colour that LastRounds gave in the wave before.
    at(m_RoundLabel).color({});
    showRounds();
}

void BattleTop::showRounds() { at(m_RoundLabel).text(theBattle().getBeRound()); }

void BattleTop::playWuxing(int attacker, int target) {
    enum { Fire = 1, Water, Wood, Light = 6 };
    // Attacker 1 against target 3: the fire icon swells at once, the wood icon 0.5 later. Equal
    // natures, or one of 6 and above, play nothing.
    if (attacker == target || attacker >= Light || target >= Light) return;
    for (const auto& [nature, delay] : {std::pair{attacker, 0.0}, {target, 0.5}}) {
        // Every number but 1 and 2 ends at the wood icon here; the range check below keeps 0, 4
        // and 5 from moving it.
        Sprite* icon = nature == Fire ? m_FireSp : nature == Water ? m_WaterSp : m_WoodSp;
        if (icon && nature >= Fire && nature <= Wood)
            icon->run(act::sequence({act::wait(delay), act::scaleTo(0.5, 1.5f), act::scaleTo(0.2, 1)}));
    }
}

void BattleTop::onSkipBattle() {
    // Disabled before the post, so one enabling gives one skip.
    setSkipEnable(false);
    BattleEvent::Skip.post();
}
