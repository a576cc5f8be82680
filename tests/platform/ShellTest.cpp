#include "platform/Shell.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/work/MainQueue.h"
#include "platform/linux/ShellStandIn.h"

namespace {

TEST(Shell, callsGoBothWays) {
    ShellStandIn::reset();
    ShellStandIn::answer("plugin", "login", [](const JsonValue& arguments) {
        // As the phone does it: from a thread of its own, after the call has returned.
        std::thread([name = arguments[0].asText()] {
            Shell::receive("nativeOnLoginResult", JsonValue::list({name, 0, "welcome"}));
        }).join();
        return JsonValue("started");
    });
    std::string heard;
    Shell::handle("nativeOnLoginResult", [&](const JsonValue& arguments) { heard = arguments.write(); });

    EXPECT_EQ(Shell::call("plugin", "login", {"peer"}), JsonValue("started"));
    // The other thread has finished by now, yet nothing is heard before the queue runs.
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(MainQueue::runOne());
    EXPECT_EQ(heard, R"(["peer",0,"welcome"])");

    // A method without an answer gives null, but is recorded like the others.
    EXPECT_TRUE(Shell::call("plugin", "logout").isNull());
    ASSERT_EQ(ShellStandIn::calls().size(), 2u);
    EXPECT_EQ(ShellStandIn::calls()[0].arguments[0].asText(), "peer");
    EXPECT_EQ(ShellStandIn::calls()[1].method, "logout");

    Shell::receive("unknown", {});
    // A message without a handler is still queued and simply has no effect.
    EXPECT_TRUE(MainQueue::runOne());
    ShellStandIn::reset();
}

// A phone's thread may let go of what it said while the main thread listens.
TEST(Shell, sharesNothingWithWhoeverCalls) {
    // A short text lies inside the value, so even a sharing copy would show another address.
    const JsonValue ticket = "a text that is too long to stand in the value itself";
    // Starts as true, so that a handler that isn't called fails the test as well.
    bool isShared = true;
    Shell::handle("onLogin", [&](const JsonValue& arguments) {
        EXPECT_EQ(arguments[0], ticket);
        isShared = arguments[0].textView().data() == ticket.textView().data();
    });
    Shell::receive("onLogin", JsonValue::list({ticket}));
    EXPECT_TRUE(MainQueue::runOne());
    EXPECT_FALSE(isShared);
}

}  // namespace
