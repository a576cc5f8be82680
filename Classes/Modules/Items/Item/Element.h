#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Bounds.h"
#include "engine/core/Ref.h"

class JsonValue;
class Sprite;

// Anything that can be awarded, dropped, priced or paid: so much of a currency, a hero card, an item …
struct Element {
    // In the order in which lists show them. All else about a kind is its row in Wiring/Goods.cpp.
    enum Type {
        Gold,
        Money,  // Of the super bosses.
        Light,  // Of the dice board.
        BP,
        DriftEnergy,
        Energy,
        Seal,
        Friendship,
        Card,
        Spirit,
        Equip,
        Item,
        Fetter,
        Exp,
        Coin,
        FarmPoint,
        GuildPoint,
        ArenaScore,
        Prestige,
        ClanExp,
        Title,
        None
    };
    // What a cell that shows it does when it is pressed. Another's leader doesn't go by the player's name.
    enum TouchAction { ToHeroBag, ToEquipBag, ToDropSources, ToTips, ToTipsOfOthers };

    int type = None;
    std::string id;  // Of the hero, spirit, equipment, item or title.
    Amount count = 0;
    int level = 0;  // Of a hero card.
    int awake = 0;
    int touchAction = ToTips;

    std::string name() const;
    std::string nameByRichText() const;   // In the colour of its quality.
    std::string countByRichText() const;  // A coin and "120", or "name" "x3".
    std::string desc() const;
    Color fontColorOfName() const;
    int quality() const;
    bool isCurrency() const { return isCurrency(type); }
    int starNum() const;            // Of a hero card.
    Amount owned() const;           // -1 for what is not counted.
    std::string shortage() const;   // "金币不足"; empty when the player has as much.
    Ref<Sprite> icon() const;       // Empty for what is of no kind.
    Ref<Sprite> iconSmall() const;  // At most 65 points wide.
    Ref<Sprite> tag() const;        // Says what kind of thing it is.

    // {"coin": 500, "card": {"1001": 1, "1002": {"num": 1, "level": 5}}, "item": {"7": 3}}, sorted by kind,
    // then the best first.
    static std::vector<Element> elementsOfData(const JsonValue& award);
    static std::vector<Element> elementsWithoutAnyPointOfData(const JsonValue& award);  // Things with ids.
    static Element elementOfData(const JsonValue& award);  // The first; of no kind when there is none.

    static std::string_view stringOfType(int type);
    static int typeOfString(std::string_view key);
    static std::string nameOfType(int type);
    static std::string descOfType(int type);
    static bool isCurrency(int type);
    // Empty for the kinds that have ids.
    static std::string pathOfType(int type);
    static std::string signOfType(int type);  // For a line of rich text.
    static Ref<Sprite> iconOfType(int type);
    static Ref<Sprite> iconSmallOfType(int type);
};
