// What the lists and the scores make of notes: effects, and music.
#include <cmath>
#include <fstream>
#include <sstream>

#include "Encoding.h"
#include "Music.h"
#include "Voices.h"
#include "tools/resources/Recipe.h"
#include "tools/resources/Tables.h"

namespace {

// Music lies this far below full strength, so that there is room for effects.
constexpr float musicLufs = -23, musicPeak = 0.4f;

// Notes such as "A4", "F#3", or "G4+B4" for several at once, one after the other; "-" rests.
void playRow(Track& track, const std::string& row, const Voice& voice, float beat, float loudness) {
    constexpr float Breath = 0.01f;  // What the encoder smears ahead of a stroke stays below hearing.
    std::istringstream chords(row);
    float start = Breath;
    for (std::string chord; chords >> chord; start += beat) {
        std::istringstream names(chord);
        for (std::string name; std::getline(names, name, '+');)
            if (name != "-") track.add(voice.play(pitchOf(name), beat), start, loudness, {});
    }
}

std::string makeEffect(const Recipe& recipe) {
    Track track;
    const float beat = recipe.number("beat", 0.09f);
    playRow(track, recipe.text("notes"), Voice::named(recipe.kind), beat, 1);
    playRow(track, recipe.text("chords"), Voice::named("pad"), 4 * beat, 0.2f);
    track.cutRumble(110);
    track.trim();
    track.amplify(recipe.number("volume", 0.5f) / track.peak());
    return encode(track);
}

// Where the piece can begin is written into the file, as chapters are.
std::vector<std::string> chaptersOf(const Score& score, const std::vector<float>& times) {
    std::vector<std::string> notes;
    for (size_t i = 0; i < score.parts.size(); ++i) {
        if (score.parts[i].isJoined) continue;
        char text[64];
        const int seconds = int(times[i]);
        std::snprintf(text, sizeof text, "CHAPTER%03d=%02d:%02d:%06.3f", int(i), seconds / 3600,
                      seconds / 60 % 60, std::fmod(times[i], 60.f));
        notes.push_back(text);
        std::snprintf(text, sizeof text, "CHAPTER%03dNAME=", int(i));
        notes.push_back(text + score.parts[i].hour);
    }
    return notes;
}

std::string makeMusic(const Recipe& recipe) {
    const Score score = Score::parse(recipe.text("score"));
    Track track;
    const std::vector<float> times = playScore(track, score);
    track.cutRumble(45);
    score.repeats ? track.loopAt(times.back()) : track.trim();
    // All pieces are equally loud to the ear.
    track.amplify(std::pow(10.f, (musicLufs - track.loudness()) / 20));
    track.soften(musicPeak);
    return encode(track, score.repeats ? chaptersOf(score, times) : std::vector<std::string>());
}

std::vector<Recipe> scoresIn(const std::filesystem::path& folder) {
    std::vector<Recipe> recipes;
    for (const std::filesystem::path& file : filesIn(folder)) {
        Recipe& recipe = recipes.emplace_back();
        recipe.path = "general/download/sounds/BGM/" + file.stem().string() + ".mp3";
        recipe.origin = file.filename().string();
        recipe.kind = "music";
        recipe.values["score"] = contentOf(file);
    }
    return recipes;
}

}  // namespace

std::vector<std::string> makeSound(const Recipe& recipe, const std::filesystem::path& folder) {
    if (recipe.kind == "voices")
        packVoices(recipe.text("lines"), folder / recipe.path);
    else
        std::ofstream(folder / recipe.path, std::ios::binary)
            << (recipe.kind == "music" ? makeMusic(recipe) : makeEffect(recipe));
    return {recipe.path};
}

std::vector<Recipe> recipesOfMusicAndVoices(const std::filesystem::path& source) {
    std::vector<Recipe> recipes = scoresIn(source / "sounds/scores");
    for (const auto& [stage, lines] : linesOfStages(source)) {
        Recipe& recipe = recipes.emplace_back();
        recipe.path = "general/served/sound/" + stage + ".zip";
        recipe.origin = "voices of " + stage;
        recipe.kind = "voices";
        recipe.values["lines"] = lines;
    }
    return recipes;
}
