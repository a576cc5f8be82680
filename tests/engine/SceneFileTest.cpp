/*
 * Scene descriptions are written as text and loaded into node trees, which are then compared with
 * what the text asks for: positions, tags, order, styles and timelines. An Owner takes the part of
 * the view behind a scene and logs which members it is given and which handlers are looked up and
 * called. Loaded files are remembered, so forgetAll has to come between changing a file and
 * loading it again.
 */
#include "engine/scene/SceneFile.h"

#include "engine/input/Menu.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/Timelines.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

class SceneFileTest : public StageTest {
protected:
    SceneFileTest() { Files::addSearchPathInFront(folder.path()); }
    void TearDown() override { SceneFile::forgetAll(); }

    struct Owner : SceneOwner {
        explicit Owner(std::string& said) : log(said) {}
        bool assignMember(std::string_view name, Node& node) override {
            // The mark would show if a node were handed over after joining its parent. The
            // expected logs hold none, so members are assigned first.
            log += std::string(name) + (node.parent() ? "(has a parent) " : " ");
            return true;
        }
        bool findHandler(std::string_view name, std::function<void(Node&)>& handler) override {
            // The handler keeps its own copy of the name, since a view need not outlast this call.
            // It also keeps this, so the owner must outlive the nodes that may call it.
            handler = [this, name = std::string(name)](Node&) { log += name + "! "; };
            log += std::string(name) + "? ";
            return true;
        }
        void setTimelines(Ref<Timelines> made) override { timelines = made; }
        std::string& log;
        Ref<Timelines> timelines;
    };

    TempDir folder;
};

TEST_F(SceneFileTest, partsAndStylesOfTheKitAreWrittenOut) {
    Files::setPackageRoots({folder.path()});
    folder.write("general/scene_kit.txt", R"(style good color=#00ff00
style note fontsize=22 color=#111111
part title label tag=1 pin=top style=note
part box.title label tag=1 pin=top,left at=5,-5 style=note
part box node size=400,200 pin=middle
  title text=$title
  item tag=2 on=$close
  node tag=3 fill=10,20
part loop loop
)");
    folder.write("ccb/boxes.ccbi", R"(layer
  box tag=1 title=Shop close=onClose
  box tag=2 size=100,100
    title m_pLabelTitle style=good fontsize=30
  title text=Page
  loop
)");
    SceneFile::forgetAll();
    const Ref<Node> root = make<Layer>();
    Owner owner(log);
    ASSERT_TRUE(SceneFile::fill(*root, "boxes", owner));
    EXPECT_EQ(take(), "onClose? m_pLabelTitle ");
    // These are the two boxes and the page title. The part loop, which is made of itself, adds
    // nothing.
    EXPECT_EQ(root->childCount(), 3);
    EXPECT_EQ(root->child({1, 1})->shownText(), "Shop");
    // The title is pinned 5 below the top of a box 200 high: 200 - 5 = 195.
    EXPECT_EQ(root->child({1, 1})->position(), (Vec2{5, 195}));
    // On a stage of 1280 by 720 the box of 400 by 200 begins at (440, 260). An inset of 10 and 20
    // on both sides leaves 380 by 160 from (450, 280).
    EXPECT_EQ(root->child({1, 3})->worldBox(), (Rect{450, 280, 380, 160}));
    // The second box gives no close, so the item that needs it is left out.
    EXPECT_EQ(root->child({2, 2}), nullptr);
    const auto* named = root->child(2)->childAs<Label>(1);
    // What the scene writes goes before what the part says: 30 replaces the 22 of note, and good
    // replaces its colour.
    EXPECT_EQ(named->style().size, 30);
    EXPECT_EQ(named->color(), (Color{0, 255, 0}));
    EXPECT_EQ(root->children().back()->position(), (Vec2{640, 720}));
}

TEST_F(SceneFileTest, aDamagedDownloadGivesWayToTheClientsOwn) {
    const std::function<int(const Node&)> countAll = [&](const Node& node) {
        int count = 1;
        for (const Ref<Node>& child : node.children()) count += countAll(*child);
        return count;
    };
    const int all = countAll(*SceneFile::load("prompt"));
    EXPECT_GT(all, 5);
    for (const char* file : {"ccb/prompt.ccbi", "scene_kit.txt"}) {
        const std::string whole = Files::read(Files::packagedPath(file)).value_or("");
        for (const std::string& damaged : {std::string(), whole.substr(0, whole.size() / 2),
                                           std::string(whole.size(), '\0'), "x" + whole.substr(0, 40)}) {
            folder.write(file, damaged);
            SceneFile::forgetAll();
            EXPECT_EQ(countAll(*SceneFile::load("prompt")), all)
                << file << ", " << damaged.size() << " bytes";
        }
        folder.write(file, whole);
    }
}

