/*
 * Asks for a new name and spends a rename card on it. A press checks the text here for emptiness
 * and blanks, then asks for confirmation, and only a yes sends the request. The dialog exits when
 * the reply to a successful use arrives, not when the request is sent.
 */
#include "Classes/Modules/Items/Bag/VWBagUseRename.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/core/Text.h"
#include "libs/richtext/AsWritten.h"

namespace {
constexpr Color HintOnPaper{136, 122, 102};
}

const ViewBindings<VWBagUseRename> VWBagUseRename::bindings = {
    {"m_pNodeImage", &VWBagUseRename::m_pNodeImage},     {"m_pLabelName", &VWBagUseRename::m_pLabelName},
    {"m_pLabelRemain", &VWBagUseRename::m_pLabelRemain}, {"m_pEditBox", &VWBagUseRename::m_pEditBox},
    {"onMenuUse", &VWBagUseRename::onMenuUse},           {"onMenuCancel", &VWBagUseRename::onMenuCancel},
};

Ref<VWBagUseRename> VWBagUseRename::createFromCCB(const std::string& id, MBagUseDelegate delegate) {
    const Ref<VWBagUseRename> dialog = loadView<VWBagUseRename>("bag_use_rename");
    if (!dialog) return nullptr;
    dialog->m_id = id;
    dialog->m_delegate = std::move(delegate);
    showFramed(at(dialog->m_pNodeImage), MItem::pictureOfId(id), MItem::qualityOfId(id));
    at(dialog->m_pLabelName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    at(dialog->m_pLabelRemain).text(MLanguage::getString("剩余: %1%", {MBag::countOfId(id)}));
    // The box may be missing from the layout; onMenuUse() then reads an empty name and stops
    // there.
    if (dialog->m_pEditBox)
        dialog->m_pEditBox->setPlaceholder(MLanguage::getString("请输入新的名字"), HintOnPaper);
    return dialog;
}

void VWBagUseRename::onMenuUse() {
    const std::string name = m_pEditBox ? m_pEditBox->text() : "";
    if (name.empty()) return toast("名字不能为空");
    if (hasBlank(name)) return toast("名字不能包含空格");
    // The name is copied into the answer, so what is sent is what was confirmed, whatever the box
    // holds by then. It is shown as written, so that characters in it aren't taken for markup.
    confirm(MLanguage::getString("确认改名为: \n%1%", {asWritten(name)}),
            {this, [name](VWBagUseRename& self) { self.rename(name); }});
}

void VWBagUseRename::rename(const std::string& name) {
    // The name goes second in the list, after the 1. The delegate is told before the exit, while
    // the dialog still holds it.
    MBag::use(m_id, JsonValue::list({1, name}),
              {this, [](VWBagUseRename& self, const std::string& id, const JsonValue& data) {
                   self.m_delegate.used(id, data);
                   self.exit();
               }});
}

void VWBagUseRename::onMenuCancel() {
    // Emptied before the call, so a second press can't report the cancellation again.
    std::exchange(m_delegate, {}).canceled();
    exit();
}
