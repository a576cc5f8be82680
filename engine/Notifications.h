#pragma once

#include <functional>
#include <string>
#include <string_view>

class Object;

// News by name, from whoever has them to whoever wants them, at once. Main thread.
// An observer hears nothing after it was dropped or has gone, and no news that were on their way
// when it began to listen; both may happen while news are being told.
class Notifications {
public:
    using Handler = std::function<void(const std::string& text)>;

    // `observer` is held weakly, so the handler may use it freely. One handler for each name: the last.
    static void observe(Object* observer, std::string_view name, Handler handler);
    static void drop(Object* observer, std::string_view name);
    static void dropAll(Object* observer);

    // `text` says what the news are about, where the name alone does not.
    static void post(std::string_view name, const std::string& text = {});
};
