/*
 * Checks that the device's address is kept in the settings and that copied text comes back from
 * the clipboard.
 */
#include "platform/Device.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core/Settings.h"
#include "tests/support/TempDir.h"

namespace {

TEST(Device, keepsItsAddress) {
    const TempDir folder;
    const std::string file = folder / "settings.json";
    Settings::device().open(file);
    const std::string address = Device::macAddress();
    EXPECT_EQ(address.size(), 17u);
    // A second Settings reads the file afresh, so the address must already be on disk.
    EXPECT_EQ(Settings(file).getText("mac_address"), address);

    Settings::device().set("mac_address", "02:00:00:00:00:01");
    EXPECT_EQ(Device::macAddress(), "02:00:00:00:00:01");
    Device::pretend({.macAddress = "pretended"});
    EXPECT_EQ(Device::macAddress(), "pretended");
    // Later tests would otherwise still get the pretended address.
    Device::pretend({});
}

TEST(Device, copiesTexts) {
    // The dummy driver needs no display, but must be chosen before the video starts.
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    Device::copyText("invite code 体");
    char* const copy = SDL_GetClipboardText();
    EXPECT_STREQ(copy, "invite code 体");
    SDL_free(copy);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace
