#pragma once

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "engine/At.h"
#include "libs/UI/UITool.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

// A stage with managers of its own, and the overlay that carries what lies above all pages.
class GameTest : public StageTest {
protected:
    GameTest() {
        Files::setWritableDir(writable.path());  // Pages store settings as they leave.
        wireFeatures();
        registerWidgets();
        Ref<Node> overlay = make<Node>();
        overlay->addChild(Connecting::instance());
        overlay->addChild(Loading::instance());
        director.setOverlay(overlay);
        Connecting::show(false);
        Loading::show(false, true);
    }
    ~GameTest() override { director.run(make<Node>()); }  // Pages leave while their managers stand.

    // What a scene file calls by this name; rather here than inside a widget further down.
    static At member(Node& root, std::string_view name) {
        for (const Ref<Node>& child : root.children())
            if (child->notes().member == name) return child.get();
        for (const Ref<Node>& child : root.children())
            if (const At found = member(*child, name)) return found;
        return {};
    }
    // What can be seen under this name or with this text, on the page or above it; the one in front.
    Node* seen(const std::string& wanted) const {
        Node* found = nullptr;
        for (Node* root : {director.runningScene(), director.overlay()})
            UITool::walk(*root, [&](Node& node) {
                const bool isWanted = node.notes().member == wanted || node.shownText() == wanted;
                if (isWanted && node.isVisibleInTree()) found = &node;
            });
        return found;
    }
    void tap(Node* node) { StageTest::tap(node->worldBox().middle()); }
    using StageTest::tap;

    TempDir writable;
    Session session;
};
