#include "engine/core/JsonValue.h"

#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <limits>
#include <memory>
#include <new>
#include <unordered_map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

static_assert(sizeof(JsonValue) == 16);

// A piece of memory for what is read from one text; it goes with the last that stands in it.
struct alignas(16) JsonValue::Chunk {
    std::size_t users = 1;  // The pool is one while it fills the chunk.

    void leave() {
        if (--users == 0) ::operator delete(this);
    }
};

// Hands out memory for shared content. A text makes hundreds of thousands of small pieces, which are
// cheaper to take and to give back by the chunk; chunks are small, so that a row kept for long does
// not keep its whole table.
class JsonValue::Pool {
public:
    explicit Pool(std::size_t expected) : m_chunkSize(std::clamp<std::size_t>(expected, 256, 16384)) {}
    Pool(const Pool&) = delete;
    ~Pool() {
        if (m_chunk) m_chunk->leave();
    }

    // A Block with so many bytes behind it; without a pool it stands alone.
    template <class Block>
    static Block* make(std::size_t extra, Pool* pool) {
        const std::size_t size = (sizeof(Block) + extra + 7) / 8 * 8;
        if (!pool || size > pool->m_chunkSize / 4) return new (::operator new(size)) Block;
        return pool->take<Block>(size);
    }
    static void free(Shared* block) {
        if (block->offset)
            reinterpret_cast<Chunk*>(reinterpret_cast<char*>(block) - block->offset)->leave();
        else
            ::operator delete(block);
    }

private:
    template <class Block>
    Block* take(std::size_t size) {
        if (!m_chunk || m_used + size > m_chunkSize) {
            if (m_chunk) m_chunk->leave();
            m_chunk = new (::operator new(m_chunkSize)) Chunk;
            m_used = sizeof(Chunk);
        }
        auto* block = new (reinterpret_cast<char*>(m_chunk) + m_used) Block;
        block->offset = static_cast<std::uint32_t>(m_used);
        m_used += size;
        ++m_chunk->users;
        return block;
    }

    const std::size_t m_chunkSize;
    Chunk* m_chunk = nullptr;
    std::size_t m_used = 0;
};

// The characters follow in the same block.
struct JsonValue::LongText : Shared {
    std::size_t size;

    char* characters() { return reinterpret_cast<char*>(this + 1); }
};

// A list, or an object: the values of its members in the order of their names. The names are a list
// of their own, which all objects with the same members share that were read from one text. The
// items follow in the same block; a JsonValue may be moved as plain bytes.
struct JsonValue::Container : Shared {
    std::uint32_t size = 0;
    std::uint32_t capacity = 0;
    JsonValue names;

    static Container* make(std::size_t capacity, const JsonValue& names = {}, Pool* pool = nullptr) {
        auto* made = Pool::make<Container>(capacity * sizeof(JsonValue), pool);
        made->capacity = static_cast<std::uint32_t>(capacity);
        made->names = names;
        return made;
    }

    JsonValue* begin() { return reinterpret_cast<JsonValue*>(this + 1); }
    JsonValue* end() { return begin() + size; }
    const JsonValue* begin() const { return reinterpret_cast<const JsonValue*>(this + 1); }
    const JsonValue* end() const { return begin() + size; }

    // There must be room.
    JsonValue& insert(std::size_t place) {
        JsonValue* at = begin() + place;
        std::memmove(static_cast<void*>(at + 1), at, (size++ - place) * sizeof *at);
        return *new (at) JsonValue;
    }
    void remove(std::size_t place) {
        JsonValue* at = begin() + place;
        const JsonValue removed = std::move(*at);  // Goes last, when all is in order again.
        std::memmove(static_cast<void*>(at), at + 1, (--size - place) * sizeof *at);
    }

    // Moves the bytes of values in, and clears them there. There must be room.
    void take(Data* values, std::size_t count) {
        std::memcpy(static_cast<void*>(end()), values, count * sizeof *values);
        std::fill_n(values, count, Data{});
        size += static_cast<std::uint32_t>(count);
    }

