#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Bounds.h"

// A JSON value: the state of every manager, the parameters of every view, every request and reply.
// Copying costs the same whatever the size: content is shared until one of the copies is written.
// Reading never fails and never adds anything: what is missing reads as null, and null reads as
// 0, 0.0, false, "" or an empty list. Object members stand in ascending byte order of their names.
// A value may be handed to another thread whole, when nothing of it stays behind; else hand over
// its detached() copy.
class JsonValue {
public:
    enum class Type : std::uint8_t { Null, Bool, Int, Double, Text, List, Object };
    struct Member;
    class Members;
    class Items;

    JsonValue() = default;
    JsonValue(std::nullptr_t) {}
    JsonValue(std::same_as<bool> auto value) : JsonValue(Type::Bool, value) {}
    // Plain enums too: they would turn into doubles otherwise.
    template <class T>
    requires((std::integral<T> && !std::same_as<T, bool>) ||
             (std::is_enum_v<T> && std::convertible_to<T, std::int64_t>)) JsonValue(T value)
        : JsonValue(Type::Int, static_cast<std::int64_t>(value)) {}
    JsonValue(double value) : JsonValue(Type::Double, value) {}
    JsonValue(const char* text) : JsonValue(std::string_view(text ? text : "")) {}
    JsonValue(std::string_view text);
    JsonValue(const std::string& text) : JsonValue(std::string_view(text)) {}

    JsonValue(const JsonValue& other) : m(other.m) {
        if (isShared()) ++content<Shared*>()->owners;
    }
    JsonValue(JsonValue&& other) noexcept : m(std::exchange(other.m, Data{})) {}
    JsonValue& operator=(JsonValue other) noexcept {
        std::swap(m, other.m);
        return *this;
    }
    ~JsonValue() {
        if (isShared() && --content<Shared*>()->owners == 0) destroy();
    }

    static JsonValue list(std::initializer_list<JsonValue> items = {});
    template <class Range>
    static JsonValue listOf(const Range& items) {
        JsonValue made = list();
        for (const auto& item : items) made.append(item);
        return made;
    }
    // Of members with the same name the last one counts, as in a text that is read.
    static JsonValue object(std::initializer_list<std::pair<std::string_view, JsonValue>> members = {});

    // Broken text, or nesting beyond 200, reads as null; `error` then says what is wrong and where, as in
    // "no colon at line 2, column 6". It is emptied when all is well.
    static JsonValue parse(std::string_view text, std::string* error = nullptr);
    // Compact, or indented by two blanks. 1 and 1.0 stay distinct; other than ASCII is written raw.
    // What JSON can't hold is replaced: infinite numbers by null, broken UTF-8 by U+FFFD.
    std::string write(bool indented = false) const;
    // A copy that shares nothing with this value nor with the text it was read from.
    JsonValue detached() const;

    Type type() const { return m.type; }
    bool isNull() const { return m.type == Type::Null; }
    bool isBool() const { return m.type == Type::Bool; }
    bool isInt() const { return m.type == Type::Int; }
    bool isDouble() const { return m.type == Type::Double; }
    bool isNumber() const { return isInt() || isDouble(); }
    bool isText() const { return m.type == Type::Text; }
    bool isList() const { return m.type == Type::List; }
    bool isObject() const { return m.type == Type::Object; }

    // Strict reads: a value of another kind gives the default. An integer is no double and no text.
    bool asBool() const { return isBool() && content<bool>(); }
    int asInt() const { return bounded(asInt64()); }  // A count or a level, never a moment.
    // A balance, a price, an award; experience and points.
    Amount asAmount() const { return boundedAmount(asInt64()); }
    // A moment, in seconds since 1970: from then to LatestTime.
    std::int64_t asTime() const {
        return asInt64() < 0 ? 0 : asInt64() > LatestTime ? LatestTime : asInt64();
    }
    // Without bounds: the lower 32 bits, for arithmetic that has to agree with a peer's, and all of them.
    int asInt32() const { return static_cast<int>(asInt64()); }
    std::int64_t asInt64() const { return isInt() ? content<std::int64_t>() : 0; }
    double asDouble() const { return isDouble() ? content<double>() : 0; }
    std::string asText() const { return std::string(textView()); }
    std::string_view textView() const&;  // Valid until this value is changed or gone.
    std::string_view textView() && = delete;

