/*
 * Keeps the icons in a row of slots in step with a fighter's buffs, and posts a tip when one is
 * touched. Each call of fillSlots first clears the slots whose buff has gone, then fills free
 * ones, so a slot given up can be used again in the same call.
 */
#include "Classes/Battle/Field/Units/BufferIcon.h"

#include <algorithm>

#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "engine/input/Touch.h"

const ViewBindings<BufferIcon> BufferIcon::bindings = {{"m_Frame", &BufferIcon::m_Frame}};

void BufferIcon::fillSlots(Node* slots, const BattleHero& hero) {
    constexpr int IconTag = 1;
    if (!slots) return;
    const auto& places = slots->children();
    const auto buffIn = [](const Ref<Node>& slot) {
        const BufferIcon* icon = slot->childAs<BufferIcon>(IconTag);
        return icon ? std::string_view(icon->m_buff) : "";
    };
    for (const Ref<Node>& slot : places)
        if (!hero.state().canAct() || !hero.findBuff(buffIn(slot))) slot->removeChild(IconTag);
    if (!hero.state().canAct()) return;

    for (const rules::Buffer& buff : hero.buffs()) {
        // An icon that is there is left as it is, with its old effect. A buff changes its picture
        // because BattleHero::addBuff removes the old one first, which clears the slot.
        if (std::ranges::find(places, buff.name, buffIn) != places.end()) continue;
        const auto free = std::ranges::find(places, "", buffIn);
        const std::string picture = MCondition::instance()->bufOfIcon(buff.effectType);
        if (free == places.end() || picture.empty()) continue;
        const Ref<BufferIcon> icon = loadView<BufferIcon>("buffer_icon.ccbi");
        if (!icon || !icon->m_Frame) return;
        icon->m_buff = buff.name;
        icon->m_effect = buff.effectType;
        icon->m_Frame->setPicture(picture);
        // Fits the picture to the icon's width: 60 in an icon of 30 gives 0.5. The 1 guards
        // against dividing by a width of 0.
        icon->m_Frame->setScale(icon->size().width / std::max(1.f, icon->m_Frame->size().width));
        icon->setTouchPriority(-1);
        icon->setSwallowsTouches(true);
        icon->setTouchEnabled(true);
        (*free)->addChild(icon, 1, IconTag);
    }
}

bool BufferIcon::touchBegan(Touch& touch) {
    if (!isVisibleInTree() || !isInside(touch)) return false;
    const Rect box = worldBox();
    BattleEvent::Tip.post(MCondition::instance()->bufOfDes(m_effect), box.middle().x, box.top() + box.height);
    return true;
}
