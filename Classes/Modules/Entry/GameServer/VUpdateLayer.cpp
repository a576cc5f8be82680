/*
 * Drives an update from the first question to the loaded tables. Entering builds the bar and the
 * hints; then begin starts the AssetsManager, at once on WiFi or after the player agrees, and the
 * manager reports back through onProgress, onProgress_uncompress, onSuccess and onError. Success
 * and a declined repair both end in loadTables, while an error opens a dialog that leads to
 * tryAgain or decline. That dialog hangs on the director's overlay and not on this page, so it is
 * found by its tag and has to be closed when the page goes.
 */
#include "Classes/Modules/Entry/GameServer/VUpdateLayer.h"

#include <algorithm>

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Dialogs/VWConfirm.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "engine/At.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

constexpr int ErrorTag = 4344;
constexpr Vec2 RunnerStart{207, 260};
// Key of the percentage reached last, kept on the device so that the bar starts there the next
// time; a success puts it back to 0.
constexpr const char* LastPercent = "percent_progress";

std::string filled(const char* text, const std::vector<TextArgument>& arguments) {
    return formatPrintf(MLanguage::getString(text), arguments);
}

Node* shownError() {
    Node* const overlay = Director::instance().overlay();
    return overlay ? overlay->child(ErrorTag) : nullptr;
}

// The cast of a null pointer gives null, so a missing overlay and a missing dialog both end here
// quietly.
void closeError() {
    auto* const dialog = dynamic_cast<VWidget*>(shownError());
    if (!dialog) return;
    VWidget::silence(*dialog);  // To go by itself is no answer.
    dialog->exit();
}

}  // namespace

const ViewBindings<VUpdateLayer> VUpdateLayer::bindings = {
    {"pProgressLabel", &VUpdateLayer::pProgressLabel},
    {"pWordsLabel", &VUpdateLayer::pWordsLabel},
    {"m_pSpriteProgress", &VUpdateLayer::m_pSpriteProgress},
};

void VUpdateLayer::onEnter() {
    VWidget::onEnter();
    // A second entry must not add another bar, runner and timer to those that are already there.
    if (!isFirstEntry()) return;
    // Kept for onSuccess, which decides by what was true at the first entry; decline and its
    // caption ask MUpdate anew.
    m_isRepair = MUpdate::instance()->isRepair();
    m_bar = make<Bar>(m_pSpriteProgress ? m_pSpriteProgress->picture() : nullptr);
    m_bar->setMidpoint({0, 0});
    if (m_pSpriteProgress) {
        m_bar->setPosition(m_pSpriteProgress->position());
        m_pSpriteProgress->setVisible(false);
    }
    addChild(m_bar);
    if (const auto runner = CCHierarchiesSprite::create("animates/login/", "interface_figure01")) {
        runner->play("run", {.loops = true});
        addChild(runner);
        m_runner = runner;
    }
    // Needs the bar and comes after the runner, because showBar also puts the runner in its place.
    showBar(Settings::device().getInt(LastPercent));

    m_hints = GameTerms::getHintJson();
    // The hints count from 1. With none at all the range would be empty, so m_hint then stays at
    // 1.
    if (!m_hints.empty()) m_hint = randomInt(1, m_hints.size());
    showHint();
    every(3, "words", [this] { refreshWords(); });
}

void VUpdateLayer::onEnterFinished() {
    VWidget::onEnterFinished();
    if (MDevice::isWiFiActive())
        begin();
    else
        askToUseThePhoneNetwork();
}

// Dropping the manager here makes begin create a new one, should the page be entered again.
void VUpdateLayer::onExit() {
    m_manager = nullptr;
    closeError();
    VWidget::onExit();
}

// The manager is made on the first call and kept for later tries. It needs its delegate before
// update is called, as the reports go there.
void VUpdateLayer::begin() {
    if (!m_manager) {
        m_manager =
            make<AssetsManager>(MUpdate::instance()->checkFileUrl(), Files::writableDir() + "download/");
        m_manager->setDelegate(this);
        m_manager->setConnectionTimeout(10);
    }
    at(pProgressLabel).text("");  // The last try may have failed.
    m_manager->update();
}

