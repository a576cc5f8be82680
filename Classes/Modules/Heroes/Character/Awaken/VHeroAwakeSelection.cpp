/*
 * One grid serves two tasks, told apart by whether m_heroKey is empty. Without a hero it lists
 * those that can be awakened and opens the awakening of the one tapped; with one it lists what may
 * be spent on that hero and passes the tapped key to m_picked. The mode picks the form, the list
 * and the way back, so the key has to be set before the page is entered.
 */
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwakeSelection.h"

#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VHeroAwakeSelection> VHeroAwakeSelection::bindings = {};

Ref<VHeroAwakeSelection> VHeroAwakeSelection::createForMaterials(Key hero, ForView<std::string> picked) {
    const auto page = createFromCCB();
    if (!page) return nullptr;
    page->m_heroKey = hero;
    page->m_picked = std::move(picked);
    return page;
}

void VHeroAwakeSelection::onEnter() {
    HeroGrid::onEnter();
    if (!isFirstEntry()) return;
    if (listsMaterials())
        return showHeroGrid({.title = "选择觉醒素材",
                             .ground = "awakening",
                             .emptyPicture = "heroes",
                             .emptyText = "材料不足，觉醒需要同名武将或对应的灵犬",
                             .canHold = true});
    Form form = formOf("选择觉醒武将", "awake", AllOrders, MHero::AwakeDesc);
    form.choiceSound = "slide.mp3";
    showHeroGrid(std::move(form));
}

MHero::Keys VHeroAwakeSelection::listKeys() {
    return listsMaterials() ? MHero::awakeMaterials(m_heroKey)
                            : MHero::awakeHeros(filter(), AllOrders[order()]);
}

void VHeroAwakeSelection::onMenuSelect(Key key) {
    if (!listsMaterials()) return MHero::instance()->showAwake(key);
    // A material is spent for good, so one that is busy or locked is refused with a word and the
    // page stays open.
    if (MHero::statusOfKey(key) != MHero::Free) return toast("该武将在使用中!");
    if (MHero::isCardUsing(key)) return toast("该武将已锁定!");
    // The key is handed over before the page is popped, while this page and its callback still
    // exist.
    m_picked(key);
    popScene();
}

void VHeroAwakeSelection::onMenuBack() { listsMaterials() ? popScene() : goHome("house"); }
