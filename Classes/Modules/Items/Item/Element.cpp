#include "Classes/Modules/Items/Item/Element.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "engine/Sprite.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr float SmallWidth = 65;
constexpr const char* TagOfPoints = "text/bq_jbzy.png";

using Id = const std::string&;

// What a manager says of the ids of its kind.
struct Catalogue {
    std::string (*name)(Id);
    std::string (*desc)(Id);
    Ref<Sprite> (*icon)(Id);
    int (*rank)(Id);  // The higher stands first.
    int (*owned)(Id);
    std::string (*tagPicture)(Id);
    Color (*color)(Id) = nullptr;
};

std::string descOfHero(Id id) {
    const std::string nature = MHero::natureNameOfId(id);
    return MHero::careerNameOfId(id) + " " + (nature.empty() ? "" : nature + " ") +
           MLanguage::getString("武将");
}

constexpr Catalogue Heroes{.name = [](Id id) { return MHero::nameOfId(id); },
                           .desc = descOfHero,
                           .icon = [](Id id) { return MHero::headOfId(id); },
                           .rank = [](Id id) { return MHero::gradeOfId(id); },
                           .owned = [](Id id) { return MHero::countOfId(id); },
                           .tagPicture = [](Id) { return std::string("text/bq_wj.png"); },
                           .color = [](Id id) { return colorOfQuality(MHero::gradeOfId(id)); }};
constexpr Catalogue Spirits{.name = [](Id id) { return MGoblin::nameOfId(id); },
                            .desc = [](Id id) { return MGoblin::descOfId(id); },
                            .icon = [](Id id) { return MGoblin::headOfId(id); },
                            .rank = [](Id id) { return MGoblin::qualityOfId(id); },
                            .owned = [](Id id) { return MGoblin::countOfId(id); },
                            .tagPicture = [](Id) { return std::string("text/bq_zbdj.png"); },
                            .color = [](Id id) { return MGoblin::fontColorOfId(id); }};
constexpr Catalogue Equipment{.name = MEquip::nameOfId,
                              .desc = MEquip::descOfId,
                              .icon = MEquip::headOfId,
                              .rank = MEquip::starnumOfId,
                              .owned = MEquip::equipNum,
                              .tagPicture = Spirits.tagPicture,
                              .color = MEquip::fontColorOfId};
constexpr Catalogue Items{.name = MItem::nameOfId,
                          .desc = MItem::descOfId,
                          .icon = MItem::imageOfId,
                          .rank = MItem::qualityOfId,
                          .owned = MBag::countOfId,
                          .tagPicture = MItem::tagPictureOfId,
                          .color = MItem::fontColorOfId};
constexpr Catalogue Titles{.name = MTitle::nameOfId,
                           .desc = MTitle::reward_descOfId,
                           .icon = MTitle::headOfTitle,
                           .rank = MTitle::sequencecOfId,
                           .owned = [](Id) { return -1; },
                           .tagPicture = [](Id) { return std::string(TagOfPoints); },
                           .color = MTitle::fontColorOfId};

struct ElementKind {
    const char* key = "";        // In award objects.
    const char* words = "";      // Its name and description in the server's texts,
    const char* name = nullptr;  // or else these.
    const char* desc = "";
    const char* picture = "";
    const char* smallPicture = nullptr;
    int (*owned)() = [] { return -1; };
    const Catalogue* things = nullptr;  // Of the kinds that have ids.
};

constexpr ElementKind ElementKinds[] = {
    {.key = "gold", .words = "gold", .picture = "ui/common/hb_zs.png", .owned = MPlayerData::gold},
    {.key = "money", .words = "money", .picture = "download/images/spcoin.png", .owned = MSPBoss::SPCoin},
    {.key = "light", .words = "light", .picture = "ui/item/light.png", .owned = MChess::light},
    {.key = "bp",
     .name = "战力",
     .desc = "用来参与公会战",
     .picture = "text/bp.png",
     .owned = PlayerPoints::BP},
    {.key = "piaoliu_energy",
     .name = "精力",
     .desc = "用来探索未知领域",
     .picture = "text/item_1006_1.png",
     .owned = PlayerPoints::DP},
    {.key = "energy",
     .name = "体力",
     .desc = "用来推关卡",
     .picture = "text/item_1002_1.png",
     .owned = PlayerPoints::AP},
    {.key = "seal",
     .name = "勋章",
     .desc = "集齐5个可以获得一次抽奖机会",
     .picture = "ui/common/pumpkin.png"},
    {.key = "friendship",
     .words = "friendship",
     .picture = "ui/item/friendpoint.png",
     .owned = MPlayerData::friendship},
    {.key = "card", .name = "武将", .desc = "武将", .things = &Heroes},
    {.key = "spirit", .name = "妖器", .desc = "妖器", .things = &Spirits},
    {.key = "equip", .name = "装备", .desc = "装备", .things = &Equipment},
    {.key = "item", .name = "道具", .desc = "道具", .things = &Items},
    {.key = "fetter", .words = "fetter", .picture = "ui/item/jibans.png", .owned = MPlayerData::fetter},
    {.key = "exp", .words = "exe", .picture = "ui/item/jingy.png", .owned = MPlayerData::exp},
    {.key = "coin", .words = "coin", .picture = "ui/item/coin.png", .owned = MPlayerData::coin},
    {.key = "farmpoint",
     .words = "farmpoint",
     .picture = "ui/item/nongchangd.png",
     .owned = MPlayerData::farmPoint},
    {.key = "guild_point",
     .words = "guild_point",
     .picture = "ui/item/gonghuibi.png",
     .owned = MPlayerData::guildPoint},
    {.key = "arena_score",
     .words = "arena_score",
     .picture = "ui/item/item_jf200.png",
     .smallPicture = "ui/item/item_jf42.png",
     .owned = MArena::arenaScore},
    {.key = "prestige",
     .words = "prestige",
     .picture = "ui/battle/t_ic.png",
     .owned = MTower::get_prestige_oftower},
    {.key = "clan_exp",
     .words = "clan_exp",
     .picture = "ui/item/item_ghexp.png",
     .owned = MGuild::expInTotal},
    {.key = "title", .name = "称号", .desc = "称号", .things = &Titles},
    {.name = ""},
};
static_assert(std::size(ElementKinds) == Element::None + 1);

