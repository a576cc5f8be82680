#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Timelines.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

// One line of a view's table: the name in the scene file, and the field or method it belongs to.
struct Binding {
    std::string_view name;
    const char* kind;                                      // As the scene file calls it; handlers: null.
    std::function<bool(Node& view, Node* member)> assign;  // False: of another kind.
    std::function<void(Node& view, Node& sender)> handle;
    bool isOptional = false;
    bool isSilent = false;
    const char* sound = "";                // Empty: what all buttons sound like.
    const std::type_info* type = nullptr;  // Of the member.

    // What every button does when it is pressed, unless its row says `silent`: a click, say.
    static std::function<void(const std::string& sound)> onPress;
};

// A view's table, known to the test that opens every one of them.
struct RegisteredView {
    const std::type_info* type;
    std::function<Ref<Node>(std::string_view file)> load;  // Null when the view needs arguments.

    static std::vector<RegisteredView>& all();
};

// Lets a missing name pass in silence: views that share a class don't all have every member.
inline constexpr struct Optional {
} optional;
inline constexpr struct Silent {
} silent;
// Heard in place of the click.
struct PressSound {
    const char* file;
};

// Makes a view and fills it from its scene file by its class's table, T::bindings. What follows once all
// members are bound stands in the view's onLoaded(). Null when there is no such file.
template <class T, class... Arguments>
Ref<T> loadView(std::string_view file, Arguments&&... arguments);

// Ties a view's fields and handlers to its scene file:
//     const ViewBindings<VStore> VStore::bindings = {
//         {"m_pLabelCoin", &VStore::m_pLabelCoin},
//         {"onMenuBack", &VStore::onMenuBack},
//     };
template <class Page>
class ViewBindings {
public:
    struct Row : Binding {
        template <class T, class Owner>
        Row(std::string_view called, Ref<T> Owner::*field) : Binding{called, kindOf<T>(), nullptr, nullptr} {
            assign = [field](Node& view, Node* member) {
                T* typed = dynamic_cast<T*>(member);
                static_cast<Page&>(view).*field = typed;
                return typed != nullptr;
            };
            type = &typeid(T);
        }
        template <class Owner>
        Row(std::string_view called, void (Owner::*method)()) : Binding{called, nullptr, nullptr, nullptr} {
            handle = [method](Node& view, Node&) { (static_cast<Page&>(view).*method)(); };
        }
        // With the button that was pressed.
        template <class Owner, class Sender>
        Row(std::string_view called, void (Owner::*method)(Sender&))
            : Binding{called, nullptr, nullptr, nullptr} {
            handle = [method](Node& view, Node& sender) {
                if (auto* typed = dynamic_cast<Sender*>(&sender)) (static_cast<Page&>(view).*method)(*typed);
            };
        }
        template <class Target>
        Row(std::string_view called, Target target, Optional) : Row(called, target) {
            isOptional = true;
        }
        template <class Target>
        Row(std::string_view called, Target target, Silent) : Row(called, target) {
            isSilent = true;
        }
        template <class Target>
        Row(std::string_view called, Target target, PressSound pressed) : Row(called, target) {
            sound = pressed.file;
        }
    };

    ViewBindings(std::initializer_list<Row> rows) : m_rows(rows.begin(), rows.end()) { enlist(); }
    // With all that the parent class binds.
    template <class Parent>
    ViewBindings(const ViewBindings<Parent>& parent, std::initializer_list<Row> rows)
        : m_rows(rows.begin(), rows.end()), m_inherited([&parent] { return parent.rows(); }) {
        enlist();
    }
    ViewBindings(const ViewBindings&) = delete;

    const std::vector<Binding>& rows() const {
        if (const auto inherited = std::exchange(m_inherited, nullptr)) {
            const std::vector<Binding> first = inherited();
            m_rows.insert(m_rows.begin(), first.begin(), first.end());
        }
        return m_rows;
    }

private:
    void enlist() {
        RegisteredView view{&typeid(Page), nullptr};
        if constexpr (std::is_default_constructible_v<Page>)
            view.load = [](std::string_view file) -> Ref<Node> { return loadView<Page>(file); };
        RegisteredView::all().push_back(std::move(view));
    }

    template <class T>
    static constexpr const char* kindOf() {
        if constexpr (std::is_base_of_v<MenuItem, T>)
            return "item";
        else if constexpr (std::is_base_of_v<Menu, T>)
            return "menu";
        else if constexpr (std::is_base_of_v<Sprite, T>)
            return "sprite";
        else if constexpr (std::is_base_of_v<NineSlice, T>)
            return "slice";
        else if constexpr (std::is_base_of_v<Bar, T>)
            return "bar";
        else if constexpr (std::is_base_of_v<Label, T>)
            return "label";
        else if constexpr (std::is_base_of_v<BitmapLabel, T>)
            return "bitmap";
        else if constexpr (std::is_base_of_v<EditBox, T>)
            return "edit";
        else
            return "node";
    }

    mutable std::vector<Binding> m_rows;
    // Asked at the first use: the parent's table may stand in a file whose constants are made later.
    mutable std::function<std::vector<Binding>()> m_inherited;
};

// Builds `view` from its scene file by a table of bindings. False when there is no such file.
bool bindView(Node& view, std::string_view file, const std::vector<Binding>& rows,
              Ref<Timelines>* timelines = nullptr);

template <class T, class... Arguments>
Ref<T> loadView(std::string_view file, Arguments&&... arguments) {
    Ref<T> view = make<T>(std::forward<Arguments>(arguments)...);
    Ref<Timelines> timelines;
    if (!bindView(*view, file, T::bindings.rows(), &timelines)) return nullptr;
    if constexpr (requires { view->setTimelines(timelines); }) view->setTimelines(timelines);
    if constexpr (requires { view->onLoaded(); }) view->onLoaded();
    return view;
}

// Writes down, in the form that tools/scene adds to a file, what a view looked for in vain.
void reportMissingNode(std::string_view file, std::string_view kind, std::string_view member,
                       std::string_view handler, std::string_view tagPath);
