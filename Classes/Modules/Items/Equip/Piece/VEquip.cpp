/*
 * Fills the two pages of equipment details, one for a piece the player owns and one for a kind in
 * the handbook. Both put an EquipStand on m_Equip_Pic and write the common facts through
 * showFacts; the stand's `turned` reloads them for each piece turned to. The owned piece is
 * followed by key, as its level, gems and wearer can change while the page is open. The handbook
 * page works with ids and a fixed level.
 */
#include "Classes/Modules/Items/Equip/Piece/VEquip.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Items/EquipCard.h"

namespace {

constexpr int HandbookLevel = 60;
constexpr int NoHolesTag = 0;  // Beside the holes, which have their numbers.
enum DetailsHoleTag { DetailsGem, DetailsEffect };

}  // namespace

const ViewBindings<EquipDetails> EquipDetails::bindings = {
    {"m_Equip_Pic", &EquipDetails::m_Equip_Pic},   {"m_Equip_Lv", &EquipDetails::m_Equip_Lv},
    {"m_Equip_Type", &EquipDetails::m_Equip_Type}, {"m_Equip_PropValue", &EquipDetails::m_Equip_PropValue},
    {"m_Equip_desc", &EquipDetails::m_Equip_desc}, {"m_career_Back", &EquipDetails::m_career_Back},
};

// The caller brings the level as finished text and the value already reckoned, as an owned piece
// has its own level and a handbook entry has none.
void EquipDetails::showFacts(const std::string& id, const std::string& level, int value) {
    const Color color = MEquip::fontColorOfId(id);
    at(m_Equip_Lv).text(level).color(color);
    at(m_Equip_Type).text(EquipGem::nameOfEquipType(MEquip::typeOfId(id))).color(color);
    at(m_Equip_PropValue).text(MEquip::propTextOfId(id, value)).color(color);
    at(m_Equip_desc).text(MEquip::descOfId(id));
    showCareers(m_career_Back.get(), id, 48);
}

// The shared bindings are passed in first, so the labels of EquipDetails are bound on this page as
// well.
const ViewBindings<VEquip> VEquip::bindings(EquipDetails::bindings,
                                            {
                                                {"m_Equip_HeroBack", &VEquip::m_Equip_HeroBack},
                                                {"m_gem_Back", &VEquip::m_gem_Back},
                                                {"m_pMenuItemMosic", &VEquip::m_pMenuItemMosic},
                                                {"m_pMenuItemStren", &VEquip::m_pMenuItemStren},
                                                {"m_pMenuItemQiyue", &VEquip::m_pMenuItemQiyue},
                                                {"onMenuBack", &VEquip::onMenuBack, silent},
                                                {"onMenuStren", &VEquip::onMenuStren},
                                                {"onMenuMosic", &VEquip::onMenuMosic},
                                                {"onMenuQiyue", &VEquip::onMenuQiyue},
                                            });

void VEquip::onEnter() {
    EquipDetails::onEnter();
    // The stand, the lesson and the watchers are set up once. On a later entry, as after
    // strengthening, only the reload at the end runs.
    if (isFirstEntry()) {
        m_key = value()["equip"].asText();
        const auto turned = [this](const std::string& key) {
            // m_key must change before the reload, and the buttons read it too, so they act on the
            // piece now shown and not on the one the page was opened with.
            m_key = key;
            loadEquData();
        };
        EquipStand::addTo(m_Equip_Pic, {.current = m_key, .entries = equipsOf(value()), .turned = turned});
        // Strengthening and inlaying are offered only to those who came from the bag; elsewhere
        // the page just shows the piece.
        at(m_pMenuItemMosic).visible(isFromBag());
        at(m_pMenuItemStren).visible(isFromBag());
        Lesson::teach("piece", this, EquipPages::guide());
        followModel([this] { loadEquData(); });
        // The test reads m_key afresh, so it watches the piece turned to last. When that piece is
        // gone, a page from the bag goes back to the city and any other is popped.
        leaveWithout([this] { return MEquip::isExist(m_key); },
                     [this] { isFromBag() ? EquipPages::backToCity() : fadeAndPop(); });
    }
    loadEquData();
}