    // Generous reads: bounded integer from a number or the leading digits of a text, double from any number,
    // bool from a bool or an integer, text from a text or any number.
    int toInt() const { return bounded(toAmount()); }
    Amount toAmount() const;
    double toDouble() const { return isInt() ? static_cast<double>(asInt64()) : asDouble(); }
    bool toBool() const { return asBool() || asInt64() != 0; }
    std::string toText() const { return isNumber() ? write() : asText(); }

    // Items of a list, members of an object.
    int size() const;
    bool empty() const { return size() == 0; }
    bool has(std::string_view name) const;
    // Valid until this value is changed or gone: to copy within one value use set(), which takes
    // its own share first, never edit(a) = json[b].
    const JsonValue& operator[](std::string_view name) const;
    const JsonValue& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    const JsonValue& operator[](const std::string& name) const { return (*this)[std::string_view(name)]; }
    const JsonValue& operator[](std::integral auto index) const {
        return item(static_cast<std::int64_t>(index));
    }
    // for (const auto& [name, value] : json.members()) and for (const JsonValue& value : json.items()).
    // The walk holds its own share: the value may be changed meanwhile.
    Members members() const;
    Items items() const;

    // Writing. A null or an empty text becomes an object, or a list when appended to; writing into
    // anything else is logged and changes nothing.
    void set(std::string_view name, JsonValue value) { edit(name) = std::move(value); }
    // The member for writing, made null when absent. Valid until this value is next written or copied:
    // a copy made while the reference is held would be written too.
    JsonValue& edit(std::string_view name);
    // Adds the members of another object that this one lacks, as nulls. Each edit() that adds one moves all
    // behind it: before a walk through many this saves the square of their number.
    void addNamesOf(const JsonValue& other);
    // The item for writing; the list grows with nulls up to it.
    JsonValue& editItem(int index);
    void append(JsonValue value);
    void insert(int index, JsonValue value);  // An index beyond the ends means the nearer end.
    bool remove(std::string_view name);
    bool removeItem(int index);

    // Same kinds, same content: 1 and 1.0 differ.
    bool operator==(const JsonValue& other) const;

private:
    // What copies have in common starts with their number.
    struct Shared {
        std::uint32_t owners = 1;
        std::uint32_t offset = 0;  // From the start of its Chunk; 0 when it stands alone.
    };
    struct Chunk;
    class Pool;
    struct LongText;
    struct Container;
    class Reader;
    class Copier;

    // 16 bytes: a number, a short text or a pointer, then how to take it.
    static constexpr std::uint8_t sharedContent = 0xff;
    struct Data {
        alignas(8) char content[14] = {};
        std::uint8_t length = 0;  // Of a short text; sharedContent when a pointer to Shared stands here.
        Type type = Type::Null;
    };

    template <class T>
    JsonValue(Type type, T content, std::uint8_t length = 0) {
        std::memcpy(m.content, &content, sizeof content);
        m.length = length;
        m.type = type;
    }
    explicit JsonValue(const Data& data) : m(data) {}
    explicit JsonValue(Container* container);
    JsonValue(std::string_view text, Pool* pool);

    template <class T>
    T content() const {
        T value;
        std::memcpy(&value, m.content, sizeof value);
        return value;
    }
    bool isShared() const { return m.length == sharedContent; }
    const Container* container() const;
    Container* writable(Type type, std::size_t room = 0);
    const JsonValue& item(std::int64_t index) const;
    void destroy();

    Data m;
};

struct JsonValue::Member {
    std::string_view name;
    const JsonValue& value;
};

class JsonValue::Members {
public:
    struct Iterator {
        const JsonValue* name;
        const JsonValue* value;
        Member operator*() const { return {name->textView(), *value}; }
        Iterator& operator++() { return ++name, ++value, *this; }
        bool operator==(const Iterator& other) const { return value == other.value; }
    };
    explicit Members(const JsonValue& object);
    Iterator begin() const { return m_begin; }
    Iterator end() const { return m_end; }

private:
    JsonValue m_share;
    Iterator m_begin{}, m_end{};
};

class JsonValue::Items {
public:
    explicit Items(const JsonValue& list);
    const JsonValue* begin() const { return m_begin; }
    const JsonValue* end() const { return m_end; }

private:
    JsonValue m_share;
    const JsonValue* m_begin = nullptr;
    const JsonValue* m_end = nullptr;
};

inline JsonValue::Members JsonValue::members() const { return Members(*this); }
inline JsonValue::Items JsonValue::items() const { return Items(*this); }
