/*
 * Hands font, size, box and alignment to the label when it is made, then sets its colour and
 * outline, so callers get a finished label from one Look.
 */
#include "Classes/Battle/Field/StrokeLabel.h"

Ref<Label> StrokeLabel::createLabel(std::string_view text, const Look& look) {
    Ref<Label> label = make<Label>(text, Label::Style{.font = look.font,
                                                      .size = look.size,
                                                      .box = look.box,
                                                      .alignX = look.alignX,
                                                      .alignY = look.alignY});
    label->setColor(look.color);
    label->setOutline({look.outline, look.width});
    return label;
}
