#include "Classes/Modules/Tasks/Task/VWTaskReward.h"

#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"

const ViewBindings<VWTaskReward> VWTaskReward::bindings = {
    {"m_pNodeAwards", &VWTaskReward::m_pNodeAwards},
    {"onMenuSearch", &VWTaskReward::exit},
};

std::vector<Element> VWTaskReward::oneOfEachKind(const JsonValue& reward) {
    std::vector<Element> elements;
    for (const auto& [kind, amount] : reward.members()) {
        JsonValue last = amount;
        for (const auto& [id, count] : amount.members()) last = JsonValue::object({{id, count}});
        const Element element = Element::elementOfData(JsonValue::object({{kind, last}}));
        if (element.type != Element::None) elements.push_back(element);
    }
    return elements;
}

void VWTaskReward::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry() || !m_pNodeAwards) return;
    for (const Element& element : oneOfEachKind(value()["reward"])) {
        const Ref<Node> cell = SceneFile::load("mission_award_cell.ccbi");
        if (auto* picture = at(cell, 0).as<VWElement>()) picture->setElement({element.type, element.id, 1});
        at(cell, 1).text(element.name());
        at(cell, 2).text("x" + std::to_string(element.count));
        m_pNodeAwards->addChild(cell);
    }
}
