/*
 * Shows the rules of a feature as pictures below each other in a window that shrinks to fit them.
 * An index is first turned into a title and pages by rulesOf(), so both kinds of call end in the
 * same createFromCCB(). That loads the scene, then fills the title and the pages. showRule() puts
 * the result on the given parent, or shows it at z-order 101 without one.
 */
#include "Classes/ViewBase/Dialogs/VWRule.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "engine/scene/SceneFile.h"
#include "libs/UI/scrolling/UIChat.h"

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

VWRule::Rules rulesOf(int index) {
    // The eleven rows take 0 to 10, so 4 gives the tower's pages; -1 or 11 falls back to
    // OtherRules, whose empty title leaves the title node bare.
    const RulePage& page = index >= 0 && index < std::ssize(RulePages) ? RulePages[index] : OtherRules;
    return {page.title, {page.text}};
}

}  // namespace

const ViewBindings<VWRule> VWRule::bindings = {
    {"m_pNodeRule", &VWRule::m_pNodeRule},
    {"m_pNodeTitle", &VWRule::m_pNodeTitle},
    {"m_pMenuItemClose", &VWRule::m_pMenuItemClose},
    {"onMenuClose", &VWRule::exit, silent},
};

VWRule::VWRule() : VWidget(heard(modalDialog(-130))) {}

void VWRule::showRule(int index, Node* parent) { showRule(rulesOf(index), parent); }

void VWRule::showRule(const Rules& rules, Node* parent) {
    const Ref<VWRule> page = createFromCCB(rules);
    if (!page) return;
    if (parent)
        page->addTo(parent);
    else
        page->show(View::JSON_NULL, {.zOrder = 101});
}

Ref<VWRule> VWRule::createFromCCB(int index) { return createFromCCB(rulesOf(index)); }

Ref<VWRule> VWRule::createFromCCB(const Rules& rules) {
    Ref<VWRule> page = loadView<VWRule>("rule.ccbi");
    // A page that lacks either node is returned unfilled; only a failed load gives null, which
    // showRule() checks for.
    if (!page || !page->m_pNodeTitle || !page->m_pNodeRule) return page;
    page->showTitle(rules.title);
    page->showPages(rules.pages);
    return page;
}

void VWRule::showTitle(const std::string& title) {
    // A path ending in .png becomes a picture, any other text is looked up in the language table
    // and set on a plaque, and an empty title adds nothing.
    if (title.ends_with(".png"))
        m_pNodeTitle->addChild(Sprite::create(title));
    else if (const Ref<Node> plaque = title.empty() ? nullptr : SceneFile::load("rule_title"))
        m_pNodeTitle->addChild(at(plaque).text(MLanguage::getString(title)).node());
}

void VWRule::showPages(const std::vector<std::string>& pages) {
    const Size room = m_pNodeRule->size();
    std::vector<Ref<Sprite>> parts;
    float height = 0;
    for (const std::string& page : pages) {
        const Ref<Sprite> part = parts.emplace_back(Sprite::create(page));
        // Pictures only shrink: one 800 wide in a room of 640 gets scale 0.8, while a narrower one
        // keeps its size.
        if (part->size().width > room.width) part->setScale(room.width / part->size().width);
        height += part->boxSize().height;
    }
    constexpr float Least = 180, Margin = 16;
    // In a room 600 high, pictures of 100 in all ask for 180, those of 300 for 316 and those of
    // 900 for 600. std::clamp needs a room at least 180 high.
    fitDialog(m_pNodeRule, std::clamp(height + Margin, Least, room.height));
    // The bar tells that more is to come, also where the window ends exactly between two pictures.
    const Ref<UIChat> list = UIChat::create(m_pNodeRule->size());
    list->enableScrollY(height > room.height);
    list->setScrollBar(NineSlice::create("ui/common/tdt.png"), -4);
    for (const Ref<Sprite>& part : parts) list->push_back(part);
    list->addTo(m_pNodeRule);
}
