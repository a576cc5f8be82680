#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

// A JSON value: the state of every manager, the parameters of every view, every request and reply.
// Copying costs the same whatever the size: content is shared until one of the copies is written.
// Reading never fails and never adds anything: what is missing reads as null, and null reads as
// 0, 0.0, false, "" or an empty list. Object members stand in ascending byte order of their names.
// A value may be handed to another thread whole, when nothing of it stays behind.
class JsonValue {
public:
    enum class Type : std::uint8_t { Null, Bool, Int, Double, Text, List, Object };
    struct Member;
    class Members;
    class Items;

    JsonValue() = default;
    JsonValue(std::nullptr_t) {}
    JsonValue(std::same_as<bool> auto value);
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    JsonValue(T value);
    JsonValue(double value);
    JsonValue(const char* text);
    JsonValue(std::string_view text);
    JsonValue(const std::string& text);

    static JsonValue list(std::initializer_list<JsonValue> items = {});
    static JsonValue object(std::initializer_list<std::pair<std::string_view, JsonValue>> members = {});

    // Broken text, or nesting beyond 200, reads as null; `error` then says what is wrong and where.
    static JsonValue parse(std::string_view text, std::string* error = nullptr);
    // Compact, or indented by two blanks. 1 and 1.0 stay distinct; other than ASCII is written raw.
    std::string write(bool indented = false) const;

    Type type() const;
    bool isNull() const;
    bool isBool() const;
    bool isInt() const;
    bool isDouble() const;
    bool isNumber() const;
    bool isText() const;
    bool isList() const;
    bool isObject() const;

    // Strict reads: a value of another kind gives the default. An integer is no double and no text.
    bool asBool() const;
    int asInt() const;
    std::int64_t asInt64() const;
    double asDouble() const;
    std::string asText() const;
    std::string_view textView() const&;  // Valid until this value is changed or gone.
    std::string_view textView() && = delete;

    // Generous reads: integer from a number or the leading digits of a text, double from any number,
    // bool from a bool or an integer, text from a text or any number.
    int toInt() const;
    double toDouble() const;
    bool toBool() const;
    std::string toText() const;

    // Items of a list, members of an object.
    int size() const;
    bool empty() const { return size() == 0; }
    bool has(std::string_view name) const;
    const JsonValue& operator[](std::string_view name) const;
    const JsonValue& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    const JsonValue& operator[](const std::string& name) const { return (*this)[std::string_view(name)]; }
    const JsonValue& operator[](std::integral auto index) const { return item(static_cast<std::int64_t>(index)); }
    // for (const auto& [name, value] : json.members()) and for (const JsonValue& value : json.items()).
    // The walk holds its own share: the value may be changed meanwhile.
    Members members() const;
    Items items() const;

    // Writing. A null or an empty text becomes an object, or a list when appended to; writing into
    // anything else is logged and changes nothing.
    void set(std::string_view name, JsonValue value) { edit(name) = std::move(value); }
    // The member for writing, made null when absent. Valid until the next write to this value.
    JsonValue& edit(std::string_view name);
    // The item for writing; the list grows with nulls up to it.
    JsonValue& editItem(int index);
    void append(JsonValue value);
    void insert(int index, JsonValue value);
    bool remove(std::string_view name);
    bool removeItem(int index);

    // Same kinds, same content: 1 and 1.0 differ.
    bool operator==(const JsonValue& other) const;
};