    // Where the member stands, or would stand.
    std::size_t place(std::string_view name) const {
        const Container& sorted = *names.container();
        return std::lower_bound(sorted.begin(), sorted.end(), name,
                                [](const JsonValue& a, std::string_view b) { return a.textView() < b; }) -
               sorted.begin();
    }
    bool isAt(std::size_t place, std::string_view name) const {
        return place < size && names.container()->begin()[place].textView() == name;
    }
};

namespace {

constexpr int deepestNesting = 200;
const JsonValue null;

// What a refused write is sent to.
JsonValue& nowhere() {
    thread_local JsonValue value;
    return value = JsonValue();
}

// Where the first broken character stands; the text's size when there is none.
std::size_t findBrokenUtf8(std::string_view text) {
    const char* at = text.data();
    const char* const end = at + text.size();
    while (at < end) {
        std::uint64_t eight;
        if (end - at >= 8 && (std::memcpy(&eight, at, 8), (eight & 0x8080808080808080) == 0)) {
            at += 8;
            continue;
        }
        const int length = utf8Length(at, end);
        if (length == 0) break;
        at += length;
    }
    return at - text.data();
}

std::string withoutBrokenUtf8(std::string_view text) {
    std::string mended;
    for (std::size_t broken; (broken = findBrokenUtf8(text)) < text.size(); text.remove_prefix(broken + 1))
        mended.append(text.substr(0, broken)).append("\uFFFD");
    return mended.append(text);
}

// Who writes a table by hand may not escape a line break or a tab. Any other control character comes from a
// damaged file.
bool isOfText(char c) { return (c & 0xe0) || c == '\n' || c == '\r' || c == '\t'; }

// How many bytes from here on are plain characters of a text, of the next eight: neither quote nor
// backslash, control character or part of a longer character.
int plainCharacters(const char* at) {
    static_assert(std::endian::native == std::endian::little);
    constexpr std::uint64_t each = 0x0101010101010101;
    std::uint64_t eight;
    std::memcpy(&eight, at, sizeof eight);
    // The highest bit of each byte below the limit. Wrong at most behind the first such byte.
    const auto below = [](std::uint64_t bytes, std::uint64_t limit) {
        return (bytes - each * limit) & ~bytes;
    };
    const std::uint64_t special =
        eight | below(eight, ' ') | below(eight ^ (each * '"'), 1) | below(eight ^ (each * '\\'), 1);
    return std::countr_zero(special & (each * 0x80)) / 8;
}

template <class Writer>
void writeText(Writer& writer, std::string_view text) {
    if (findBrokenUtf8(text) < text.size()) return writeText(writer, withoutBrokenUtf8(text));
    writer.String(text.data(), static_cast<unsigned>(text.size()));
}

template <class Writer>
void writeTo(Writer& writer, const JsonValue& value) {
    switch (value.type()) {
        case JsonValue::Type::Null:
            writer.Null();
            break;
        case JsonValue::Type::Bool:
            writer.Bool(value.asBool());
            break;
        case JsonValue::Type::Int:
            writer.Int64(value.asInt64());
            break;
        case JsonValue::Type::Double:
            if (std::isfinite(value.asDouble()))
                writer.Double(value.asDouble());
            else
                writer.Null();
            break;
        case JsonValue::Type::Text:
            writeText(writer, value.textView());
            break;
        case JsonValue::Type::List:
            writer.StartArray();
            for (const JsonValue& item : value.items()) writeTo(writer, item);
            writer.EndArray();
            break;
        case JsonValue::Type::Object:
            writer.StartObject();
            for (const auto& [name, member] : value.members()) {
                writeText(writer, name);
                writeTo(writer, member);
            }
            writer.EndObject();
            break;
    }
}

}  // namespace

