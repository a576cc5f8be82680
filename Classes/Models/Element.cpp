/*
 * Describes what a player can get or pay with: names, texts, pictures, colors and the amount
 * owned. One table has a row per type, and the type's number is the row's index. Kinds whose
 * hasIds() is true stand for many things told apart by an id, and optional functions in the row
 * answer for that id; without them the row's fixed entries or a default must do. elementsOfData()
 * turns an award in JSON into a sorted list, on which the two readers after it build.
 */
#include "Classes/Models/Element.h"

#include <algorithm>

#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr float SmallWidth = 65;
constexpr const char* UnknownThing = "item_lost.png";

// Fits a getter without arguments to the signature of owned, which is handed an id. The id is
// dropped, as the player has just one such amount.
template <int (*amount)()>
int ofPlayer(const std::string&) {
    return amount();
}
// Answers -1 for kinds that aren't counted, which sets them apart from the 0 that owned() gives
// for a row without a function.
int uncounted(const std::string&) { return -1; }

// Rows must stand in the order of Element's type numbers. A row with a name gets its texts through
// getString(), one with words through getStringServer(). The table isn't const: of() hands out its
// rows for changing, and the functions that take an id, such as iconOf, aren't set here.
ElementKind kinds[] = {
    {.key = "gold", .words = "gold", .picture = "ui/common/hb_zs.png", .owned = ofPlayer<MPlayerData::gold>},
    {.key = "money", .words = "money", .picture = "download/images/spcoin.png"},
    {.key = "light", .words = "light", .picture = "ui/item/light.png"},
    {.key = "bp",
     .name = "战力",
     .desc = "用来参与公会战",
     .picture = "text/bp.png",
     .owned = ofPlayer<MPlayerData::BP>},
    {.key = "piaoliu_energy",
     .name = "精力",
     .desc = "用来探索未知领域",
     .picture = "text/item_1006_1.png",
     .owned = ofPlayer<MPlayerData::DP>},
    {.key = "energy",
     .name = "体力",
     .desc = "用来推关卡",
     .picture = "text/item_1002_1.png",
     .owned = ofPlayer<MPlayerData::AP>},
    {.key = "seal",
     .name = "勋章",
     .desc = "集齐5个可以获得一次抽奖机会",
     .picture = "ui/common/pumpkin.png",
     .owned = uncounted},
    {.key = "friendship",
     .words = "friendship",
     .picture = "ui/item/friendpoint.png",
     .owned = ofPlayer<MPlayerData::friendship>},
    {.key = "card", .name = "武将", .desc = "武将", .tagPicture = "text/bq_wj.png"},
    {.key = "spirit", .name = "妖器", .desc = "妖器", .tagPicture = "text/bq_zbdj.png"},
    {.key = "equip", .name = "装备", .desc = "装备", .tagPicture = "text/bq_zbdj.png"},
    {.key = "item", .name = "道具", .desc = "道具", .tagPicture = "text/bq_xhp.png"},
    {.key = "fetter",
     .words = "fetter",
     .picture = "ui/item/jibans.png",
     .owned = ofPlayer<MPlayerData::fetter>},
    {.key = "exp", .words = "exe", .picture = "ui/item/jingy.png", .owned = ofPlayer<MPlayerData::exp>},
    {.key = "coin", .words = "coin", .picture = "ui/item/coin.png", .owned = ofPlayer<MPlayerData::coin>},
    {.key = "farmpoint",
     .words = "farmpoint",
     .picture = "ui/item/nongchangd.png",
     .owned = ofPlayer<MPlayerData::farmPoint>},
    {.key = "guild_point",
     .words = "guild_point",
     .picture = "ui/item/gonghuibi.png",
     .owned = ofPlayer<MPlayerData::guildPoint>},
    {.key = "arena_score",
     .words = "arena_score",
     .picture = "ui/item/item_jf200.png",
     .smallPicture = "ui/item/item_jf42.png"},
    {.key = "prestige", .words = "prestige", .picture = "ui/battle/t_ic.png"},
    {.key = "clan_exp", .words = "clan_exp", .picture = "ui/item/item_ghexp.png"},
    {.key = "title", .name = "称号", .desc = "称号", .owned = uncounted},
    {.name = "", .owned = uncounted},
};
// Catches a missing or an extra row, but not two that were swapped. With 21 keyed rows and the
// closing one, None is 21.
static_assert(std::size(kinds) == Element::None + 1);

}  // namespace

// A number outside the table, also a negative one, gets the closing row, so callers needn't check
// the type first. The reference is to the shared row: a change made through it holds for later
// lookups.
ElementKind& ElementKind::of(int type) {
    return kinds[type >= 0 && type < Element::None ? type : static_cast<int>(Element::None)];
}

std::string_view Element::stringOfType(int type) { return ElementKind::of(type).key; }

// The index of the row is the type: "card" is in row 8 and gives 8. For an unknown key the search
// ends behind the table, at 22, which min() brings down to None, 21.
int Element::typeOfString(std::string_view key) {
    return std::min<int>(None, static_cast<int>(std::ranges::find(kinds, key, &ElementKind::key) - kinds));
}

std::string Element::nameOfType(int type) {
    const ElementKind& kind = ElementKind::of(type);
    // This tests for a null pointer and not for an empty text, so the closing row goes to
    // getString() as well.
    return kind.name ? MLanguage::getString(kind.name) : MLanguage::getStringServer(kind.words);
}

std::string Element::descOfType(int type) {
    const ElementKind& kind = ElementKind::of(type);
    return kind.name ? MLanguage::getString(kind.desc) : MLanguage::getStringServer(kind.words, "remarks1");
}

