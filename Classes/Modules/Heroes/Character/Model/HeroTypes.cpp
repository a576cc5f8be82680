/*
 * Answers questions about hero types from the table of types, by type id, and turns its columns
 * into names, picture paths, sprites, figures and points. Lookups of a row go through heroOfId,
 * which puts the player's current leader card in place of the leader's own id. The tables live in
 * the session; loadTypes must have filled them, and it also builds the index of awake materials
 * that materialOf reads. Natures, careers and skill slots index small constant tables here, so the
 * order of those rows is tied to the enums.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/ClipNode.h"
#include "engine/Sprite.h"
#include "engine/core/Joined.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/UI/UITool.h"

namespace {

// Not looked up as a row itself: heroOfId replaces it with the id of the leader card.
constexpr std::string_view OwnLeaderId = "card_ts";
constexpr float FullPictureHeight = 512;
const std::string HeroPictureFolder = "download/images/hero/";
const std::string HeroFigureFolder = "download/animates/hero/";

struct NatureFacts {
    const char* name;
    const char* badge;
    int beats, beatenBy;
};
// Indexed by nature, so a row must stay at the position of its enum value. Fire beats wood, wood
// beats water and water beats fire; light and dark beat each other. Rows 3 and AnyNature name
// themselves on both sides.
constexpr NatureFacts natureFacts[HeroTypes::NATURE_COUNT] = {
    {"火属性", "ui/common/shuxing_3.png", HeroTypes::Wood, HeroTypes::Water},
    {"水属性", "ui/common/shuxing_2.png", HeroTypes::Fire, HeroTypes::Wood},
    {"木属性", "ui/common/shuxing_1.png", HeroTypes::Water, HeroTypes::Fire},
    {"", "text/shuxing_4.png", 3, 3},
    {"", "text/shuxing_5.png", HeroTypes::AnyNature, HeroTypes::AnyNature},
    {"光属性", "ui/common/shuxing_6.png", HeroTypes::Dark, HeroTypes::Dark},
    {"暗属性", "ui/common/shuxing_7.png", HeroTypes::Light, HeroTypes::Light},
};

// Returns by value because the facts for an unknown nature are made up here: no name, the badge of
// wood, and the nature itself on both sides, so that it neither beats nor fears another.
NatureFacts factsOfNature(int nature) {
    if (nature >= 0 && nature < HeroTypes::NATURE_COUNT) return natureFacts[nature];
    return {"", natureFacts[HeroTypes::Wood].badge, nature, nature};
}

struct CareerFacts {
    const char* name;
    const char* inPaths;
};
// Careers count from 1. Row 0 serves every number outside the range, with no name and the pictures
// of "def".
constexpr CareerFacts careerFacts[HeroTypes::CAREER_COUNT + 1] = {
    {"", "def"}, {"防御型", "def"}, {"攻击型", "atk"}, {"速度型", "spe"}, {"回复型", "cue"}};

const CareerFacts& factsOfCareer(int career) {
    return careerFacts[career > 0 && career <= HeroTypes::CAREER_COUNT ? career : 0];
}

struct SkillColumns {
    const char *skill, *isFixed, *condition;
};
// Indexed by SkillSlot: the active skill, then the two talents.
constexpr SkillColumns skillColumns[] = {{"skill", "skill_off", ""},
                                         {"talent_one", "talent_one_off", "talent_one_condition"},
                                         {"talent_two", "talent_two_off", "talent_two_condition"}};

std::string pathOfPicture(std::string_view folder, std::string_view id, const char* column) {
    return joined({folder, HeroTypes::heroOfId(id)[column].textView(), ".png"});
}

// Falls back when the file doesn't exist, so that a badge still has a picture to show.
std::string pictureOr(std::string path, const char* otherwise) {
    return Picture::exists(path) ? path : otherwise;
}

// Covers a missing file; a nature out of range has already been given the badge of wood by
// factsOfNature.
std::string natureBadge(int nature) {
    return pictureOr(HeroTypes::pathOfNature(nature), natureFacts[HeroTypes::Wood].badge);
}

// The family is the start of the file name: "ocp_" and career 2 give ui/common/ocp_atk.png.
std::string careerBadge(const std::string& family, int career) {
    return pictureOr("ui/common/" + family + factsOfCareer(career).inPaths + ".png",
                     "ui/common/career_temp.png");
}

// The table measures from the picture's top; `lift` moves the point up.
Vec2 pointOnPicture(std::string_view id, const char* column, float lift = 0) {
    const Vec2 point = MTool::pointByString(HeroTypes::heroOfId(id)[column].textView());
    // Turns a distance from the top into a height above the bottom: y 100 becomes 512 - 100 = 412,
    // and with a lift of 431 it becomes 843.
    return {point.x, FullPictureHeight - point.y + lift};
}

// The stencil lies at a point of the full picture, and only what it covers is shown; the anchor
// says which of its corners sits at that point.
Ref<Node> cutOutOfPicture(std::string_view id, const char* stencilPath, Vec2 anchor, Vec2 place) {
    const Ref<Sprite> stencil = Sprite::create(stencilPath);
    stencil->setAnchor(anchor);
    stencil->setPosition(place);
    return UITool::clippingNode(HeroTypes::imageOfId(id), stencil);
}

template <std::size_t Count>
Ref<CCHierarchiesAnimate> motionOf(const CCHierarchiesSprite* figure, const char* const (&names)[Count],
                                   auto motion) {
    // A negative motion becomes a huge index here, so the one comparison below rejects it too.
    const auto index = static_cast<std::size_t>(motion);
    if (!figure || index >= Count) return nullptr;
    return CCHierarchiesAnimate::create(names[index], figure->getAnimation());
}

}  // namespace

HeroTypes::Tables& HeroTypes::tables() { return *Session::manager<Tables>(); }

void HeroTypes::loadTypes() {
    tables().heroes.load();
    tables().experience.load();
    // Emptied first, so that no material of an earlier load survives.
    tables().materials = {};
    for (const auto& [id, row] : allTypes().members())
        if (isAwakeMaterial(id))
            tables().materials.edit(std::to_string(gradeOfId(id))).set(std::to_string(natureOfId(id)), id);
}

const JsonValue& HeroTypes::allTypes() { return tables().heroes.rows(); }

const JsonValue& HeroTypes::heroOfId(Id id) {
    return id == OwnLeaderId ? allTypes()[MPlayerData::leader_card()] : allTypes()[id];
}

std::string HeroTypes::materialOf(int grade, int nature) {
    return tables().materials[std::to_string(grade)][std::to_string(nature)].asText();
}

// Only a missing or unusable column means 1; a range of 0 that the table states is kept.
int HeroTypes::rangeOfId(Id id) {
    const JsonValue& range = heroOfId(id)["range"];
    return range.isInt() || range.isText() ? range.toInt() : 1;
}

float HeroTypes::sizeOfId(Id id) {
    const auto size = static_cast<float>(heroOfId(id)["size"].toDouble());
    // A missing, zero or negative size becomes 1.
    return size > 0 ? size : 1;
}

HeroTypes::ExpType HeroTypes::expTypeOfId(Id id) {
    const std::string_view curve = heroOfId(id)["exp_type"].textView();
    // Any text but "B" or "C", even none, means curve A.
    return curve == "B" ? CurveB : curve == "C" ? CurveC : CurveA;
}

int HeroTypes::lvExpOfLvAndType(int level, ExpType curve) {
    // In the order of ExpType, whose value is the index.
    constexpr const char* columns[] = {"exp_a", "exp_b", "exp_c"};
    return tables().experience.rows()[std::to_string(level)][columns[curve]].toInt();
}

std::string HeroTypes::nameOfId(Id id) {
    // The leader goes by the player's name under either id. The check for an empty id matters
    // while the leader card is empty too: nobody would then be taken for the leader.
    const bool isLeader = id == OwnLeaderId || (!id.empty() && id == MPlayerData::leader_card());
    return isLeader ? MPlayerData::name() : orignalNameOfId(id);
}

const char* HeroTypes::nameOfSkillSlot(SkillSlot slot) { return skillColumns[slot].skill; }

std::string HeroTypes::skillOfId(Id id, SkillSlot slot) {
    return heroOfId(id)[nameOfSkillSlot(slot)].asText();
}

int HeroTypes::skillLvMaxOfId(Id id, SkillSlot slot) {
    // "1" in this column holds the skill at level 1; anything else lets it rise to
    // HighestSkillLevel.
    return heroOfId(id)[skillColumns[slot].isFixed].textView() == "1" ? 1 : HighestSkillLevel;
}

int HeroTypes::skillFactorOfId(Id id) {
    // The factor depends on grade alone: a type of grade 4 reads the entry skill_cost_4.
    return GameTerms::valueOfConfig("skill_cost_" + std::to_string(gradeOfId(id)))["detail"].asInt();
}

HeroTypes::Unlock HeroTypes::unlockOfId(Id id, SkillSlot slot) {
    const JsonValue& conditions = heroOfId(id)[skillColumns[slot].condition];
    // Also protects the next line, which takes the first member and needs one to exist.
    if (!conditions.isObject() || conditions.empty()) return {};
    const auto [name, level] = *conditions.members().begin();
    // Only the first condition counts: {"lv": 30} gives AtLevel and 30. A name that isn't known
    // here gives Always, whatever its level.
    return {name == "lv" ? AtLevel : name == "awake_lv" ? AtAwakeLevel : Always, level.asInt()};
}

std::string HeroTypes::nameOfNature(int nature) { return MLanguage::getString(factsOfNature(nature).name); }
std::string HeroTypes::nameOfCareer(int career) { return MLanguage::getString(factsOfCareer(career).name); }
int HeroTypes::restrain(int nature) { return factsOfNature(nature).beats; }
int HeroTypes::restrained(int nature) { return factsOfNature(nature).beatenBy; }
// The plain path from the table, without looking whether the file exists; natureBadge adds that
// check.
std::string HeroTypes::pathOfNature(int nature) { return factsOfNature(nature).badge; }
Ref<Sprite> HeroTypes::natureImgOfnature(int nature) { return Sprite::create(natureBadge(nature)); }
Ref<Sprite> HeroTypes::ImageOfCareer(int career) { return Sprite::create(careerBadge("ocp_", career)); }
std::string HeroTypes::natureImgOfId(Id id) { return natureBadge(natureOfId(id)); }
std::string HeroTypes::careerImgOfId(Id id) { return careerBadge("ocp_", careerOfId(id)); }
std::string HeroTypes::careerIconOfId(Id id) { return iconOfCareer(careerOfId(id)); }
std::string HeroTypes::iconOfCareer(int career) { return careerBadge("career_", career); }

// None for nobody: a record may come a moment later than the page that shows it.
std::string HeroTypes::pathImgOfId(Id id) {
    return id.empty() ? "" : pathOfPicture(HeroPictureFolder, id, "picture");
}

std::string HeroTypes::pathHeadOfId(Id id) {
    return id.empty() ? "ui/common/wzhy.png" : pathOfPicture(HeroPictureFolder, id, "icon");
}

Ref<Sprite> HeroTypes::imageOfId(Id id) { return Sprite::create(pathImgOfId(id)); }
Ref<Sprite> HeroTypes::headOfId(Id id) { return Sprite::create(pathHeadOfId(id)); }

Ref<Node> HeroTypes::levelImageOfId(Id id) {
    // Anchored at its lower left corner, while the formation's square below hangs from its upper
    // left one.
    return cutOutOfPicture(id, "clipping/clipping_rhomboid.png", {0, 0}, pointForLevelOfId(id));
}

Ref<Node> HeroTypes::formationImageOfId(Id id) {
    return cutOutOfPicture(id, "clipping/clipping_square.png", {0, 1}, pointForFormationOfId(id));
}

Ref<CCHierarchiesSprite> HeroTypes::frontOfId(Id id) {
    return CCHierarchiesSprite::create(HeroFigureFolder, frontModelOfId(id));
}

Ref<CCHierarchiesSprite> HeroTypes::backOfId(Id id) {
    return CCHierarchiesSprite::create(HeroFigureFolder, heroOfId(id)["model_b"].asText());
}

Ref<CCHierarchiesAnimate> HeroTypes::animateOf(const CCHierarchiesSprite* figure, Animation motion) {
    // The names follow the order of Animation. The list with "walk" moves all later motions by
    // one, attack from 1 to 2, so the two enums can't be exchanged.
    return motionOf(figure, {"idle", "attack", "be_atk", "defense", "skill", "weak"}, motion);
}

Ref<CCHierarchiesAnimate> HeroTypes::animateOf_add_walk(const CCHierarchiesSprite* figure,
                                                        Animation_add_walk motion) {
    return motionOf(figure, {"idle", "walk", "attack", "be_atk", "defense", "skill", "weak"}, motion);
}

Vec2 HeroTypes::pointForLevelOfId(Id id) { return pointOnPicture(id, "coordinate1"); }
Vec2 HeroTypes::pointForFormationOfId(Id id) { return pointOnPicture(id, "coordinate2", 431); }
Vec2 HeroTypes::pointForBattleOfId(Id id) { return pointOnPicture(id, "coordinate3"); }
// The same column as pointOfFace2, but flipped and raised: y 100 gives 512 - 100 + 301 = 713 here,
// and stays 100 there, measured from the top.
Vec2 HeroTypes::pointOfFace(Id id) { return pointOnPicture(id, "face", 301); }
Vec2 HeroTypes::pointOfFace2(Id id) { return MTool::pointByString(heroOfId(id)["face"].textView()); }
