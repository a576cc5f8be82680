#pragma once

#include <string>

#include "Classes/Modules/Entry/GameServer/AssetsManager.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class Bar;

// Lies over the server list while the resources are updated and the tables loaded. Asks before a large
// download over a phone network, shows how far it is, and offers a new try after every failure. What fails or
// is declined again can be left for the login.
class VUpdateLayer : public VWidget, public AssetsManagerDelegateProtocol {
public:
    static Ref<VUpdateLayer> createFromCCB() { return loadView<VUpdateLayer>("login_update.ccbi"); }
    static const ViewBindings<VUpdateLayer> bindings;

    VUpdateLayer() : VWidget({.swallow = true}) {}

    void onEnter() override;
    void onEnterFinished() override;
    void onExit() override;

    void onError(AssetsManager::ErrorCode code, const std::string& text) override;
    void onProgress(double percent) override;
    void onProgress_uncompress(int entriesDone, int entriesAll) override;
    void onSuccess() override;
    void showLoading(int loaded);  // So many managers have their tables.

private:
    using ErrorCode = AssetsManager::ErrorCode;

    void begin();
    void tryAgain();
    void askToUseThePhoneNetwork();
    std::string captionOfDecline();
    void decline();
    void loadTables();
    std::string messageOf(ErrorCode code, const std::string& text) const;
    void showBar(double percent);
    void showDownload(double percent);
    void showHint();
    void refreshWords();

    Ref<Label> pProgressLabel;
    Ref<Label> pWordsLabel;
    Ref<Sprite> m_pSpriteProgress;  // Gives the bar its picture and place.
    Ref<Bar> m_bar;
    Ref<Node> m_runner;
    Ref<AssetsManager> m_manager;
    JsonValue m_hints;
    int m_hint = 1;
    int m_failures = 0;
    bool m_isRepair = false;  // Or has the server newer files?
};
