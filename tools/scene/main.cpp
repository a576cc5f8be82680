/*
 * Reads all of standard input first, then takes the missing nodes one by one. The scene file is
 * read and written again for each node, so a later node is placed in the text that an earlier one
 * left.
 */
#include <cstdio>
#include <iostream>
#include <iterator>
#include <map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tools/scene/SceneDraft.h"

// scene FOLDER < list or log: adds to the scene files in the folder what they lack.
int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("scene FOLDER < list or log\n", stderr);
        return 2;
    }
    setLogLevel(LogLevel::Error);
    const std::string input{std::istreambuf_iterator<char>(std::cin), {}};
    bool isDone = true;
    std::map<std::string, int> added;
    for (const MissingNode& missing : MissingNode::readAll(input)) {
        const auto path = Files::safePath(arguments[1], missing.file);
        const std::string old = path ? Files::read(*path).value_or("") : "";
        const std::string scene = path ? addToScene(old, missing) : "";
        // A path that safePath refuses leaves both texts empty, so it ends here too and *path is
        // not reached without a value.
        if (scene == old) continue;
        // The write stands before the &&, so that one failure doesn't keep later files from being
        // written.
        isDone = Files::writeSafely(*path, scene) && isDone;
        ++added[missing.file];
    }
    for (const auto& [file, nodes] : added) std::printf("%s: %d added\n", file.c_str(), nodes);
    return isDone ? 0 : 1;
}