const ElementKind& kindOf(int type) {
    return ElementKinds[type >= 0 && type < Element::None ? type : static_cast<int>(Element::None)];
}

int rankOf(const Element& element) {
    const Catalogue* things = kindOf(element.type).things;
    return things ? things->rank(element.id) : 0;
}

Ref<Sprite> spriteOrNone(const char* path) { return *path ? Sprite::create(path) : nullptr; }

}  // namespace

std::string_view Element::stringOfType(int type) { return kindOf(type).key; }

int Element::typeOfString(std::string_view key) {
    const auto* kind = std::ranges::find(ElementKinds, key, &ElementKind::key);
    return std::min<int>(None, static_cast<int>(kind - ElementKinds));
}

std::string Element::nameOfType(int type) {
    const ElementKind& kind = kindOf(type);
    return kind.name ? MLanguage::getString(kind.name) : MLanguage::getStringServer(kind.words);
}

std::string Element::descOfType(int type) {
    const ElementKind& kind = kindOf(type);
    return kind.name ? MLanguage::getString(kind.desc) : MLanguage::getStringServer(kind.words, "remarks1");
}

bool Element::isCurrency(int type) {
    constexpr int Currencies[] = {Gold, Money,     Light,      Friendship, Fetter,
                                  Coin, FarmPoint, GuildPoint, ArenaScore, Prestige};
    return std::ranges::find(Currencies, type) != std::end(Currencies);
}

std::string Element::pathOfType(int type) { return kindOf(type).picture; }

Ref<Sprite> Element::iconOfType(int type) { return spriteOrNone(kindOf(type).picture); }

Ref<Sprite> Element::iconSmallOfType(int type) {
    const ElementKind& kind = kindOf(type);
    const Ref<Sprite> sprite = spriteOrNone(kind.smallPicture ? kind.smallPicture : kind.picture);
    if (sprite && sprite->size().width > SmallWidth) sprite->setScale(SmallWidth / sprite->size().width);
    return sprite;
}

std::string Element::name() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->name(id) : nameOfType(type);
}

std::string Element::nameByRichText() const {
    const Catalogue* things = kindOf(type).things;
    return things && things->color ? RichText::colored(things->color(id), name()) : name();
}

std::string Element::countByRichText() const {
    const float scale = type == Gold ? 0.5f : 0.2f;
    const bool hasSign = type == Gold || type == Coin || type == FarmPoint;
    return (hasSign ? RichText::picture(pathOfType(type), scale) : name() + "x") + std::to_string(count);
}

std::string Element::desc() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->desc(id) : descOfType(type);
}

Color Element::fontColorOfName() const {
    const Catalogue* things = kindOf(type).things;
    return things && things->color ? things->color(id) : Color{};
}

int Element::quality() const { return type == Card || type == Title ? 0 : rankOf(*this); }

int Element::starNum() const { return type == Card ? rankOf(*this) : 0; }

int Element::owned() const {
    const ElementKind& kind = kindOf(type);
    return kind.things ? kind.things->owned(id) : kind.owned();
}

Ref<Sprite> Element::icon() const {
    const Catalogue* things = kindOf(type).things;
    return things ? things->icon(id) : iconOfType(type);
}

Ref<Sprite> Element::iconSmall() const {
    if (!kindOf(type).things) return iconSmallOfType(type);
    const Ref<Sprite> sprite = icon();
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
        if (!kindOf(type).things) {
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
    return elements.empty() ? Element{} : elements.front();
}