void VEquip::loadEquData() {
    showFacts(MEquip::idOfKey(m_key), MLanguage::getString("LV") + std::to_string(MEquip::levelOfKey(m_key)),
              MEquip::propValueOfKey(m_key));
    showWearer(m_Equip_HeroBack, m_key);
    loadGemData();
    // Treasures can't be strengthened; onMenuStren asks for the type again and tells the player
    // so.
    at(m_pMenuItemStren).ready(MEquip::typeOfKey(m_key) != MEquip::Treasure);
    // The button opens the gems set in this piece, so it is ready only if there is at least one.
    at(m_pMenuItemQiyue).ready(!MEquip::gemsOfKey(m_key).empty());
}

void VEquip::loadGemData() {
    // Holes are numbered from 1 and their places are tagged alike, which leaves tag 0 for the note
    // that the piece has no holes.
    for (int number = 1; number <= MEquip::HoleCount; ++number) {
        const EquipHole hole = MEquip::holeOfKey(m_key, number);
        const At place = at(m_gem_Back, number).visible(hole.state != EquipHole::Absent);
        showSocket(place.child(DetailsGem), hole);
        // A filled hole tells its gem's effect, an empty one that nothing is set and a locked one
        // that it isn't open yet. An absent hole gets the last text too, but its place is hidden.
        place.child(DetailsEffect)
            .text(hole.state == EquipHole::Filled  ? hole.gem.effect()
                  : hole.state == EquipHole::Empty ? MLanguage::getString("未镶嵌")
                                                   : MLanguage::getString("未开启"));
    }
    at(m_gem_Back, NoHolesTag).visible(MEquip::holeNumOfKey(m_key) == 0);
}

void VEquip::onMenuBack() {
    // The binding is silent because the sound depends on where the page was opened from.
    MSound::playSound(isFromBag() ? "higher.mp3" : "back.mp3");
    isFromBag() ? EquipPages::showEquipBag() : fadeAndPop();
}

void VEquip::onMenuStren() {
    // The guide's step ends with the press itself, before the type is looked at, so a treasure
    // ends it as well.
    EquipPages::endGuideStep();
    if (MEquip::typeOfKey(m_key) == MEquip::Treasure) return toast("家宝不可以强化");
    EquipPages::quickEquipStren(m_key);
}

void VEquip::onMenuMosic() { EquipPages::quickEquipMosaic(m_key); }

void VEquip::onMenuQiyue() { MGem::showGemSelect(MEquip::gemsOfKey(m_key)); }

const ViewBindings<VEquipBaseInfo> VEquipBaseInfo::bindings(EquipDetails::bindings,
                                                            {
                                                                {"m_Equip_Tip", &VEquipBaseInfo::m_Equip_Tip},
                                                                {"onMenuBack", &VEquipBaseInfo::fadeAndPop},
                                                            });

void VEquipBaseInfo::onEnter() {
    EquipDetails::onEnter();
    // The facts of a kind don't depend on what the player owns, so coming back to this page needs
    // no reload.
    if (!isFirstEntry()) return;
    const std::string id = value()["equip"].asText();
    EquipStand::addTo(m_Equip_Pic, {.current = id,
                                    .entries = equipsOf(value()),
                                    .areKeys = false,
                                    .turned = [this](const std::string& next) { loadEquData(next); }});
    // The stand calls `turned` only when the entry changes, so the first one is loaded here.
    loadEquData(id);
}

void VEquipBaseInfo::loadEquData(const std::string& id) {
    // Treasures aren't strengthened and are labelled with level 1, all else with 60.
    const int level = MEquip::typeOfId(id) == MEquip::Treasure ? 1 : HandbookLevel;
    showFacts(id, std::to_string(level), MEquip::propValueAtLevel(id, HandbookLevel));
    at(m_Equip_Tip).text(MLanguage::getString("可镶嵌%1%块宝石", {MEquip::holeNumOfId(id)}));
}
