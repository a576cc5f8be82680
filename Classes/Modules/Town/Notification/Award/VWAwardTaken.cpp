#include "Classes/Modules/Town/Notification/Award/VWAwardTaken.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Town/City/Features.h"

namespace {

constexpr float AwardLineHeight = 56, AwardListWidth = 680;

struct PlaceOfUse {
    Element::Type type;
    const char* caption = "";
    const Feature* feature = nullptr;
    int itemType = 0;  // Of items; 0: all that are left.
};

constexpr PlaceOfUse PlacesOfUse[] = {
    {Element::Gold},
    {Element::ArenaScore, "去兑换", &Features::ArenaExchange},
    {Element::Prestige, "去威望抽取", &Features::PrestigeSummoning},
    {Element::Card, "去居所", &Features::House},
    {Element::Seal},
    {Element::Friendship, "去召唤", &Features::Summoning},
    {Element::Item, "去召唤", &Features::Summoning, MItem::Scroll},
    {Element::Item, "去合成", &Features::GemMerge, MItem::GemMaterial},
    {Element::Item, "去镶嵌", &Features::InlayChoice, MItem::GemStone},
    {Element::Item, "去农场", &Features::Farm, MItem::Seed},
    {Element::Item, "去锻造", &Features::Forge, MItem::EquipMaterial},
    {Element::Item, "去炼成", &Features::SpiritExchange, 10},
    {Element::Item},
    {Element::Equip, "查看装备", &Features::Equipment},
    {Element::FarmPoint},
    {Element::GuildPoint, "公会商店", &Features::GuildStore},
    {Element::Fetter},
    {Element::Coin},
    {Element::Exp},
};

Ref<Node> lineOfAward(const Element& award) {
    const Ref<Node> line = SceneFile::load("item_small_name.ccbi");
    if (Node* frame = at(line, 0).node()) frame->addChild(award.iconSmall());
    at(line, 1).text(award.name()).color(award.fontColorOfName());
    at(line, 2).text("x" + std::to_string(award.count));
    return line;
}

// A group's awards, one below the other, and its button. It hangs from its upper left corner.
class VWAwardTakenCell : public Node {
public:
    static const ViewBindings<VWAwardTakenCell> bindings;

    void setGroup(const AwardGroup& group, std::function<void()> go) {
        m_go = std::move(go);
        at(m_pNodeGo).visible(group.leadsTo).child(0).text(MLanguage::getString(group.caption));
        float height = 0;
        for (const Element& award : group.awards) {
            const Ref<Node> line = lineOfAward(award);
            at(line).place({0, -height});
            m_pNodeAwards->addChild(line);
            height += AwardLineHeight;
        }
        const Size ofOne = m_pSpriteBg->size();
        m_pSpriteBg->setSize({ofOne.width, ofOne.height + height - AwardLineHeight});
    }

private:
    void onMenuGo() { m_go(); }

    Ref<NineSlice> m_pSpriteBg;
    Ref<Node> m_pNodeAwards, m_pNodeGo;
    Ref<UIMenuItemImage> m_pMenuItemGo;
    std::function<void()> m_go = [] {};
};

const ViewBindings<VWAwardTakenCell> VWAwardTakenCell::bindings = {
    {"m_pSpriteBg", &VWAwardTakenCell::m_pSpriteBg}, {"m_pNodeAwards", &VWAwardTakenCell::m_pNodeAwards},
    {"m_pNodeGo", &VWAwardTakenCell::m_pNodeGo},     {"m_pMenuItemGo", &VWAwardTakenCell::m_pMenuItemGo},
    {"onMenuGo", &VWAwardTakenCell::onMenuGo},
};

}  // namespace

std::vector<AwardGroup> AwardGroup::of(const JsonValue& award) {
    std::vector<Element> left = Element::elementsOfData(award);
    std::erase_if(left, [&](const Element& element) {
        return element.id.empty() && !award[Element::stringOfType(element.type)].isInt();
    });
    std::vector<AwardGroup> groups;
    for (const PlaceOfUse& place : PlacesOfUse) {
        const auto belongs = [&](const Element& element) {
            return element.type == place.type &&
                   (place.itemType == 0 || MItem::typeOfId(element.id) == place.itemType);
        };
        AwardGroup group{.caption = place.caption, .leadsTo = place.feature};
        std::ranges::copy_if(left, std::back_inserter(group.awards), belongs);
        if (std::erase_if(left, belongs) > 0) groups.push_back(std::move(group));
    }
    for (Element& other : left) groups.push_back({.awards = {std::move(other)}});
    return groups;
}

float AwardGroup::height() const { return 30 + AwardLineHeight * static_cast<float>(awards.size()); }

const ViewBindings<VWAwardTaken> VWAwardTaken::bindings = {
    {"m_pNodeTable", &VWAwardTaken::m_pNodeTable},
    {"m_pMenuItemOK", &VWAwardTaken::m_pMenuItemOK},
    {"onMenuOK", &VWAwardTaken::exit},
};

Ref<VWAwardTaken> VWAwardTaken::createFromCCB(const JsonValue& award, ForView<const Feature*> closed) {
    const Ref<VWAwardTaken> dialog = loadView<VWAwardTaken>("notification_award_taken.ccbi");
    if (!dialog) return nullptr;
    dialog->list(AwardGroup::of(award));
    dialog->tellWhenLeft([dialog = dialog.get(), closed] { closed(dialog->m_chosen); });
    return dialog;
}

void VWAwardTaken::list(std::vector<AwardGroup> groups) {
    m_groups = std::move(groups);
    const auto table =
        make<UITable>(UITable::Source{.rows = [this] { return static_cast<int>(m_groups.size()); },
                                      .columns = [] { return 1; },
                                      .heightOfRow = [this](int row) { return m_groups[row].height(); },
                                      .widthOfColumn = [](int) { return AwardListWidth; },
                                      .cell = [this](int row, int) { return cellOf(m_groups[row]); }},
                      Size{AwardListWidth, 400}, 1);
    table->enableScrollX(false);
    table->setScrollBarY(NineSlice::create("ui/common/gundongtiao.png", {2, 2, 2, 2}), 10);
    table->addTo(m_pNodeTable);
}

Ref<UITableCell> VWAwardTaken::cellOf(const AwardGroup& group) {
    const auto content = loadView<VWAwardTakenCell>("notification_award_taken_cell.ccbi");
    if (!content) return nullptr;
    content->setPosition(0, group.height());
    content->setGroup(group, [this, &group] {
        if (!isLeaving()) m_chosen = group.leadsTo;
        exit();
    });
    const Ref<UITableCell> cell = UITableCell::create();
    cell->addChild(content);
    return cell;
}
