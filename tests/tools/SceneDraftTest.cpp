/*
 * Checks that the log lines about missing nodes are enough to fill up a scene text. The first test
 * does so on plain text and compares line by line. The second goes the whole round: a view without
 * a file is loaded, its complaints are taken from the log, drafted and written, and the view is
 * loaded again, twice over, until the log stays empty.
 */
#include "tools/scene/SceneDraft.h"

#include "engine/At.h"
#include "engine/core/Log.h"
#include "engine/scene/Bindings.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

// Each missing node is added to the result of the one before, so a node that the list names twice
// is already there the second time.
std::string draft(std::string scene, std::string_view list) {
    for (const MissingNode& missing : MissingNode::readAll(list)) scene = addToScene(scene, missing);
    return scene;
}

TEST(SceneDraftTest, addsWhatAFileLacksAndLeavesTheRest) {
    const std::string scene =
        "VStore  # by hand\n"
        "  label m_pLabelCoin at=1,2 text=\"tag=7  m_pLabelGem\"\n"
        "    @Start 0 scale=1\n"
        "  menu at=0,0\n"
        "    item on=onMenuBuy\n"
        "\n"
        "  # The list\n"
        "  node tag=3 at=100,100";
    // m_pLabelGem stands in the scene only inside a quoted text, so it must still be added. The
    // lines for onMenuBack and m_pMenuItemBack end up as one item, and the two for 3/1 as one
    // label. The last line reports no missing node and adds nothing.
    const std::string list =
        "07:01 W missing store.ccbi label m_pLabelCoin - -\n"
        "07:01 W missing store.ccbi label m_pLabelGem - -\n"
        "07:01 W missing store.ccbi item - onMenuBuy -\n"
        "07:01 W missing store.ccbi item - onMenuBack -\n"
        "07:01 W missing store.ccbi item m_pMenuItemBack - -\n"
        "07:01 W missing store.ccbi node - - 3/1\n"
        "07:01 W missing store.ccbi label - - 3/1\n"
        "07:01 W no store.ccbi here\n";
    const std::string drafted = draft(scene, list);
    EXPECT_EQ(draft(drafted, list), drafted);

    // All that was there, in its order, and between it what is new.
    std::string added;
    // How far into the old scene its lines have turned up, in order.
    std::size_t old = 0;
    // Needs a line break at the end of drafted: without one, find gives npos, and npos + 1 would
    // start again at 0.
    for (std::size_t from = 0; from < drafted.size(); from = drafted.find('\n', from) + 1) {
        const std::string line = drafted.substr(from, drafted.find('\n', from) - from + 1);
        if (old < scene.size() && (scene + "\n").compare(old, line.size(), line) == 0)
            old += line.size();
        else
            added += line.substr(0, std::min(line.find(" at="), line.size() - 1)) + "\n";
    }
    // The old scene has no last line break but is compared with one added, so old may end one past
    // its size.
    EXPECT_GE(old, scene.size());
    EXPECT_EQ(added,
              "    label tag=1\n"
              "  label m_pLabelGem\n"
              "  back m_pMenuItemBack on=onMenuBack\n");
}

struct Page : Layer {
    static const ViewBindings<Page> bindings;
    void onMenuBack() {}
    Ref<Label> m_pLabelTitle;
    Ref<Node> m_pNodeList;
    Ref<Sprite> m_pSpriteHead;
};

const ViewBindings<Page> Page::bindings = {
    {"m_pLabelTitle", &Page::m_pLabelTitle},
    {"m_pNodeList", &Page::m_pNodeList},
    {"m_pSpriteHead", &Page::m_pSpriteHead},
    {"onMenuBack", &Page::onMenuBack},
};

// A view without a file, its log, the command, and the view again.
TEST_F(StageTest, aNewViewCanBeUsedAfterOneDraft) {
    TempDir folder;
    Files::addSearchPathInFront(folder.path());
    setLogSink([this](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
    EXPECT_FALSE(loadView<Page>("drafted"));
    const auto write = [&](const std::string& list) {
        const std::string path = folder / "ccb/drafted.ccbi";
        ASSERT_TRUE(Files::writeSafely(path, draft(Files::read(path).value_or(""), list)));
        // The scene may be held from an earlier load; the next loadView has to read the new file.
        SceneFile::forgetAll();
    };
    write(take());

    const Ref<Page> page = loadView<Page>("drafted");
    ASSERT_TRUE(page);
    EXPECT_EQ(take(), "");
    EXPECT_EQ(page->m_pLabelTitle->text(), "Title");
    // Asks for nodes that the draft does not have yet. Each request is logged, and how the node is
    // used decides its kind: text makes a label, enabled an item.
    at(page, 4).visible(true).child(2).text("Hero");
    at(page, 4, 1).enabled(false);
    write(take());

    const Ref<Page> again = loadView<Page>("drafted");
    ASSERT_TRUE(again);
    at(again, 4, 2).text("Hero");
    EXPECT_TRUE(at(again, 4, 1).as<MenuItem>());
    EXPECT_EQ(take(), "");
    // The sink writes to this fixture's log, so it must not outlast the test.
    setLogSink(nullptr);

    // Nothing but the ground lies under anything else.
    std::vector<Rect> boxes;
    const std::function<void(Node&)> collect = [&](Node& node) {
        // Skips a ground that fills the stage. The root has no parent, so it is still walked.
        if (node.size() == Director::DesignSize && node.parent()) return;
        // An item counts as one box, since its caption lies within it by design.
        if (node.childCount() == 0 || dynamic_cast<MenuItem*>(&node))
            boxes.push_back(node.worldBox());
        else
            for (const auto& child : node.children()) collect(*child);
    };
    collect(*again);
    // Title, list, head, the back item, and the two nodes under tag 4, which has children and so
    // is not counted itself.
    EXPECT_EQ(boxes.size(), 6u);
    for (std::size_t i = 0; i < boxes.size(); ++i)
        for (std::size_t k = 0; k < i; ++k) EXPECT_FALSE(boxes[i].intersects(boxes[k])) << i << " and " << k;
}

}  // namespace
