/*
 * Answers questions about items by looking up their row in one table, which is loaded when the
 * update finishes. Most answers are a field of the row or something derived from it, such as a
 * picture path or a colour for its quality. Seeds and gems keep what they yield under a key that
 * varies, so their detail object is searched rather than asked for a fixed name. Only the lists of
 * drugs also look at what the bag holds.
 */
#include "Classes/Modules/Items/Item/MItem.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "engine/Sprite.h"

MItem* MItem::instance() { return Session::manager<MItem>(); }

void MItem::onUpdateFinished() {
    m_items.load();
    // The table must be loaded by now, since typeOfId() and outputOfGem() read it. Each gem gets a
    // "plain_desc" with its uncontracted value filled in, which is the field descOfId() reads for
    // gems.
    for (const auto& [key, item] : m_items.rows().members())
        if (const std::string id(key); typeOfId(id) == GemStone)
            m_items.editRows().edit(id).set("plain_desc", descOfGem(id, outputOfGem(id).value));
}

std::string MItem::descOfGem(Id id, int value) {
    const std::string_view desc = row(id)["item_desc"].textView();
    // Only a gem's text goes through the formatter; any other text is returned as it stands, even
    // if it holds a per cent sign.
    return typeOfId(id) == GemStone ? formatPrintf(desc, {value}) : std::string(desc);
}

int MItem::overlayOfId(Id id) { return std::max(1, row(id)["overlay"].asInt()); }

MItem::Ids MItem::obtainOfId(Id id) {
    Ids sources;
    for (const JsonValue& source : row(id)["obtain"].items()) sources.push_back(source.asText());
    return sources;
}

Element MItem::outputOfSeed(Id id) {
    if (typeOfId(id) != Seed) return {};
    // "time" is how long the seed takes, so the first other key names the yield: {"time": 60, "x":
    // 5} gives 5 of the element that "x" stands for.
    for (const auto& [key, amount] : row(id)["item_detail"].members())
        if (key != "time") return {.type = Element::typeOfString(key), .count = amount.asAmount()};
    return {};
}

GemOutput MItem::outputOfGem(Id id) {
    if (typeOfId(id) != GemStone) return {};
    // "lv" is skipped and the first other key is the stat: {"lv": 3, "attack": 50} gives Attack
    // with 50. The amount is kept both as number and as text, because for a skill gem it is the
    // skill's id.
    for (const auto& [key, amount] : row(id)["item_detail"].members())
        if (key != "lv")
            return {.type = EquipGem::typeOfString(key),
                    .equipType = EquipGem::equipTypeOfString(inlayPosOfId(id)),
                    .value = amount.asInt(),
                    .valueText = amount.asText()};
    return {};
}

std::string MItem::pictureOfId(Id id) {
    const std::string path = "download/images/item/" + id + ".png";
    return Picture::exists(path) ? path : "item_lost.png";
}

Ref<Sprite> MItem::imageOfId(Id id) { return Sprite::create(pictureOfId(id)); }

std::string MItem::tagPictureOfId(Id id) {
    switch (typeOfId(id)) {
        case Prop:
        case Scroll:
        case GemStone:
            return "text/bq_xydj.png";
        case GemMaterial:
            return "text/bq_zbdj.png";
        case Seed:
            return "text/bq_sc.png";
        case EquipMaterial:
            return "text/bq_zbsc.png";
        default:
            return "text/bq_xhp.png";
    }
}

std::string MItem::backPicOfId(Id id) { return plateOfQuality(qualityOfId(id)); }

Color MItem::fontColorOfId(Id id) { return colorOfQuality(qualityOfId(id)); }

std::string MItem::nameByRichTextOfId(Id id) { return richTextOfQuality(nameOfId(id), qualityOfId(id)); }

std::string MItem::typeByString(int type) {
    // The names follow Type from All to EquipMaterial, so GemStone (7) and the types after it get
    // the word for unknown.
    const std::string name =
        nameAmong({"全部", "消耗品", "道具", "卷轴", "宝石材料", "种子", "装备素材"}, type);
    return name.empty() ? MLanguage::getString("未知") : name;
}

MItem::Ids MItem::itemsOfUsage(int usage) {
    Ids found;
    for (const auto& [id, item] : instance()->m_items.rows().members())
        if (item["use"].asInt() == usage) found.emplace_back(id);
    return found;
}

MItem::Ids MItem::drugs(int usage) {
    Ids found = itemsOfUsage(usage);
    // SP drugs skip this step and so stay in the list at a count of 0.
    if (usage != RestoresSP) std::erase_if(found, [](Id id) { return MBag::countOfId(id) <= 0; });
    // Counts of 3, 0 and 7 come out as 7, 3, and for SP drugs as 7, 3, 0. Items held in equal
    // number keep the order of the table.
    std::ranges::stable_sort(found, std::greater(), MBag::countOfId);
    return found;
}