// Reads a text in one pass. The orders of member names met so far form a tree: the rows of a table
// all walk the same path, so a name costs one comparison with the text, and the sorted names at the
// end of the path are made once. That makes it faster than any parser that hands out every name.
class JsonValue::Reader {
public:
    explicit Reader(std::string_view text)
        : m_text(text), m_at(text.data()), m_end(m_at + text.size()), m_pool(text.size()) {
        m_values.reserve(64);
    }
    Reader(const Reader&) = delete;
    ~Reader() {
        for (const Data& value : m_values) JsonValue released(value);  // Left over from a broken text.
    }

    // What is wrong, and where; empty when all is well.
    std::string read(JsonValue& result) {
        if (readValue() && (skipBlanks(), m_at < m_end)) fail("more text behind the value");
        if (m_problem) return std::string(m_problem) + " at " + place();
        result = JsonValue(m_values.back());
        m_values.pop_back();
        return {};
    }

private:
    struct Step {
        JsonValue name;
        unsigned previous = 0;
        unsigned next = 0;   // The first one met; others stand in m_branches.
        unsigned order = 0;  // One more than its index in m_orders, 0 before an object ended here.
    };
    struct Order {
        JsonValue names;
        std::vector<unsigned> places;  // In the text, of each sorted name; empty when the text is sorted.
    };

    bool fail(const char* problem) {
        m_problem = problem;
        return false;
    }
    std::string place() const {
        const std::string_view before = m_text.substr(0, m_at - m_text.data());
        const auto line = 1 + std::count(before.begin(), before.end(), '\n');
        const auto column = before.size() - (before.rfind('\n') + 1) + 1;  // In bytes; npos + 1 is 0.
        return "line " + std::to_string(line) + ", column " + std::to_string(column);
    }

    char peek() const { return m_at < m_end ? *m_at : '\0'; }
    bool skip(char wanted) {
        if (peek() != wanted) return false;
        ++m_at;
        return true;
    }
    void skipBlanks() {
        while (m_at < m_end && (*m_at == ' ' || *m_at == '\n' || *m_at == '\r' || *m_at == '\t')) ++m_at;
    }
    bool skipDigits() {
        const char* const start = m_at;
        while (peek() >= '0' && peek() <= '9') ++m_at;
        return m_at > start;
    }

    template <class... Content>
    bool add(Content... content) {
        new (&m_values.emplace_back()) JsonValue(content...);
        return true;
    }

    bool readValue() {
        skipBlanks();
        switch (peek()) {
            case '{':
                return readObject();
            case '[':
                return readList();
            case '"': {
                std::string_view text;
                return readText(text) && add(text, &m_pool);
            }
            case 'n':
                return readWord("null") && add();
            case 't':
                return readWord("true") && add(true);
            case 'f':
                return readWord("false") && add(false);
            default:
                return readNumber();
        }
    }

    bool readWord(std::string_view word) {
        if (!std::string_view(m_at, m_end - m_at).starts_with(word)) return fail("no value");
        m_at += word.size();
        return true;
    }

    bool readNumber() {
        const char* const start = m_at;
        skip('-');
        if (!skip('0') && !skipDigits()) return fail("no value");
        bool isWhole = true, isSmall = false;
        if (skip('.')) {
            isWhole = false;
            if (!skipDigits()) return fail("no digit");
        }
        if (skip('e') || skip('E')) {
            isWhole = false;
            isSmall = skip('-');
            if (!isSmall) skip('+');
            if (!skipDigits()) return fail("no digit");
        }
        std::int64_t whole;
        if (isWhole && std::from_chars(start, m_at, whole).ec == std::errc()) return add(whole);
        double value = 0;
        const bool isInRange = readDouble(start, m_at, value).ec == std::errc();
        if (!isInRange && !isSmall) return fail("number out of range");  // Too small a one is 0.
        return add(value);
    }

