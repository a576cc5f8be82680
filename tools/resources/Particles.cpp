/*
 * Writes a particle effect as a property list, together with the small picture that its particles
 * use. Most numbers come from the recipe, with a standard value where the line is silent; the rest
 * are fixed here. A table leads the values that may vary from their name in the line to two
 * members of the file.
 */
#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "Recipe.h"
#include "Symbols.h"

namespace {

// "value" or "value~variance" of a line, and the two members of the file that it fills.
struct Range {
    // The key in the recipe's line.
    const char* name;
    // Used when the line lacks the key, and written just like a value there.
    const char* standard;
    // The member that gets the number before the tilde.
    const char* member;
    // The member that gets the number after the tilde, or 0 without one.
    const char* variance;
};

constexpr Range ranges[] = {
    {"life", "1.5~0.5", "particleLifespan", "particleLifespanVariance"},
    {"angle", "90~10", "angle", "angleVariance"},
    {"speed", "60~20", "speed", "speedVariance"},
    {"size", "40~12", "startParticleSize", "startParticleSizeVariance"},
    {"endsize", "10~5", "finishParticleSize", "finishParticleSizeVariance"},
    {"spin", "0~90", "rotationEnd", "rotationEndVariance"},
    {"pull", "0", "radialAcceleration", "radialAccelVariance"},
    {"swirl", "0", "tangentialAcceleration", "tangentialAccelVariance"},
};

void member(std::ostream& file, const std::string& name, float value) {
    file << "<key>" << name << "</key><real>" << value << "</real>\n";
}

// The variances are 0, so particles do not differ in colour. The names are put together as in
// startColorVarianceRed.
void colorMembers(std::ostream& file, const std::string& prefix, Color color) {
    member(file, prefix + "Red", color.r);
    member(file, prefix + "Green", color.g);
    member(file, prefix + "Blue", color.b);
    member(file, prefix + "Alpha", color.a);
    for (const char* channel : {"Red", "Green", "Blue", "Alpha"})
        member(file, prefix + "Variance" + channel, 0);
}

}  // namespace

// Particles thrown out by gravity rules, and the picture of one beside the file.
std::vector<std::string> makeParticles(const Recipe& recipe, const std::filesystem::path& folder) {
    // An animation of the same name has a picture, too.
    const std::filesystem::path image = std::filesystem::path(recipe.path).replace_extension("spark.png");
    // The picture is white, which leaves the tint to the colour members of the file.
    Canvas particle(64, 64);
    particle.glow(particle.center(), 32, colorOf("white"));
    if (!recipe.kind.empty())
        particle.fill(placed(symbolOf(recipe.kind), particle.center(), 24), colorOf("white"), 3);
    // For fire.plist this is fire.spark.png. The list names it without a folder, so the two files
    // have to stay side by side.
    particle.savePng(folder / image);

    std::ofstream file(folder / recipe.path);
    file << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n"
         << "<key>textureFileName</key><string>" << image.filename().string() << "</string>\n";
    const bool additive = recipe.number("additive", 1) != 0;
    // These members are integers, so a fraction in the count is cut off. The first entry spells
    // out std::pair, from which the type of the plain braces after it follows.
    for (const auto& [name, value] : {std::pair("emitterType", 0),
                                      {"blendFuncSource", 770},
                                      {"blendFuncDestination", additive ? 1 : 771},
                                      {"maxParticles", int(recipe.number("count", 60))}})
        file << "<key>" << name << "</key><integer>" << value << "</integer>\n";
    for (const Range& range : ranges) {
        const std::string text = recipe.text(range.name, range.standard);
        const size_t tilde = text.find('~');
        // std::stof stops at the tilde by itself: "1.5~0.5" gives 1.5 here and 0.5 below. It
        // throws if the text does not begin with a number.
        member(file, range.member, std::stof(text));
        member(file, range.variance, tilde == std::string::npos ? 0 : std::stof(text.substr(tilde + 1)));
    }
    member(file, "gravityx", 0);
    member(file, "gravityy", recipe.number("gravity", 0));
    member(file, "sourcePositionx", 0);
    member(file, "sourcePositiony", 0);
    member(file, "sourcePositionVariancex", recipe.number("wide", 10));
    member(file, "sourcePositionVariancey", recipe.number("high", 10));
    // 0 with a variance of 180 lets a particle start at any angle.
    member(file, "rotationStart", 0);
    member(file, "rotationStartVariance", 180);
    const Color color = recipe.color("color", "gold");
    colorMembers(file, "startColor", color);
    // The final alpha is 0 whichever colour is used, so particles fade out instead of vanishing at
    // once.
    colorMembers(file, "finishColor", faded(recipe.has("end") ? recipe.color("end", "") : color, 0));
    file << "</dict>\n</plist>\n";
    return {recipe.path, image.string()};
}
