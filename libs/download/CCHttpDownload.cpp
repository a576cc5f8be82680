#include "libs/download/CCHttpDownload.h"

#include <deque>

namespace {

struct Waiting {
    HttpRequest request;
    Http::Handler handler;
};

// The first one is under way.
std::deque<Waiting>& queue() {
    static std::deque<Waiting> all;
    return all;
}

void sendFirst() {
    Http::send(queue().front().request, [](const HttpAnswer& answer) {
        const Http::Handler handler = std::move(queue().front().handler);
        queue().pop_front();
        if (!queue().empty()) sendFirst();
        if (handler) handler(answer);
    });
}

}  // namespace

void CCHttpDownload::send(HttpRequest request, Http::Handler handler) {
    request.connectTimeout = 30;
    request.timeout = 60;
    queue().push_back({std::move(request), std::move(handler)});
    if (queue().size() == 1) sendFirst();
}
