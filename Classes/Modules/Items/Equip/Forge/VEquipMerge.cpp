/*
 * Shows one recipe and carries out its forging. The first entry reads the recipe and wires the
 * materials; after that loadEquipInfo() brings the figures up to date, on coming back, after a
 * sweep and after a forging. A tap on the forge button passes the checks in onMenuMerge(), goes to
 * Smithy, and its answer starts a chain of animations from afterMerge() through strike() to
 * showMergeMsg(). m_isStriking spans that chain and holds off a further forging.
 */
#include "Classes/Modules/Items/Equip/Forge/VEquipMerge.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Equip/Sources/VWRaidsItems.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Items/EquipCard.h"
#include "Classes/Widgets/Items/SmithyShow.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIHold.h"

namespace {

// Tags of the children within one material's place. The places themselves are tagged from 1 to
// Smithy::MaterialCount under m_Material_Back.
enum SlotTag { SlotMenu, SlotCount, SlotName };
// The three animations on the anvil share this point, so that they follow each other on one spot.
constexpr Vec2 AnvilPlace{395, 460};

}  // namespace

// The keys are names from the layout and must match it letter for letter; renaming a member here
// does not rename its key.
const ViewBindings<VEquipMerge> VEquipMerge::bindings = {
    {"m_pLabelTitle", &VEquipMerge::m_pLabelTitle},
    {"m_Equip_name", &VEquipMerge::m_Equip_name},
    {"m_Equip_Type", &VEquipMerge::m_Equip_Type},
    {"m_Equip_Prop", &VEquipMerge::m_Equip_Prop},
    {"m_Cur_FarmPoint", &VEquipMerge::m_Cur_FarmPoint},
    {"m_Con_FarmPoint", &VEquipMerge::m_Con_FarmPoint},
    {"m_Equip_Pic", &VEquipMerge::m_Equip_Pic},
    {"m_BoardBack", &VEquipMerge::m_BoardBack},
    {"m_turntable_Fire_Back", &VEquipMerge::m_turntable_Fire_Back},
    {"m_Material_Back", &VEquipMerge::m_Material_Back},
    {"m_career_Back", &VEquipMerge::m_career_Back},
    {"m_PropBack", &VEquipMerge::m_PropBack},
    {"m_Star_Back", &VEquipMerge::m_Star_Back},
    {"m_pMenuItemHero", &VEquipMerge::m_pMenuItemHero},
    {"m_pMenuItemMerge", &VEquipMerge::m_pMenuItemMerge},
    {"m_pWMenu", &VEquipMerge::m_pWMenu},
    {"onMenuBack", &VEquipMerge::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuHero", &VEquipMerge::onMenuHero},
    {"onMenuMerge", &VEquipMerge::onMenuMerge},
};

void VEquipMerge::onEnter() {
    VScene::onEnter();
    // Coming back, the recipe and the wiring still stand, so just the figures are read again.
    // Running the rest twice would add the gem tips and the spin once more.
    if (!isFirstEntry()) return loadEquipInfo();
    m_recipe = value()["id"].asText();
    // Has to be known before anything below: the words, the wiring of the materials and the
    // pictures all depend on it.
    m_isGem = Product::of(m_recipe).isGem;
    at(m_pLabelTitle).text(MLanguage::getString(m_isGem ? "宝石合成" : "装备锻造"));
    at(m_pMenuItemMerge, 0, 0).text(MLanguage::getString(m_isGem ? "合成" : "锻造"));
    // Hidden for gems, and also when the player came from a hero's page, to which the list already
    // keeps the way back.
    at(m_pMenuItemHero).visible(!m_isGem && !EquipPages::recipeChoice().heroPage);
    at(m_turntable_Fire_Back).run(act::spin(12));
    VWButton::layOn(m_pMenuItemMerge, "forging");
    wireMaterials();
    loadEquipInfo();
    if (!m_isGem) Lesson::teach("recipe", this, EquipPages::guide());
}

void VEquipMerge::updateData(const JsonValue& data) {
    VScene::updateData(data);
    loadEquipInfo();
}

void VEquipMerge::wireMaterials() {
    for (int slot = 1; slot <= Smithy::MaterialCount; ++slot) {
        const std::string id = Smithy::matelOfCompose(m_recipe, slot);
        // The card answers taps for equipment alone. For a gem it is disabled, and holding it
        // shows the tip made below instead.
        const At place = at(m_Material_Back, slot),
                 card = place.child(SlotMenu, 0).enabled(!id.empty() && !m_isGem);
        // A recipe may use fewer materials than there are places; the card of an unused one stays
        // disabled and unwired.
        if (id.empty()) continue;
        showFramed(card, MItem::pictureOfId(id), MItem::qualityOfId(id));
        // The id is captured by value, since the handler runs long after this loop.
        card.pressed([this, id] { VWRaidsItems::showFor(id, {}, this); });
        place.child(SlotName).text(MItem::nameOfId(id));
        // The tip is for gems, and needs a place in the layout to be held on.
        if (!m_isGem || !place) continue;
        const Ref<Node> tip = SceneFile::load("forge_material_tip");
        at(tip, 0).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
        at(tip, 1).text(MItem::descOfId(id));
        addChild(tip);
        showWhileHeld(card.node(), tip);
    }
}

void VEquipMerge::loadEquipInfo() {
    const Amount points = MPlayerData::farmPoint(), cost = Smithy::farmPointOfCompose(m_recipe);
    showProduct(Product::of(m_recipe));
    // Half transparent while something is lacking. The button is dimmed by the same test, but a
    // tap on it is still checked in onMenuMerge(), which tells the reason.
    at(m_Equip_Pic).opacity(shortageOf(m_recipe) ? 128 : 255);
    at(m_pMenuItemMerge).ready(!shortageOf(m_recipe));
    showShortage(at(m_Cur_FarmPoint).text(points), points < cost);
    at(m_Con_FarmPoint).text(cost);
    loadMaterialData();
}

void VEquipMerge::showProduct(const Product& product) {
    const Color color = colorOfQuality(product.stars);
    at(m_Equip_Pic)
        .picture(m_isGem ? MItem::imageOfId(m_recipe) : MEquip::imageOfId(m_recipe))
        .scale(m_isGem ? 1.3f : 1);
    if (m_isGem) frame(at(m_Equip_Pic), MItem::qualityOfId(m_recipe));
    at(m_BoardBack).color(color);
    at(m_Equip_name).text(product.name + "x" + std::to_string(product.held)).color(color);
    at(m_Equip_Type).text(product.slot);
    // Equipment reads like "攻击值 + 20", a gem like "攻击+20". Without an amount, as with a gem's
    // skill, the stat stands alone.
    const std::string plus = m_isGem ? "+" : MLanguage::getString("值 + ");
    at(m_Equip_Prop)
        .text(product.amount > 0 ? product.stat + plus + std::to_string(product.amount) : product.stat);
    at(m_career_Back).parent().visible(!m_isGem);
    showCareers(m_career_Back.get(), m_recipe, 48);
    // The stars are optional in the layout, hence the test.
    if (m_Star_Back) m_Star_Back->setGrade(product.stars);
}

void VEquipMerge::loadMaterialData() {
    // Places with nothing needed are left as they are. Called by itself from afterMerge(), this
    // renews the counts while the product's own figures wait for the end of the show.
    for (int slot = 1; slot <= Smithy::MaterialCount; ++slot)
        if (const ItemStack needed = Smithy::materialOfCompose(m_recipe, slot); needed.count > 0)
            showNeed(at(m_Material_Back, slot, SlotCount).visible(true).child(0), MBag::countOfId(needed.id),
                     needed.count);
}

// True when the product has somewhere to go: gems go to the item bag, equipment to its own. When
// full, it asks whether to tidy up and returns false whatever the player answers, so the forging
// has to be tapped again.
bool VEquipMerge::hasRoom() {
    if (!(m_isGem ? MBag::isFull() : MEquip::isFull())) return true;
    ask({.body = m_isGem ? "物品包裹已满，请先整理" : "装备包裹已满，请先整理",
         .cancel = "确定",
         .ok = "整理"},
        {this, [](VEquipMerge& page, bool tidies) {
             if (tidies) page.m_isGem ? MBag::instance()->showView() : EquipPages::showEquipBag();
         }});
    return false;
}

void VEquipMerge::onMenuMerge() {
    EquipPages::endGuideStep();
    // Noted before the request goes out, so that afterMerge() acts on the lesson as it stood at
    // the tap.
    m_isGuided = !m_isGem && MTutorial::isForcing_duanzao_hecheng();
    // A full bag is reported before a shortage, and a tap during the show does nothing.
    if (m_isStriking || !hasRoom()) return;
    if (const char* shortage = shortageOf(m_recipe)) return toast(shortage);
    const ForView<> done{this, [](VEquipMerge& page) { page.afterMerge(); }};
    m_isGem ? Smithy::startGemCompose(m_recipe, done) : Smithy::startEquipCompose(m_recipe, done);
}

void VEquipMerge::afterMerge() {
    // Set before the animations start and cleared in showMergeMsg(), the last link of the chain.
    // If a link is added or removed, that end must still be reached, or the button stays dead.
    m_isStriking = true;
    loadMaterialData();
    flash(this, "animates/forge/forging_3", AnvilPlace);
    MSound::playSound("ore.mp3", 0.1);
    once(0.1, "strike", [this] { strike(); });
    if (m_isGuided) showMergeResultGuide();
}

void VEquipMerge::strike() {
    // Sparks fly just at the places that the recipe uses; an unused one has a count of 0.
    for (int slot = 1; slot <= Smithy::MaterialCount; ++slot)
        if (Smithy::matelNumOfCompose(m_recipe, slot) > 0)
            flash(at(m_Material_Back, slot).node(), "animates/forge/forging_1", {});
    // Each animation starts the next when it ends: forging_4, then forging_2, then the message.
    flash(this, "animates/forge/forging_4", AnvilPlace,
          [this] { flash(this, "animates/forge/forging_2", AnvilPlace, [this] { showMergeMsg(); }); });
}

void VEquipMerge::showMergeMsg() {
    m_isStriking = false;
    // Not until now do the number held, the farm points and the button show the result, so that
    // they don't give it away during the show.
    loadEquipInfo();
    toast(MLanguage::getString("恭喜你成功合成了“%1%”", {Product::of(m_recipe).name}));
}

void VEquipMerge::showMergeResultGuide() {
    // Two steps on the page's own guide, as the shared one was ended by the tap. The first lights
    // the stats and goes on by its ok button; the second lets the player touch the menu's button
    // to the city, or lights nothing if the page has no menu.
    constexpr Vec2 Below = VWTutorialNPC::POS_TEXT_MIDDLE_DOWN;
    m_guide.start({{.lit = m_PropBack,
                    .speech = guideSays(
                        "yd_dz_5", {.text = Below, .ok = {640, 50}, .then = [this] { m_guide.next(); }})},
                   {.lit = m_pWMenu ? m_pWMenu->cityButton() : nullptr,
                    .clickable = true,
                    .pointer = GuideStep::Up,
                    .seat = 9,
                    .speech = guideSays("yd_dz_4", {.text = Below})}});
}

void VEquipMerge::onMenuHero() { MHero::instance()->showHeroBag(); }

void VEquipMerge::onMenuBack() { EquipPages::backToRecipes(m_isGem); }
