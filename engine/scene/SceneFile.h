#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Ref.h"

class Node;
class Timelines;

// Whoever a scene file's members and handlers belong to.
class SceneOwner {
public:
    virtual ~SceneOwner() = default;
    // False: no such member. A node of the wrong kind is the owner's to log.
    virtual bool assignMember(std::string_view name, Node& node) = 0;
    // False: no such handler. Asked once; the button or the timeline keeps the function.
    virtual bool findHandler(std::string_view name, std::function<void(Node&)>& handler) = 0;
    // All members and handlers that the file has, if there is one, were offered: what is still missing is
    // worth a line.
    virtual void reportMissing(std::string_view) {}
    virtual void setTimelines(Ref<Timelines>) {}
};

// A screen as it was laid out, one line a node; docs/scene-files.md explains the format. Files are read
// from ccb/ in the search paths and kept parsed, so that a list gets the next row for almost nothing.
class SceneFile {
public:
    // The tree of a file without an owner: a row of a list, say. Null when there is no such file.
    static Ref<Node> load(std::string_view file);
    // Gives `root` the place, pictures and children of the file's first line, and `owner` its members and
    // handlers. What the two don't agree on is logged, and loading goes on.
    static bool fill(Node& root, std::string_view file, SceneOwner& owner);

    // As `style=NAMES` on its line would.
    static void applyStyle(Node& node, std::string_view names);

    // What a line with this kind or class alone would make; null when there is none.
    static Ref<Node> makeKind(std::string_view name);
    // Makes the game's class for every line that begins with its name; also in place of a built-in kind.
    // Such a class may fill itself from a file of its own.
    static void registerClass(std::string name, std::function<Ref<Node>()> create);
    // What a file's first line begins with: the view's class. Empty when there is no such file.
    static std::string rootClass(std::string_view file);
    // For files that were downloaded anew.
    static void forgetAll();
};
