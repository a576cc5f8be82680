/*
 * Lists what can be made out of fragments, one row each, and shows the picture and words of the
 * selected one. m_selected is an index into m_ids, and the rows as well as updateGoblin() read the
 * two together; a tap on a row changes it, refills the table and fades the picture over. The
 * button of the selected row either sends the exchange, whose answer brings the new key to
 * showGoblin() and so to the reveal page, or leads to the exploration view. While one of the two
 * spirit lessons is due, entering the page also starts its guide.
 */
#include "Classes/Modules/Heroes/Goblin/Exchange/VGoblinExchange.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/Exchange/VGoblinShow.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {
constexpr float RecipeRowHeight = 126;  // The row that is cut shows that the list goes on.
// These numbers address the children of goblin_exchange_cell, so their order can change only
// together with that layout.
enum RecipeRowTag { RowName, RowHead, RowCount, RowSelect, RowButtons, RowStars, RowFrame, RowNature };
enum RecipeButtonTag { ExchangeButton, GetButton };
}  // namespace

const ViewBindings<VGoblinExchange> VGoblinExchange::bindings = {
    {"m_pNodeBg", &VGoblinExchange::m_pNodeBg},
    {"m_pNodeTable", &VGoblinExchange::m_pNodeTable},
    {"m_pSpriteGoblin", &VGoblinExchange::m_pSpriteGoblin},
    {"m_pLabelDesc", &VGoblinExchange::m_pLabelDesc},
    {"onMenuBack", &VGoblinExchange::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuBag", &VGoblinExchange::onMenuBag},
};

// Runs again when the reveal page is popped. The list is built just once, but the lesson is asked
// for each time, and so its second step can begin right after the first spirit has been made.
void VGoblinExchange::onEnter() {
    VScene::onEnter();
    // showList() takes the size of the table from the one node and updateGoblin() paints the
    // other, so without both there is neither list nor lesson.
    if (!m_pNodeTable || !m_pSpriteGoblin) return;
    if (isFirstEntry()) showList();
    if (Lessons::MakingSpirit.isDue() || Lessons::WearingSpirit.isDue()) showTutorial();
}

void VGoblinExchange::showList() {
    m_ids = MGoblin::exchanges();
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {m_pNodeTable->size().width, RecipeRowHeight},
                               .count = [this] { return static_cast<int>(m_ids.size()); },
                               .file = "goblin_exchange_cell",
                               .fill = [this](At row, int index) { fillRow(row, index); },
                               .bar = "ui/common/gundongtiao.png"});
    m_table->addTo(m_pNodeTable);
    // A change of the model refills the rows but doesn't read m_ids again. The owned counts and
    // the choice of button follow the change, while m_selected goes on meaning the same spirit.
    followModel([this] { m_table->refresh(); });
    // With an empty list m_selected is still 0, and updateGoblin() would read past the end of
    // m_ids.
    if (m_ids.empty()) return;
    updateGoblin();
    m_pSpriteGoblin->run(act::bob(0.5, {0, 5}));
    playEffect(m_pNodeBg, {.folder = "download/animates/spirit/", .name = "Demon_chassis", .loops = true});
}

void VGoblinExchange::fillRow(At row, int index) {
    const std::string& id = m_ids[index];
    const Element fragments = MGoblin::composeOfId(id);
    row.child(RowName).text(MGoblin::nameOfId(id)).color(MGoblin::fontColorOfId(id));
    showFramed(row.child(RowHead), MGoblin::pathHeadOfId(id), MGoblin::qualityOfId(id));
    row.child(RowNature).picture(MHero::pathOfNature(MGoblin::natureOfId(id)));
    showStars(row.child(RowStars), MGoblin::qualityOfId(id));
    // Writes the count and also decides the button: 30 owned where 50 are needed leaves GetButton,
    // 50 or more bring ExchangeButton.
    const bool isEnough = showNeed(row.child(RowCount), fragments.owned(), fragments.count);

    const bool isSelected = index == m_selected;
    row.child(RowFrame).visible(isSelected);
    // The selected row takes no further press, so the picture doesn't fade for a choice that is
    // already shown.
    row.child(RowSelect, 0).enabled(!isSelected).pressed([=, this] { onMenuSelect(index); });
    const At buttons = row.child(RowButtons).onlyChild(isEnough ? ExchangeButton : GetButton);
    // The handlers read m_selected and not the index of their row, so the buttons must work in the
    // selected row alone; elsewhere a press would act on another spirit.
    buttons.child(ExchangeButton).enabled(isSelected).pressed([this] { onMenuExchange(); });
    buttons.child(GetButton).enabled(isSelected).pressed([this] { onMenuGet(); });
}

