/*
 * Shows one hero, the player's own by key or another player's leader by uid, and leads to
 * everything that can be done with it. showHero() redraws all that depends on the hero and runs on
 * entry, on a change of the model, on a turned page and when the leader's data arrives. m_visit
 * carries how the page was opened and which slot has its ring open; wayHere() copies it, so it
 * must be up to date before that call. Own heroes can be leafed through in the bag's order, which
 * changes m_heroKey while the page stays.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHero.h"

#include <algorithm>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Detail/VEquipMenu.h"
#include "Classes/Modules/Heroes/Character/Detail/VHeroPreview.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Skills/VHeroSkillUpgrade.h"
#include "Classes/Modules/Heroes/Character/Skills/VWHeroSkill.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/At.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"
#include "libs/UI/scrolling/UIPageView.h"

namespace {

// The two take turns while the piece can be strengthened.
void showSlotLevel(At slot, int level, bool canRise) {
    // Children 1 and 2 of a slot are the hint and the level text. The start values matter: when
    // they take turns, the hint begins visible and the text hidden; otherwise the text is fully
    // shown.
    Node* hint = slot.child(1).visible(canRise).opacity(255).node();
    Node* text = slot.child(2).text(MLanguage::getString("%1%级", {level})).opacity(canRise ? 0 : 255).node();
    if (!hint || !text) return;
    // Slots are redrawn often, and without this each redraw would add another endless fade to the
    // same node. It comes before the return below, so a piece that has reached the cap stops
    // blinking too.
    hint->stopActions();
    text->stopActions();
    if (!canRise) return;
    // Both loops last 2 seconds and so stay in step. The hint is gone from 0.5 to 1.5 s; the text
    // fades in from 0.5 to 1 s and out again by 1.5 s.
    hint->run(act::forever(act::sequence({act::fadeOut(0.5), act::wait(1), act::fadeIn(0.5)})));
    text->run(
        act::forever(act::sequence({act::wait(0.5), act::fadeIn(0.5), act::fadeOut(0.5), act::wait(0.5)})));
}

}  // namespace

// The back button is silent here because onButtonBack() chooses the sound itself.
const ViewBindings<VHero> VHero::bindings = {VHeroSheet::bindings,
                                             {
                                                 {"m_pLabelTitle", &VHero::m_pLabelTitle},
                                                 {"m_Arrow_Back", &VHero::m_Arrow_Back},
                                                 {"m_Hero_EquipBack", &VHero::m_Hero_EquipBack},
                                                 {"m_Equip_Menu", &VHero::m_Equip_Menu},
                                                 {"m_pNodeRaising", &VHero::m_pNodeRaising},
                                                 {"m_pNodePotential", &VHero::m_pNodePotential},
                                                 {"m_pNodeLock", &VHero::m_pNodeLock},
                                                 {"m_pNodeGoblin", &VHero::m_pNodeGoblin},
                                                 {"m_pNodeSkillEnhance", &VHero::m_pNodeSkillEnhance},
                                                 {"m_EquipEff", &VHero::m_EquipEff},
                                                 {"m_AwakeEff", &VHero::m_AwakeEff},
                                                 {"m_pSpriteLock", &VHero::m_pSpriteLock},
                                                 {"m_pSpriteGoblin", &VHero::m_pSpriteGoblin},
                                                 {"m_pSpriteGoblinLight", &VHero::m_pSpriteGoblinLight},
                                                 {"m_pMenuItemStren", &VHero::m_pMenuItemStren},
                                                 {"m_pMenuItemAwake", &VHero::m_pMenuItemAwake},
                                                 {"m_pMenuItemAuto", &VHero::m_pMenuItemAuto},
                                                 {"m_pMenuItemPotential", &VHero::m_pMenuItemPotential},
                                                 {"m_pMenuItemLock", &VHero::m_pMenuItemLock},
                                                 {"m_pMenuItemGoblin", &VHero::m_pMenuItemGoblin},
                                                 {"onButtonBack", &VHero::onButtonBack, silent},
                                                 {"onMenuShow", &VHero::onMenuShow},
                                                 {"onMenuHeroStren", &VHero::onMenuHeroStren},
                                                 {"onMenuAwake", &VHero::onMenuAwake},
                                                 {"onMenuPotential", &VHero::onMenuPotential},
                                                 {"onMenuSkill", &VHero::onMenuSkill},
                                                 {"onMenuSkillEnhance", &VHero::onMenuSkillEnhance},
                                                 {"onMenuSelEquip", &VHero::onMenuSelEquip},
                                                 {"onMenuAutoEquip", &VHero::onMenuAutoEquip},
                                                 {"onMenuUnload", &VHero::onMenuUnload},
                                                 {"onMenuLock", &VHero::onMenuLock},
                                                 {"onMenuGoblin", &VHero::onMenuGoblin},
                                             }};

Ref<VHero> VHero::createFromCCB(std::string_view key, const HeroVisit& visit) {
    const auto page = loadView<VHero>("char.ccbi");
    if (!page) return nullptr;
    page->m_heroKey = key;
    page->m_visit = visit;
    return page;
}

// The page opens at once with an empty key and is filled when the server answers. The uid is
// stored before the request, so the page already counts as another player's when the answer comes.
Ref<VHero> VHero::createFromCCBOfUID(const std::string& uid) {
    const auto page = createFromCCB({}, {.isOnlyShown = true, .liesOver = true});
    if (!page) return nullptr;
    page->m_uid = uid;
    OtherPlayers::getLeader(
        uid, {page.get(), [](VHero& shown, const JsonValue& answer) { shown.showLeader(answer); }});
    return page;
}

// Key and visit are copied, so the way back works after this page is gone. It restores the slot
// that m_visit holds at the moment of this call, not a later one.
WayBack VHero::wayHere() const {
    return [key = m_heroKey, visit = m_visit] { MHero::instance()->turnToHeroDetail(key, visit); };
}

void VHero::onEnter() {
    VHeroSheet::onEnter();
    showHero();
    // Coming back from another page, the ring is opened again on the slot the visit remembers,
    // unless that slot has been emptied meanwhile.
    if (MHero::usedEquipOfKey(m_heroKey, m_visit.slot).empty())
        m_visit.slot = 0;
    else
        nextFrame("slot", [this] { openSlotMenu(m_visit.slot); });
    if (!isFirstEntry()) return;
    showPictures();
    // Another player's hero isn't in the model, so there is nothing to follow and no loss to watch
    // for. For an own hero the page closes itself once the hero no longer exists, for instance
    // after being spent.
    if (!isOtherPlayer()) {
        followModel([this] { followRoster(); });
        leaveWithout([this] { return MHero::isExist(m_heroKey); }, [this] { onButtonBack(); });
    }
    for (Node* mark : {m_EquipEff.get(), m_AwakeEff.get(), m_pSpriteGoblinLight.get()})
        at(mark).run(act::blink(0.5, 0));
    if (!m_visit.isOnlyShown) startLesson();
    // The wish to see the skills is used up here; otherwise each wayHere() would carry it along
    // and open the dialog again on return.
    if (std::exchange(m_visit.showsSkills, false)) onMenuSkill();
}

void VHero::onExit() {
    VHeroSheet::onExit();
    // The equipment lesson ends with leaving the page, so it isn't taken up again when the player
    // returns to it.
    m_visit.teachesEquipment = false;
}

void VHero::showLeader(const JsonValue& answer) {
    // The equipment has to be in place first, since showHero() reads it for the slots and for the
    // bonuses. The picture is drawn again because the hero's type may not have been known until
    // now.
    m_leaderEquipment = {answer, m_uid};
    showHero();
    showSinglePicture();
}

HeroFacts VHero::facts() const {
    if (!isOtherPlayer()) return HeroFacts::ofKey(m_heroKey);
    // The bonuses are taken from the pieces in the answer, property by property, in place of what
    // ofLeader() put there.
    HeroFacts leader = HeroFacts::ofLeader(m_uid);
    for (int prop = 0; prop < HeroFacts::ValueCount; ++prop)
        leader.bonuses[prop] = m_leaderEquipment.bonusOf(prop);
    return leader;
}

void VHero::showHero() {
    const HeroFacts hero = facts();
    showFacts(hero);
    if (m_visit.isOnlyShown) at(m_pLabelTitle).text(hero.name);
    for (int slot = 1; slot <= MHero::EquipSlotCount; ++slot) showSlot(slot);
    showButtons();
    showLock();
    showSpirit();
}

void VHero::followRoster() {
    showHero();
    // The ring's slot may have been emptied by the change. The remembered slot is cleared as well,
    // or the next entry would try to open a ring without a piece.
    if (m_visit.slot && MHero::usedEquipOfKey(m_heroKey, m_visit.slot).empty()) {
        m_guide.stop();  // The ring goes with its piece.
        m_visit.slot = 0;
    }
    // The pages are rebuilt only when one of the listed heroes has gone, so an ordinary change
    // doesn't disturb the player's leafing. A newly gained hero doesn't cause a rebuild.
    if (!std::ranges::all_of(m_heroKeys, MHero::isExist)) showPictures();
}

void VHero::showPictures() {
    // This runs again after heroes are lost, so the earlier pages are taken away before new ones
    // are added.
    if (m_pages) m_pages->removeFromParent();
    // The list uses the filter and order kept in the player's settings, so leafing follows the
    // same sequence as the bag. A page that is just shown or is for a single hero keeps the list
    // it has.
    if (!m_visit.isOnlyShown && !m_visit.isSingle)
        m_heroKeys = MHero::myHeros(PlayerSettings::getIntegerForKey("hero_filter"),
                                    PlayerSettings::getIntegerForKey("hero_order"));
    const auto shown = std::ranges::find(m_heroKeys, m_heroKey);
    at(m_Arrow_Back).visible(shown != m_heroKeys.end());
    // The hero can be missing from the list, for example when the filter hides its kind. Then
    // there is nothing to leaf through: the arrows are hidden and one picture is shown.
    if (shown == m_heroKeys.end() || !m_HeroPic) return showSinglePicture();

    const auto turned = [this](int page, int) {
        // The arrows vanish at the ends. With five heroes, page 0 has no left arrow and page 4 no
        // right one, as 4 + 1 is not below 5.
        at(m_Arrow_Back, 0).visible(page > 0);
        at(m_Arrow_Back, 1).visible(page + 1 < std::ssize(m_heroKeys));
        // Takes over the new key and compares the old one with it. When the view reports the page
        // already shown, the arrows are set but nothing is redrawn.
        if (std::exchange(m_heroKey, m_heroKeys[page]) == m_heroKeys[page]) return;
        startLinesAnew();
        // A pending lock timer belongs to the hero just left; it is stopped and the button freed
        // for the new one.
        endLock();
        showHero();
    };
    // Count and pictures are read from m_heroKeys when the view asks for them, so that list has to
    // stay in step with the pages. The view starts at the hero's position in it.
    const auto pages = UIPageView::create({
        .size = {512 * PictureScale, 512 * PictureScale},
        .count = [this] { return m_heroKeys.size(); },
        .make = [this](int page, int) { return largePictureOf(MHero::idOfKey(m_heroKeys[page])); },
        .turned = turned,
        .page = static_cast<int>(shown - m_heroKeys.begin()),
    });
    pages->setIndexesInvisible(false);
    pages->setAnchor({0, 0});
    pages->setPosition(0, 0);
    m_HeroPic->addChild(pages, 1);
    m_pages = pages;
}

void VHero::showButtons() {
    at(m_pNodeRaising).visible(!m_visit.isOnlyShown);
    at(m_pNodePotential).visible(!m_visit.isOnlyShown && MHero::offOfKey(m_heroKey) == MHero::Ordinary);
    // A closed gate only dims the button. It can still be tapped, and onMenuPotential() then tells
    // what is needed.
    UITool::setOpacityWith(m_pNodePotential, Gates::Potential.isOpen() ? 255 : 150);
    at(m_EquipEff).visible(!m_visit.isOnlyShown && MEquip::checkBetterEquip(m_heroKey));
    at(m_AwakeEff).visible(!m_visit.isOnlyShown && MHero::canAwake(m_heroKey));
    // For another player's hero the parts that need an own hero are hidden as well: talk,
    // description, lock and skill enhancement.
    if (!isOtherPlayer()) return;
    for (Node* own :
         {m_pMenuItemTalk.get(), m_pMenuItemDesc.get(), m_pNodeLock.get(), m_pNodeSkillEnhance.get()})
        at(own).visible(false);
}

void VHero::showSlot(int slot) {
    const std::string piece = MHero::usedEquipOfKey(m_heroKey, slot);
    // An own piece is looked up by its key, a leader's piece comes from the answer by slot number.
    // In both cases an empty id means an empty slot.
    const std::string id = isOtherPlayer() ? m_leaderEquipment.idOf(slot) : MEquip::idOfKey(piece);
    const int level = isOtherPlayer() ? m_leaderEquipment.levelOf(slot) : MEquip::levelOfKey(piece);
    const bool hasLevel = !id.empty() && slot != MEquip::Treasure && Gates::EquipMerge.isOpen();

    const At holder = at(m_Hero_EquipBack, slot);
    // Child 0 holds the picture. An empty slot shows the sign of its kind, "text/tb_3.png" for
    // slot 3.
    showFramed(holder.child(0),
               id.empty() ? "text/tb_" + std::to_string(slot) + ".png" : MEquip::pictureOfId(id),
               MEquip::starnumOfId(id));
    holder.child(2).visible(hasLevel);
    // The hint to strengthen is for the player's own pieces below the cap: with a cap of 40, a
    // piece at level 39 alternates and one at 40 shows its level steadily.
    showSlotLevel(holder, level, hasLevel && !isOtherPlayer() && level < MEquip::levelCap());
}

void VHero::showLock() {
    const bool isLocked = MHero::lockTypeOfKey(m_heroKey) == MHero::Locked;
    at(m_pSpriteLock).picture(isLocked ? "ui/char/locked.png" : "ui/char/unlocked.png");
    at(m_pMenuItemLock, 0).text(MLanguage::getString(isLocked ? "已加锁" : "未加锁"));
}

void VHero::showSpirit() {
    // The place is hidden for another player's hero, before the gate opens, during the tutorial's
    // goblin exchange and for kinds from ExpCard on.
    at(m_pNodeGoblin)
        .visible(!isOtherPlayer() && Gates::Spirits.isOpen() && !MTutorial::isGoblinExchange() &&
                 MHero::offOfKey(m_heroKey) < MHero::ExpCard);
    at(m_pMenuItemGoblin).enabled(!m_visit.isOnlyShown);
    const std::string worn = MGoblin::idOfKey(MGoblin::goblinOfHero(m_heroKey));
    at(m_pSpriteGoblin).picture(worn.empty() ? "ui/yaoq/yaoqi_dkh.png" : MGoblin::pathIconOfId(worn));
    // The light invites the player to fill the place, so it needs both an empty place and a spirit
    // that no hero uses.
    at(m_pSpriteGoblinLight).visible(!m_visit.isOnlyShown && worn.empty() && MGoblin::hasIdleGoblin());
}

void VHero::onMenuGoblin() {
    m_guide.stop();
    if (!MGoblin::hasGoblin()) return toast("没有可用的妖器!");
    // Cleared before wayHere() copies the visit, so that no ring opens on return.
    m_visit.slot = 0;
    MGoblin::showGoblinSelection(m_heroKey, wayHere());
}

void VHero::onMenuSelEquip(Node& button) {
    // The button's tag is the slot number. A leader's piece opens a preview, an own empty slot the
    // selection of a piece, and an own filled slot the ring.
    const int slot = button.tag();
    if (isOtherPlayer()) {
        if (!m_leaderEquipment.idOf(slot).empty())
            VHeroPreview::createFromCCB(m_leaderEquipment, slot)->addTo(this, {}, {.zOrder = 101});
    } else if (MHero::usedEquipOfKey(m_heroKey, slot).empty()) {
        m_visit.slot = 0;
        MHero::instance()->showSelection(m_heroKey, slot, wayHere());
    } else {
        openSlotMenu(slot);
    }
}

void VHero::openSlotMenu(int slot) {
    Node* button = at(m_Equip_Menu, slot).node();
    if (!button) return;
    // Set before wayHere() is called below: the copy then names this slot, and coming back opens
    // the ring again.
    m_visit.slot = slot;
    // If the ring is to come back, the slot stays remembered for onEnter(); otherwise it is
    // cleared. Stopping the guide takes the ring away, as it is the guide's speech.
    const auto close = [](VHero& page, bool comesBack) {
        page.m_guide.stop();
        if (!comesBack) page.m_visit.slot = 0;
    };
    const auto menu = VEquipMenu::createFromCCB({m_heroKey, slot, wayHere()}, {this, close},
                                                {this, [](VHero& page) { page.afterEquip(); }});
    // The ring isn't a child of the button, so the button's middle is converted to world
    // coordinates to put the ring around it.
    menu->setPosition(button->toWorld(button->size().middle()));
    m_guide.start({{.lit = button, .light = GuideStep::Thin, .delay = 0, .speech = menu}});
}

void VHero::onMenuAutoEquip() {
    m_guide.stop();
    // Whoever equips everything with one tap needs no further teaching about equipment.
    m_visit.teachesEquipment = false;
    MEquip::autoEquip(m_heroKey, {this, [](VHero& page) { page.afterEquip(); }});
}

void VHero::onMenuUnload() {
    MEquip::autoUnload(m_heroKey, {this, [](VHero& page) { page.afterEquip(); }});
}

void VHero::onMenuLock() {
    const auto opposite = MHero::lockTypeOfKey(m_heroKey) == MHero::Locked ? MHero::Unlocked : MHero::Locked;
    // The key is captured as it is now, since the player may have turned to another hero when the
    // answer arrives.
    MHero::instance()->requestLock(m_heroKey, opposite,
                                   {this, [key = m_heroKey](VHero& page) { page.afterLock(key); }});
}

void VHero::afterLock(const std::string& key) {
    if (key != m_heroKey) return;  // The player has turned on meanwhile.
    showLock();
    const Ref<Particles> sparks = Particles::create("particles/unlock.plist", 0.6f);
    if (sparks && m_pNodeLock) {
        sparks->setRemovedWhenFinished(true);
        m_pNodeLock->addChild(sparks);
    }
    // The button rests for a second while the sparks play, which keeps quick taps from sending one
    // request after another. The new state is captured now for the message. If the player turns
    // the page within that second, endLock() cancels the timer and the message with it.
    at(m_pMenuItemLock).enabled(false);
    once(1, "lock", [this, isLocked = MHero::lockTypeOfKey(m_heroKey) == MHero::Locked] {
        toast(isLocked ? "武将已加锁" : "武将已解锁");
        endLock();
    });
}

// Shared by the timer and by turning the page, so the button is enabled again whichever comes
// first.
void VHero::endLock() {
    stopTimer("lock");
    at(m_pMenuItemLock).enabled(true);
}

void VHero::onButtonBack() {
    // The sound tells where the player goes: one for the bag, another for a step back.
    const bool toBag = !m_visit.liesOver && !m_visit.back;
    MSound::playSound(toBag ? "higher.mp3" : "back.mp3");
    // A page lying over another one just fades away. Any other leaves by its stored way back, or
    // to the hero bag if it has none.
    if (m_visit.liesOver) return fadeAndPop();
    leaveBy(m_visit.back.orElse([] { MHero::instance()->showHeroBag(); }));
}

void VHero::onMenuShow() {
    // Without a shown type, as may be the case until the leader's data arrives, the tap does
    // nothing.
    if (!shownType().empty()) MHero::instance()->showHero(shownType());
}

void VHero::onMenuHeroStren() {
    m_guide.stop();
    MHero::instance()->quickShowStrengthOfkey(m_heroKey, wayHere());
}

void VHero::onMenuAwake() {
    m_guide.stop();
    // Checked before leaving, so the player isn't led to a page where this hero has nothing more
    // to gain.
    if (MHero::isFullyAwake(m_heroKey)) return toast("当前武将觉醒已满");
    MHero::instance()->showAwakeHero(m_heroKey, wayHere());
}

void VHero::onMenuPotential() {
    m_guide.stop();
    if (!Gates::Potential.isOpen()) return toast(Gates::Potential.prompt());
    MHero::instance()->showHeroPotPreviewOfKey(m_heroKey, wayHere());
}

void VHero::onMenuSkill() {
    // Another player's hero has no key here, so its skills are shown by type; an own hero's are
    // shown by key.
    const auto skills = isOtherPlayer() ? VWHeroSkill::createFromCCBOfSID(shownType())
                                        : VWHeroSkill::createFromCCBOfKey(m_heroKey);
    skills->addTo(this, {}, {.zOrder = 101});
}

void VHero::onMenuSkillEnhance() {
    // The dialog learns which hero to enhance from the value passed along with it.
    VHeroSkillUpgrade::createFromCCB()->addTo(this, JsonValue::object({{"hero_key", m_heroKey}}),
                                              {.zOrder = 1001});
}
