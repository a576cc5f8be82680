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
            log += std::string(name) + (node.parent() ? "(has a parent) " : " ");
            return true;
        }
        bool findHandler(std::string_view name, std::function<void(Node&)>& handler) override {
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
