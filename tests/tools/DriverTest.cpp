/*
 * Plays small scripts against a stage of buttons and labels, and checks whether each gets through,
 * what it pressed and what pictures it kept. A script goes to a file, a fresh Driver reads it, and
 * then driver and director take turns, one frame each, until the driver stops. Buttons write to
 * the fixture's log, and take() reads and empties it before the next script. Within a test the
 * stage lasts from one script to the next, with whatever a script has changed on it.
 */
#include "tools/driver/Driver.h"

#include <fstream>

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/ClipNode.h"
#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "engine/input/Menu.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"
#include "platform/Shell.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"
#include "tools/driver/GuideSteps.h"
#include "tools/driver/PageSteps.h"
#include "tools/driver/Roam.h"
#include "tools/driver/ShellSteps.h"

namespace {

class DriverTest : public GameTest {
protected:
    void SetUp() override {
        addShellSteps();
        addGuideSteps();
        addPageSteps(RESOURCES "/general/ccb/");
        Roam::addStep();
        Ref<Node> scene = make<Node>();
        // With the menu at the origin, the places given to button are the ones that scripts name:
        // "tap 100,200" meets the button put at {100, 200}.
        menu->setPosition(0, 0);
        scene->addChild(menu);
        director.run(scene);
    }
    Ref<MenuItem> button(std::string text, Vec2 place) {
        Ref<MenuItem> item = make<MenuItem>(make<Label>(text));
        item->setPosition(place);
        // The space after the text parts the presses, so three of them read "Buy Sell Buy ".
        item->setHandler([this, text](MenuItem&) { log += text + ' '; });
        menu->addChild(item);
        return item;
    }
    // Did the script reach its end?
    bool play(const std::string& script) {
        const TempDir folder;
        Driver driver({.savePicture = [&](const std::string& file) {
            // Only the name is noted, since the folder differs from run to run. Without a slash
            // rfind gives npos, and npos + 1 is 0, so the whole name stays.
            pictures += file.substr(file.rfind('/') + 1) + ' ';
        }});
        if (keepsAlbum) driver.keepAlbum(folder.path());
        // A script that is turned down at once counts as failed before any frame has run.
        if (!driver.play(folder.write("steps.txt", script))) return false;
        while (driver.update(1.0 / 60)) director.step(1.0 / 60);
        // The loop ends both at the end of the script and at a failure, so only hasFailed tells
        // the two apart.
        return !driver.hasFailed();
    }
    Ref<Menu> menu = make<Menu>();
    bool keepsAlbum = false;
    std::string pictures;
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
    // Both "Buy" buttons write the same word, so the log shows that one was pressed, not which. A
    // tap on an empty place stops the script, so the "Buy" after it is not pressed; quit ends it
    // as a success, with the same effect on what follows. In the case with finger 2, the finger
    // goes down on "Sell" and is lifted on "Buy", and only "Buy" is pressed.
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
        // The button at 2000 is itself something the driver complains of, so every case announces
        // it first and is judged by its own steps.
        EXPECT_EQ(play("expect \"outside the window\"\n" + std::string(one.script)), one.works) << one.script;
        EXPECT_EQ(take(), one.log) << one.script;
    }
}