    // What stands between the quotes; valid until the next text is read.
    bool readText(std::string_view& text) {
        m_unescaped.clear();
        const char* start = ++m_at;
        while (true) {
            while (m_end - m_at >= 8) {
                const int plain = plainCharacters(m_at);
                m_at += plain;
                if (plain < 8) break;
            }
            if (m_at == m_end) return fail("unfinished text");
            if (*m_at == '"') break;
            if (*m_at == '\\') {
                m_unescaped.append(start, m_at);
                if (!readEscape()) return fail("bad escape");
                start = m_at;
            } else if (const int length = utf8Length(m_at, m_end); length && isOfText(*m_at)) {
                m_at += length;
            } else {
                return fail(length ? "control character" : "broken UTF-8");
            }
        }
        text = {start, m_at};
        if (!m_unescaped.empty()) text = m_unescaped.append(text);
        ++m_at;
        return true;
    }

    bool readEscape() {
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        ++m_at;
        if (!skip('u')) {
            const std::size_t letter = letters.find(peek());
            if (letter == letters.npos) return false;
            m_unescaped += meanings[letter];
            ++m_at;
            return true;
        }
        unsigned character = 0, second = 0;
        if (!readHex(character)) return false;
        if (character >= 0xd800 && character < 0xe000) {
            // Half of a pair. Some servers cut a name between the halves: that must not cost the whole text.
            const char* const next = m_at;
            const bool isPair = character < 0xdc00 && skip('\\') && skip('u') && readHex(second) &&
                                second >= 0xdc00 && second < 0xe000;
            if (!isPair) m_at = next;
            character = isPair ? 0x10000 + ((character - 0xd800) << 10) + (second - 0xdc00) : 0xfffd;
        }
        const auto put = [&](unsigned byte) { m_unescaped += static_cast<char>(byte); };
        const auto follow = [&](int shift) { put(0x80 | ((character >> shift) & 0x3f)); };
        if (character < 0x80) return put(character), true;
        if (character < 0x800) return put(0xc0 | character >> 6), follow(0), true;
        if (character < 0x10000) return put(0xe0 | character >> 12), follow(6), follow(0), true;
        return put(0xf0 | character >> 18), follow(12), follow(6), follow(0), true;
    }
    bool readHex(unsigned& value) {
        if (m_end - m_at < 4 || std::from_chars(m_at, m_at + 4, value, 16).ptr != m_at + 4) return false;
        m_at += 4;
        return true;
    }

    bool readList() {
        if (++m_depth > deepestNesting) return fail("nested too deeply");
        const std::size_t first = m_values.size();
        ++m_at;
        skipBlanks();
        if (!skip(']')) {
            do {
                if (!readValue()) return false;
                skipBlanks();
            } while (skip(','));
            if (!skip(']')) return fail("no comma or ]");
        }
        --m_depth;
        const std::size_t count = m_values.size() - first;
        Container* list = Container::make(count, {}, &m_pool);
        list->take(m_values.data() + first, count);
        m_values.resize(first);
        return add(list);
    }

    bool readObject() {
        if (++m_depth > deepestNesting) return fail("nested too deeply");
        const std::size_t first = m_values.size();
        unsigned step = startAt(m_depth);
        ++m_at;
        skipBlanks();
        if (!skip('}')) {
            do {
                skipBlanks();
                if (!readName(step)) return false;
                skipBlanks();
                if (!skip(':')) return fail("no colon");
                if (!readValue()) return false;
                skipBlanks();
            } while (skip(','));
            if (!skip('}')) return fail("no comma or }");
        }
        --m_depth;
        const std::size_t count = m_values.size() - first;
        Data* const values = m_values.data() + first;
        const Order& order = orderAt(step, count);
        Container* object = Container::make(count, order.names, &m_pool);
        if (order.places.empty()) object->take(values, count);
        for (const unsigned place : order.places) object->take(values + place, 1);
        // What is left had the name of a later member.
        if (object->size < count)
            std::for_each(values, values + count, [](Data& value) { JsonValue old(value); });
        m_values.resize(first);
        return add(object);
    }

