/*
 * Reads drawings from text files and turns them into strokes. Reading a folder only splits the
 * lines into words and files them under their piece's name in one shared map, so it must come
 * before any drawing is made. The lines are carried out when a Drawing is built: a reader walks
 * through the piece, starts another reader for each piece that it uses, and all of them share the
 * settings, joints and showings of that one Drawing. The same map also yields a piece's full text,
 * by which a change can be noticed.
 */
#include "Drawing.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <span>
#include <sstream>
#include <stdexcept>

namespace {

using Words = std::span<const std::string>;

// The words of a line, with its file and number for error messages.
struct Line {
    std::vector<std::string> words;
    std::string origin;
};

// Filled from all files together, so a piece may use one from another file, whichever is read
// first.
std::map<std::string, std::vector<Line>> pieces;

// Before a piece's name, the setting that tells what is drawn in its place.
const std::string swapped = "in place of ";

const std::vector<Line>& linesOf(const std::string& piece) {
    const auto found = pieces.find(piece);
    if (found == pieces.end()) throw std::runtime_error("There is no drawing \"" + piece + '"');
    return found->second;
}

// Looks at the first character only, so points such as "3,4" and widths such as "6>2" count as
// well. The word must not be empty, which splitting at spaces ensures.
bool isNumeric(const std::string& word) { return std::isdigit(word[0]) || word[0] == '-' || word[0] == '.'; }

// What follows the second number is ignored, so the corner "10,20!" is read as 10,20.
Point pointOf(const std::string& word) {
    Point point;
    if (std::sscanf(word.c_str(), "%f,%f", &point.x, &point.y) != 2)
        throw std::runtime_error('"' + word + "\" is no point");
    return point;
}

// What is set already stays.
void addSettings(Settings& settings, Words words) {
    // Words without "=" are passed over, so callers may hand in marks and names along with the
    // settings.
    for (const std::string& word : words)
        if (const size_t equals = word.find('='); equals != std::string::npos)
            settings.emplace(word.substr(0, equals), word.substr(equals + 1));
}

// A smooth curve through the points, with a corner at each that ends in "!".
std::vector<Point> curveThrough(Words words, bool isClosed) {
    // Each pair of neighbours is joined by a cubic Bézier curve of 8 steps. An open curve through
    // 3 points gives 2 * 8 + 1 = 17 points, a closed one 24, as its end is not repeated.
    constexpr int steps = 8;
    const int count = int(words.size());
    // Handles ask for neighbours beyond either end: a closed curve goes round, an open one takes
    // its end point again.
    auto wrapped = [&](int i) { return isClosed ? (i + count) % count : std::clamp(i, 0, count - 1); };
    auto at = [&](int i) { return pointOf(words[wrapped(i)]); };
    // A handle runs parallel to the line from the previous point to the next, which makes both
    // sides of a point meet without a bend. A corner gets none, nor does a point whose neighbours
    // coincide, where the division would fail.
    auto handle = [&](int i, float length) {
        const Point before = at(i - 1), here = at(i), after = at(i + 1);
        const float span = std::hypot(after.x - before.x, after.y - before.y);
        const float part = words[wrapped(i)].back() == '!' || span == 0 ? 0 : length * 0.36f / span;
        return Point{here.x + (after.x - before.x) * part, here.y + (after.y - before.y) * part};
    };
    std::vector<Point> curve;
    for (int i = 0; i < count - !isClosed; ++i) {
        const Point a = at(i), d = at(i + 1);
        const float length = std::hypot(d.x - a.x, d.y - a.y);
        // The negative length makes the second handle point back along the curve.
        const Point b = handle(i, length), c = handle(i + 1, -length);
        for (int step = 0; step < steps; ++step) {
            const float t = float(step) / steps, u = 1 - t;
            auto blend = [&](float Point::*axis) {
                return u * u * u * a.*axis + 3 * u * t * (u * b.*axis + t * c.*axis) + t * t * t * d.*axis;
            };
            curve.push_back({blend(&Point::x), blend(&Point::y)});
        }
    }
    if (!isClosed) curve.push_back(at(count - 1));
    return curve;
}

std::vector<Point> ellipse(Words words) {
    // Takes a centre, then one radius or "x,y" for two, then perhaps degrees to turn by.
    const Point radii = words[1].find(',') == std::string::npos
                            ? Point{std::stof(words[1]), std::stof(words[1])}
                            : pointOf(words[1]);
    const int steps = std::clamp(static_cast<int>(std::max(radii.x, radii.y)), 48, 240);
    const Placing placing{pointOf(words[0]), 1, words.size() > 2 ? std::stof(words[2]) : 0};
    std::vector<Point> points;
    // The last point repeats the first, because a ring is drawn as a line and would stay open
    // otherwise.
    for (int i = 0; i <= steps; ++i) {
        const float angle = 2 * float(M_PI) * i / steps;
        points.push_back(placing({radii.x * std::cos(angle), radii.y * std::sin(angle)}));
    }
    return points;
}

// The width is a number, or "from>to".
Contour lineOf(const std::string& width, std::vector<Point> points) {
    const size_t arrow = width.find('>');
    // Reading a number stops at ">", so "6>2" starts with radius 3 and ends with radius 1.
    return {std::move(points), true, std::stof(width) / 2,
            std::stof(arrow == std::string::npos ? width : width.substr(arrow + 1)) / 2};
}

Contour contourOf(const std::string& shape, Words values) {
    // An oval needs a centre and a radius; a ring needs a width before these, a line a width and
    // two points, and the others three points.
    if (values.size() < (shape == "oval" ? 2 : 3)) throw std::runtime_error("Too few values");
    if (shape == "oval") return {ellipse(values)};
    if (shape == "ring") return lineOf(values[0], ellipse(values.subspan(1)));
    if (shape == "blob") return {curveThrough(values, true)};
    if (shape == "line") return lineOf(values[0], curveThrough(values.subspan(1), false));
    if (shape != "poly") throw std::runtime_error("There is no shape \"" + shape + '"');
    Contour polygon;
    std::ranges::transform(values, std::back_inserter(polygon.points), pointOf);
    return polygon;
}

void placeContour(Contour& contour, const Placing& placing) {
    for (Point& point : contour.points) point = placing(point);
    // A negative scale only mirrors, so the radii must not take its sign.
    contour.startRadius *= std::abs(placing.scale);
    contour.endRadius *= std::abs(placing.scale);
}

// True when the word was one that marks a stroke.
bool mark(Stroke& stroke, const std::string& word) {
    // Marks for lying inside, softness and fading make the stroke flat too, so it loses outline
    // and shade.
    if (word == "flat")
        stroke.isFlat = true;
    else if (word == "in")
        stroke.isInside = stroke.isFlat = true;
    else if (word == "lit")
        stroke.isLit = true;
    else if (word == "front" || word == "rear")
        stroke.side = word == "front" ? Stroke::Side::Front : Stroke::Side::Rear;
    else if (word.starts_with("soft="))
        stroke.softness = std::stof(word.substr(5)), stroke.isFlat = true;
    else if (word.starts_with("fade="))
        stroke.source = {}, stroke.reach = std::stof(word.substr(5)), stroke.isFlat = true;
    else
        return false;
    return true;
}

// True when the word was one that repeats: then all copies so far are repeated by it.
bool repeat(std::vector<Placing>& copies, const std::string& word) {
    // Only the further copies are listed here, since the ones at hand stay as they are. Words
    // multiply: "around=3" makes 3 copies out of one, and "both" after it makes 6. In "row=4,10"
    // the copies are moved by 10, 20 and 30, and a second distance may follow.
    std::vector<Placing> steps;
    int times = 0;
    Point step;
    if (word == "both")
        steps.push_back({.scale = -1});
    else if (std::sscanf(word.c_str(), "around=%d", &times) == 1)
        for (int i = 1; i < times; ++i) steps.push_back({.degrees = 360.f * i / times});
    else if (std::sscanf(word.c_str(), "row=%d,%f,%f", &times, &step.x, &step.y) >= 2)
        for (int i = 1; i < times; ++i) steps.push_back({{step.x * i, step.y * i}});
    else
        return false;
    // Fixed beforehand, so that copies added in the loop are not repeated by the same word again.
    const size_t count = copies.size();
    for (const Placing& outer : steps)
        for (size_t i = 0; i < count; ++i) copies.push_back(outer * copies[i]);
    return true;
}

// Carries out the lines of one piece. Those that it uses or puts have readers of their own.
class PieceReader {
public:
    explicit PieceReader(Drawing& drawing) : m_drawing(drawing) {}

