/*
 * Fills a hero page from the records the server sent, since the hero need not be among the
 * player's own. All of it happens in the factory: the hero's record is stored first, then facts,
 * picture, equipment and spirit are shown from it and from the rest of the answer. The skill and
 * potential buttons later open dialogs from the same stored record.
 */
#include "Classes/Modules/Heroes/Character/Best/VHeroBest.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Character/Skills/VWHeroSkill.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/time/Actions.h"

namespace {

// Tags of the children in the layout, counted from 0. A place for equipment uses the first two,
// the spirit's place the first and the third.
enum WornTag { WornPicture, WornLevel, SpiritLight };

}  // namespace

// Extends the bindings of the sheet, which owns the parts that hero pages have in common.
const ViewBindings<VHeroBest> VHeroBest::bindings = {
    VHeroSheet::bindings,
    {
        {"m_Hero_EquipBack", &VHeroBest::m_Hero_EquipBack},
        {"m_pNodeGoblin", &VHeroBest::m_pNodeGoblin},
        {"m_pMenuItemPotential", &VHeroBest::m_pMenuItemPotential},
        {"onMenuSkill", &VHeroBest::onMenuSkill},
        {"onMenuPotential", &VHeroBest::onMenuPotential},
        {"onButtonBack", &VHeroBest::popScene, PressSound{"higher.mp3"}},
    }};

Ref<VHeroBest> VHeroBest::createFromCCB(const JsonValue& info, const std::string& key) {
    const auto page = loadView<VHeroBest>("char_best");
    if (!page) return nullptr;
    // Set before showEquipment(), which reads the worn slots from it.
    page->m_hero = info["samurai"][key];
    const HeroFacts facts = HeroFacts::ofInfo(info, key);
    page->showFacts(facts);
    page->showSinglePicture();
    page->showEquipment(info["equip"]);
    page->showSpirit(HeroFacts::spiritIn(info, key));
    // An ordinary hero gets the button at all, and it is ready from the gate's level on, measured
    // by the level in the hero's facts.
    at(page->m_pMenuItemPotential)
        .visible(HeroTypes::offOfId(facts.id) == HeroTypes::Ordinary)
        .ready(facts.level >= Gates::Potential.level());
    return page;
}

void VHeroBest::showEquipment(const JsonValue& pieces) {
    constexpr int Treasure = 4;  // It has no level.
    for (int slot = 1; slot <= Treasure; ++slot) {
        // Two steps lead to a piece: the hero's "equip" maps a slot such as "2" to the key of a
        // piece, and that key finds its record among the owner's pieces.
        const JsonValue& piece = pieces[m_hero["equip"][std::to_string(slot)].textView()];
        const At place = at(m_Hero_EquipBack, slot);
        place.child(WornLevel)
            .visible(!piece.isNull() && slot != Treasure)
            .text(MLanguage::getString("%1%级", {piece["level"].asInt()}));
        // An empty slot has no "eid"; it is skipped, so the layout's own picture stays.
        if (const std::string id = piece["eid"].asText(); !id.empty())
            showFramed(place.child(WornPicture), MEquip::pictureOfId(id), MEquip::starnumOfId(id));
    }
}

void VHeroBest::showSpirit(const JsonValue& spirit) {
    const At place = at(m_pNodeGoblin).visible(HeroTypes::offOfId(shownType()) < HeroTypes::ExpCard);
    // The picture is replaced if a spirit is worn; otherwise the layout's own stays.
    if (!spirit.isNull()) place.child(WornPicture).picture(MGoblin::pathIconOfId(spirit["sid"].asText()));
    place.child(SpiritLight).visible(spirit.isNull() && MGoblin::hasIdleGoblin()).run(act::blink(0.5, 128));
}

void VHeroBest::onMenuSkill() {
    // Built from the record and not from a key, because a key is looked up among the player's own
    // heroes.
    if (const auto dialog = VWHeroSkill::createFromCCBOfRecord(m_hero))
        dialog->addTo(this, {}, {.zOrder = 101});
}

void VHeroBest::onMenuPotential() {
    if (const auto dialog = VWPotentialHeroBest::createFromCCB(m_hero))
        dialog->addTo(this, {}, {.zOrder = 101});
}

const ViewBindings<VWPotentialHeroBest> VWPotentialHeroBest::bindings = {
    {"m_pHpBarBack", &VWPotentialHeroBest::m_pHpBarBack},
    {"m_pAttBarBack", &VWPotentialHeroBest::m_pAttBarBack},
    {"m_pDefBarBack", &VWPotentialHeroBest::m_pDefBarBack},
    {"m_Pot_hp", &VWPotentialHeroBest::m_Pot_hp},
    {"m_Pot_attack", &VWPotentialHeroBest::m_Pot_attack},
    {"m_Pot_defense", &VWPotentialHeroBest::m_Pot_defense},
    {"onMenuClose", &VWPotentialHeroBest::exit},
};

// The inherited PotentialBars fills the bars; this class adds the dialog around them and the
// bindings for its nodes.
Ref<VWPotentialHeroBest> VWPotentialHeroBest::createFromCCB(const JsonValue& hero) {
    const auto dialog = loadView<VWPotentialHeroBest>("char_potential_best");
    if (dialog) dialog->showPotentialOf(hero);
    return dialog;
}