void VGoblinExchange::updateGoblin() {
    m_pSpriteGoblin->setPicture(MGoblin::pathImageOfId(m_ids[m_selected]));
    at(m_pLabelDesc).text(MGoblin::descOfId(m_ids[m_selected]));
}

// Two steps share this method. During the exchange step the guide lights the exchange button of
// row 0, the row that is selected on first entry; otherwise it speaks once and its OK leads to the
// leader's page, where the spirit is to be worn.
void VGoblinExchange::showTutorial() {
    if (MTutorial::isGoblinExchange())
        return m_guide.start(
            {{.lit = m_table->contentAt(0).child(RowButtons, ExchangeButton).node(),
              .clickable = true,
              .light = GuideStep::Thin,
              .pointer = GuideStep::Right,
              .seat = 1,
              .delay = 0.5,
              .speech = guideSays("yd_spirit_02", {.text = VWTutorialNPC::POS_TEXT_LEFT_UP})}});
    const auto goToLeader = [this] {
        m_guide.stop();
        MHero::instance()->turnToHeroDetail(MHero::leaderKey());
    };
    m_guide.start({{.delay = 0.2,
                    .speech = guideSays("yd_spirit_03", {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN,
                                                         .text = {450, 540},
                                                         .ok = {450, 360},
                                                         .then = goToLeader})}});
}

void VGoblinExchange::onMenuSelect(int index) {
    m_selected = index;
    m_table->refresh();
    // The picture is swapped at opacity 0, a tenth of a second in, so the change itself isn't
    // seen. updateGoblin() reads m_selected only then, so after two quick taps both fades end on
    // the later choice.
    m_pSpriteGoblin->run(
        act::sequence({act::fadeTo(0.1, 0), act::call([this] { updateGoblin(); }), act::fadeTo(0.1, 255)}));
}

void VGoblinExchange::onMenuExchange() {
    m_guide.stop();
    if (!MGoblin::canExchange(m_ids[m_selected])) return toast("碎片数量不足!");
    MGoblin::exchange(m_ids[m_selected], {this, std::mem_fn(&VGoblinExchange::showGoblin)});
}

// An empty key means that the reply named no new spirit, and nothing is shown. The reveal page is
// loaded before the fade begins, so a failed load leaves no white layer behind.
void VGoblinExchange::showGoblin(const std::string& key) {
    constexpr double whitening = 0.5;
    const Ref<VGoblinShow> reveal = key.empty() ? nullptr : VGoblinShow::createFromCCB(key);
    if (!reveal) return;
    // Touches stay blocked for as long as the white rises; otherwise a press in that half second
    // could start another exchange or leave the page.
    blockTouchesFor(*this, whitening);
    const Ref<ColorLayer> white = make<ColorLayer>(Color{}, 0);
    // The captured Ref keeps the reveal page alive until it is pushed. The layer then removes
    // itself, so this page is clear again when the player comes back.
    white->run(act::sequence(
        {act::fadeIn(whitening), act::hide(), act::call([reveal] { reveal->pushScene(); }), act::remove()}));
    addChild(white, 1000);
}

void VGoblinExchange::onMenuGet() { MExploration::instance()->showView(); }
void VGoblinExchange::onMenuBag() {
    // The bag's own question would lead back to this page.
    MGoblin::hasGoblin() ? MGoblin::showGoblinBag() : toast("当前没有获得妖器");
}
void VGoblinExchange::onMenuBack() { goHome("equip"); }
