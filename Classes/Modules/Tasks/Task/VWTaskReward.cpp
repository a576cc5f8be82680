/*
 * Fills the dialog that shows what a task gives. On first entry the reward is cut down to one
 * element per kind; up to three are laid side by side, and more go into a list that scrolls
 * sideways. Both ways fill their cells through the same helper.
 */
#include "Classes/Modules/Tasks/Task/VWTaskReward.h"

#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"
#include "libs/UI/scrolling/UITable.h"

namespace {

constexpr std::size_t MostInRow = 3;

// Both cell files must keep this order of children: picture, name, count. The picture is given a
// count of 1, since the label shows the real one.
void showReward(At cell, const Element& reward) {
    if (auto* picture = cell.child(0).as<VWElement>()) picture->setElement({reward.type, reward.id, 1});
    cell.child(1).text(reward.name());
    cell.child(2).text("x" + std::to_string(reward.count));
}

}  // namespace

const ViewBindings<VWTaskReward> VWTaskReward::bindings = {
    {"m_pNodeAwards", &VWTaskReward::m_pNodeAwards},
    {"onMenuSearch", &VWTaskReward::exit},
};

std::vector<Element> VWTaskReward::oneOfEachKind(const JsonValue& reward) {
    std::vector<Element> elements;
    for (const auto& [kind, amount] : reward.members()) {
        JsonValue last = amount;
        // Each pass overwrites the one before: {"a": 2, "b": 5} leaves {"b": 5}. An amount without
        // members stays as it is.
        for (const auto& [id, count] : amount.members()) last = JsonValue::object({{id, count}});
        const Element element = Element::elementOfData(JsonValue::object({{kind, last}}));
        if (element.type != Element::None) elements.push_back(element);
    }
    return elements;
}

void VWTaskReward::onEnter() {
    VWidget::onEnter();
    // Entering again must not add the cells a second time.
    if (!isFirstEntry() || !m_pNodeAwards) return;
    const std::vector<Element> rewards = oneOfEachKind(value()["reward"]);
    if (rewards.size() > MostInRow) return listAwards(rewards);
    for (const Element& reward : rewards) {
        const Ref<Node> cell = SceneFile::load("mission_award_cell.ccbi");
        showReward(at(cell), reward);
        m_pNodeAwards->addChild(cell);
    }
}

void VWTaskReward::listAwards(const std::vector<Element>& rewards) {
    constexpr Size Room{568, 214};
    constexpr float Columns = 3.5;  // Half a one tells that there are more.
    // The callbacks copy the rewards, because the vector in onEnter is gone before the list is
    // done with them.
    const Ref<UITable> list =
        UITable::create({.size = Room,
                         .cell = {Room.width / Columns, Room.height},
                         .columns = UITable::OneRow,
                         .count = [=] { return rewards.size(); },
                         .file = "mission_award_narrow",
                         .fill = [=](At cell, int i) { showReward(cell, rewards[i]); }});
    list->addTo(m_pNodeAwards->parent(), {0, 15});
}
