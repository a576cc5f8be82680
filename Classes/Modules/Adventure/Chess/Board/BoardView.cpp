/*
 * Draws a chess board as a scrolling map with a thumbnail, and moves the leader's figure along its
 * path. The constructor builds everything from the path and the events in MChess; later changes
 * come through walk, react and stamp. These work on m_cell, which walk sets to the goal before the
 * figure gets there, so react and stamp belong after its `arrived` call. Path, cells and robbers
 * share one index, with the start at 0 and the boss at end().
 */
#include "Classes/Modules/Adventure/Chess/Board/BoardView.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Adventure/Walker.h"
#include "engine/Particles.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/FadingEdge.h"
#include "libs/UI/scrolling/UIScroll.h"

namespace {

enum CellPart { CellTile, CellNumber, CellIcon, CellDone };
constexpr float FigureScale = 0.45f, FigureHeight = 112, WalkingSpeed = 200;
// Robbers are sorted among themselves around 5000, and the leader stays above them.
constexpr int RobbersZ = 5000, LeaderZ = 10000;

// Plain pointers suffice, since they point to literals, which last as long as the program.
struct Reaction {
    const char *sound, *bubble;
};

// Types not named here get the exclamation mark. Robbers do not come here, as react deals with
// them first.
Reaction reactionTo(int type) {
    using namespace chess;
    if (type == Mystery || type == Buff) return {"questionmark.mp3", "question"};
    if (type == Box || type == LightWon || type == Multiplier) return {"smile.mp3", "smiling"};
    if (type == LightLost) return {"cry_mood.mp3", "crying"};
    return {"exclamation.mp3", "exclamation"};
}

void greyOut(At cell) {
    for (const int part : {CellTile, CellNumber, CellIcon}) cell.child(part).color({128, 128, 128});
    cell.child(CellDone).visible(true);
}

// The aura goes behind the icon with z -1, and is left out if either of them is missing.
void showBoss(At icon) {
    icon.picture("ui/drift/cyly_end.png").scale(0.9f).place({45, 64});
    const Ref<Particles> aura = Particles::create("particles/special_purple.plist");
    if (aura && icon) icon.node()->addChild(at(aura).place(icon.node()->size().middle()).node(), -1);
}

}  // namespace

// The lists of cells and robbers take their size from m_path, so it must stay declared before
// them. The path needs at least one cell, since the leader's place on it is read at once.
BoardView::BoardView(const std::string& board, Size window, Node* thumbnail)
    : m_board(board),
      m_path(MChess::pathsOfChess(board)),
      m_scroll(UIScroll::create()),
      m_walker(make<Walker>(FigureScale)),
      m_cells(m_path.size()),
      m_robbers(m_path.size()),
      m_cell(MChess::postionOfChess(board)) {
    const Ref<Sprite> ground = Sprite::create(MChess::imageOfChess(board));
    ground->setAnchor({0, 0});
    const Vec2 foot = footOf(m_cell);
    // Never smaller than the window, which keeps the upper bounds of the clamps below from falling
    // under 0.
    Size whole{std::max(window.width, ground->size().width), std::max(window.height, ground->size().height)};
    // The path may lead beyond the picture, most of all beyond one that is missing.
    for (int index = 0; index <= end(); ++index) {
        // Leaves room for a figure: a cell at (1000, 600) asks for a board of at least 1090 by
        // 740.
        const Vec2 corner = footOf(index) + Vec2{45, FigureHeight};
        whole = {std::max(whole.width, corner.x), std::max(whole.height, corner.y)};
    }
    m_scroll->setAnchor({0, 0});
    m_scroll->setSize(window);
    m_scroll->setContainerSize(whole);
    // Centres the leader as far as the edges allow. With a window 960 wide on a board of 2000, a
    // foot at 1500 gives -1020, while one at 200 gives 0.
    m_scroll->setContainerPosition(
        {-std::clamp(foot.x - window.width / 2, 0.f, whole.width - window.width),
         -std::clamp(foot.y - window.height / 2, 0.f, whole.height - window.height)});
    m_scroll->addNode(ground);
    addChild(m_scroll);
    constexpr float Fade = 40;
    constexpr Color Black{0, 0, 0};
    // The edges are children of the view and not of the scroll, so they stay put while the board
    // moves.
    addChild(fadingEdge({0, window.height - Fade, window.width, Fade}, {0, -1}, Black), 1);
    addChild(fadingEdge({0, 0, window.width, Fade}, {0, 1}, Black), 1);
    for (int index = 0; index <= end(); ++index) addCell(index);
    m_walker->setPosition(foot);
    // A cell's direction is the one in which it is entered, so the next cell tells where the
    // leader looks. On the last cell its own has to do.
    m_walker->faceLeft(m_path[std::min(m_cell + 1, end())].direction == chess::Left);
    m_scroll->addNode(m_walker, LeaderZ);
    layThumbnail(thumbnail, whole);
}

