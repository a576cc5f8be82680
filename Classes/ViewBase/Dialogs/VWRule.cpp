#include "Classes/ViewBase/Dialogs/VWRule.h"

#include "Classes/ModuleBase/MSound.h"
#include "libs/UI/scrolling/UIScroll.h"

namespace {

// Title and text of the rules, by feature.
struct RulePage {
    const char* title;
    const char* text;
};
constexpr RulePage RulePages[] = {
    {"text/yq_gz.png", "text/yq_gz_tex.png"},          // Spirits
    {"text/ts_gztxt.png", "text/ts_gz.png"},           // Expeditions
    {"text/llw_gz.png", "text/llw_gztxt.png"},         // Kitchen
    {"text/rule_zbt.png", "text/rule_zb.png"},         // Forging
    {"text/t_rulet.png", "text/t_rule.png"},           // Tower
    {"text/drift_cyly_gz.png", "text/cyly_rule.png"},  // Dice board
    {"text/farm_rule_js_txt.png", "text/farm_rule_js.png"},
    {"text/tw_gzz.png", "text/tw_gz.png"},           // Kitchen's entry
    {"text/tree_gz1.png", "text/tree_gz2.png"},      // Money tree
    {"text/jjc_ty_gz1.png", "text/jjc_ty_gz2.png"},  // Trial arena
    {"text/guild_by_rulez.png", "text/guild_by_rule.png"},
};
constexpr RulePage OtherRules{"", "text/cyzp_gz.png"};

}  // namespace

const ViewBindings<VWRule> VWRule::bindings = {
    {"m_pNodeRule", &VWRule::m_pNodeRule},
    {"m_pNodeTitle", &VWRule::m_pNodeTitle},
    {"m_pMenuItemClose", &VWRule::m_pMenuItemClose},
    {"onMenuClose", &VWRule::exit, silent},
};

VWRule::VWRule() : VWidget(modalDialog(-130)) {}

void VWRule::showRule(int index, Node* parent) {
    const Ref<VWRule> page = createFromCCB(index);
    if (!page) return;
    if (parent)
        page->addTo(parent);
    else
        page->show(View::JSON_NULL, {.zOrder = 101});
}

Ref<VWRule> VWRule::createFromCCB(int index) {
    Ref<VWRule> page = loadView<VWRule>("rule.ccbi");
    if (page) page->showPage(index);
    return page;
}

void VWRule::showPage(int index) {
    const bool isKnown = index >= 0 && index < static_cast<int>(std::size(RulePages));
    const RulePage& page = isKnown ? RulePages[index] : OtherRules;
    if (*page.title && m_pNodeTitle) m_pNodeTitle->addChild(Sprite::create(page.title));
    if (!m_pNodeRule) return;

    constexpr Size Window{731, 540};
    const Ref<Sprite> text = Sprite::create(page.text);
    text->setAnchor({0, 0});
    const Ref<UIScroll> scroll = UIScroll::create();
    scroll->enableScrollX(false);
    scroll->setAnchor({0, 0});
    scroll->setSize(Window);
    scroll->setContainerSize({Window.width, text->size().height});
    scroll->addNode(text);
    scroll->setScrollProgressY(0);
    m_pNodeRule->addChild(scroll);
}

void VWRule::onEnter() {
    VWidget::onEnter();
    MSound::playSound("dialogue.mp3");
}
