#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

// A chest on the walk, and the three ways to open it: the master key, its own key, or the hammer, which costs
// energy. A key that the player lacks is offered from the shop, and then has to be chosen again.
class DriftChest : public Node {
public:
    static constexpr double StandsAfter = 1.35, OpensIn = 1.8;

    // `chosen` hears what the server calls the way.
    static Ref<DriftChest> create(const std::string& key, int energy,
                                  std::function<void(const std::string&)> chosen);
    static const ViewBindings<DriftChest> bindings;

    void open();  // And leave.
    Node* hammer() const { return m_pMenuItemHammer; }

private:
    void appear();
    void showKeys();
    void choose(const std::string& item, const std::string& way);
    void offerKey(const std::string& item);
    void openChestMaster();
    void openChestAppropriate() { choose(m_key, m_key); }
    void openChestHammer() { m_chosen("energy"); }

    Ref<Sprite> m_pSpriteChest;
    Ref<Node> m_pNodeKeys;
    Ref<UIMenuItemImage> m_pMenuItemMaster, m_pMenuItemKey, m_pMenuItemHammer;
    std::string m_key, m_openPicture;
    std::function<void(const std::string&)> m_chosen;
};