void VUpdateLayer::tryAgain() {
    // Only a new session can tell where the files lie, if this one didn't.
    if (MUpdate::instance()->checkFileUrl().empty()) return MGameServer::showServerList();
    // The last try may have deleted what it couldn't replace: then the version here is another one.
    MUpdate::instance()->checkUpdate();
    begin();
}

// Must branch as decline does, since it names what that will do: a repair can be put off and the
// game entered, any other update leads back to the login.
std::string VUpdateLayer::captionOfDecline() {
    return MLanguage::getString(MUpdate::instance()->isRepair() ? "进入游戏" : "返回登录");
}

void VUpdateLayer::decline() {
    if (!MUpdate::instance()->isRepair()) return MLoginServer::relogin();
    MUpdate::instance()->putOffRepair();
    loadTables();
}

void VUpdateLayer::askToUseThePhoneNetwork() {
    const auto answer = [this](bool confirmed) {
        if (isOnStage()) confirmed ? begin() : decline();  // Or the page went with its dialog.
    };
    const auto dialog =
        VWConfirm::createFromCCB(answer, {.body = MLanguage::getString("当前不是wifi网络，确定更新？"),
                                          .cancel = captionOfDecline(),
                                          .ok = MLanguage::getString("确定")});
    if (dialog) dialog->addTo(this);
}

// The runner keeps to the end of the filled part: with a bar 500 wide at 50 percent it stands at x
// = 207 + 250 = 457.
void VUpdateLayer::showBar(double percent) {
    m_bar->setPercent(static_cast<float>(percent));
    if (m_runner) m_runner->setPosition(RunnerStart + Vec2{m_bar->size().width * m_bar->percent() / 100, 0});
}

void VUpdateLayer::showDownload(double percent) {
    // A length of 2048000 gives 2000 KB, and 25 percent then reads 500KB/2000KB. Without a manager
    // both figures are 0.
    const double kilobytes = m_manager ? m_manager->getFileLenth() / 1024 : 0;
    at(pProgressLabel)
        .text(filled("下载中: %.0lf%%  %.0lfKB/%.0lfKB", {percent, kilobytes * percent / 100, kilobytes}));
    showBar(percent);
}

void VUpdateLayer::onProgress(double percent) {
    percent = std::clamp(percent, 0., 100.);
    showDownload(percent);
    // The fraction is cut off: 41.9 is kept as 41.
    Settings::device().keep(LastPercent, static_cast<int>(percent));
}

// Unpacking runs the bar from the start again: 30 of 120 entries make 25 percent. It leaves the
// kept percentage alone, and an empty package counts as 0 instead of dividing by zero.
void VUpdateLayer::onProgress_uncompress(int entriesDone, int entriesAll) {
    const double percent = entriesAll > 0 ? 100. * entriesDone / entriesAll : 0;
    at(pProgressLabel).text(filled("解压中: %.0lf%%", {percent}));
    showBar(percent);
}

void VUpdateLayer::onSuccess() {
    // Wanted for the full bar; its text is replaced by the next line, so the order matters.
    showDownload(100);
    at(pProgressLabel).text(MLanguage::getString("更新成功!"));
    Settings::device().set("hot_version", MUpdate::instance()->serverHotVersion());
    Settings::device().keep(LastPercent, 0);
    // What the disk can't give back even now comes once more, with a repair at the next login.
    m_isRepair ? MUpdate::instance()->setUpdateIndex() : MUpdate::instance()->putOffRepair();
    loadTables();
}

void VUpdateLayer::loadTables() {
    MUpdate::instance()->loadDependencies(*this, [this](int loaded) { showLoading(loaded); });
}

void VUpdateLayer::showLoading(int loaded) {
    at(pProgressLabel).text(MUpdate::instance()->progressText(loaded));
}

