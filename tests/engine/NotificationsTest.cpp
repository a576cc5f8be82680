/*
 * Checks that observers may come, go and die while news are being told. The first handler changes
 * the list in all these ways during one post(), and the log then shows who was still called.
 */
#include "engine/Notifications.h"

#include <gtest/gtest.h>

#include "engine/core/Ref.h"

namespace {

TEST(Notifications, observersComeAndGoWhileNewsAreTold) {
    std::string heard;
    const Ref<Object> first = make<Object>(), dropped = make<Object>(), late = make<Object>();
    Ref<Object> gone = make<Object>();
    Notifications::observe(first, "SPRITE_UPDATE", [&](const std::string& text) {
        heard += "first " + text + ";";
        Notifications::dropAll(dropped);
        gone = nullptr;
        // An observer added during a post hears the next one, not the current.
        Notifications::observe(late, "SPRITE_UPDATE",
                               [&](const std::string& news) { heard += "late " + news + ";"; });
        Notifications::drop(first, "SPRITE_UPDATE");
    });
    Notifications::observe(dropped, "SPRITE_UPDATE", [&](const std::string&) { heard += "dropped;"; });
    Notifications::observe(gone, "SPRITE_UPDATE", [&](const std::string&) { heard += "gone;"; });
    // Dropping one name leaves this one in place, so only dropAll() below silences it.
    Notifications::observe(first, "update_data", [&](const std::string&) { heard += "other;"; });

    Notifications::post("SPRITE_UPDATE", "a.png");
    EXPECT_EQ(heard, "first a.png;");
    Notifications::post("SPRITE_UPDATE", "b.png");
    EXPECT_EQ(heard, "first a.png;late b.png;");
    Notifications::dropAll(first);
    Notifications::post("update_data");
    EXPECT_EQ(heard, "first a.png;late b.png;");
}

}  // namespace
