#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/At.h"
#include "engine/Node.h"

class JsonValue;
class UIPageView;

// The piece that a page is about: its large picture under its name and stars, around this node's own place.
// With a list the player turns through it, and sees the neighbours at both sides.
class EquipStand : public Node {
public:
    struct Form {
        std::string current;               // A key, or an id,
        std::vector<std::string> entries;  // and the list that it stands in, if any.
        bool areKeys = true;
        std::function<void(const std::string& entry)> turned;
    };

    static Ref<EquipStand> addTo(Node* holder, Form form);
    explicit EquipStand(Form form);

    bool canTurn() const { return !m_form.entries.empty(); }

private:
    std::string idOf(const std::string& entry) const;
    void makePages(int first);
    Ref<Node> makePage(const std::string& entry) const;
    void wireArrow(int side, float bob, void (EquipStand::*turn)());
    void onMenuLeft();
    void onMenuRight();
    void turnTo(int page);
    void showName(const std::string& entry);

    Form m_form;
    Ref<Node> m_parts;
    Weak<UIPageView> m_pages;
};

// The list "equips" of a page's parameters.
std::vector<std::string> equipsOf(const JsonValue& parameters);
JsonValue withEquips(JsonValue parameters, const std::vector<std::string>& entries);

// Who wears the piece, on `holder`; nothing for a free one.
void showWearer(Node* holder, const std::string& key);
