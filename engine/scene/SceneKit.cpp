/*
 * Reads the kit's text into a table of styles and one of parts, and writes out scene lines that
 * use them. A line that opens a style or a part is styled as it is read, so the styles it names
 * have to stand above it; the lines below a part are styled only when the part is used. writeOut()
 * feeds its lines in order to a Writer, which replaces a part by its head and the lines below and
 * looks both up again, so parts may be made of parts. The shared kit is read on first use and kept
 * until forgetShared().
 */
#include "engine/scene/SceneKit.h"

#include <algorithm>
#include <optional>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* KitFile = "scene_kit.txt";
// Eight parts within one another are written; a ninth is reported and leaves no line, which ends a
// part that names itself.
constexpr int DeepestPart = 8;  // Of parts within parts.

// Takes out the old entries of a name before it appends the new one, so the new value wins and
// moves to the end: a=1 b=2 with a=3 becomes b=2 a=3.
void overwrite(SceneWords::Named& words, const SceneWords::Named& with) {
    for (const auto& word : with) {
        std::erase_if(words, [&](const auto& old) { return old.first == word.first; });
        words.push_back(word);
    }
}

SceneKit readKit(const std::string& path) {
    return SceneKit(path.empty() ? "" : Files::read(path).value_or(""));
}

std::optional<SceneKit>& sharedKit() {
    static std::optional<SceneKit> kit;
    return kit;
}

}  // namespace

// Lives for one writeOut(), as it only refers to the kit and the complaint. The kinds carry over
// from line to line, so lines have to come in file order.
class SceneKit::Writer {
public:
    Writer(const SceneKit& kit, const Complaint& complain) : m_kit(kit), m_complain(complain) {}

    void write(const SceneWords& line, int nesting = 0) {
        const std::string kind = line.plain.empty() ? "" : line.plain[0];
        // Drops the kinds of earlier siblings and whatever was below them, so the last entry is
        // the parent's. A skipped level is filled with an empty kind.
        m_kinds.resize(line.depth);
        // Has to come before this line's own kind is added, since findPart() takes the last entry
        // for the parent.
        const Part* part = findPart(kind);
        m_kinds.push_back(kind);
        if (!part)
            lines.push_back(m_kit.styled(line, m_complain));
        else if (nesting < DeepestPart)
            writePart(*part, m_kit.styled(line, m_complain), nesting + 1);
        else
            m_complain(line, "a part holds itself:", kind);
        // Writing a part leaves the kind of its head here. The name as written goes back in, so
        // that a `title` below a `dialog` still finds `dialog.title`.
        m_kinds[line.depth] = kind;
    }

    std::vector<SceneWords> lines;

private:
    // Right below a `dialog`, a `title` is the part `dialog.title` if there is one.
    const Part* findPart(const std::string& kind) const {
        for (const std::string& name : {(m_kinds.empty() ? "" : m_kinds.back()) + '.' + kind, kind})
            if (const auto part = m_kit.m_parts.find(name); part != m_kit.m_parts.end()) return &part->second;
        return nullptr;
    }

    // The head gets its kind from the part, but keeps the other plain words and the depth of the
    // use. Named words in the part's head are defaults that the use may replace.
    void writePart(const Part& part, const SceneWords& use, int nesting) {
        SceneWords head = use;
        head.plain[0] = part.head.plain[0];
        head.named = part.head.named;
        overwrite(head.named, use.named);
        // A copy, because the loop takes parameters out of the head while later lines may still
        // ask for the same one.
        const SceneWords given = head;
        std::vector<SceneWords> below;
        for (SceneWords line : part.below) {
            bool isWanted = true;
            for (auto& [name, value] : line.named) {
                // With `caption=Play` in the use, `text=$caption` becomes `text=Play` and the head
                // loses `caption`. If neither the use nor the part's head gives `caption`, the
                // line is left out.
                if (!value.starts_with('$')) continue;
                const std::string parameter = value.substr(1);
                std::erase_if(head.named, [&](const auto& word) { return word.first == parameter; });
                const std::string* argument = given.find(parameter);
                if (argument) value = *argument;
                isWanted = isWanted && argument;
            }
            line.depth += use.depth;
            line.number = use.number;
            if (isWanted) below.push_back(std::move(line));
        }
        write(head, nesting);
        // The head has just been written under its own kind; the lines below are to be looked up
        // under the part's name.
        m_kinds[use.depth] = use.plain[0];
        for (const SceneWords& line : below) write(line, nesting);
    }