    std::vector<Stroke> read(const std::string& piece) {
        // A swapped piece may build on the one whose place it takes.
        const auto swap = m_drawing.settings.extract(swapped + piece);
        for (const Line& line : linesOf(swap ? swap.mapped() : piece)) {
            try {
                const size_t first = m_strokes.size();
                carryOut(line.words[0], Words(line.words).subspan(1));
                // Strokes that come from a used piece may already have a bone of their own, which
                // stays.
                for (size_t i = first; i < m_strokes.size(); ++i)
                    if (m_strokes[i].bone.empty()) m_strokes[i].bone = m_bone;
            } catch (const std::exception& error) {
                throw std::runtime_error(line.origin + ": " + error.what());
            }
        }
        if (swap) m_drawing.settings.emplace(swap.key(), swap.mapped());
        // No further "on" closes the last bone, so its twin is made here.
        endBone();
        return std::move(m_strokes);
    }

private:
    // A first word that is no verb is taken for the colour of a shape. Settings and swaps that
    // exist already are not replaced, so what the caller or an outer piece sets wins over the
    // piece's own "set".
    void carryOut(const std::string& verb, Words words) {
        if (words.empty()) throw std::runtime_error("Too few values");
        if (verb == "set")
            addSettings(m_drawing.settings, words);
        else if (verb == "on")
            beginBone(words);
        else if (verb == "use")
            for (const std::string& piece : words) put({&piece, 1});
        else if (verb == "put")
            put(words);
        else if (verb == "swap")
            for (const std::string& piece : words.subspan(1))
                m_drawing.settings.emplace(swapped + piece, words[0]);
        else if (verb == "show")
            addSettings(m_drawing.showings.emplace_back(words[0], Settings{}).settings, words);
        else if (verb == "move")
            m_drawing.moves.try_emplace(words[0], words.begin() + 1, words.end());
        else
            addShape(verb, words);
    }

