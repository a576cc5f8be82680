#pragma once

#include <optional>
#include <string>

#include "engine/core/JsonValue.h"

// The file that a channel delivers with its plugin: which class to load, what to tell it, and where its user
// center is. What the file lacks keeps its default. All maps are objects of texts, as the plugin takes them.
struct PluginConfig {
    std::string pluginName;
    std::string platformId = "999", platformName = "palvex";
    std::string gameId = "0", gameName = "测试程序";
    std::string loginPage, paymentPage, logoutPage;
    bool isDebug = false;
    bool hasLogin = false;  // The channel's accounts take the place of the game's own.
    JsonValue login, logout, developer, pay;
    JsonValue products;       // By "prodId".
    std::string updatedFile;  // Updates may change products in it; empty where the settings have their own.

    // `file` lies in the client's package, among its data, or anywhere if the path is whole; a downloaded one
    // doesn't count. None when it can't be read or names no plugin. Pages that it leaves out lie below
    // `userCenter`.
    static std::optional<PluginConfig> read(const std::string& file, const std::string& userCenter);

    JsonValue getDeveloperInfo() const;
    // As an update has changed it since, unless the player has seen the older price: the update's table may
    // have been refused. What it leaves out keeps its own.
    JsonValue getProductInfo(const std::string& prodId, const std::string& shownPrice) const;
    // In debug mode plain HTTP goes to the channel's test hosts.
    std::string routed(const std::string& url) const;
};
