#pragma once

#include "engine/work/Http.h"

// Fetches files one after the other, in the order asked for, so that a page full of pictures leaves the
// line free for the game's own requests.
class CCHttpDownload {
public:
    // The body of a good answer goes into `request.file`, whole or not at all.
    static void send(HttpRequest request, Http::Handler handler);
};
