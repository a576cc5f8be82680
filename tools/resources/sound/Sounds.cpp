// What the lists make of notes: effects, jingles, and music that repeats.
#include <sstream>

#include "Music.h"

namespace {

// Notes such as "A4", "F#3", or "G4+B4" for several at once, one after the other; "-" rests.
void playRow(Track& track, const std::string& row, const Voice& voice, Note note) {
    std::istringstream chords(row);
    for (std::string chord; chords >> chord; note.start += note.length) {
        std::istringstream names(chord);
        for (std::string name; std::getline(names, name, '+');) {
            if (name == "-") continue;
            note.pitch = pitchOf(name);
            track.play(voice, note);
        }
    }
}

void playEffect(Track& track, const Recipe& recipe) {
    const float beat = recipe.number("beat", 0.09f);
    playRow(track, recipe.text("notes"), Voice::named(recipe.kind), {.length = beat});
    playRow(track, recipe.text("chords"), Voice::named("pad"), {.length = 4 * beat, .loudness = 0.2f});
}

}  // namespace

std::vector<std::string> makeSound(const Recipe& recipe, const std::filesystem::path& folder) {
    Track track;
    if (recipe.kind == "music") {
        const float seconds = playMusic(track, recipe);
        track.cutRumble();
        track.loopAt(seconds);
        // All pieces are equally loud to the ear, and stay below the effects.
        track.amplify(recipe.number("volume", 0.06f) / track.meanLevel());
    } else {
        recipe.kind == "jingle" ? void(playMusic(track, recipe)) : playEffect(track, recipe);
        track.cutRumble();
        track.trim();
        track.amplify(recipe.number("volume", 0.5f) / track.peak());
    }
    track.saveWav(folder / recipe.path);
    return {recipe.path};
}
