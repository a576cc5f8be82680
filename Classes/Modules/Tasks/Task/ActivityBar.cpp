#include "Classes/Modules/Tasks/Task/ActivityBar.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UITool.h"
#include "libs/UI/UITouchableItem.h"

namespace {

enum BoxPart { BoxHalo, BoxChest, BoxCaption };

bool isBoxDue(int box) { return MTask::isActiveRewardEnable(box) && !MTask::isActiveRecieved(box); }

}  // namespace

const ViewBindings<ActivityBar> ActivityBar::bindings = {
    {"m_pNodeHuoyue", &ActivityBar::m_pNodeHuoyue},   {"m_pNodePreview", &ActivityBar::m_pNodePreview},
    {"m_pNodeAwards", &ActivityBar::m_pNodeAwards},   {"m_pNodeGlow", &ActivityBar::m_pNodeGlow},
    {"m_pLabelPoints", &ActivityBar::m_pLabelPoints}, {"m_pSpriteBar", &ActivityBar::m_pSpriteBar},
};

void ActivityBar::onLoaded() {
    m_bar = makeBar(m_pSpriteBar);
    playEffect(
        m_pNodeGlow,
        {.folder = "download/animates/city/", .name = "potential", .blend = LightBlend, .loops = true});
    for (int box = 1; box <= MTask::Boxes; ++box) {
        Node* holder = at(m_pNodeHuoyue, box).node();
        if (!holder) continue;
        playEffect(
            at(holder, BoxHalo).node(),
            {.folder = "download/animates/city/", .name = "challenges", .blend = LightBlend, .loops = true});
        const auto area = UITouchableItem::createArea(
            {112, 104}, {.began = [=, this](UITouchableItem&) { preview(box); },
                         .tapped = [=, this](UITouchableItem&) { open(box); },
                         .ended = [this](UITouchableItem&) { at(m_pNodePreview).visible(false); }});
        area->notes().member = "m_pBox" + std::to_string(box);
        holder->addChild(area);
    }
    refresh();
}

void ActivityBar::refresh() {
    constexpr int LeastForGlow = 5;
    at(m_pLabelPoints).text(MTask::activePoints());
    for (int box = 1; box <= MTask::Boxes; ++box) showBox(box);

    const int percent = MTask::percentOfActivity();
    if (percent == m_percent || !m_pSpriteBar) return;
    const double glide = m_percent >= 0 && percent > m_percent ? 0.8 : 0;
    m_percent = percent;
    fillBar(m_bar, percent, 100, glide);
    const Vec2 tip = m_pSpriteBar->position() + Vec2{m_pSpriteBar->size().width * percent / 100, 0};
    at(m_pNodeGlow).visible(percent > LeastForGlow).stop().run(act::moveTo(glide, tip));
}

void ActivityBar::showBox(int box) {
    const At holder = at(m_pNodeHuoyue, box);
    const bool isDue = isBoxDue(box), isOpened = MTask::isActiveRecieved(box);
    const std::string number = std::to_string(box);
    holder.child(BoxHalo).visible(isDue);
    const At chest = holder.child(BoxChest).stop().scale(1);
    chest.picture("ui/tasks/box_" + number + (isOpened ? "_open.png" : ".png"));
    if (isDue) chest.run(act::pulse());
    holder.child(BoxCaption)
        .text(isDue ? MLanguage::getString("领取") : MLanguage::getStringServer("task_active_" + number))
        .style(isDue      ? "good"
               : isOpened ? "muted"
                          : "plain");
}

void ActivityBar::preview(int box) {
    constexpr std::size_t Cells = 2;
    const Node* holder = at(m_pNodeHuoyue, box).node();
    if (isBoxDue(box) || !m_pNodeAwards || !m_pNodePreview) return;
    std::vector<Element> awards = Element::elementsOfData(MTask::rewardOfBox(box));
    awards.resize(std::min(awards.size(), Cells));
    m_pNodeAwards->removeAllChildren();
    addCells(m_pNodeAwards, awards, {.scale = 0.8f});
    UITool::walk(*m_pNodeAwards,
                 [](Node& part) { part.setTouchEnabled(false); });  // They lie over the tasks.
    at(m_pNodePreview).visible(true).place({holder->position().x, m_pNodePreview->position().y});
}

void ActivityBar::open(int box) {
    if (!isBoxDue(box)) return;
    MTask::gainActiveReward(box, {this, [box](ActivityBar& bar, const JsonValue& award) {
                                      playEffect(at(bar.m_pNodeHuoyue, box).node(),
                                                 lightAt("download/animates/turnplate/rotary_1", {0, 8}, 1));
                                      if (const auto gain = VWGain::createFromCCB(VWGain::Chest))
                                          gain->show(award, {.delay = ShowTime});
                                  }});
}
