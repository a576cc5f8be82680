#pragma once

#include <string>
#include <string_view>
#include <vector>

// A kind of art, known by a word in a file's name; the first that fits counts. From it follows which package
// a file belongs to, and what lies where. A package is known by its tag: "card_1012". The build asks it too,
// so it knows nothing of the game.
struct ResKind {
    std::string_view word;
    std::vector<std::string_view> tagEnds;  // The tag goes up to the first of these; without any, to the end.
    std::string_view onServer;
    // What belongs to a tag here: folder, then what follows the tag.
    struct File {
        std::string_view folder, ending;
    };
    std::vector<File> files;

    // Else the tag is the file itself.
    bool isZip() const { return !tagEnds.empty(); }

    static const std::vector<ResKind>& all();
    // Null for a file that belongs to no package.
    static const ResKind* of(std::string_view name);
    static std::string obtainTag(const std::string& file);
    // The folder for a file out of a package, below the writable one.
    static std::string folderOf(const std::string& name);
};
