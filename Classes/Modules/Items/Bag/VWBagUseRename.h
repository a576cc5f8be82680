#pragma once

#include "Classes/Modules/Items/Bag/VWBagUse.h"

// Uses a card that renames the player or their guild. Which names are allowed is for the server to say; after
// a refusal the dialog is still there for another try.
class VWBagUseRename : public VWidget {
public:
    static Ref<VWBagUseRename> createFromCCB(const std::string& id, MBagUseDelegate delegate);

    VWBagUseRename() : VWidget(modalDialog()) {}
    static const ViewBindings<VWBagUseRename> bindings;

private:
    void onMenuUse();
    void onMenuCancel();
    void rename(const std::string& name);

    Ref<Sprite> m_pNodeImage;
    Ref<Label> m_pLabelName, m_pLabelRemain;
    Ref<EditBox> m_pEditBox;
    std::string m_id;
    MBagUseDelegate m_delegate;
};