// Stands here because the header only declares UIScroll and Walker, which the Ref members may need
// in full to let go of them.
BoardView::~BoardView() = default;

ChessEvent BoardView::eventAt(int index) const { return MChess::eventOfChess(m_board, index); }

// Where a figure stands on a tile: a cell at (100, 200) has its foot at (145, 228).
Vec2 BoardView::footOf(int index) const { return m_path[index].place + Vec2{45, 28}; }

void BoardView::addCell(int index) {
    m_cells[index] = SceneFile::load("chess_level_grid");
    // The entry stays null, and the cell gets neither event nor robber.
    if (!m_cells[index]) return;
    const At cell = at(m_cells[index]).place(m_path[index].place);
    m_scroll->addNode(m_cells[index], 1, index);
    // Start and boss return before an event is looked up, so `index + 1` below is within the path.
    if (index == 0) return void(cell.child(CellTile).picture("text/cyly_start.png"));
    if (index == end()) return showBoss(cell.child(CellIcon));

    const ChessEvent event = eventAt(index);
    cell.child(CellNumber).text(index);
    if (event.colour() == 2 || event.colour() == 3)
        cell.child(CellTile).picture("ui/drift/cyly_g_" + std::to_string(event.colour()) + ".png");
    if (!event.icon().empty()) cell.child(CellIcon).picture(event.icon());
    // The arrow points to the way out, which is the next cell's direction. The table relies on the
    // four directions being consecutive from Up, which gets -90.
    if (Node* arrow = event.type() == chess::Rush ? cell.child(CellIcon).node() : nullptr) {
        constexpr float Angles[] = {-90, 180, 0, 90};
        arrow->setRotation(Angles[m_path[index + 1].direction - chess::Up]);
    }
    // A robber who was just beaten is still seen, to fade before the player's eyes.
    const bool isDue = index == m_cell && MChess::countsBeforeRobber(m_board);
    // A robber counts as done once passed, or when finished and not due to fade. With the leader
    // on cell 7, one on 5 is grey, while one just beaten on 7 still gets its figure, for stamp to
    // remove. A box is done as soon as its free opening is used.
    const bool isDone = event.type() == chess::Robber ? index < m_cell || (event.isFinished() && !isDue)
                        : event.type() == chess::Box  ? !event.isFreeShopping()
                                                      : event.isFinished();
    if (isDone)
        greyOut(cell);
    else if (event.type() == chess::Robber)
        addRobber(index);
}

void BoardView::addRobber(int index) {
    const ChessEvent event = eventAt(index);
    const std::string named = event.cell["robber"].asText();
    // As if by chance, but the same whenever the board is shown.
    const std::size_t chance =
        std::hash<std::string>()(m_board + std::to_string(100 * event.colour() + index));
    // Without a name of its own it becomes one of card_4101 to card_4104; a chance of 10 leaves 2
    // and gives card_4103.
    const Ref<CCHierarchiesSprite> figure =
        HeroTypes::frontOfId(named.empty() ? "card_410" + std::to_string(1 + chance % 4) : named);
    if (!figure) return;
    // The robber looks towards whoever comes along the path. The picture faces right, so facing
    // left means a negative x scale.
    const bool facesLeft = m_path[index].direction != chess::Left;
    figure->setScale(facesLeft ? -FigureScale : FigureScale, FigureScale);
    figure->setPosition(footOf(index) + Vec2{15, 0});
    figure->setColor({170, 150, 190});  // Not to be taken for the leader.
    // Now and then it swings its weapon, and not all of them at once.
    using enum HeroTypes::Animation;
    const auto idle = [&](int times) { return act::repeat(times, HeroTypes::animateOf(figure, Idle)); };
    // A random start of 0 to 4 idle rounds, then one swing after every five.
    figure->run(act::sequence({idle(randomInt(0, 4)),
                               act::forever(act::sequence({HeroTypes::animateOf(figure, Skill), idle(5)}))}));
    // Lower on the screen means nearer: at y 100 a robber gets 4900 and covers one at y 300 with
    // 4700.
    m_scroll->addNode(figure, RobbersZ - static_cast<int>(figure->position().y));
    m_robbers[index] = figure;
}

