/*
 * Lets an address through by its scheme, then shows it or, once recordOnly was called, adds it to
 * a list. Both ways end in onHandedOn; a refused address only leaves a warning.
 */
#include "platform/Browser.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace {

bool recording = false;
std::vector<std::string> addresses;

bool mayOpen(const std::string& url) {
    std::string scheme = url.substr(0, url.find(':'));
    // Schemes ignore case, so HTTP: passes like http:.
    std::transform(scheme.begin(), scheme.end(), scheme.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return scheme == "http" || scheme == "https" || scheme == "mailto" || scheme == "market";
}

}  // namespace

void Browser::open(const std::string& url) {
    if (!mayOpen(url)) return logWarning("will not open %s", url.c_str());
    if (recording)
        addresses.push_back(url);
    else
        show(url);
    if (onHandedOn) onHandedOn(url);
}

void Browser::recordOnly() { recording = true; }

const std::vector<std::string>& Browser::recorded() { return addresses; }
