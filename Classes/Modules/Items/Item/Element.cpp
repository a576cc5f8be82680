/*
 * Answers what an award or price is called, how it looks and how much of it the player has, from
 * the row that its type has in the ElementKind table. A row with a Catalogue in `things` stands
 * for a kind whose elements have ids, and the catalogue answers for each id; otherwise the row
 * itself answers. The last methods turn award data into sorted elements and rest on the same
 * division.
 */
#include "Classes/Modules/Items/Item/Element.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/ElementKind.h"
#include "engine/Sprite.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr float SmallWidth = 65;
constexpr const char* TagOfPoints = "text/bq_jbzy.png";

// A type without a row gets the blank Unknown, so callers needn't test for a missing row. It is
// static because a reference to it is returned.
const ElementKind& kindOf(int type) {
    static constexpr ElementKind Unknown{.name = ""};
    const auto kind = std::ranges::find(ElementKind::all(), type, &ElementKind::type);
    return kind == ElementKind::all().end() ? Unknown : *kind;
}

// kind.name decides for descriptions as well: a row with a name of its own is also asked for its
// own desc, not for the server's text. Otherwise the server's text is looked up under `words`, or
// under the key when there are none.
std::string textOf(const ElementKind& kind, const char* ownText, std::string_view field) {
    return kind.name ? MLanguage::getString(ownText)
                     : MLanguage::getStringServer(kind.words ? kind.words : kind.key, field);
}

// What the rank means depends on the kind: quality() and starNum() divide it between them, and
// sorting uses it as it is. It is 0 for kinds without a catalogue.
int rankOf(const Element& element) {
    const Catalogue* things = kindOf(element.type).things;
    return things ? things->rank(element.id) : 0;
}

}  // namespace

std::string_view Element::stringOfType(int type) { return kindOf(type).key; }

// None for a key that no row has; elementsOfData() relies on this to skip it.
int Element::typeOfString(std::string_view key) {
    const auto kind = std::ranges::find(ElementKind::all(), key, &ElementKind::key);
    return kind == ElementKind::all().end() ? None : kind->type;
}

std::string Element::nameOfType(int type) { return textOf(kindOf(type), kindOf(type).name, "name"); }

std::string Element::descOfType(int type) { return textOf(kindOf(type), kindOf(type).desc, "remarks1"); }

bool Element::isCurrency(int type) { return kindOf(type).isCurrency; }

std::string Element::pathOfType(int type) { return kindOf(type).picture; }

std::string Element::signOfType(int type) {
    const ElementKind& kind = kindOf(type);
    // The full picture stands in when there is no small one, and is scaled down further.
    return kind.smallPicture ? RichText::picture(kind.smallPicture, 0.5f)
                             : RichText::picture(kind.picture, 0.2f);
}

Ref<Sprite> Element::iconOfType(int type) { return Sprite::create(kindOf(type).picture); }

Ref<Sprite> Element::iconSmallOfType(int type) {
    const ElementKind& kind = kindOf(type);
    const Ref<Sprite> sprite = Sprite::create(kind.smallPicture ? kind.smallPicture : kind.picture);
    // Only ever shrinks: a picture 130 wide is scaled by 0.5, one 40 wide stays as it is.
    if (sprite->size().width > SmallWidth) sprite->setScale(SmallWidth / sprite->size().width);
    return sprite;
}

std::string Element::name() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->name(id) : nameOfType(type);
}

std::string Element::nameByRichText() const {
    const Catalogue* things = kindOf(type).things;
    // A catalogue may come without a colour, and then the plain name is returned.
    return things && things->color ? RichText::colored(things->color(id), name()) : name();
}

std::string Element::countByRichText() const {
    const bool hasSign = type == Gold || type == Coin || type == FarmPoint;
    return (hasSign ? signOfType(type) : name() + "x") + std::to_string(count);
}

std::string Element::desc() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->desc(id) : descOfType(type);
}

Color Element::fontColorOfName() const {
    const Catalogue* things = kindOf(type).things;
    return things && things->color ? things->color(id) : Color{};
}

// The rank of a card is its stars, which starNum() gives, so it must not pass for a quality here.
// A title counts as 0 too.
int Element::quality() const { return type == Card || type == Title ? 0 : rankOf(*this); }

int Element::starNum() const { return type == Card ? rankOf(*this) : 0; }

Amount Element::owned() const {
    const ElementKind& kind = kindOf(type);
    return kind.things ? kind.things->owned(id) : kind.owned();
}

// A price of 500 with 300 owned gives the text, and exactly 500 owned gives an empty one.
std::string Element::shortage() const { return owned() < count ? name() + MLanguage::getString("不足") : ""; }

Ref<Sprite> Element::icon() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->icon(id) : iconOfType(type);
}

Ref<Sprite> Element::iconSmall() const {
    if (!kindOf(type).things) return iconSmallOfType(type);
    const Ref<Sprite> sprite = icon();
    // Unlike iconSmallOfType() this enlarges too: a width of 50 is scaled by 1.3 to reach 65. The
    // test for the width keeps an empty picture from dividing by zero.
    if (sprite && sprite->size().width > 0) sprite->setScale(SmallWidth / sprite->size().width);
    return sprite;
}

Ref<Sprite> Element::tag() const {
    const Catalogue* things = kindOf(type).things;
    return Sprite::create(things ? things->tagPicture(id) : TagOfPoints);
}

std::vector<Element> Element::elementsOfData(const JsonValue& award) {
    std::vector<Element> elements;
    for (const auto& [key, value] : award.members()) {
        const int type = typeOfString(key);
        if (type == None) continue;
        // Without a catalogue the value is the amount itself; with one it is a table from id to
        // entry.
        if (!kindOf(type).things) {
            elements.push_back({.type = type, .count = value.asAmount()});
            continue;
        }
        // An entry is either a bare count or an object: 3 gives a count of 3, and {"num": 1,
        // "level": 5} a count of 1 at level 5.
        for (const auto& [id, entry] : value.members())
            elements.push_back({.type = type,
                                .id = std::string(id),
                                .count = entry.isObject() ? entry["num"].asInt() : entry.asInt(),
                                .level = entry["level"].asInt(),
                                .awake = entry["awake"].asInt()});
    }
    // Types compare by their place in the enum, so moving an enumerator changes the order of the
    // lists. Elements equal in type and rank keep the order of the data.
    std::ranges::stable_sort(elements, [](const Element& a, const Element& b) {
        return a.type != b.type ? a.type < b.type : rankOf(a) > rankOf(b);
    });
    return elements;
}

std::vector<Element> Element::elementsWithoutAnyPointOfData(const JsonValue& award) {
    std::vector<Element> things = elementsOfData(award);
    std::erase_if(things, [](const Element& element) { return !kindOf(element.type).things; });
    return things;
}

Element Element::elementOfData(const JsonValue& award) {
    const std::vector<Element> elements = elementsOfData(award);
    // The first after sorting, not the first in the data: for an award of an item and gold it is
    // the gold, as Gold precedes Item in Type.
    return elements.empty() ? Element{} : elements.front();
}
