/*
 * Derives from a file's name which package it belongs to and where its files lie. of() finds the
 * kind, obtainTag() uses that kind to cut the package's tag out of the name, and folderOf() places
 * single files by rules of its own. Those must agree with the folders in the table, because
 * ResConfig deletes a package's files by the table.
 */
#include "Classes/Modules/Entry/GameServer/ResKind.h"

#include "engine/core/Text.h"

namespace {

constexpr std::string_view Hero = "download/images/hero/", HeroFigure = "download/animates/hero/",
                           Effects = "download/animates/effects/";

}  // namespace

const std::vector<ResKind>& ResKind::all() {
    // The front entry of files matters: ResConfig builds a picture's place from it and looks there
    // for art that is already here.
    static const std::vector<ResKind> kinds = {
        {"card_",
         {"_s", "_f", "_b", "."},
         "design/character/",
         {{Hero, ".png"},
          {Hero, "_s.png"},
          {HeroFigure, "_f.png"},
          {HeroFigure, "_f.hanims"},
          {HeroFigure, "_f.sprites"},
          {HeroFigure, "_b.png"},
          {HeroFigure, "_b.hanims"},
          {HeroFigure, "_b.sprites"}}},
        {"skill_",
         {"_a", "_b", "."},
         "design/skill_effect/",
         {{Effects, "_a.png"},
          {Effects, "_a.hanims"},
          {Effects, "_a.sprites"},
          {Effects, "_b.png"},
          {Effects, "_b.hanims"},
          {Effects, "_b.sprites"}}},
        {"bg_", {}, "design/bg/", {{"download/background/", ""}}},
        {"help_", {}, "design/help/", {{"download/images/help/", ""}}},
        {"word_", {}, "design/word/", {{"download/images/level/", ""}}},
        {"buff_",
         {"."},
         "design/skill_effect/",
         {{Effects, ".png"}, {Effects, ".hanims"}, {Effects, ".sprites"}}},
    };
    return kinds;
}

const ResKind* ResKind::of(std::string_view name) {
    for (const ResKind& kind : all())
        if (contains(name, kind.word)) return &kind;
    return nullptr;
}

std::string ResKind::obtainTag(const std::string& file) {
    const ResKind* const kind = of(file);
    // "dungeon_3.mp3" gives "dungeon"; a name without an underscore gives an empty tag.
    if (!kind) return contains(file, "_") ? file.substr(0, file.find('_')) : "";
    // Searched from behind the word, whose own underscore could else begin an ending:
    // "card_s1.png" gives "card_s1". Ends are tried in the table's order, so "card_1012_f.png" is
    // cut at "_f", not at the dot.
    const std::size_t start = file.find(kind->word), from = start + kind->word.size();
    for (const std::string_view end : kind->tagEnds)
        if (const std::size_t at = file.find(end, from); at != std::string::npos)
            return file.substr(start, at - start);
    return file.substr(start);
}

std::string ResKind::folderOf(const std::string& name) {
    if (contains(name, "card_"))
        return std::string(contains(name, "_f") || contains(name, "_b") ? HeroFigure : Hero);
    const bool isSound = !contains(name, "skill_") && contains(name, ".mp3");
    return isSound && (contains(name, "dungeon") || contains(name, "area_special")) ? "sound/"
                                                                                    : std::string(Effects);
}