    // Goes on from the step by the name that stands here.
    bool readName(unsigned& step) {
        if (peek() != '"') return fail("no member name");
        if (const unsigned likely = m_steps[step].next) {
            const std::string_view name = m_steps[likely].name.textView();
            const std::size_t length = name.size();
            if (m_end - m_at > static_cast<std::ptrdiff_t>(length + 1) && m_at[length + 1] == '"' &&
                std::memcmp(m_at + 1, name.data(), length) == 0) {
                m_at += length + 2;
                step = likely;
                return true;
            }
        }
        std::string_view name;
        if (!readText(name)) return false;
        step = next(step, name);
        return true;
    }

    unsigned startAt(std::size_t depth) {
        for (; m_starts.size() <= depth; m_steps.emplace_back()) m_starts.push_back(m_steps.size());
        return m_starts[depth];
    }

    unsigned next(unsigned from, std::string_view name) {
        const unsigned made = m_steps.size();
        // Only a name without escapes can be compared with the text as it stands.
        if (m_steps[from].next == 0 && m_unescaped.empty()) {
            m_steps[from].next = made;
        } else {
            std::string branch(reinterpret_cast<const char*>(&from), sizeof from);
            const auto [found, isNew] = m_branches.try_emplace(branch.append(name), made);
            if (!isNew) return found->second;
        }
        m_steps.push_back({name, from});
        return made;
    }

    const Order& orderAt(unsigned last, unsigned count) {
        if (m_steps[last].order) return m_orders[m_steps[last].order - 1];
        std::vector<std::pair<std::string_view, unsigned>> names(count);
        for (unsigned place = count, step = last; place-- > 0; step = m_steps[step].previous)
            names[place] = {m_steps[step].name.textView(), place};
        Order order{JsonValue(Container::make(count)), {}};
        const auto ascends = [](const auto& a, const auto& b) { return a.first < b.first; };
        const bool isSorted = std::adjacent_find(names.begin(), names.end(), [&](auto& a, auto& b) {
                                  return !ascends(a, b);
                              }) == names.end();
        if (!isSorted) std::sort(names.begin(), names.end());
        for (unsigned i = 0; i < count; ++i) {
            if (i + 1 < count && names[i].first == names[i + 1].first) continue;  // The last one counts.
            order.names.append(names[i].first);
            if (!isSorted) order.places.push_back(names[i].second);
        }
        m_orders.push_back(std::move(order));
        m_steps[last].order = m_orders.size();
        return m_orders.back();
    }

    const std::string_view m_text;
    const char* m_at;
    const char* const m_end;
    const char* m_problem = nullptr;
    std::string m_unescaped;  // The last text, when it had escapes.
    int m_depth = 0;
    Pool m_pool;
    std::vector<Data> m_values;  // Read, and not yet in a closed list or object.
    std::vector<Step> m_steps;
    std::vector<unsigned> m_starts;  // The step before the first name, by depth: rows stand beside rows.
    std::unordered_map<std::string, unsigned> m_branches;  // By step and name.
    std::vector<Order> m_orders;
};

// Copies what is shared inside the value once, so that the copy shares it in the same places.
class JsonValue::Copier {
public:
    JsonValue copy(const JsonValue& value) {
        if (!value.isShared()) return value;
        if (value.isText()) return value.textView();
        const Container* original = value.container();
        if (const auto known = m_copies.find(original); known != m_copies.end()) return known->second;
        Container* made = Container::make(original->size, copy(original->names));
        JsonValue result(made);
        for (const JsonValue& item : *original) made->insert(made->size) = copy(item);
        if (original->owners > 1) m_copies.emplace(original, result);
        return result;
    }

private:
    std::unordered_map<const Container*, JsonValue> m_copies;
};

JsonValue::JsonValue(std::string_view text) : JsonValue(text, nullptr) {}

JsonValue::JsonValue(std::string_view text, Pool* pool) {
    char* characters = m.content;
    m.length = static_cast<std::uint8_t>(text.size());
    m.type = Type::Text;
    if (text.size() > sizeof m.content) {
        auto* made = Pool::make<LongText>(text.size(), pool);
        made->size = text.size();
        characters = made->characters();
        std::memcpy(m.content, &made, sizeof made);
        m.length = sharedContent;
    }
    if (!text.empty()) std::memcpy(characters, text.data(), text.size());
}