TEST_F(DriverTest, failsOnWhatWasNotAnnounced) {
    const auto label = [this](Size box, Vec2 place) {
        const Ref<Label> text = make<Label>("一二三四五六", Label::Style{.size = 20, .box = box});
        text->setPosition(place);
        menu->addChild(text);
        return text;
    };
    // Lives until the test ends, so the files stay open through the rest of the play, and through
    // the later cases too.
    std::vector<std::ifstream> files;
    struct Case {
        const char* what;
        std::function<void()> arrange;
        const char* finding;  // Null: none.
    };
    const Case cases[] = {
        {"a warning", [&] { menu->once(0.1, "", [] { logWarning("No picture a.png"); }); }, "a.png"},
        {"files that stay open",
         [&] {
             menu->once(0.1, "", [&] {
                 for (int i = 0; i < 60; ++i) files.emplace_back("/dev/null");
             });
         },
         "files are open"},
        {"a button outside",
         [&] {
             button("Buy", {640, 760});
         },
         "outside the window"},
        {"a text at the edge",
         [&] {
             label({}, {1240, 300});
         },
         "outside the window"},
        {"too many lines",
         [&] {
             label({50, 50}, {640, 300});
         },
         "leaves its box"},
        {"a long caption",
         [&] {
             const auto item = button("Buy", {640, 300});
             item->removeAllChildren();
             item->addChild(label({}, {20, 14}));
         },
         "wider than"},
        {"a name that runs over its neighbour",
         [&] {
             // The two places are 60 apart and six characters of 20 points take about 120, so the
             // texts overlap.
             label({}, {600, 300});
             label({}, {660, 300})->setText("三千");
         },
         "lies on another"},
        {"shrunk with its parent",
         [&] {
             // Only the parent is scaled: the size that counts is the one that reaches the stage.
             button("Buy", {640, 300})->setScale(0.5f);
         },
         "under 20 points"},
        {"one button on another",
         [&] {
             button("Buy", {640, 300});
             button("Sell", {660, 300});
         },
         "the same touch"},
        {"only its box is outside",
         [&] {
             label({600, 20}, {1200, 300});
         },
         nullptr},
        {"on its way in",
         [&] {
             // It waits 0.7 seconds and moves for 0.2, so it is in place after 0.9 of the script's
             // 2 seconds. Being outside until then is no finding.
             button("Buy", {640, 900})->run(act::sequence({act::wait(0.7), act::moveTo(0.2, {640, 300})}));
         },
         nullptr},
        {"scrolled away",
         [&] {
             const Ref<ClipRect> list = make<ClipRect>(Size{300, 300});
             menu->addChild(list);
             list->addChild(button("Buy", {100, -500}));
         },
         nullptr},
    };
    for (const Case& one : cases) {
        menu->removeAllChildren();
        one.arrange();
        // Unannounced, a finding must fail the script; a case without one must pass.
        EXPECT_EQ(play("wait 2"), !one.finding) << one.what;
        if (!one.finding) continue;
        menu->removeAllChildren();
        // Arranged anew, because the first play has used up what a case sets going, such as a
        // timer that fires once. Announced by expect, the same finding must now let the script
        // pass.
        one.arrange();
        EXPECT_TRUE(play("wait 2\nexpect \"" + std::string(one.finding) + '"')) << one.what;
    }
}

TEST_F(DriverTest, findsATextUnderAnotherThingOfThePage) {
    // Gives each thing a holder of its own, so a text and what covers it are not siblings, and
    // their overlap shows only in their places on the page.
    struct Page : VScene {
        void put(Ref<Node> thing, Vec2 place) {
            const Ref<Node> holder = make<Node>();
            holder->setPosition(place);
            holder->addChild(thing);
            addChild(holder);
        }
    };
    const auto sheet = [](Size size) {
        const Ref<NineSlice> slice = make<NineSlice>(nullptr);
        slice->setSize(size);
        return slice;
    };
    const Ref<Node> figure = make<Label>("3000");
    struct Case {
        const char* what;
        std::vector<Ref<Node>> above;
        bool isFound;
    };
    // A figure or a button over the text is a finding, a bare plate is not. In the last case the
    // sheet goes in before its figure and hides the text, so nothing is left to collide with.
    const Case cases[] = {{"a figure", {figure}, true},
                          {"a button", {make<MenuItem>(sheet({60, 40}))}, true},
                          {"a plate beside it", {sheet({60, 40})}, false},
                          {"an open list, which hides it", {sheet({400, 200}), make<Label>("3000")}, false}};
    for (const Case& one : cases) {
        const Ref<Page> page = make<Page>();
        page->put(make<Label>("一二三四五六"), {600, 300});
        for (const Ref<Node>& thing : one.above) page->put(thing, {640, 300});
        page->runScene();
        EXPECT_EQ(play("wait 2"), !one.isFound) << one.what;
    }
}

