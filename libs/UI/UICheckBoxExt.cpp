/*
 * A check box built from a scene file, whose named nodes the bindings tie to the members. Whether
 * it is ticked is kept nowhere but in the visibility of the mark.
 */
#include "libs/UI/UICheckBoxExt.h"

#include "engine/At.h"

const ViewBindings<UICheckBoxExt> UICheckBoxExt::bindings = {
    {"m_pLabelDesc", &UICheckBoxExt::m_pLabelDesc},
    {"m_pSpriteBg", &UICheckBoxExt::m_pSpriteBg},
    {"m_pSpriteCheck", &UICheckBoxExt::m_pSpriteCheck},
};

Ref<UICheckBoxExt> UICheckBoxExt::createFromCCB(Toggled toggled, const Look& look) {
    Ref<UICheckBoxExt> box = loadView<UICheckBoxExt>("checkBox.ccbi");
    if (!box) return nullptr;
    box->m_toggled = std::move(toggled);
    box->initAllData(look);
    box->setTouchPriority(-128);
    box->setTouchEnabled(true);
    return box;
}

void UICheckBoxExt::initAllData(const Look& look) {
    // The text is set even when it is empty, while a picture changes only if the look lends one.
    at(m_pLabelDesc).text(look.text);
    if (m_pSpriteBg && look.box) m_pSpriteBg->setPicture(look.box->picture());
    if (m_pSpriteCheck && look.mark) m_pSpriteCheck->setPicture(look.mark->picture());
}

void UICheckBoxExt::isShowCheck(bool checked) { at(m_pSpriteCheck).visible(checked); }

void UICheckBoxExt::touchEnded(Touch& touch) {
    // touchBegan takes each touch wherever it lands, so the place is tested only here, when the
    // finger lifts.
    if (!isVisibleInTree() || !m_pSpriteBg || !m_pSpriteCheck || !m_pSpriteBg->isInside(touch)) return;
    // The callback may remove the box; this keeps it alive until the call is over.
    const Ref<UICheckBoxExt> keep(this);
    const bool checked = !m_pSpriteCheck->isVisible();
    // Set before the callback, which can therefore overrule it with isShowCheck.
    isShowCheck(checked);
    if (m_toggled) m_toggled(*this, checked);
}
