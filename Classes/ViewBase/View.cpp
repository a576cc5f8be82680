#include "Classes/ViewBase/View.h"

#include "libs/UI/UITool.h"

const JsonValue& View::JSON_NULL = Module::JSON_NULL;
const std::string& View::STRING_NULL = Module::STRING_NULL;

void View::updateData(const JsonValue& data) {
    if (!data.isNull()) Module::updateData(m_value, data);
}

void View::fadeIn(double seconds) { UITool::fadeInWith(this, seconds); }
void View::fadeOut(double seconds) { UITool::fadeOutWith(this, seconds); }

void View::onExit() {
    Layer::onExit();
    m_firstEntry = false;
}

void View::onGone(Node* parent) {
    if (auto* above = dynamic_cast<View*>(parent)) above->onChildExit(this, JsonValue(m_value));
}
