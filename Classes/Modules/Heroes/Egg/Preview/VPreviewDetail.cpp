/*
 * Shows the featured heroes in a row and the chosen one in detail. The hall gets tabs for the kind
 * of summon, the tower does without them. showList fetches the heroes and builds the table anew,
 * then refreshShow fills the title and values and onButtonSelect the texts of the chosen topic.
 * m_index is the chosen hero throughout, and m_heroes has to be filled before the table or the
 * texts read it. addTabs comes before showList, since refreshShow uses m_topics.
 */
#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/core/Text.h"

namespace {

constexpr float FeaturedColumnWidth = 210;

// kind is the text before the skill's name and goes through MLanguage; level is the one whose
// description is shown.
struct FeaturedSkill {
    const char* kind;
    std::string id;
    int level;
};

void showFeaturedSkill(At entry, const std::string& hero, const FeaturedSkill& skill) {
    enum { Icon, Title, Text };
    entry.visible(!skill.id.empty());
    // A hero may lack a skill: the entry is hidden and its old texts stay unseen.
    if (skill.id.empty()) return;
    entry.child(Icon).picture(MSkill::pathIconOfId(skill.id));
    entry.child(Title).text(MLanguage::getString(skill.kind) + MSkill::nameOfId(skill.id));
    fitText(entry.child(Text), MHero::skillDescOfIdAndSkill(hero, skill.id, skill.level), 20);
}

}  // namespace

const ViewBindings<VPreviewDetail> VPreviewDetail::bindings = {
    {"m_pTitle", &VPreviewDetail::m_pTitle},
    {"m_pValues", &VPreviewDetail::m_pValues},
    {"m_listNode", &VPreviewDetail::m_listNode},
    {"m_pNodeKinds", &VPreviewDetail::m_pNodeKinds},
    {"m_pNodeTopics", &VPreviewDetail::m_pNodeTopics},
    {"m_pNodeTip1", &VPreviewDetail::m_pNodeTip1},
    {"m_pNodeTip2", &VPreviewDetail::m_pNodeTip2},
    {"m_pNodeTip3", &VPreviewDetail::m_pNodeTip3},
    {"m_pNodeTowerTip", &VPreviewDetail::m_pNodeTowerTip},
    {"m_pNodeEntries", &VPreviewDetail::m_pNodeEntries},
    {"m_Hero_desc", &VPreviewDetail::m_Hero_desc},
    {"onMenuBack", &VPreviewDetail::onMenuBack, PressSound{"higher.mp3"}},
    {"onButtonLeft", &VPreviewDetail::onButtonLeft, PressSound{"slide.mp3"}},
    {"onButtonRight", &VPreviewDetail::onButtonRight, PressSound{"slide.mp3"}},
};

Ref<VPreviewDetail> VPreviewDetail::createFromCCB(int index) {
    const Ref<VPreviewDetail> board = loadView<VPreviewDetail>("zhaohuan_2_new");
    if (board) board->m_index = index;
    return board;
}

// The place is set after loading but before onEnter reads it for the tabs and the list.
Ref<VPreviewDetail> VPreviewDetail::createForTower() {
    const Ref<VPreviewDetail> board = createFromCCB(0);
    if (board) board->m_place = MEgg::Place::Tower;
    return board;
}

void VPreviewDetail::onEnter() {
    SlidingBoard::onEnter();
    // The table, the topics and the kinds each need their holder, so nothing is built if one is
    // missing.
    if (!isFirstEntry() || !m_listNode || !m_pNodeKinds || !m_pNodeTopics) return;
    addTabs();
    showList();
}

void VPreviewDetail::addTabs() {
    m_topics =
        Tabs::create({.names = {"技能", "天赋", "列传"}, .chosen = [this](int tab) { onButtonSelect(tab); }});
    m_pNodeTopics->addChild(m_topics);
    // The tower has one pool to show, so there is nothing to choose between.
    if (m_place == MEgg::Place::Tower) return;
    // The names follow the order of EggType from Friendship, 1: tab 0 is Friendship, tab 1 Diamond
    // and tab 2 Special. The special tab can be left out because it is the last.
    std::vector<std::string> kinds{"友情召唤", "钻石召唤"};
    if (MEgg::hasSpecialDays()) kinds.push_back("特殊召唤");
    const auto choose = [this](int tab) { onMenuSel(MEgg::EggType(MEgg::Friendship + tab)); };
    m_pNodeKinds->addChild(
        Tabs::create({.names = kinds, .current = MEgg::getShowType() - MEgg::Friendship, .chosen = choose}));
}

void VPreviewDetail::onMenuSel(MEgg::EggType kind) {
    // The show type belongs to MEgg, so the preview on the city also starts from this choice when
    // it next opens.
    MEgg::setShowType(kind);
    // The old index belongs to another list of heroes.
    m_index = 0;
    showList();
}

