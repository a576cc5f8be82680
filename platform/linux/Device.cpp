/*
 * Answers questions about the device from Linux's own files, from SDL and from the settings.
 * Several answers can be replaced through pretend, whose facts are looked at before anything is
 * measured.
 */
#include "platform/Device.h"

#include <SDL.h>

#include <cstdio>
#include <fstream>
#include <limits>
#include <utility>

#include "engine/Audio.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"

namespace {

// An empty field means that the real answer is used.
Device::Facts pretended;

// The card through which everything goes that has no other way; empty when offline.
std::string cardToTheWorld() {
    std::ifstream routes("/proc/net/route");
    std::string card, target;
    // Reads the first two columns of a row and skips the rest. The heading passes through as well
    // and matches nothing.
    while (routes >> card >> target) {
        // The destination of the default route.
        if (target == "00000000") return card;
        routes.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    }
    return "";
}

std::string addressOfCard(const std::string& card) {
    std::string address;
    if (!card.empty()) std::ifstream("/sys/class/net/" + card + "/address") >> address;
    return address;
}

std::string madeUpAddress() {
    std::string address = "02";  // Marks it as given by hand.
    // Five bytes follow the 02, each as a colon and two hexadecimal digits: 10 becomes ":0a". With
    // the closing zero that fills the four characters of part.
    for (const unsigned char byte : secureRandomBytes(5).value_or("")) {
        char part[4];
        std::snprintf(part, sizeof part, ":%02x", byte);
        address += part;
    }
    return address;
}

long availableKilobytes() {
    std::ifstream memory("/proc/meminfo");
    std::string name;
    long kilobytes = 0;
    while (memory >> name >> kilobytes) {
        if (name == "MemAvailable:") return kilobytes;
        memory.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    }
    // With no figure to go by, memory counts as plentiful, so lowMemory answers false.
    return std::numeric_limits<long>::max();
}

}  // namespace

std::string Device::appVersion() { return pretended.appVersion.value_or("1.0.0"); }

std::string Device::packageName() { return "com.zozereror.game"; }

std::string Device::macAddress() {
    if (pretended.macAddress) return *pretended.macAddress;
    // The address found first is stored and wins from then on, so the device keeps its identity
    // when another card takes over the default route or when the address was made up.
    std::string address = Settings::device().getText("mac_address");
    if (!address.empty()) return address;
    address = addressOfCard(cardToTheWorld());
    if (address.empty()) address = madeUpAddress();
    Settings::device().set("mac_address", address);
    Settings::device().flush();
    return address;
}

bool Device::isWiFiActive() {
    if (pretended.wiFiActive) return *pretended.wiFiActive;
    const std::string card = cardToTheWorld();
    // Offline gives false. A wired card such as eth0 counts as Wi-Fi, since just the modems' names
    // are ruled out.
    return !card.empty() && !card.starts_with("ww") && !card.starts_with("ppp");  // Those are modems.
}

bool Device::lowMemory() {
    // The limit is 128 MB, written in kilobytes.
    return pretended.lowMemory ? *pretended.lowMemory : availableKilobytes() < 128 * 1024;
}

double Device::durationOfSound(const std::string& name) { return Audio::length(name); }

void Device::copyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

// Replaces all facts together: one that is left out is measured again.
void Device::pretend(Facts facts) { pretended = std::move(facts); }