    void beginBone(Words words) {
        // The bone before must be closed first, as its mirroring relies on the start index that is
        // replaced below.
        endBone();
        m_bone = words[0];
        m_firstOfBone = m_strokes.size();
        // The second word is either the place of the joint or the name of the bone on the other
        // side.
        if (words.size() > 1 && isNumeric(words[1]))
            m_drawing.joints[m_bone] = pointOf(words[1]);
        else if (words.size() > 1)
            m_twin = words[1];
    }

    // The second of a pair of limbs is the first one's mirror image.
    void endBone() {
        // The end is fixed before the loop, so that the twins it adds are not mirrored in turn.
        // Each is a copy made beforehand, because the list may move in memory as it grows.
        for (size_t i = m_firstOfBone, end = m_strokes.size(); i < end && !m_twin.empty(); ++i) {
            Stroke twin = m_strokes[i];
            twin.place({.scale = -1});
            twin.bone = m_twin;
            m_strokes.push_back(std::move(twin));
        }
        m_twin.clear();
    }

    void put(Words words) {
        // After the piece's name come up to three numeric words for place, scale and degrees, then
        // the marks. "leaf 10,20 0.5 90 both" halves the leaf, turns it by 90 degrees, moves it to
        // 10,20 and then mirrors that at the outer piece's axis.
        const auto rest = std::find_if_not(words.begin() + 1, words.end(), isNumeric);
        const Words values(words.begin() + 1, rest), marks(rest, words.end());
        const Placing placing{values.empty() ? Point{} : pointOf(values[0]),
                              values.size() > 1 ? std::stof(values[1]) : 1,
                              values.size() > 2 ? std::stof(values[2]) : 0};
        // Colours given here hold for this once.
        Settings own;
        std::vector<Placing> copies = {placing};
        for (const std::string& word : marks)
            if (!repeat(copies, word)) addSettings(own, {&word, 1});
        const bool hasOwn = !own.empty();
        // Inserting leaves the values given on this line in force over those of the drawing.
        own.insert(m_drawing.settings.begin(), m_drawing.settings.end());
        // Swapped in only while the piece is read. What the piece itself sets is then dropped with
        // them, whereas without values of its own it stays for the lines that follow.
        if (hasOwn) std::swap(own, m_drawing.settings);
        const std::vector<Stroke> strokes = PieceReader(m_drawing).read(words[0]);
        for (const Placing& copy : copies)
            for (Stroke stroke : strokes) {
                // Placed before it is marked, so a softness or fading given on this line counts in
                // units of the outer piece, whatever the copy's scale.
                stroke.place(copy);
                for (const std::string& word : marks) mark(stroke, word);
                m_strokes.push_back(std::move(stroke));
            }
        if (hasOwn) std::swap(own, m_drawing.settings);
    }

