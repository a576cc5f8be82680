/*
 * Shows a chest with up to three buttons and reports the chosen way of opening it. A key in the
 * bag is reported at once; a lacking one leads to the store's price, a question and a purchase,
 * after which only the counts are refreshed. Choosing neither opens the chest nor takes anything
 * here: the owner calls open() when it is time, and the chest then plays its opening and removes
 * itself. The owner also times its steps by StandsAfter and OpensIn.
 */
#include "Classes/Modules/Adventure/Drift/Walk/DriftChest.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

// Positions of the children within a key button, in the order the layout has them.
enum KeyButton { KeyPicture, KeyCaption };

struct ChestLook {
    std::string chest, key;
};

ChestLook lookOfChest(const std::string& key) {
    if (key == "item_9004") return {"ui/drift/chest_1", "ui/drift/kx_m.png"};
    if (key == "item_9003") return {"ui/drift/chest_2", "ui/drift/kx_y.png"};
    // Any other key gets this look, an empty one too; in that case create() hides the key's
    // button.
    return {"ui/drift/chest_3", "ui/drift/kx_j.png"};
}

void showKey(At button, const std::string& item) {
    button.child(KeyCaption).text(MItem::nameOfId(item) + 'x' + std::to_string(MBag::countOfId(item)));
    // A key the player lacks is dimmed but can still be pressed, since pressing it leads to the
    // offer to buy.
    button.child(KeyPicture).opacity(MBag::countOfId(item) > 0 ? 255 : 128);
}

}  // namespace

const ViewBindings<DriftChest> DriftChest::bindings = {
    {"m_pSpriteChest", &DriftChest::m_pSpriteChest},
    {"m_pNodeKeys", &DriftChest::m_pNodeKeys},
    {"m_pMenuItemMaster", &DriftChest::m_pMenuItemMaster},
    {"m_pMenuItemKey", &DriftChest::m_pMenuItemKey},
    {"m_pMenuItemHammer", &DriftChest::m_pMenuItemHammer},
    {"openChestMaster", &DriftChest::openChestMaster},
    {"openChestAppropriate", &DriftChest::openChestAppropriate},
    {"openChestHammer", &DriftChest::openChestHammer},
};

Ref<DriftChest> DriftChest::create(const std::string& key, int energy,
                                   std::function<void(const std::string&)> chosen) {
    const Ref<DriftChest> chest = loadView<DriftChest>("drift_chest");
    // Null goes back to the caller, which has to check for it.
    if (!chest) return chest;
    const ChestLook look = lookOfChest(key);
    chest->m_key = key;
    chest->m_openPicture = look.chest + "_open.png";
    chest->m_chosen = std::move(chosen);
    at(chest->m_pSpriteChest).picture(look.chest + ".png");
    at(chest->m_pMenuItemKey).visible(!key.empty()).child(KeyPicture).picture(look.key);
    // Without a known key the cost shows as "?", otherwise as a number, such as "精力-10". The
    // question mark is wrapped in TextArgument because a text and an int have no common type for
    // the conditional.
    at(chest->m_pMenuItemHammer, KeyCaption)
        .text(MLanguage::getString("精力-%1%", {key.empty() ? TextArgument("?") : energy}));
    // Needs m_key, so it comes after the fields are set.
    chest->showKeys();
    chest->appear();
    return chest;
}

void DriftChest::appear() {
    MSound::playSound("dialogue.mp3", 0.5);
    at(m_pSpriteChest)
        .scale(0)
        .run(act::sequence({act::wait(0.2), act::scaleTo(0.5, 1), act::moveBy(0.1, {0, -100})}));
    // The chest has settled after 0.8 seconds; the buttons show at 1.2 and reach full size at
    // 1.35, which is StandsAfter.
    at(m_pNodeKeys)
        .visible(false)
        .scale(0.3f)
        .run(act::sequence({act::wait(StandsAfter - 0.15), act::show(), act::scaleTo(0.15, 1)}));
}

void DriftChest::showKeys() {
    showKey(at(m_pMenuItemMaster), MDrift::MasterKey);
    showKey(at(m_pMenuItemKey), m_key);
}

void DriftChest::openChestMaster() { choose(MDrift::MasterKey, "master_key"); }

void DriftChest::choose(const std::string& item, const std::string& way) {
    if (MBag::countOfId(item) > 0) return m_chosen(way);
    // The price is read in offerKey(), so the store's information has to arrive first.
    MStore::requestStoreInfo({this, [item](DriftChest& chest) { chest.offerKey(item); }});
}

void DriftChest::offerKey(const std::string& item) {
    const Element price = MStore::costOfGood(item);
    // No price means that the store does not offer this key, so there is nothing to ask.
    if (price.type == Element::None) return toast("钥匙不足");
    const std::string currency = Element::nameOfType(price.type);
    const std::string question =
        MLanguage::getString("是否花费 %1%%2% 购买一个%3%", {currency, price.count, MItem::nameOfId(item)});
    const auto buy = [item](ForView<> paid) { MStore::buy(item, 1, paid); };
    // Refreshes the counts but does not open the chest: the player chooses again, now with the key
    // in the bag.
    const ForView<> bought{this, [](DriftChest& chest) { chest.showKeys(); }};
    // Diamonds go through spendDiamonds(), which is told to put the question itself. For other
    // currencies the balance is checked and the question asked here.
    if (price.type == Element::Gold)
        return spendDiamonds({.price = price.count,
                              .question = question,
                              .place = "漂流",
                              .reason = "購買箱子鑰匙",
                              .asksFirst = true},
                             buy, bought);
    if (price.owned() < price.count) return toast(MLanguage::getString("%1%数量不足", {currency}));
    confirm(question, [=] { buy(bought); });
}

void DriftChest::open() {
    MSound::playSound("chest_one.mp3");
    // Stopped first, as the buttons may still be on their way in and would show themselves again.
    at(m_pNodeKeys).stop().visible(false);
    const auto spring = [this] {
        at(m_pSpriteChest).picture(m_openPicture);
        playEffect(this, lightAt("download/animates/chess/search", m_pSpriteChest->position(), 1));
    };
    // The lid springs open after 0.4 seconds, and the chest has faded by 1.7, just before the
    // whole node is removed at 1.8.
    at(m_pSpriteChest)
        .run(act::sequence({act::shake(0.4, 6, 2), act::call(spring), act::wait(1), act::fadeOut(0.3)}));
    run(act::sequence({act::wait(OpensIn), act::remove()}));
}