TEST_F(DriverTest, comparesAPageWithWhatItSaidBefore) {
    const Ref<Label> price = make<Label>("20");
    price->setPosition(640, 300);
    menu->addChild(price);
    at(button("Raise", {100, 100})).pressed([=] { price->setText("30"); });
    EXPECT_FALSE(play("like shop")) << "it is written, and to be read";
    // Announces what the first "like" reports while there is nothing to compare with, so only the
    // second can fail the script. The tap on "Raise" between them turns 20 into 30.
    const std::string written = "expect \"and is written\"\nlike shop\n";
    EXPECT_TRUE(play(written + "like shop"));
    EXPECT_FALSE(play(written + "tap \"Raise\"\nlike shop"));
}

TEST_F(DriverTest, opensViewsByNameAndKeepsOnePictureOfEach) {
    keepsAlbum = true;
    // VWPrompt is opened twice, by its full name and as "prompt", but appears once among the
    // pictures.
    EXPECT_TRUE(
        play("open VWPrompt\ntap m_pMenuItemOK\ngone VWPrompt\nopen prompt\nwait 1\nopen confirm\nwait 0.1"));
    EXPECT_EQ(pictures, "VWPrompt.png VWConfirm.png ");
    EXPECT_FALSE(play("open VNowhere"));
}

TEST_F(DriverTest, followsAGuideStepByStep) {
    Guide guide;
    std::vector<GuideStep> lesson;
    for (const float x : {900.f, 300.f}) {
        lesson.push_back({.lit = button("Go", {x, 300}), .clickable = true});
        // This replaces the handler set by button, so the log has no "Go ". Both buttons bear the
        // same text; only the guide's order explains "right left ". Without guide.next() the
        // lesson would stay at its first step.
        at(lesson.back().lit.get()).pressed([&, x] { log += x > 600 ? "right " : "left ", guide.next(); });
    }
    guide.start(lesson);
    EXPECT_TRUE(play("follow\nfollow"));
    EXPECT_EQ(take(), "right left ");
    // Both steps are done, so there is nothing left to follow.
    EXPECT_FALSE(play("follow"));

    // On the way to a goal the guide comes first, then what the script names.
    at(button("Skip", {600, 100})).pressed([&] { log += "skip", button("End", {600, 600}); });
    guide.start(lesson);
    // The guide's two steps come first, then "Skip", which brings up "End". Reaching the goal
    // means that it is there, not that it is pressed: the log ends with "skip".
    EXPECT_TRUE(play("follow to \"End\" 10 past \"Skip\""));
    EXPECT_EQ(take(), "right left skip");
    EXPECT_FALSE(play("follow to Nowhere 2"));
}

TEST_F(DriverTest, roamsTheSameWayByTheSameSeedAndNoticesADeadEnd) {
    button("Buy", {100, 100});
    button("Sell", {100, 200});
    // The same two buttons pass with 40 and fail with 400 below, so a dead end is noticed only on
    // a longer roam.
    EXPECT_TRUE(play("roam 40 1"));
    const std::string walk = take();
    EXPECT_TRUE(walk.find("Buy") != walk.npos && walk.find("Sell") != walk.npos) << walk;
    EXPECT_TRUE(play("roam 40 1"));
    EXPECT_EQ(take(), walk);
    EXPECT_TRUE(play("roam 40 2"));
    EXPECT_NE(take(), walk);

    EXPECT_FALSE(play("roam 400 1")) << "no button leads anywhere";
    at(button("Help", {100, 300})).pressed([] { tell("?"); });
    EXPECT_TRUE(play("roam 400 1"));
}

TEST_F(DriverTest, theShellSpeaksAsTheScriptSays) {
    Shell::handle("paid", [this](const JsonValue& arguments) {
        // Writes what the script sent and then what the shell answers to a call from within the
        // handler, so one entry shows both directions.
        log += arguments.write() + Shell::call("shop", "state").write();
    });
    EXPECT_TRUE(play("answer shop state {\"open\": true}\nshell paid [\"order 7\", 3]\nwait 0.1"));
    EXPECT_EQ(take(), R"(["order 7",3]{"open":true})");
    EXPECT_FALSE(play("shell paid [3"));
}

}  // namespace
