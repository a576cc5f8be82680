/*
 * Opens links through SDL and logs failures; a mail becomes a mailto: link with its text
 * percent-encoded.
 */
#include "platform/Browser.h"

#include <SDL.h>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

void Browser::show(const std::string& url) {
    if (SDL_OpenURL(url.c_str()) != 0) logWarning("cannot open %s: %s", url.c_str(), SDL_GetError());
}

void Browser::writeMail(const std::string& address, const std::string& text) {
    open("mailto:" + address + "?body=" + percentEncoded(text));
}
