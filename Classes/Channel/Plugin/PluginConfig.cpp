/*
 * Reads a channel's XML file into a PluginConfig and answers questions about products and
 * addresses from it. read() chooses the file, lets attributes overwrite defaults, and keeps the
 * product table as it stood then. getProductInfo() opens the file again at each purchase if an
 * update has brought another copy, and weighs that copy's product against the price the player
 * saw. Nothing here changes a config once it has been read.
 */
#include "Classes/Channel/Plugin/PluginConfig.h"

#include <algorithm>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/Xml.h"

namespace {

JsonValue attributesOf(const XmlNode* element) {
    JsonValue map = JsonValue::object();
    for (auto* each = element ? element->first_attribute() : nullptr; each; each = each->next_attribute())
        map.set(each->name(), each->value());
    return map;
}

// Without the element or the attribute, `value` stays as it was, so callers set the default first.
// An attribute that is there but empty does overwrite it.
void takeAttribute(const XmlNode* element, const char* name, std::string& value) {
    if (const auto* found = element ? element->first_attribute(name) : nullptr) value = found->value();
}

// Never from the downloads: whoever sends an update could else have login tickets and orders sent anywhere.
std::string trustedPathOf(const std::string& file) {
    const std::string besideSettings = Files::fullPath(Files::writableDir() + file);
    return besideSettings.empty() ? Files::packagedPath(file) : besideSettings;
}

// By "prodId".
JsonValue productsOf(const XmlNode* list) {
    JsonValue products = JsonValue::object();
    for (auto* item = list ? list->first_node("item") : nullptr; item; item = item->next_sibling("item")) {
        const JsonValue product = attributesOf(item);
        products.set(product["prodId"].asText(), product);
    }
    return products;
}

}  // namespace

std::optional<PluginConfig> PluginConfig::read(const std::string& file, const std::string& userCenter) {
    const std::string path = trustedPathOf(file);
    const XmlFile document(path);
    const XmlNode* plugin = document.find("plugin");
    PluginConfig config;
    takeAttribute(plugin, "class", config.pluginName);
    // A file that can't be read, a missing element and a missing class all end here. Past this
    // line `plugin` can't be null, which the direct uses of it below rely on.
    if (config.pluginName.empty()) return std::nullopt;
    takeAttribute(plugin, "id", config.platformId);
    takeAttribute(plugin, "name", config.platformName);
    config.hasLogin = plugin->first_node("login");
    config.login = attributesOf(plugin->first_node("login"));
    config.logout = attributesOf(plugin->first_node("logout"));
    config.developer = attributesOf(plugin->first_node("config"));
    config.pay = attributesOf(plugin->first_node("pay"));

    const XmlNode* top = plugin->parent();
    takeAttribute(top->first_node("game"), "id", config.gameId);
    takeAttribute(top->first_node("game"), "name", config.gameName);

    const XmlNode* user = top->first_node("user");
    // These defaults have to be in place before the attributes are taken, or they would overwrite
    // the channel's own pages.
    config.loginPage = userCenter + "login.html";
    config.paymentPage = userCenter + "payment.html";
    config.logoutPage = userCenter + "logout.html?";  // Its fields follow with "&".
    takeAttribute(user, "login", config.loginPage);
    takeAttribute(user, "payment", config.paymentPage);
    takeAttribute(user, "logout", config.logoutPage);
    constexpr std::string_view Yes[] = {"TRUE", "True", "true", "YES", "Yes", "yes", "1"};
    // Without a user element or its "debug" the text matches none of the spellings, and debug mode
    // stays off.
    config.isDebug = std::ranges::count(Yes, attributesOf(user)["debug"].asText()) > 0;

    config.products = productsOf(top->first_node("product"));
    if (path == Files::packagedPath(file)) config.updatedFile = file;
    return config;
}

JsonValue PluginConfig::getDeveloperInfo() const {
    JsonValue info = developer;
    if (!info.has("isDebugModel")) info.set("isDebugModel", isDebug ? "TRUE" : "FALSE");
    return info;
}

JsonValue PluginConfig::getProductInfo(const std::string& prodId, const std::string& shownPrice) const {
    JsonValue product = products[prodId];
    if (const std::string path = Files::wholePath(updatedFile); path != Files::packagedPath(updatedFile)) {
        const XmlFile document(path);
        // Starts as a copy, so that the update replaces just the fields it fills. With "rmb" 6
        // here and 8 in the update, a shown price of 6 keeps the old product and 8 takes the newer
        // one; 7 fits neither and takes the newer one too.
        JsonValue newer = product;
        for (const auto& [key, value] : productsOf(document.find("product"))[prodId].members())
            if (!value.textView().empty()) newer.set(key, value);
        const auto isShown = [&](const JsonValue& one) { return one["rmb"] == shownPrice; };
        if (isShown(newer) || !isShown(product)) product = newer;
    }
    // The payment attributes are the base, and the product's five fields are laid over them.
    // Without a product they are returned alone.
    JsonValue info = pay;
    if (product.isObject())
        for (const char* key : {"id", "prodId", "prodName", "rmb", "gold"})
            info.set(key, product[key].asText());
    return info;
}

// The prefix runs straight into the host's name: "pay" becomes "devpay". An address that has it
// already comes back unchanged, so routing twice does no harm, as happens to an order's
// "notifyUrl".
std::string PluginConfig::routed(const std::string& url) const {
    constexpr std::string_view Plain = "http://", Test = "http://dev";
    if (!isDebug || !contains(url, Plain) || contains(url, Test)) return url;
    return std::string(Test) + url.substr(Plain.size());
}
