#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A node that a view looked for in vain. What is empty was not asked for.
struct MissingNode {
    std::string file, kind, member, handler, path;

    // "FILE KIND MEMBER HANDLER TAGPATH" with - for none, by itself or behind "missing" in a line of the
    // client's log. None: the line is about something else.
    static std::optional<MissingNode> read(std::string_view line);
    // All of a list or a log. A button's member and its handler become one.
    static std::vector<MissingNode> readAll(std::string_view text);
};

// The scene file with that node in it, at a free place and with something to see. What stands in the file
// stays as it is; an empty text is a new file.
std::string addToScene(std::string scene, const MissingNode& missing);