// The codes for CheckFile, Download and MD5 take their detail from m_manager, which must still be
// there. The detail is appended as it stands, so words in it have to be translated beforehand, as
// WriteFile does.
std::string VUpdateLayer::messageOf(ErrorCode code, const std::string& text) const {
    const auto with = [](const char* words, const std::string& detail) {
        return MLanguage::getString(words) + detail;
    };
    switch (code) {
        case ErrorCode::CreateFile:
            return with("can not create file ", "package.zip");
        case ErrorCode::Network:
            return with("网络连接失败", "");
        case ErrorCode::CheckFile:
            return with("检测版本失败，请检测网络后重试！错误码是",
                        std::to_string(m_manager->getCurlCode_CheckFile()));
        case ErrorCode::EmptyCheckFile:
            return with("版本更新失败", "");
        case ErrorCode::Download:
            return with("下载失败,错误码是", std::to_string(m_manager->getCurlCode()));
        case ErrorCode::MD5:
            return with("MD5校验失败", "  " + m_manager->getReplaceUrl());
        case ErrorCode::NoZip:
            // A web page in place of the package points to the connection, so the player reads of
            // that and not of a broken file.
            if (isWebPage(text)) return with("网络连接失败", "");
            return with("解压失败,无法读取下载文件", ":" + text);
        case ErrorCode::ZipList:
            return with("解压失败，无法读取文件的全局信息", "");
        case ErrorCode::ZipEntry:
            return with("解压失败,无法读取文件信息", "");
        case ErrorCode::CreateFolder:
            return with("解压失败,无法创建目录", "");
        case ErrorCode::OpenEntry:
            return with("解压失败,无法打开文件", "");
        case ErrorCode::WriteFile:
            return with("解压失败,无法打开目标文件", MLanguage::getString("，请检查磁盘空间"));
        case ErrorCode::Unpack:
            return with("解压失败,无法读取ZIP文件", "");
        case ErrorCode::Stalled:
            return with("断线重连...", "");
    }
    return {};
}

void VUpdateLayer::onError(ErrorCode code, const std::string& text) {
    const std::string message = messageOf(code, text);
    if (code == ErrorCode::Network || code == ErrorCode::CheckFile || code == ErrorCode::Stalled)
        at(pProgressLabel).text(message);
    // Here the label and the dialog differ: the label gets the words for CheckFile, the dialog
    // those for the empty file.
    if (code == ErrorCode::EmptyCheckFile) at(pProgressLabel).text(messageOf(ErrorCode::CheckFile, text));
    // A stall only changes the label: it opens no dialog and doesn't count as a failure.
    if (code == ErrorCode::Stalled) return;

    // One dialog at a time; an error that comes while one is open isn't counted either.
    if (shownError()) return;
    // The dialog isn't a child of this page and could outlast it, so its answers hold the page
    // weakly and check it first.
    const Weak<VUpdateLayer> self = this;
    const auto tryLater = [self] {
        // The next dialog may come at once: this one must have gone.
        if (self) self->nextFrame("again", [self] { self->tryAgain(); });
    };
    // What a server says in place of a package may hold anything.
    VWConfirmExt::Question question{
        .body = message, .ok = MLanguage::getString("重试"), .richText = code != ErrorCode::NoZip};
    // The first failure of an ordinary update offers only another try. From the second on, or at
    // once in a repair, the player may decline as well.
    if (++m_failures > 1 || MUpdate::instance()->isRepair()) {
        question.cancel = captionOfDecline();
        question.declined = [self] {
            if (self) self->decline();
        };
    }
    const auto dialog = VWConfirmExt::createFromCCB(tryLater, question);
    if (!dialog) return;
    dialog->setTouchPriority(-10000);
    // The tag is what shownError looks for; without it errors would pile up and onExit couldn't
    // close the dialog.
    dialog->addTo(Director::instance().overlay(), View::JSON_NULL, {.zOrder = 10000, .tag = ErrorTag});
}

void VUpdateLayer::showHint() {
    // The keys have two digits: 9 gives hint_09, 10 gives hint_10.
    const std::string key = (m_hint <= 9 ? "hint_0" : "hint_") + std::to_string(m_hint);
    at(pWordsLabel).text(m_hints[key]["hint"].asText());
}

void VUpdateLayer::refreshWords() {
    // Steps through 1 to the number of hints and round again: of 12 hints, 5 leads to 6 and 12 to
    // 1. The max keeps an empty list from a division by zero.
    m_hint = m_hint % std::max(1, m_hints.size()) + 1;
    if (!pWordsLabel) return;
    // The text changes while it is invisible, between the two fades.
    pWordsLabel->run(
        act::sequence({act::fadeTo(1, 0), act::call([this] { showHint(); }), act::fadeTo(1, 255)}));
}
