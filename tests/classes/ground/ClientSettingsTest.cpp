/*
 * Feeds settings files to ClientSettings::read and checks that a value comes back for the
 * acceptable ones alone, that the log speaks up for the others alone, and that neither key nor
 * salt shows in it. Afterwards freshly made secrets go through write and read, and a setting that
 * the file leaves out is compared with its default.
 */
#include "Classes/ModuleBase/ClientSettings.h"

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "tests/support/TempDir.h"

namespace {

TEST(ClientSettings, tellWhatTheyLackButNeverASecret) {
    // An empty object passes, but one that names a router needs a key and a salt too, and eight
    // letters of key or five of salt are too few.
    const struct {
        const char* file;  // Null: there is none.
        bool isGood;
    } cases[] = {
        {nullptr, true},
        {"{}", true},
        {R"({"router_url":"http://r/","cipher_key":"sixteen_letters!","signature_salt":"saltysalt"})", true},
        {R"({"router_url":"http://r/"})", false},
        {R"({"router_url":"http://r/","cipher_key":"sixteen_letters!","signature_salt":"salty"})", false},
        {R"({"router_url":"http://r/","cipher_key":"sixteen_","signature_salt":"saltysalt"})", false},
        {R"({"cipher_key":"sixteen_letters!)", false},
        {"[]", false},
    };
    std::string log;
    // The sink refers to the local log, so it is taken out again before the test returns.
    setLogSink([&](LogLevel, std::string_view line) { log += line; });
    for (const auto& c : cases) {
        TempDir folder;
        if (c.file) folder.write("client.json", c.file);
        log.clear();
        EXPECT_EQ(ClientSettings::read(folder / "client.json").has_value(), c.isGood) << c.file;
        EXPECT_EQ(log.empty(), c.isGood) << c.file;
        // Both the good key and the short one begin with these eight letters, so a key that is
        // logged in part is found as well.
        EXPECT_EQ(log.find("sixteen_"), std::string::npos) << log;
        EXPECT_EQ(log.find("salty"), std::string::npos) << log;
    }
    setLogSink(nullptr);

    TempDir folder;
    ClientSettings made{.routerUrl = "http://r/"};
    ASSERT_TRUE(made.makeSecrets() && made.write(folder / "client.json"));
    EXPECT_EQ(ClientSettings::read(folder / "client.json")->cipherKey, made.cipherKey);

    const auto told =
        ClientSettings::read(folder.write("client.json", R"({"support_address":"help@example.com"})"));
    EXPECT_EQ(told->supportAddress, "help@example.com");
    EXPECT_EQ(told->newPlayerToken, ClientSettings().newPlayerToken) << "what isn't told keeps its default";
}

}  // namespace
