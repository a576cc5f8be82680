#include "tools/driver/Driver.h"

#include "engine/ClipNode.h"
#include "engine/Menu.h"
#include "engine/text/Label.h"
#include "platform/Shell.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"
#include "tools/driver/ShellSteps.h"

namespace {

class DriverTest : public StageTest {
protected:
    void SetUp() override {
        addShellSteps();
        Ref<Node> scene = make<Node>();
        menu->setPosition(0, 0);
        scene->addChild(menu);
        director.run(scene);
    }
    Ref<MenuItem> button(std::string text, Vec2 place) {
        Ref<MenuItem> item = make<MenuItem>(make<Label>(text));
        item->setPosition(place);
        item->setHandler([this, text](MenuItem&) { log += text + ' '; });
        menu->addChild(item);
        return item;
    }
    // Did the script reach its end?
    bool play(const std::string& script) {
        Driver driver({.savePicture = [](const std::string&) {}});
        const TempDir folder;
        if (!driver.play(folder.write("steps.txt", script))) return false;
        while (driver.update(1.0 / 60)) director.step(1.0 / 60);
        return !driver.hasFailed();
    }
    Ref<Menu> menu = make<Menu>();
};

TEST_F(DriverTest, doesWhatAPlayerCanAndNothingElse) {
    button("Buy", {100, 100});
    button("Sell", {100, 200});
    button("Buy", {300, 200});
    button("Secret", {500, 100})->setVisible(false);
    button("Outside", {2000, 100});
    Ref<Label> notice = make<Label>("Notice");
    notice->setPosition(700, 100);
    menu->addChild(notice);
    struct Case {
        const char* script;
        bool works;
        const char* log;
    };
    const Case cases[] = {
        {"tap \"Buy\"  # the one in front", true, "Buy "},
        {"tap \"Buy\" by \"Sell\"\ntap 100,200\nhold \"Buy\"#2 0.5", true, "Buy Sell Buy "},
        {"tap \"Secret\"", false, ""},
        {"tap \"Outside\"", false, ""},
        {"tap 900,600\ntap \"Buy\"", false, ""},
        {"tap \"Notice\"", false, ""},
        {"until \"Notice\" 1\ngone \"Secret\" 1\nquit\ntap \"Buy\"", true, ""},
        {"gone \"Notice\" 1", false, ""},
        {"down 2 100,200\nmove 2 100,100 0.2\nup 2", true, "Buy "},
        {"jump", false, ""},
        {"type \"nowhere\"", false, ""},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(play(one.script), one.works) << one.script;
        EXPECT_EQ(take(), one.log) << one.script;
    }
}

TEST_F(DriverTest, theShellSpeaksAsTheScriptSays) {
    Shell::handle("paid", [this](const JsonValue& arguments) {
        log += arguments.write() + Shell::call("shop", "state").write();
    });
    EXPECT_TRUE(play("answer shop state {\"open\": true}\nshell paid [\"order 7\", 3]\nwait 0.1"));
    EXPECT_EQ(take(), R"(["order 7",3]{"open":true})");
    EXPECT_FALSE(play("shell paid [3"));
}

}  // namespace
