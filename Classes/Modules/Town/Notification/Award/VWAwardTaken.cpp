/*
 * Sorts what was taken by where it is used, and shows it on a board with a button for each way.
 * TakenAward::of splits the server's data into elements and groups them by the table PlacesOfUse;
 * show turns them into prizes. A tap on a prize's button stores its place in m_chosen and closes
 * the dialog, whose leaving callback passes that place on.
 */
#include "Classes/Modules/Town/Notification/Award/VWAwardTaken.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Widgets/Awards/PrizeBoard.h"

namespace {

struct PlaceOfUse {
    Element::Type type;
    const char* caption = "";
    const Feature* feature = nullptr;
    int itemType = 0;  // Of items; 0: all that are left.
};

// The order counts twice. It is the order on the board, and the first fitting row wins: the rows
// for single item types must stand before the bare Item row, which takes every item that is left.
// Rows without a caption only fix a position.
constexpr PlaceOfUse PlacesOfUse[] = {
    {Element::Gold},
    {Element::ArenaScore, "去兑换", &Features::ArenaExchange},
    {Element::Prestige, "去威望抽取", &Features::PrestigeSummoning},
    {Element::Card, "去居所", &Features::House},
    {Element::Seal},
    {Element::Friendship, "去召唤", &Features::Summoning},
    {Element::Item, "去召唤", &Features::Summoning, MItem::Scroll},
    {Element::Item, "去合成", &Features::GemMerge, MItem::GemMaterial},
    {Element::Item, "去镶嵌", &Features::InlayChoice, MItem::GemStone},
    {Element::Item, "去农场", &Features::Farm, MItem::Seed},
    {Element::Item, "去锻造", &Features::Forge, MItem::EquipMaterial},
    {Element::Item, "去炼成", &Features::SpiritExchange, 10},
    {Element::Item},
    {Element::Equip, "查看装备", &Features::Equipment},
    {Element::FarmPoint},
    {Element::GuildPoint, "公会商店", &Features::GuildStore},
    {Element::Fetter},
    {Element::Coin},
    {Element::Exp},
};

}  // namespace

std::vector<TakenAward> TakenAward::of(const JsonValue& award) {
    std::vector<Element> left = Element::elementsOfData(award);
    // An element without an id stands only if its entry in the data is a whole number. Where the
    // entry is something else, such as a list or null, there is no amount to show.
    std::erase_if(left, [&](const Element& element) {
        return element.id.empty() && !award[Element::stringOfType(element.type)].isInt();
    });
    std::vector<TakenAward> taken;
    for (const PlaceOfUse& place : PlacesOfUse)
        std::erase_if(left, [&](const Element& element) {
            // A match is copied to `taken` and erased from `left` in one step, so no later row can
            // take it again. Given a seed and then a scroll, the scroll's row comes first in the
            // table, and the scroll is listed before the seed.
            const bool belongs = element.type == place.type &&
                                 (place.itemType == 0 || MItem::typeOfId(element.id) == place.itemType);
            if (belongs) taken.push_back({element, place.caption, place.feature});
            return belongs;
        });
    // Kinds that no row names still appear, at the end and without a button's caption or way.
    for (Element& other : left) taken.push_back({std::move(other)});
    return taken;
}

const ViewBindings<VWAwardTaken> VWAwardTaken::bindings = {
    {"m_pBoard", &VWAwardTaken::m_pBoard},
    {"m_pSpriteTitle", &VWAwardTaken::m_pSpriteTitle},
    {"m_pMenuItemOK", &VWAwardTaken::m_pMenuItemOK},
    {"onMenuOK", &VWAwardTaken::exit},
};

Ref<VWAwardTaken> VWAwardTaken::createFromCCB(const JsonValue& award, ForView<const Feature*> closed) {
    const Ref<VWAwardTaken> dialog = loadView<VWAwardTaken>("notification_award_taken.ccbi");
    // show writes to the board without asking, so a layout that lacks it gives no dialog at all.
    if (!dialog || !dialog->m_pBoard) return nullptr;
    dialog->show(TakenAward::of(award));
    dialog->tellWhenLeft([dialog = dialog.get(), closed] { closed(dialog->m_chosen); });
    return dialog;
}

void VWAwardTaken::show(const std::vector<TakenAward>& awards) {
    std::vector<Prize> prizes;
    for (const TakenAward& award : awards)
        prizes.push_back({.element = award.element,
                          .way = award.leadsTo ? MLanguage::getString(award.caption) : "",
                          .go = [this, place = award.leadsTo] {
                              // Once the dialog is leaving, a second tap can't change the choice.
                              // A prize without a way has a null place, which counts as going
                              // nowhere.
                              if (!isLeaving()) m_chosen = place;
                              exit();
                          }});
    m_pBoard->show(std::move(prizes));
    // Adds the board's offset to where the title stands now, so show may run only once for each
    // dialog: a second call would shift the title again.
    at(m_pSpriteTitle).place(m_pSpriteTitle->position() + m_pBoard->placeOfTitle());
}