    void addShape(const std::string& color, Words words) {
        // With "+" in place of a colour the shape joins the stroke before it and shares its
        // outline.
        if (color != "+") m_strokes.emplace_back().color = m_drawing.color(color);
        if (m_strokes.empty()) throw std::runtime_error("There is nothing to add to");
        Stroke& stroke = m_strokes.back();
        const auto marks = std::find_if_not(words.begin() + 1, words.end(), isNumeric);
        const Contour contour = contourOf(words[0], {words.begin() + 1, marks});
        std::vector<Placing> copies(1);
        for (const std::string& word : Words(marks, words.end()))
            if (!repeat(copies, word) && !mark(stroke, word))
                throw std::runtime_error('"' + word + "\" means nothing here");
        // All copies become contours of the same stroke, so they merge where they overlap.
        for (const Placing& copy : copies) placeContour(stroke.contours.emplace_back(contour), copy);
    }

    Drawing& m_drawing;
    std::vector<Stroke> m_strokes;
    std::string m_bone, m_twin;
    size_t m_firstOfBone = 0;
};

void readPieces(const std::filesystem::path& path) {
    std::ifstream file(path);
    // Stays valid while more pieces are added, as a map does not move its entries.
    std::vector<Line>* piece = nullptr;
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) {
        std::istringstream stream(text);
        Line line{{std::istream_iterator<std::string>(stream), {}},
                  path.filename().string() + ":" + std::to_string(number)};
        // Only a "#" standing alone begins a remark; a colour such as "#241420" is a different
        // word and stays.
        line.words.erase(std::ranges::find(line.words, "#"), line.words.end());
        if (line.words.empty()) continue;
        if (line.words[0] == "piece" && line.words.size() == 2) {
            if (pieces.contains(line.words[1]))
                throw std::runtime_error(line.origin + ": " + line.words[1] + " is drawn twice");
            piece = &pieces[line.words[1]];
        } else if (piece) {
            piece->push_back(std::move(line));
        } else {
            throw std::runtime_error(line.origin + ": this belongs to no piece");
        }
    }
}

