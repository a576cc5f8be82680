/*
 * Gathers the spoken lines of each stage as text, and later turns such text into a zip of sound
 * files. linesOfStages first reads how each character speaks, then lets a Packer walk through the
 * tables and write a row for each line: file, seven numbers, words. packVoices reads these rows
 * back, has each spoken, and adds it to a Package. mannerOf and packVoices must agree on the order
 * of the numbers, since nothing in the text names them.
 */
#include "Voices.h"

#include <minizip/zip.h>

#include <cmath>
#include <sstream>
#include <stdexcept>

#include "Babble.h"
#include "Encoding.h"
#include "tools/resources/Recipe.h"
#include "tools/resources/Tables.h"

namespace {

constexpr float voiceLufs = -19;
constexpr const char* anybody = "anybody";

// How each character speaks, as the numbers of a Speaker.
using Manners = std::map<std::string, std::string>;
using Packs = std::map<std::string, std::string>;  // A stage's lines, each "FILE MANNER TEXT".

std::string mannerOf(const Recipe& recipe) {
    const Speaker usual;
    std::ostringstream manner;
    // Pitch comes first and is written as a frequency: the usual "A3" is -3 half steps, so 440 *
    // 2^(-12/12) = 220 Hz.
    manner << 440 * std::exp2((pitchOf(recipe.text("pitch", "A3")) - 9) / 12.f) << ' '
           << recipe.number("size", usual.size) << ' ' << recipe.number("pace", usual.pace) << ' '
           << recipe.number("lively", usual.lively) << ' ' << recipe.number("breath", usual.breath) << ' '
           << recipe.number("rough", usual.rough) << ' ' << recipe.number("hollow", usual.hollow);
    for (const std::string& name : recipe.unknownValues())
        throw std::runtime_error(recipe.origin + ": \"" + name + "\" means nothing here");
    return manner.str();
}

class Packer {
public:
    explicit Packer(Manners manners) : m_manners(std::move(manners)) {}

    // Rows under "dungeon_1_1_5_02", which belongs to "dungeon_1_1_5".
    void addStories(const JsonValue& table, const std::string& prefix) {
        // The prefix goes into the file's name but not into the stage, so lines from both tables
        // meet in one pack. A key without an underscore is itself the stage.
        for (const auto& [key, row] : table.members())
            add(std::string(key.substr(0, key.rfind('_'))), prefix + std::string(key) + ".mp3",
                row["chara_id_1"].asText(), row["speak"].asText());
    }

    // Talks under "dungeon_0_0_1_2", the stage's second fight. A line that is spoken names its file.
    void addGuides(const JsonValue& table) {
        for (const auto& [key, fight] : table.members())
            if (key.starts_with("dungeon_")) addLines(std::string(key.substr(0, key.rfind('_'))), fight);
    }

    Packs packs;

private:
    void addLines(const std::string& stage, const JsonValue& part) {
        // Goes down until a part names a sound; the key above that part is then the speaker. A
        // part without one is searched further.
        for (const auto& [speaker, words] : part.members()) {
            const std::string file = words["sound"].asText();
            if (file.empty()) {
                addLines(stage, words);
                continue;
            }
            for (const auto& [name, text] : words.members())
                if (name != "sound") return add(stage, file, std::string(speaker), text.asText());
        }
    }

    void add(const std::string& stage, const std::string& file, const std::string& speaker,
             const std::string& text) {
        const auto manner = m_manners.find(speaker);
        // A speaker with no manner of their own gets that of "anybody"; at throws if the lists
        // don't have it. The line break ends the row, and file must hold no blank, or packVoices
        // would read the row wrongly.
        packs[stage] += file + ' ' + (manner == m_manners.end() ? m_manners.at(anybody) : manner->second) +
                        ' ' + text + '\n';
    }

    Manners m_manners;
};

std::string speak(const Speaker& speaker, const std::string& text) {
    Track track;
    track.add(babble(speaker, text), 0, 1, {});
    track.cutRumble(90);
    // Silence at the end goes before the loudness is measured, and the softening comes last, since
    // only then is the final strength known. A line at -25 LUFS is amplified by 10^(6/20), about
    // 2.
    track.trim();
    track.amplify(std::pow(10.f, (voiceLufs - track.loudness()) / 20));
    track.soften(0.8f);
    return encode(track);
}

// Owns the open zip from constructor to destructor. It must not be copied, or both copies would
// close the same zip.
class Package {
public:
    explicit Package(const std::filesystem::path& path) : m_zip(zipOpen(path.c_str(), APPEND_STATUS_CREATE)) {
        if (!m_zip) throw std::runtime_error("It can't be written");
    }
    // Closing writes the zip's directory, without which the file can't be opened.
    ~Package() { zipClose(m_zip, nullptr); }

    void add(const std::string& name, const std::string& bytes) {
        const zip_fileinfo info{};
        // Method 0 stores the bytes as they are, as encoded sound hardly shrinks further. The
        // order counts: a step is tried only if the one before it succeeded.
        if (zipOpenNewFileInZip(m_zip, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, 0, 0) !=
                ZIP_OK ||
            zipWriteInFileInZip(m_zip, bytes.data(), unsigned(bytes.size())) != ZIP_OK ||
            zipCloseFileInZip(m_zip) != ZIP_OK)
            throw std::runtime_error(name + " can't be packed");
    }

private:
    const zipFile m_zip;
};

}  // namespace

void packVoices(const std::string& lines, const std::filesystem::path& path) {
    Package package(path);
    std::istringstream stream(lines);
    Speaker who;
    // The seven numbers are overwritten for each row, so none carries over. The text keeps the
    // blank before it, and a row that doesn't fit ends the loop.
    for (std::string file, text; stream >> file >> who.hertz >> who.size >> who.pace >> who.lively >>
                                     who.breath >> who.rough >> who.hollow &&
                                 std::getline(stream, text);)
        package.add(file, speak(who, text));
}

std::map<std::string, std::string> linesOfStages(const std::filesystem::path& source) {
    Manners manners;
    for (const std::filesystem::path& list : filesIn(source / "sounds/voices"))
        for (const Recipe& speaker : readRecipes(list)) manners[speaker.path] = mannerOf(speaker);
    // The manners are handed over here, so they have to be complete by now.
    Packer packer(std::move(manners));
    const std::filesystem::path tables = source / "general/download";
    packer.addStories(readTable(tables / "json/serif.json"), "");
    // The prefix keeps the files apart where both tables use the same key.
    packer.addStories(readTable(tables / "json/serif2.json"), "serif2_");
    packer.addGuides(readTable(tables / "config/battle_guide.json"));
    return packer.packs;
}
