#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneWords.h"

// The styles and parts that all scene files share, as the game's scene_kit.txt defines them. A style stands
// for some words, a part for a line with those below it. Both are written out when a file is read, so a
// screen made of them costs no more than one that spells everything out.
class SceneKit {
public:
    using Complaint = std::function<void(const SceneWords& line, const char* what, const std::string& word)>;

    SceneKit() = default;
    explicit SceneKit(std::string_view text);
    // The game's; empty when it has none.
    static const SceneKit& shared();
    static void forgetShared();

    // The same lines in the engine's own kinds and words. What a part brings has the number of its line.
    std::vector<SceneWords> writeOut(const std::vector<SceneWords>& lines, const Complaint& complain) const;
    // The line with the words of its styles, which give way to its own.
    SceneWords styled(SceneWords line, const Complaint& complain) const;

private:
    bool hasAllOf(const SceneKit& other) const;

    struct Part {
        SceneWords head;
        std::vector<SceneWords> below;  // Their depths count from the head's.
    };
    class Writer;

    std::map<std::string, SceneWords::Named, std::less<>> m_styles;
    std::map<std::string, Part, std::less<>> m_parts;
};
