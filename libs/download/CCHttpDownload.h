#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The one way to fetch files. What a player waits for comes first, several at once and in the order asked
// for; then what is only nice to have. What is asked for twice is fetched once. Main thread.
class CCHttpDownload {
public:
    struct File {
        std::string url;  // An address always leads to the same place.
        // Puts what has come into its place, whole or not at all; false when it isn't what was wanted. Runs
        // on a worker, and carries no Ref.
        std::function<bool(const std::string& bytes, const std::atomic<bool>& isCancelled)> keep;
        std::function<void()> arrived = nullptr;  // Once it is there, whether or not anybody still waits.
        bool isOften404 = false;                  // Then that is nothing to log.
        bool passesCaches = false;                // The address gets a time, so that none on the way answers.
    };

    struct News {
        std::function<void(int done, int all)> progress;
        // Once, and never inside the call: which files didn't come, by their places in the list.
        std::function<void(const std::vector<std::size_t>& failed)> ended;
    };
    // Held by whoever waits: when it goes, what only it waited for ends, and it hears nothing more.
    using Awaited = std::shared_ptr<const void>;
    [[nodiscard]] static Awaited fetch(std::vector<File> files, News news);

    // Nice to have, and nobody's.
    static void fetchAside(File file);

    // Nobody waits any more, though their pages may still be there: the player has logged out.
    static void endAwaited();
    // Ends everything, with the game.
    static void destroyInstance();

    // Writes a picture into this file. A hotel's network answers whatever is asked for with a page of its
    // own, and a filter with a single pixel: neither is kept.
    static bool keepPicture(const std::string& path, const std::string& bytes);
};
