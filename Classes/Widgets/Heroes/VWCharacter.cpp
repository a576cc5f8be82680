/*
 * Fills a small framed head with a hero, a monster or a placeholder for anyone, along with the
 * text of its tip. All three ways go through showHead(), which sets every part anew, so a head can
 * be filled repeatedly. onLoaded() lays the touch area over the head once, and the area shows the
 * tip's node, whose label showHead() has written.
 */
#include "Classes/Widgets/Heroes/VWCharacter.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/Combinations.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "libs/UI/UITouchTips.h"

namespace {

constexpr float HeadSide = 119, PictureSide = 110;

std::string infoOfHead(const std::string& name, std::string_view heroId) {
    return name + "\n" + MLanguage::getString("%1%星", {MHero::gradeOfId(heroId)}) + " " +
           MHero::careerNameOfId(heroId) + " " + MHero::natureNameOfId(heroId);
}

// The tip's origin is the middle of its lower edge; all of it stays on the stage.
Vec2 placeOfHeadTip(Vec2 place) { return {std::clamp(place.x, 150.f, 1130.f), std::min(place.y, 610.f)}; }

}  // namespace

const ViewBindings<VWCharacter> VWCharacter::bindings = {
    {"m_pSpriteIcon", &VWCharacter::m_pSpriteIcon},
    {"m_pSpriteNone", &VWCharacter::m_pSpriteNone},
    {"m_pLabelDesc", &VWCharacter::m_pLabelDesc},
    {"m_pNodeTips", &VWCharacter::m_pNodeTips},
};

Ref<VWCharacter> VWCharacter::createFromCCB() { return loadView<VWCharacter>("character_head.ccbi"); }

Ref<VWCharacter> VWCharacter::createHeroFromCCB(std::string_view id) {
    const Ref<VWCharacter> head = createFromCCB();
    if (head) head->setHero(id);
    return head;
}

Ref<VWCharacter> VWCharacter::createMonsterFromCCB(std::string_view id) {
    const Ref<VWCharacter> head = createFromCCB();
    if (head) head->setMonster(id);
    return head;
}

void VWCharacter::onLoaded() {
    const auto area = UITouchTips::createArea(
        {HeadSide, HeadSide}, m_pNodeTips,
        {.fade = 0.1, .z = 101, .place = placeOfHeadTip, .isWanted = [this] { return m_showsInfo; }});
    area->setPosition(HeadSide / 2, HeadSide / 2);
    addChild(area);
}

void VWCharacter::setHero(std::string_view id, bool greyIfNotOwned) {
    // Grey needs both the caller's wish and a hero the player doesn't own.
    showHead(id, infoOfHead(MHero::nameOfId(id), id), greyIfNotOwned && !MHero::hasHero(id));
}

void VWCharacter::setMonster(std::string_view id) {
    // A monster borrows the head, stars, career and nature of the hero type that is its model;
    // only the name is its own.
    const std::string model = MMonster::modelOfId(id);
    showHead(model, infoOfHead(MMonster::nameOfId(id), model));
}

void VWCharacter::setAnyOne() {
    showHead({}, MLanguage::getString("任意武将"));
    // Must come after showHead(), which sets a picture by the id, here an empty one.
    at(m_pSpriteIcon).picture("ui/char/anyone.png");
}

void VWCharacter::showHead(std::string_view heroId, const std::string& info, bool isLacking) {
    // The plain colour is set explicitly, or a head that was grey before would stay so.
    at(m_pSpriteIcon).picture(MHero::pathHeadOfId(heroId)).color(isLacking ? Color{128, 128, 128} : Color{});
    frame(at(m_pSpriteIcon), MHero::gradeOfId(heroId));
    // Scales by the width, so 220 points give 0.5. The check keeps a picture without width from
    // dividing by zero.
    if (m_pSpriteIcon && m_pSpriteIcon->size().width > 0)
        m_pSpriteIcon->setScale(PictureSide / m_pSpriteIcon->size().width);
    at(m_pSpriteNone).visible(isLacking);
    at(m_pLabelDesc).text(info);
}

void showCombinationHeads(At row, const std::vector<std::string>& heroes, bool greyIfNotOwned) {
    // Goes by the places and not by the heroes: with two heroes, the heads from 2 on become
    // anyone. Heroes beyond the last place aren't shown, and a child that is no head is passed
    // over.
    for (int place = 0; place < static_cast<int>(Combinations::Places); ++place)
        if (auto* head = row.child(place).as<VWCharacter>())
            place < std::ssize(heroes) ? head->setHero(heroes[place], greyIfNotOwned) : head->setAnyOne();
}