TEST_F(SceneFileTest, aRowCentresWhatIsVisible) {
    folder.write("ccb/row.ccbi", R"(row at=500,100 gap=10
  node tag=1 size=100,40
  label tag=2 text=""
  column tag=3 gap=10 align=right
    node tag=1 size=50,20 anchor=1,1
    node tag=2 size=10,15 scale=2
)");
    const Ref<Node> row = SceneFile::load("row");
    director.run(row);
    pass(0.1);
    // The row is 100 + 10 + 50 = 160 wide around x = 500, from 420 to 580; the empty label takes
    // neither width nor gap. The column is 20 + 10 + 30 = 60 high around y = 100, from 70 to 130.
    // Its second node is 20 wide after scaling and ends at 580, so it begins at 560.
    EXPECT_EQ(row->child(1)->worldBox(), (Rect{420, 80, 100, 40}));
    EXPECT_EQ(row->child({3, 1})->worldBox(), (Rect{530, 110, 50, 20}));
    EXPECT_EQ(row->child({3, 2})->worldBox(), (Rect{560, 70, 20, 30}));
    row->child(3)->setVisible(false);
    pass(0.1);
    EXPECT_EQ(row->child(1)->worldBox(), (Rect{450, 80, 100, 40}));
}

TEST_F(SceneFileTest, treeOrderAndTagsAreAsWritten) {
    folder.write("ccb/row.ccbi", R"(node tag=7 size=300,100
  menu m_pMenu tag=1 z=2 at=0,0
    item m_pItem tag=3 on=onTap at=50,50
      label m_pLabel tag=5 text="a = \"b\"\nc"   # a remark
  sprite tag=2 z=-1
  node tag=1
)");
    const Ref<Node> root = make<Node>();
    Owner owner(log);
    ASSERT_TRUE(SceneFile::fill(*root, "row", owner));
    EXPECT_EQ(take(), "m_pLabel m_pItem onTap? m_pMenu ");
    EXPECT_EQ(root->tag(), 7);
    std::string tags;
    for (const Ref<Node>& child : root->children()) tags += std::to_string(child->tag());
    EXPECT_EQ(tags, "211");
    // Of two with the same tag the one drawn first answers.
    EXPECT_EQ(root->child({1, 3}), nullptr);
    // The menu shares its tag with the plain node before it, so it is reached by its place: last,
    // because of z=2.
    auto* item = dynamic_cast<MenuItem*>(root->children()[2]->child(3));
    ASSERT_TRUE(item);
    EXPECT_EQ(item->child(5)->shownText(), "a = \"b\"\nc");
    EXPECT_EQ(item->parent()->parent(), root.get());
    item->activate();
    EXPECT_EQ(take(), "onTap! ");
}

TEST_F(SceneFileTest, timelinesGoTheSameWayAtAnyFrameRate) {
    folder.write("ccb/moving.ccbi", R"(node
  node tag=1
    @In 0 at=0,0 visible=no scale=1
    @In 0.5 at=100,0 visible=yes scale=2,1
    @In 1 at=100,50
    @Loop 0 rotation=0
    @Loop 0.25 rotation=90
  timeline In start length=1 next=Loop call=0.3,first call=0.75,second
  timeline Loop length=0.25 next=Loop call=0.1,round
)");
    for (const int rate : {10, 60, 1000}) {
        const Ref<Node> root = make<Node>();
        Owner owner(log);
        ASSERT_TRUE(SceneFile::fill(*root, "moving", owner));
        take();
        director.run(root);
        const Node& node = *root->child(1);
        EXPECT_FALSE(node.isVisible());
        pass(0.2, rate);
        EXPECT_NEAR(node.position().x, 40, 2) << rate;
        EXPECT_EQ(node.scaleY(), 1);  // One number stands for both.
        pass(0.4, rate);
        EXPECT_TRUE(node.isVisible());
        // This ends at 0.2 + 0.4 + 1.1 = 1.7 s. Loop begins at 1, so round comes at 1.1, 1.35 and
        // 1.6. The 0.7 s of looping are two turns of 0.25 and 0.2 more, and 90 * 0.2 / 0.25 = 72
        // degrees.
        pass(1.1, rate);
        EXPECT_EQ(take(), "first! second! round! round! round! ") << rate;
        EXPECT_EQ(node.position(), (Vec2{100, 50}));
        EXPECT_NEAR(node.rotation(), 72, 7) << rate;
        owner.timelines->stop();
        pass(1, rate);
        EXPECT_EQ(take(), "");
    }
}

}  // namespace
