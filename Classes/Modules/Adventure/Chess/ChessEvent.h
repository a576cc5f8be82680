#pragma once

#include <string>

#include "Classes/Modules/Adventure/Chess/ChessRules.h"
#include "Classes/Modules/Items/Item/Element.h"

// What a cell of the player's board holds, and what has become of it.
struct ChessEvent {
    JsonValue row, cell;

    int type() const { return row["event_type"].asInt(); }  // What it looks like.
    chess::Effect effect() const { return chess::effectOf(row); }
    std::string name() const { return row["event_name"].asText(); }
    std::string desc() const { return row["event_des"].asText(); }
    std::string icon() const;  // Empty for a robber, who stands there in person.
    bool isUnknown() const { return row.isNull() && !cell.isNull(); }  // Only newer tables have it.
    bool isFinished() const { return cell["finish"].asInt() == 1; }
    int colour() const { return cell["light_colour"].asInt(); }

    std::string buffIcon() const {
        return "download/images/condition_icon/" + row["event_art"].asText() + ".png";
    }
    std::string buffDesc() const { return row["event_buff_describe"].asText(); }
    Amount light() const;                                       // Won, or below 0 lost.
    int factor() const { return row["event_effect"].toInt(); }  // The cells of a rush; a multiplier.
    Amount lightToMultiply() const { return cell["light_award"].asAmount(); }

    Amount lostOfSurrender() const { return row["event_effect"][0].asAmount(); }
    Amount awardOfVictory() const { return row["event_effect"][1].asAmount(); }
    Amount lostOfFailing() const { return row["event_effect"][2].asAmount(); }

    bool isFreeShopping() const { return cell["box_num"].isNull(); }
    Amount costOfShop() const { return row["event_box_cost"].asAmount(); }
    Element specialOfShop() const { return Element::elementOfData(row["event_box_special"]); }
    std::string chanceOfSpecial() const;  // Per cent, cut after one decimal: "36.3".
};