JsonValue::JsonValue(Container* container)
    : JsonValue(container->names.isNull() ? Type::List : Type::Object, container, sharedContent) {}

JsonValue JsonValue::list(std::initializer_list<JsonValue> items) {
    Container* made = Container::make(items.size());
    for (const JsonValue& item : items) made->insert(made->size) = item;
    return JsonValue(made);
}

JsonValue JsonValue::object(std::initializer_list<std::pair<std::string_view, JsonValue>> members) {
    JsonValue made(Container::make(members.size(), JsonValue(Container::make(members.size()))));
    for (const auto& [name, value] : members) made.set(name, value);
    return made;
}

JsonValue JsonValue::parse(std::string_view text, std::string* error) {
    JsonValue result;
    std::string problem = Reader(withoutMark(text)).read(result);
    if (error) *error = std::move(problem);
    return result;
}

std::string JsonValue::write(bool indented) const {
    rapidjson::StringBuffer buffer;
    if (indented) {
        rapidjson::PrettyWriter writer(buffer);
        writer.SetIndent(' ', 2);
        writeTo(writer, *this);
    } else {
        rapidjson::Writer writer(buffer);
        writeTo(writer, *this);
    }
    return {buffer.GetString(), buffer.GetSize()};
}

JsonValue JsonValue::detached() const { return Copier().copy(*this); }

std::string_view JsonValue::textView() const& {
    if (!isText()) return {};
    if (!isShared()) return {m.content, m.length};
    auto* text = content<LongText*>();
    return {text->characters(), text->size};
}

Amount JsonValue::toAmount() const {
    if (isDouble()) {
        const double value = asDouble();
        if (value != value) return 0;
        return static_cast<Amount>(std::clamp<double>(value, -MostWealth, MostWealth));
    }
    return isText() ? boundedAmount(TextArgument(textView()).toInt()) : asAmount();
}

int JsonValue::size() const { return container() ? static_cast<int>(container()->size) : 0; }

bool JsonValue::has(std::string_view name) const {
    return isObject() && container()->isAt(container()->place(name), name);
}

const JsonValue& JsonValue::operator[](std::string_view name) const {
    if (!isObject()) return null;
    const std::size_t place = container()->place(name);
    return container()->isAt(place, name) ? container()->begin()[place] : null;
}

const JsonValue& JsonValue::item(std::int64_t index) const {
    return isList() && index >= 0 && index < size() ? container()->begin()[index] : null;
}

JsonValue& JsonValue::edit(std::string_view name) {
    Container* object = writable(Type::Object);
    if (!object) return nowhere();
    const std::size_t place = object->place(name);
    if (object->isAt(place, name)) return object->begin()[place];
    object->names.insert(static_cast<int>(place), name);
    return writable(Type::Object, 1)->insert(place);
}

void JsonValue::addNamesOf(const JsonValue& other) {
    constexpr std::size_t Few = 16;  // One by one they cost less than an object made anew.
    if (!other.isObject() || other.container()->size <= Few) return;
    Container* const object = writable(Type::Object);
    if (!object) return;
    const Container &mine = *object->names.container(), &theirs = *other.container()->names.container();
    std::vector<JsonValue> names;
    names.reserve(mine.size + theirs.size);
    std::set_union(mine.begin(), mine.end(), theirs.begin(), theirs.end(), std::back_inserter(names),
                   [](const JsonValue& a, const JsonValue& b) { return a.textView() < b.textView(); });
    if (names.size() - mine.size <= Few) return;

    Container* const made = Container::make(names.size(), listOf(names));
    const JsonValue* known = mine.begin();
    for (const JsonValue& name : names) {
        const bool isKnown = known != mine.end() && *known == name;
        JsonValue* const old = object->begin() + (known - mine.begin());
        new (made->end()) JsonValue(isKnown ? std::move(*old) : JsonValue());
        ++made->size;
        known += isKnown;
    }
    *this = JsonValue(made);
}