// Kept apart from the table: a new kind counts as a currency only once it is listed here.
bool Element::isCurrency(int type) {
    constexpr int Currencies[] = {Gold, Money,     Light,      Friendship, Fetter,
                                  Coin, FarmPoint, GuildPoint, ArenaScore, Prestige};
    return std::ranges::find(Currencies, type) != std::end(Currencies);
}

std::string Element::pathOfType(int type) { return ElementKind::of(type).picture; }

// A type alone doesn't tell which card or item is meant, so kinds with ids give null, and callers
// must expect that.
Ref<Sprite> Element::iconOfType(int type) {
    return ElementKind::of(type).hasIds() ? nullptr : Element{.type = type}.icon();
}

Ref<Sprite> Element::iconSmallOfType(int type) {
    return ElementKind::of(type).hasIds() ? nullptr : Element{.type = type}.iconSmall();
}

std::string Element::name() const {
    const ElementKind& kind = ElementKind::of(type);
    if (kind.nameOf) return kind.nameOf(id);
    // With no nameOf function in the row, the bare id has to serve as the name.
    if (kind.hasIds()) return id;
    return nameOfType(type);
}

std::string Element::nameByRichText() const {
    return ElementKind::of(type).colorOf ? RichText::colored(fontColorOfName(), name()) : name();
}

std::string Element::countByRichText() const {
    // The scale matters only for the three kinds shown by a picture. Others are written out: 3 of
    // a thing named A read "Ax3".
    const float scale = type == Gold ? 0.5f : 0.2f;
    const bool hasSign = type == Gold || type == Coin || type == FarmPoint;
    return (hasSign ? RichText::picture(pathOfType(type), scale) : name() + "x") + std::to_string(count);
}

std::string Element::desc() const {
    const ElementKind& kind = ElementKind::of(type);
    if (kind.descOf) return kind.descOf(id);
    return descOfType(type);
}

Color Element::fontColorOfName() const {
    const auto colorOf = ElementKind::of(type).colorOf;
    return colorOf ? colorOf(id) : Color{};
}

int Element::quality() const {
    const auto qualityOf = ElementKind::of(type).qualityOf;
    return qualityOf ? qualityOf(id) : 0;
}

int Element::starNum() const { return type == Card ? quality() : 0; }

int Element::owned() const {
    const auto owned = ElementKind::of(type).owned;
    return owned ? owned(id) : 0;
}

Ref<Sprite> Element::icon() const {
    const ElementKind& kind = ElementKind::of(type);
    if (kind.iconOf) return kind.iconOf(id);
    // For a kind with ids, the row can't say how one particular thing looks, so they share a
    // substitute.
    return Sprite::create(kind.hasIds() ? UnknownThing : kind.picture);
}

Ref<Sprite> Element::iconSmall() const {
    const ElementKind& kind = ElementKind::of(type);
    const Ref<Sprite> sprite = kind.smallIconOf    ? kind.smallIconOf(id)
                               : kind.smallPicture ? Sprite::create(kind.smallPicture)
                                                   : icon();
    // A missing sprite counts as width 0, which also keeps the division below from being reached.
    const float width = sprite ? sprite->size().width : 0;
    // Wide pictures shrink to 65, but only kinds with ids are enlarged too: a width of 130 is
    // scaled by 0.5 in either case, one of 50 by 1.3 with ids and not at all without.
    if (width > SmallWidth || (width > 0 && kind.hasIds())) sprite->setScale(SmallWidth / width);
    return sprite;
}

Ref<Sprite> Element::tag() const {
    const ElementKind& kind = ElementKind::of(type);
    return Sprite::create(kind.tagPictureOf ? kind.tagPictureOf(id) : kind.tagPicture);
}

// Kinds without ids hold a plain count; the others hold an object that leads from each id to a
// count or to an object with num, level and awake. So {"gold": 50, "item": {"a": 2}} gives 50 gold
// and 2 of item a. Counts of 0 are kept.
std::vector<Element> Element::elementsOfData(const JsonValue& award) {
    std::vector<Element> elements;
    for (const auto& [key, value] : award.members()) {
        const int type = typeOfString(key);
        // Keys that name no kind are passed over, so the object may hold other fields beside the
        // awards.
        if (type == None) continue;
        if (!ElementKind::of(type).hasIds()) {
            elements.push_back({.type = type, .count = value.asInt()});
            continue;
        }
        for (const auto& [id, entry] : value.members())
            elements.push_back({.type = type,
                                .id = std::string(id),
                                .count = entry.isObject() ? entry["num"].asInt() : entry.asInt(),
                                .level = entry["level"].asInt(),
                                .awake = entry["awake"].asInt()});
    }
    // Sorts by row in the table, then by falling quality; being stable, it leaves equals in the
    // order of the data. Cards of quality 3 and 5 come out as 5, 3, behind gold and ahead of coin.
    std::ranges::stable_sort(elements, [](const Element& a, const Element& b) {
        return a.type != b.type ? a.type < b.type : a.quality() > b.quality();
    });
    return elements;
}

std::vector<Element> Element::elementsWithoutAnyPointOfData(const JsonValue& award) {
    std::vector<Element> things = elementsOfData(award);
    std::erase_if(things, [](const Element& element) { return !ElementKind::of(element.type).hasIds(); });
    return things;
}

// Takes the first after sorting, not the first in the data: of coin and gold it is gold, since row
// 0 precedes row 14. If nothing was recognized, a default Element comes back.
Element Element::elementOfData(const JsonValue& award) {
    const std::vector<Element> elements = elementsOfData(award);
    return elements.empty() ? Element{} : elements.front();
}