void VPreviewDetail::showList() {
    // NoEgg stands for the tower here; it picks the tower's heroes and the tower's tip below.
    const MEgg::EggType kind = m_place == MEgg::Place::Hall ? MEgg::getShowType() : MEgg::NoEgg;
    m_heroes = kind == MEgg::NoEgg ? MEgg::get_showCardsTower() : MEgg::getShowCards();
    // The index comes from outside through createFromCCB and may not fit the list. An empty list
    // leaves it at 0, which is why refreshShow and onButtonSelect test for that.
    if (m_index < 0 || m_index >= std::ssize(m_heroes)) m_index = 0;
    at(m_pNodeTip1).visible(kind == MEgg::Friendship);
    at(m_pNodeTip2).visible(kind == MEgg::Diamond);
    at(m_pNodeTip3).visible(kind == MEgg::Special);
    at(m_pNodeTowerTip).visible(kind == MEgg::NoEgg);
    m_table = UITable::create({.size = m_listNode->size(),
                               .cell = {FeaturedColumnWidth, m_listNode->size().height},
                               .columns = UITable::OneRow,
                               .count = [this] { return static_cast<int>(m_heroes.size()); },
                               .file = "preview_cell",
                               .fill = [this](At cell, int index) { fillCell(cell, index); }});
    // The table of the former kind has to go, or the two would lie over each other.
    m_listNode->removeAllChildren();
    m_table->addTo(m_listNode);
    // Brings a chosen hero beyond the right edge into view: with the last shown column 4 and index
    // 7, the table scrolls by 4 - 7 = -3 columns.
    if (const int last = m_table->shownColumns().last; m_index > last) scroll(last - m_index);
    refreshShow();
}

void VPreviewDetail::fillCell(At cell, int index) {
    enum { Picture, Frame, Name, Menu, Stars, GradeFrame, Plate };
    const std::string& id = m_heroes[index];
    if (Node* holder = cell.child(Picture).node()) {
        const Ref<Node> picture = MHero::formationImageOfId(id);
        // Cells are filled again on a refresh, so the former picture is removed even when this
        // hero has none.
        holder->removeAllChildren();
        if (picture) picture->setAnchor({0, 0}), holder->addChild(picture);
    }
    showStars(cell.child(Stars), MHero::gradeOfId(id));
    // The frame marks the chosen hero, so a change of m_index needs a refresh of the table to move
    // it.
    cell.child(Frame).visible(index == m_index);
    cell.child(Name).text(MHero::nameOfId(id)).color(colorOfQuality(MHero::gradeOfId(id)));
    showTallFrame(cell.child(GradeFrame), MHero::gradeOfId(id));
    cell.child(Plate).picture(formatText("ui/formation/plate_%1%.png", {MHero::gradeOfId(id)}));
    cell.child(Menu, 0).pressed("choose.mp3", [=, this] { onMenuHeroSelect(index); });
}

void VPreviewDetail::onMenuHeroSelect(int index) {
    // exchange sets the new index and gives back the old one; pressing the hero already chosen
    // changes nothing and keeps the open topic.
    if (std::exchange(m_index, index) == index) return;
    m_table->refresh();
    refreshShow();
}

void VPreviewDetail::refreshShow() {
    if (m_heroes.empty()) return;
    const HeroFacts hero = HeroFacts::ofType(m_heroes[m_index]);
    if (m_pTitle) m_pTitle->setHero(hero);
    if (m_pValues) m_pValues->setHero(hero);
    // Another hero starts at the skills again. onButtonSelect is called directly so that the texts
    // are those of the new hero even if this tab was already chosen.
    m_topics->select(Skills);
    onButtonSelect(Skills);
}

void VPreviewDetail::onButtonSelect(int topic) {
    if (m_heroes.empty()) return;
    const std::string& id = m_heroes[m_index];
    at(m_Hero_desc).visible(topic == Story).text(MHero::descOfId(id));
    // The story and the two entries take turns: one is shown while the other is hidden.
    const At entries = at(m_pNodeEntries).visible(topic != Story);
    if (topic == Skills) {
        // The leader skill is described at level 1, the other skill and both talents at their
        // highest level.
        showFeaturedSkill(entries.child(0), id, {"主将技: ", MHero::leaderSkillIdOfId(id), 1});
        showFeaturedSkill(entries.child(1), id,
                          {"奥义技: ", MHero::skillOfId(id), MHero::skillLvMaxOfId(id)});
    } else if (topic == Talents) {
        showFeaturedSkill(entries.child(0), id,
                          {"天赋技: ", MHero::talentOneOfId(id), MHero::talentOneLvMaxOfId(id)});
        showFeaturedSkill(entries.child(1), id,
                          {"天赋技: ", MHero::talentTwoOfId(id), MHero::talentTwoLvMaxOfId(id)});
    }
}

void VPreviewDetail::scroll(int columns) {
    // forceScroll takes columns with a sign, as in showList, where a negative number leads to
    // heroes further right.
    if (m_table) m_table->forceScroll(0, columns, true);
}

void VPreviewDetail::onMenuBack() {
    if (isSlidingAway()) return;
    exit();
    // The hall's page returns to the preview on the city, while the tower's just closes.
    if (m_place == MEgg::Place::Hall) MCity::showEgg();
}
