// Effects: drawings that appear, fly, turn and fade as the "show" lines of a piece say.
#include <algorithm>
#include <random>

#include "Brush.h"

namespace {

// Every effect has this many frames; its duration changes only the frames per second.
constexpr int length = 30;  // frames

// A value of a "show" line for one of its copies: "from>to", each a number, "middle~spread" for a chance one,
// or "first..last" for a row of them. An end that begins with "+" is counted from the start.
class Course {
public:
    // Reading a number stops at the first character that does not fit, so the start of each form
    // can be read before its kind is known. For 4 copies "0..90" gives 0, 30, 60 and 90; "10~2"
    // gives something from 8 to 12.
    Course(const std::string& text, float placeInRow, std::minstd_rand& dice) {
        auto valueOf = [&](const std::string& word) {
            const float value = std::stof(word);
            if (const size_t dots = word.find(".."); dots != std::string::npos)
                return std::lerp(value, std::stof(word.substr(dots + 2)), placeInRow);
            const size_t tilde = word.find('~');
            return tilde == std::string::npos
                       ? value
                       : value + std::stof(word.substr(tilde + 1)) * (dice() % 2001 / 1000.f - 1);
        };
        const size_t arrow = text.find('>');
        from = to = valueOf(text.substr(0, arrow));
        if (arrow == std::string::npos) return;
        // Counting from the start helps when that differs from copy to copy: "0..0.5>+0.3" lets
        // each last 0.3.
        to =
            text[arrow + 1] == '+' ? from + valueOf(text.substr(arrow + 2)) : valueOf(text.substr(arrow + 1));
    }

    float operator()(float part) const { return std::lerp(from, to, part); }

    float from, to;
};

// One copy of a shown piece, from its appearing to its end.
class Flight {
public:
    Flight(Settings settings, float placeInRow, std::minstd_rand& dice)
        : m_ease(settings["ease"]), m_fade(settings["fade"]) {
        // The order of this list is also the order in which the dice are thrown, so changing it
        // changes the look of effects with chance values.
        for (const auto& [name, standard] : {std::pair("time", "0>1"),
                                             {"x", "0"},
                                             {"y", "0"},
                                             {"out", "0"},
                                             {"way", "0"},
                                             {"tilt", "1"},
                                             {"arc", "0"},
                                             {"size", "1"},
                                             {"tall", "1"},
                                             {"turn", "0"},
                                             {"aim", "0"},
                                             {"alpha", "1"}})
            m_courses.emplace(name,
                              Course(settings.contains(name) ? settings[name] : standard, placeInRow, dice));
    }

    // In an effect that repeats, what outlasts the end goes on at the beginning.
    Pose poseAt(int frame, bool repeats) const {
        const Course& time = m_courses.at("time");
        // A repeating effect leaves out the moment 1, which is its frame 0 again; otherwise the
        // last frame falls exactly on 1.
        float now = float(frame) / (repeats ? length : length - 1);
        // With the time "0.7>1.2", frame 3 is at 0.1, counts as 1.1 and so has the age 0.8.
        if (repeats && now < time.from) now += 1;
        // Start and end of the time must differ.
        const float age = (now - time.from) / (time.to - time.from);
        if (age < 0 || age > 1) return {.frame = frame, .scale = 0.01f, .alpha = 0};

        auto value = [&, part = eased(age)](const char* name) { return m_courses.at(name)(part); };
        // The way is in degrees, clockwise from straight up: 90 with an "out" of 10 leads 10 to
        // the right.
        const Point away = Placing{.degrees = value("way")}({0, -value("out")});
        // Arc and fading go by the plain age, the courses by the eased one. The arc is highest at
        // half the age. Unless fading is off, the opacity begins at a quarter, is full from an age
        // of 0.125 and sinks again from about 0.71.
        return {.frame = frame,
                .x = value("x") + away.x,
                .y = value("y") + away.y * value("tilt") - value("arc") * 4 * age * (1 - age),
                .angle = value("turn") + value("aim") * value("way"),
                .scale = value("size"),
                .alpha = value("alpha") *
                         (m_fade == "no" ? 1 : std::min({1.f, 0.25f + age * 6, (1 - age) * 3.5f})),
                .stretch = value("tall")};
    }

private:
    float eased(float age) const {
        if (m_ease == "even") return age;
        if (m_ease == "fall") return age * age;
        if (m_ease == "pulse") return 0.5f - 0.5f * wave(age + 0.25f);
        // Starts fast and slows down: at half the age 15/16 of the way is done.
        return 1 - std::pow(1 - age, 4.f);
    }

    std::string m_ease, m_fade;
    std::map<std::string, Course> m_courses;
};

// Leaves out unseen stretches, but keeps the unseen frame on either side of a seen one, which
// marks where the piece appears and vanishes. The first and last frames stay in any case.
Layer layerOf(size_t picture, const Flight& flight, bool repeats) {
    Layer layer{picture, {}};
    auto isSeen = [&](int frame) { return flight.poseAt(frame, repeats).alpha > 0; };
    for (int frame = 0; frame < length; ++frame)
        if (frame == 0 || frame == length - 1 || isSeen(frame - 1) || isSeen(frame) || isSeen(frame + 1))
            layer.poses.push_back(flight.poseAt(frame, repeats));
    return layer;
}

Clip effect(const Recipe& recipe) {
    const Drawing drawing = drawingOf(recipe);
    const bool repeats = drawing.number("repeats", 0) != 0;
    Clip clip;
    // The standard 0.33 seconds give 90 frames per second.
    clip.framesPerSecond = int(length / drawing.number("seconds", 0.33f));
    clip.motions = {{"run", 0, length, repeats}};
    for (const char* mark : {"be_atk", "shake"})
        if (drawing.settings.contains(mark))
            clip.events.emplace_back(int(drawing.number(mark, 0) * length), mark);

    // Seeded by the recipe, so the same seed gives the same effect. All copies share these dice,
    // so one more copy changes the throws of those after it.
    std::minstd_rand dice(recipe.seed());
    for (auto [piece, settings] : drawing.showings) {
        const int count = settings.contains("count") ? std::stoi(settings["count"]) : 1;
        // Kept apart from the line's settings, because a flight should take its courses from the
        // "show" line alone and not from the effect's settings.
        Settings colors = settings;
        colors.insert(drawing.settings.begin(), drawing.settings.end());
        const size_t picture = clip.pictures.size();
        // The number keeps the names apart when a piece is shown twice.
        clip.pictures.push_back(cutOut(piece + std::to_string(picture), Drawing(piece, colors).strokes, 1));
        for (int i = 0; i < count; ++i) {
            // Goes from 0 for the first copy to 1 for the last; a single copy gets 0 without a
            // division by zero.
            const Flight flight(settings, float(i) / std::max(1, count - 1), dice);
            clip.layers.insert(clip.layers.begin(), layerOf(picture, flight, repeats));
        }
    }
    return clip;
}

const AnimationKinds kinds = {{"effect", effect}};

}  // namespace
