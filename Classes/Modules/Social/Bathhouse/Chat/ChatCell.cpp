/*
 * Builds one line of the chat: a title picture if the sender has one, the name as a button, and
 * the content to its right. cellOfMessage measures the name first, gives the content the width
 * that remains, and makes the cell as high as the content needs. Text becomes rich text, while the
 * id of a hero, an equip or an item becomes a small card.
 */
#include "Classes/Modules/Social/Bathhouse/Chat/ChatCell.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr float HeaderHeight = 44, TitleWidth = 40, LineSize = 26, LineMargin = 24;
constexpr Color OwnLine{198, 232, 101}, OthersLine{197, 230, 255}, WhisperedLine{229, 178, 215};

// Null for a kind or an id that this client doesn't know.
Ref<Node> nodeOfContent(const ChatContent& content, float width) {
    const auto& [kind, text] = content;
    if (kind == ChatContent::Text)
        return RichText::createText(withColorsOnly(text), {.size = LineSize, .width = width});
    // For these kinds the text is an id. The type is set only if the id has a name here, so an
    // unknown one stays None and gives no node.
    Element shown{.id = text, .touchAction = Element::ToTipsOfOthers};
    if (kind == ChatContent::Hero && !HeroTypes::nameOfId(text).empty()) shown.type = Element::Card;
    if (kind == ChatContent::Equip && !MEquip::nameOfId(text).empty()) shown.type = Element::Equip;
    if (kind == ChatContent::Item && !MItem::nameOfId(text).empty()) shown.type = Element::Item;
    if (shown.type == Element::None) return nullptr;
    const Ref<Node> card = VWElement::createFromCCB(shown);
    card->setScale(0.6f);
    return card;
}

// The anchor is the upper left corner, so a part grows rightwards and down from the point given.
void hang(Node& cell, const Ref<Node>& part, Vec2 upperLeft) {
    part->setPlacedByAnchor(true);
    part->setAnchor({0, 1});
    part->setPosition(upperLeft);
    cell.addChild(part);
}

}  // namespace

Ref<Node> cellOfMessage(const ChatEntry& entry, float width,
                        std::function<void(const Node& name)> nameTapped) {
    const bool isOwn = entry.sender == MPlayerData::UID(), isWhisper = entry.channel == ChatEntry::Private;
    const JsonValue sender = MBathhouse::userInfo(entry.sender);
    const std::string name =
        (isOwn && isWhisper ? MBathhouse::userInfo(entry.receiver) : sender)["name"].asText();
    const std::string title = sender["title"].asText();

    const auto words = make<Label>(MLanguage::getString(!isWhisper ? "%1%说:"
                                                        : isOwn    ? "我对%1%说:"
                                                                   : "%1%对我说:",
                                                        {name}),
                                   LineSize);
    words->setColor(isWhisper ? WhisperedLine : isOwn ? OwnLine : OthersLine);
    const Ref<UIMenuItemImage> button = UIMenuItemImage::create();
    button->setSize(words->size());
    words->setPosition(words->size().width / 2, words->size().height / 2);
    button->addChild(words);
    // The handler holds a plain pointer to the button: a Ref inside the button's own handler would
    // keep it alive for good. One's own name can't be tapped.
    at(button).enabled(!isOwn).pressed([nameTapped, tapped = button.get()] { nameTapped(*tapped); });

    // With a title the name starts at 50; if it is 100 wide, the content starts at 158. In a cell
    // of 640 that leaves it 458, and it gets at least 200 however long the name is.
    const float nameAt = title.empty() ? 0 : TitleWidth + 10, contentAt = nameAt + button->size().width + 8;
    const Ref<Node> content = nodeOfContent(entry.content, std::max(200.f, width - LineMargin - contentAt));
    // A name 30 high leaves 7 above it. The content hangs at the same 7, level with the name, so
    // content 100 high makes a cell of 114. Without content the height is that of the header.
    const float above = (HeaderHeight - words->size().height) / 2;
    const float height = std::max(HeaderHeight, content ? content->boxSize().height + 2 * above : 0);

    const Ref<Node> cell = make<Node>();
    cell->setSize({width, height});
    hang(*cell, button, {nameAt, height - above});
    // Unknown content leaves a line with only the name.
    if (content) hang(*cell, content, {contentAt, height - above});
    if (!title.empty()) {
        const Ref<Sprite> mark = make<Sprite>();
        showFitted(mark.get(), MTitle::pathOfId(title), TitleWidth);
        // A picture of 40 in the header's 44 leaves 2 above and below.
        hang(*cell, mark, {0, height - 2});
    }
    return cell;
}
