#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// What was fetched is noted with size and check sum, so that a file that the disk has spoilt, or can't read,
// counts as absent: the next along the search paths serves, and the file can be fetched again. SafeFolder
// notes what it moves in, and Files compares what it reads. Any thread.
class FetchedFiles {
public:
    struct Note {
        std::uint64_t size = 0;
        std::uint32_t sum = 0;
        bool operator==(const Note&) const = default;
    };
    static Note noteOf(std::string_view bytes);

    // Before any of them is read: the notes of this folder, and of all below it.
    static void open(const std::string& folder);

    // Moves a finished file into a folder, in place of an old one.
    static bool move(const std::string& from, const std::string& folder, const std::string& name);
    // Those that were moved into this very folder, by their names in it; and which of them are gone or
    // spoilt.
    static std::vector<std::string> movedInto(const std::string& folder);
    static std::vector<std::string> lackingIn(const std::string& folder);
    // Whoever deletes or replaces files knows why: they are noted no more, nor what lies below a folder.
    static void forget(const std::string& path);

    // Is such a file there, and of the right size?
    static bool isThere(const std::string& path);
    // Opens a file together with its note: what takes its place meanwhile has another one. Below 0: it can't
    // be.
    static int openNoted(const std::string& path, std::optional<Note>& note);
    // Counts as absent from now on. Only one that was read, and differs from its note, is deleted: what can't
    // be opened may be whole.
    static void lose(const std::string& path, const Note& note, bool wasRead);
    // Reads a file through, once, for those who open it themselves.
    static bool isWhole(const std::string& path);
};