JsonValue& JsonValue::editItem(int index) {
    if (index < 0) logError("JSON: can't write item %d", index);
    Container* list = index < 0 ? nullptr : writable(Type::List, std::max(0, index + 1 - size()));
    if (!list) return nowhere();
    while (index >= size()) list->insert(list->size);
    return list->begin()[index];
}

void JsonValue::append(JsonValue value) { insert(size(), std::move(value)); }

void JsonValue::insert(int index, JsonValue value) {
    if (Container* list = writable(Type::List, 1))
        list->insert(std::clamp(index, 0, size())) = std::move(value);
}

bool JsonValue::remove(std::string_view name) {
    if (!has(name)) return false;
    Container* object = writable(Type::Object);
    const std::size_t place = object->place(name);
    object->names.removeItem(static_cast<int>(place));
    object->remove(place);
    return true;
}

bool JsonValue::removeItem(int index) {
    if (!isList() || index < 0 || index >= size()) return false;
    writable(Type::List)->remove(index);
    return true;
}

bool JsonValue::operator==(const JsonValue& other) const {
    if (type() != other.type()) return false;
    switch (type()) {
        case Type::Null:
            return true;
        case Type::Bool:
            return asBool() == other.asBool();
        case Type::Int:
            return asInt64() == other.asInt64();
        case Type::Double:
            return asDouble() == other.asDouble();
        case Type::Text:
            return textView() == other.textView();
        case Type::List:
        case Type::Object:
            break;
    }
    const Container *mine = container(), *theirs = other.container();
    return mine == theirs || (mine->names == theirs->names && std::ranges::equal(*mine, *theirs));
}

const JsonValue::Container* JsonValue::container() const {
    return isList() || isObject() ? content<Container*>() : nullptr;
}

// The content to write to: this value's own, a list or an object as asked, with room for more.
JsonValue::Container* JsonValue::writable(Type wanted, std::size_t room) {
    if (isNull() || (isText() && textView().empty())) *this = wanted == Type::List ? list() : object();
    if (type() != wanted) {
        logError("JSON: can't write %s into %.100s", wanted == Type::List ? "an item" : "a member",
                 write().c_str());
        return nullptr;
    }
    auto* old = content<Container*>();
    const bool isOwn = old->owners == 1;
    if (isOwn && old->size + room <= old->capacity) return old;
    Container* made = Container::make(old->size + room + (room ? old->size / 2 : 0), old->names);
    if (isOwn)
        std::memcpy(static_cast<void*>(made->begin()), old->begin(), old->size * sizeof(JsonValue));
    else
        std::uninitialized_copy(old->begin(), old->end(), made->begin());
    made->size = isOwn ? std::exchange(old->size, 0) : old->size;
    *this = JsonValue(made);
    return made;
}

// What lies inside waits in a chain, linked where the names stood, so that no depth of nesting
// exhausts the stack.
void JsonValue::destroy() {
    if (isText()) return Pool::free(content<Shared*>());
    Container* doomed = nullptr;
    const auto doom = [&](Container* container) {
        container->names = JsonValue(Type::Null, doomed);
        doomed = container;
    };
    doom(content<Container*>());
    while (doomed) {
        Container* container = std::exchange(doomed, doomed->names.content<Container*>());
        for (JsonValue& item : *container) {
            if (!item.isShared()) continue;
            if (!item.isText() && item.container()->owners == 1)
                doom(item.content<Container*>());
            else
                item.~JsonValue();
        }
        Pool::free(container);
    }
}

JsonValue::Members::Members(const JsonValue& object) : m_share(object) {
    if (!object.isObject()) return;
    const Container &values = *object.container(), &names = *values.names.container();
    m_begin = {names.begin(), values.begin()};
    m_end = {names.end(), values.end()};
}

JsonValue::Items::Items(const JsonValue& list) : m_share(list) {
    if (!list.isList()) return;
    m_begin = list.container()->begin();
    m_end = list.container()->end();
}