// Puts the text of each piece named in a line in the place of its name, all the way down, so a
// change in any of them shows in the result. File and line number are left out, so merely moving a
// piece changes nothing.
std::string sourceOf(const std::string& name) {
    std::string source;
    for (const auto& [words, origin] : linesOf(name))
        for (size_t i = 0; i < words.size(); ++i) {
            const bool isPiece =
                words[0] == "use" ? i > 0
                                  : i == 1 && (words[0] == "put" || words[0] == "show" || words[0] == "swap");
            source += isPiece && pieces.contains(words[i]) ? sourceOf(words[i]) : words[i] + ' ';
        }
    return source;
}

}  // namespace

Point Placing::operator()(Point point) const {
    const float radians = degrees * float(M_PI) / 180, c = std::cos(radians), s = std::sin(radians);
    // Only x takes the sign: at scale -2 the point 3,1 becomes -6,2 before it is turned.
    const float x = point.x * scale, y = point.y * std::abs(scale);
    return {at.x + x * c - y * s, at.y + x * s + y * c};
}

Placing Placing::operator*(const Placing& inner) const {
    // A mirror reverses the sense of a turn, so an inner 30 degrees under an outer scale of -1
    // becomes -30.
    return {(*this)(inner.at), scale * inner.scale, degrees + (scale < 0 ? -inner.degrees : inner.degrees)};
}

void Stroke::place(const Placing& placing) {
    for (Contour& contour : contours) placeContour(contour, placing);
    // The light's source, its reach and the softness must follow the contours, or the fading would
    // no longer fit the shape.
    source = placing(source);
    softness *= std::abs(placing.scale);
    reach *= std::abs(placing.scale);
}

Drawing::Drawing(const std::string& name, Settings given) : settings(std::move(given)) {
    strokes = PieceReader(*this).read(name);
}

std::string Drawing::text(const std::string& name, const std::string& otherwise) const {
    const auto found = settings.find(name);
    return found == settings.end() ? otherwise : found->second;
}

// A setting that does not begin with a number throws.
float Drawing::number(const std::string& name, float otherwise) const {
    return settings.contains(name) ? std::stof(text(name)) : otherwise;
}

Point Drawing::point(const std::string& name, Point otherwise) const {
    return settings.contains(name) ? pointOf(text(name)) : otherwise;
}

Color Drawing::color(std::string word) const {
    // Peels the word from its end: "hair-:0.5" is split at the colon, then loses its "-", and
    // "hair" is looked up last. Signs add up, so "--" darkens twice. A setting's value is read the
    // same way and may name another setting, but must not lead back to itself.
    if (const size_t colon = word.find(':'); colon != std::string::npos)
        return faded(color(word.substr(0, colon)), std::stof(word.substr(colon + 1)));
    if (word.ends_with('+') || word.ends_with('-'))
        return mix(color(word.substr(0, word.size() - 1)), colorOf(word.ends_with('+') ? "white" : "#241832"),
                   0.3f);
    return settings.contains(word) ? color(text(word)) : colorOf(word);
}

void readDrawings(const std::filesystem::path& folder) {
    for (const std::filesystem::path& path : std::filesystem::directory_iterator(folder))
        if (path.extension() == ".txt") readPieces(path);
}

Drawing drawingOf(const Recipe& recipe) {
    if (!recipe.has("drawing")) throw std::runtime_error("The drawing is missing");
    Settings given;
    for (const char* name : {"color", "hair", "cloth", "trim", "fur"})
        if (recipe.has(name)) given[name] = recipe.text(name);
    // The mood's piece is read only for its settings. Values from the recipe go in first and win
    // over the mood, and both win over what the drawing sets.
    if (recipe.has("mood")) given = Drawing("mood_" + recipe.text("mood"), given).settings;
    return Drawing(recipe.text("drawing"), given);
}

std::string sourceOfDrawing(const Recipe& recipe) {
    std::string source;
    for (const auto& [name, value] : recipe.values)
        if (const std::string piece = name == "mood" ? "mood_" + value : value;
            (name == "drawing" || name == "mood") && pieces.contains(piece))
            source += sourceOf(piece);
    return source;
}
