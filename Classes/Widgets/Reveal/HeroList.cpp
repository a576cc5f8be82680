/*
 * Shows a row of heroes in a table that scrolls sideways, one tall cell for each. createHeroList
 * stores the ids and the manner, and the table is built on the first entry, when the size of its
 * holder decides between a centred row and a scrolling one. The table reads m_heroes through the
 * page itself, so the list has to stay unchanged while it is shown. Both shortcut buttons close
 * the page before they open another.
 */
#include "Classes/Widgets/Reveal/HeroList.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "engine/core/Text.h"

namespace {

// The numbers by which fillNewHero finds the children of a cell. They count from 0 for NewPicture
// to 10 for NewPlate, so a new entry in the middle would shift the rest against the scene file.
enum NewHeroTag {
    NewPicture,
    NewBadge,
    NewNature,
    NewCareer,
    NewStars,
    NewName,
    NewHp,
    NewAttack,
    NewDefense,
    NewFrame,
    NewPlate
};
constexpr Size cellSize{210, 568};

void fillNewHero(At cell, const std::string& id) {
    Node* holder = cell.child(NewPicture).node();
    // Takes out the picture of an earlier filling, or a cell that is filled again would show two
    // heroes.
    holder->removeAllChildren();
    const Ref<Node> picture = MHero::formationImageOfId(id);
    picture->setAnchor({0.5f, 0.5f});
    picture->setPosition(0, 0);
    holder->addChild(picture);
    cell.child(NewBadge).onlyChild(MHero::gradeOfId(id));
    cell.child(NewNature).picture(MHero::natureImgOfId(id));
    cell.child(NewCareer).picture(MHero::careerImgOfId(id));
    showStars(cell.child(NewStars), MHero::gradeOfId(id));
    cell.child(NewName).text(MHero::nameOfId(id)).color(colorOfQuality(MHero::gradeOfId(id)));
    showTallFrame(cell.child(NewFrame), MHero::gradeOfId(id));
    // The grade is held between 1 and GRADE_COUNT, so that the path names a plate in that range:
    // grade 0 takes plate_1.
    cell.child(NewPlate).picture(
        formatText("ui/formation/plate_%1%.png", {std::clamp(MHero::gradeOfId(id), 1, MHero::GRADE_COUNT)}));
    cell.child(NewHp).text(MHero::hpOfId(id));
    cell.child(NewAttack).text(MHero::attackOfId(id));
    cell.child(NewDefense).text(MHero::defenseOfId(id));
}

}  // namespace

Ref<HeroList> HeroList::createHeroList(std::vector<std::string> heroes, const Manner& manner) {
    const Ref<HeroList> list = loadView<HeroList>("hero_list.ccbi");
    list->m_heroes = std::move(heroes);
    list->m_pNodeRaise->setVisible(manner.offersRaising);
    list->m_pLabelTip->setText(manner.tip);
    return list;
}

void HeroList::onEnter() {
    VScene::onEnter();
    // Coming back to this page must not add a second table over the first.
    if (!isFirstEntry()) return;
    // A few stand in the middle.
    const float room = m_pNodeList->size().width, width = std::min(room, cellSize.width * m_heroes.size());
    // The width equals the room exactly when the heroes fill it, since std::min then returns the
    // room itself. Only then is there a reason to mention sliding.
    at(m_pLabelMore)
        .text(MLanguage::getString("共%1%位，左右滑动查看", {int(m_heroes.size())}))
        .visible(width == room);
    // Three heroes need 630; in a room of 1000 the table starts at 185, with equal space on both
    // sides. When the row is too long the offset is 0.
    UITable::create({.size = {width, cellSize.height},
                     .cell = cellSize,
                     .columns = UITable::OneRow,
                     .count = [this] { return m_heroes.size(); },
                     .file = "herolistPannel",
                     .fill = [this](At cell, int i) { fillNewHero(cell, m_heroes[i]); },
                     .style = 2})
        ->addTo(m_pNodeList, {(room - width) / 2, 0});
}

void HeroList::onMenuQuickStren() {
    popScene();
    MHero::instance()->enterStren();
}

void HeroList::onMenuQuickAwake() {
    popScene();
    MHero::instance()->showAwakeSelection();
}

const ViewBindings<HeroList> HeroList::bindings = {
    {"m_pNodeList", &HeroList::m_pNodeList},
    {"m_pNodeRaise", &HeroList::m_pNodeRaise},
    {"m_pLabelMore", &HeroList::m_pLabelMore},
    {"m_pLabelTip", &HeroList::m_pLabelTip},
    {"onMenuQuickStren", &HeroList::onMenuQuickStren},
    {"onMenuQuickAwake", &HeroList::onMenuQuickAwake},
    {"onNext", &HeroList::popScene},
};