// With a room of 200 by 100 and a board of 2000 by 800 the scale is the smaller of 0.1 and 0.125,
// and the copy is moved up by 10 to sit in the middle. Dots and mark are children of the scaled
// picture, so they take board coordinates.
void BoardView::layThumbnail(Node* holder, Size whole) {
    const Ref<Sprite> ground = Sprite::create(MChess::imageOfChess(m_board));
    const Size room = holder->size();
    const float scale = std::min(room.width / whole.width, room.height / whole.height);
    ground->setAnchor({0, 0});
    at(ground).scale(scale).place(room.middle() - whole.middle() * scale);
    for (int index = 0; index <= end(); ++index)
        ground->addChild(at(Sprite::create("ui/drift/cyly_g_1.png")).place(footOf(index)).node());
    m_marker = Sprite::create("ui/drift/cyly_mapxd.png");
    // Dividing by the scale cancels that of the parent, so the mark has the same size on every
    // board.
    ground->addChild(at(m_marker).scale(1.4f / scale).place(footOf(m_cell)).node(), 1);
    holder->addChild(ground);
}

void BoardView::walk(int cells, std::function<void()> arrived) {
    const int target =
        chess::stopOf(m_cell, cells, end(), [this](int index) { return eventAt(index).type(); });
    std::vector<Walker::Leg> legs;
    std::vector<act::Step> marks;
    double total = 0;
    // Each leg lasts as long as its length demands: 90 units take 0.45 seconds at a speed of 200.
    for (; m_cell < target; ++m_cell) {
        const Vec2 to = footOf(m_cell + 1);
        legs.push_back({to, (to - footOf(m_cell)).length() / WalkingSpeed});
        marks.push_back(act::moveTo(legs.back().seconds, to));
        total += legs.back().seconds;
    }
    // Mark, scroll and walker share the same times, so they arrive together.
    m_marker->run(act::sequence(marks));
    m_scroll->scrollToPositionX(footOf(m_cell).x, total, 0);
    m_scroll->scrollToPositionY(footOf(m_cell).y, total, 0);
    m_walker->walk(legs, std::move(arrived));
}

double BoardView::react() {
    constexpr double Bubble = 0.8, Brawl = 0.9;
    // The last cell is not asked for an event and counts as type 0.
    const int type = m_cell < end() ? eventAt(m_cell).type() : 0;
    const auto play = [this](const char* name, Vec2 above, bool loops) {
        return playEffect(m_walker->parent(), {.folder = "download/animates/chess/",
                                               .name = name,
                                               .place = footOf(m_cell) + above,
                                               .loops = loops,
                                               .z = LeaderZ + 1});
    };
    if (type != chess::Robber) {
        const Reaction reaction = reactionTo(type);
        MSound::playSound(reaction.sound);
        play(reaction.bubble, {36, 96}, false);
        return Bubble;
    }
    MSound::playSound("fight.mp3");
    // The smoke loops and would never end, so it is removed after 1.5 * 0.9 = 1.35 seconds, just
    // when the fighters show again. The caller is told 0.9 and may go on while it still hangs
    // there.
    at(play("smoke_war", {0, 40}, true)).run(act::sequence({act::wait(1.5 * Brawl), act::remove()}));
    for (Node* fighter : {static_cast<Node*>(m_walker), m_robbers[m_cell].get()})
        if (fighter) fighter->run(act::sequence({act::hide(), act::wait(1.5 * Brawl), act::show()}));
    return Brawl;
}

void BoardView::stamp() {
    // Emptying the entry keeps a later react from using a figure that is fading away.
    if (const Ref<Node> robber = std::exchange(m_robbers[m_cell], nullptr))
        robber->run(act::sequence({act::fadeOut(0.5), act::remove()}));
    greyOut(at(m_cells[m_cell]));
    // greyOut has made the mark visible; it shrinks from 2.5 to its normal size like a stamp
    // coming down.
    at(m_cells[m_cell], CellDone).scale(2.5f).run(act::scaleTo(0.2, 1));
}
