/*
 * Describes the kinds of things a player can own, each as one row with its key, picture and words.
 * Kinds that are mere amounts can name a function for how much the player has; those made of many
 * things with ids point to a Catalogue, whose functions take an id and mostly pass it to the
 * manager in charge. ElementKind::all hands the rows out, so that other code can treat the kinds
 * alike. The tables are constant and hold nothing of the player's: amounts are asked for at each
 * call.
 */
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
#include "Classes/Modules/Items/Item/ElementKind.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "engine/Sprite.h"

namespace {

using Id = Catalogue::Id;

// A career A with a nature B gives "A B 武将"; an empty nature drops out together with its space,
// which leaves "A 武将".
std::string descOfHero(Id id) {
    const std::string nature = MHero::natureNameOfId(id);
    return MHero::careerNameOfId(id) + " " + (nature.empty() ? "" : nature + " ") +
           MLanguage::getString("武将");
}

// One value serves twice: the grade is the rank and also picks the colour. The tag ignores the id
// and is the same for each hero.
constexpr Catalogue Heroes{.name = [](Id id) { return MHero::nameOfId(id); },
                           .desc = descOfHero,
                           .icon = [](Id id) { return MHero::headOfId(id); },
                           .rank = [](Id id) { return MHero::gradeOfId(id); },
                           .owned = [](Id id) { return MHero::countOfId(id); },
                           .tagPicture = [](Id) { return std::string("text/bq_wj.png"); },
                           .color = [](Id id) { return colorOfQuality(MHero::gradeOfId(id)); }};
// Here the colour is asked for by id, not worked out from the quality as it is for heroes.
constexpr Catalogue Spirits{.name = [](Id id) { return MGoblin::nameOfId(id); },
                            .desc = [](Id id) { return MGoblin::descOfId(id); },
                            .icon = [](Id id) { return MGoblin::headOfId(id); },
                            .rank = [](Id id) { return MGoblin::qualityOfId(id); },
                            .owned = [](Id id) { return MGoblin::countOfId(id); },
                            .tagPicture = [](Id) { return std::string("text/bq_zbdj.png"); },
                            .color = [](Id id) { return MGoblin::fontColorOfId(id); }};
// The tag is taken over from Spirits, which must therefore stand above; changing it there changes
// it for equipment too.
constexpr Catalogue Equipment{.name = MEquip::nameOfId,
                              .desc = MEquip::descOfId,
                              .icon = MEquip::headOfId,
                              .rank = MEquip::starnumOfId,
                              .owned = MEquip::equipNum,
                              .tagPicture = Spirits.tagPicture,
                              .color = MEquip::fontColorOfId};
// Only here does the tag depend on the id. The count comes from the bag, while the rest comes from
// MItem.
constexpr Catalogue Items{.name = MItem::nameOfId,
                          .desc = MItem::descOfId,
                          .icon = MItem::imageOfId,
                          .rank = MItem::qualityOfId,
                          .owned = MBag::countOfId,
                          .tagPicture = MItem::tagPictureOfId,
                          .color = MItem::fontColorOfId};
// Titles aren't counted: each id gives -1, which no real count can be, so it must not be added up
// like one.
constexpr Catalogue Titles{.name = MTitle::nameOfId,
                           .desc = MTitle::reward_descOfId,
                           .icon = MTitle::headOfTitle,
                           .rank = MTitle::sequencecOfId,
                           .owned = [](Id) { return -1; },
                           .tagPicture = [](Id) { return std::string("text/bq_jbzy.png"); },
                           .color = MTitle::fontColorOfId};

// A row needs a function that returns an Amount, and a pointer to one returning int doesn't
// convert to that. This wraps such a function and lets the int convert on return; each Count gets
// a wrapper of its own.
template <int (*Count)()>
Amount counted() {
    return Count();
}

// A member left out keeps its default, so a reader has to allow for gaps. Seal names neither owned
// nor things; the kinds with things set no owned of their own, as the catalogue counts by id.
// smallPicture is given just for Gold and ArenaScore, and words just for Exp, where "exe" differs
// from the key "exp". The catalogues are pointed to, not copied, which works because they last as
// long as the program.
constexpr ElementKind Goods[] = {
    {.type = Element::Gold,
     .key = "gold",
     .picture = "ui/item/diamond.png",
     .smallPicture = "ui/common/hb_zs.png",
     .isCurrency = true,
     .owned = MPlayerData::gold},
    {.type = Element::Money,
     .key = "money",
     .picture = "download/images/spcoin.png",
     .isCurrency = true,
     .owned = MSPBoss::SPCoin},
    {.type = Element::Light,
     .key = "light",
     .picture = "ui/item/light.png",
     .isCurrency = true,
     .owned = MChess::light},
    {.type = Element::BP,
     .key = "bp",
     .name = "战力",
     .desc = "用来参与公会战",
     .picture = "text/bp.png",
     .owned = counted<PlayerPoints::BP>},
    {.type = Element::DriftEnergy,
     .key = "piaoliu_energy",
     .name = "精力",
     .desc = "用来探索未知领域",
     .picture = "text/item_1006_1.png",
     .owned = counted<PlayerPoints::DP>},
    {.type = Element::Energy,
     .key = "energy",
     .name = "体力",
     .desc = "用来推关卡",
     .picture = "text/item_1002_1.png",
     .owned = counted<PlayerPoints::AP>},
    {.type = Element::Seal,
     .key = "seal",
     .name = "勋章",
     .desc = "集齐5个可以获得一次抽奖机会",
     .picture = "ui/common/pumpkin.png"},
    {.type = Element::Friendship,
     .key = "friendship",
     .picture = "ui/item/friendpoint.png",
     .isCurrency = true,
     .owned = MPlayerData::friendship},
    {.type = Element::Card, .key = "card", .name = "武将", .desc = "武将", .things = &Heroes},
    {.type = Element::Spirit, .key = "spirit", .name = "妖器", .desc = "妖器", .things = &Spirits},
    {.type = Element::Equip, .key = "equip", .name = "装备", .desc = "装备", .things = &Equipment},
    {.type = Element::Item, .key = "item", .name = "道具", .desc = "道具", .things = &Items},
    {.type = Element::Fetter,
     .key = "fetter",
     .picture = "ui/item/jibans.png",
     .isCurrency = true,
     .owned = MPlayerData::fetter},
    {.type = Element::Exp,
     .key = "exp",
     .words = "exe",
     .picture = "ui/item/jingy.png",
     .owned = MPlayerData::exp},
    {.type = Element::Coin,
     .key = "coin",
     .picture = "ui/item/coin.png",
     .isCurrency = true,
     .owned = MPlayerData::coin},
    {.type = Element::FarmPoint,
     .key = "farmpoint",
     .picture = "ui/item/nongchangd.png",
     .isCurrency = true,
     .owned = MPlayerData::farmPoint},
    {.type = Element::GuildPoint,
     .key = "guild_point",
     .picture = "ui/item/gonghuibi.png",
     .isCurrency = true,
     .owned = MPlayerData::guildPoint},
    {.type = Element::ArenaScore,
     .key = "arena_score",
     .picture = "ui/item/item_jf200.png",
     .smallPicture = "ui/item/item_jf42.png",
     .isCurrency = true,
     .owned = MArena::arenaScore},
    {.type = Element::Prestige,
     .key = "prestige",
     .picture = "ui/battle/t_ic.png",
     .isCurrency = true,
     .owned = MTower::get_prestige_oftower},
    {.type = Element::ClanExp,
     .key = "clan_exp",
     .picture = "ui/item/item_ghexp.png",
     .owned = MGuild::expInTotal},
    {.type = Element::Title, .key = "title", .name = "称号", .desc = "称号", .things = &Titles},
};
// Compares numbers only: a new kind ahead of None raises its value, and the build fails until a
// row is added. Neither the order nor a kind entered twice is noticed, so both need care when
// editing the table.
static_assert(std::size(Goods) == Element::None, "Each kind has a row");

}  // namespace

// Hands out a view of the one table, without a copy; it stays valid throughout the program and
// can't be written through.
std::span<const ElementKind> ElementKind::all() { return Goods; }