    const SceneKit& m_kit;
    const Complaint& m_complain;
    std::vector<std::string> m_kinds;  // Of the last line of each depth, as it was written.
};

SceneKit::SceneKit(std::string_view text) {
    const Complaint complain = [](const SceneWords& line, const char* what, const std::string& word) {
        logWarning("%s:%d: %s %s", KitFile, line.number, what, word.c_str());
    };
    Part* part = nullptr;
    for (SceneWords& line : SceneWords::readLines(text)) {
        // A copy, since the line is moved away or gets other plain words while the name is still
        // needed.
        const std::vector<std::string> words = line.plain;
        if (line.depth > 0 && part) {
            part->below.push_back(std::move(line));
        } else if (words.size() == 2 && words[0] == "style") {
            m_styles[words[1]] = styled(line, complain).named;
        } else if (words.size() == 3 && words[0] == "part") {
            line.plain = {words[2]};
            // The pointer stays good while more parts are added, as a map doesn't move its
            // entries. A second part of the same name replaces the first one and its lines.
            part = &(m_parts[words[1]] = {styled(line, complain), {}});
        } else {
            complain(line, "expected", "\"style NAME\" or \"part NAME KIND\"");
        }
    }
}

const SceneKit& SceneKit::shared() {
    std::optional<SceneKit>& kit = sharedKit();
    if (kit) return *kit;
    const std::string found = Files::fullPath(KitFile), own = Files::packagedPath(KitFile);
    kit = readKit(found);
    if (own.empty() || own == found) return *kit;
    // As with scene files: a download without something that the client's own has is damaged.
    if (SceneKit shipped = readKit(own); !kit->hasAllOf(shipped)) {
        logWarning("%s is damaged; the client's own copy takes its place", found.c_str());
        kit = std::move(shipped);
    }
    return *kit;
}

// Compares names only; a style or part with other contents counts as present.
bool SceneKit::hasAllOf(const SceneKit& other) const {
    const auto isKnownTo = [](const auto& names) {
        return [&](const auto& entry) { return names.contains(entry.first); };
    };
    return std::ranges::all_of(other.m_styles, isKnownTo(m_styles)) &&
           std::ranges::all_of(other.m_parts, isKnownTo(m_parts));
}

// References that shared() gave out before are dangling after this.
void SceneKit::forgetShared() { sharedKit().reset(); }

std::vector<SceneWords> SceneKit::writeOut(const std::vector<SceneWords>& lines,
                                           const Complaint& complain) const {
    Writer writer(*this, complain);
    for (const SceneWords& line : lines) writer.write(line);
    return std::move(writer.lines);
}

// Later styles win over earlier ones, and the line's own words over both: with a as `size=1` and b
// as `size=2`, `style=a,b` gives size 2, and `size=3` on the line makes it 3.
SceneWords SceneKit::styled(SceneWords line, const Complaint& complain) const {
    const std::string* names = line.find("style");
    if (!names) return line;
    SceneWords::Named words;
    for (const std::string& name : split(*names, ",")) {
        if (const auto style = m_styles.find(name); style != m_styles.end())
            overwrite(words, style->second);
        else if (!m_styles.empty())  // Tools read files as they are written, without a kit.
            complain(line, "no such style:", name);
    }
    // `names` points into this list, so the word can go only after the loop.
    std::erase_if(line.named, [](const auto& word) { return word.first == "style"; });
    overwrite(words, line.named);
    line.named = std::move(words);
    return line;
}
