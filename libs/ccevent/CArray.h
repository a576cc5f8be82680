#pragma once

#include <string>
#include <variant>
#include <vector>

// The arguments of an event, in order. Reads are strict: a place that is not there, or holds another
// kind, is logged and gives 0, an empty text or an empty list.
class CArray {
public:
    CArray() = default;

    // Each gives the list back: CArray().add(7).add("hero_1").
    CArray& add(int value) { return append(value); }
    CArray& add(short value) { return append(value); }
    CArray& add(float value) { return append(value); }
    CArray& add(std::string value) { return append(std::move(value)); }
    CArray& add(const char* value) { return append(std::string(value ? value : "")); }
    CArray& add(CArray value) { return append(std::vector<CArray>{std::move(value)}); }

    int getInt(int index) const { return get<int>(index, "integer"); }
    short getShort(int index) const { return get<short>(index, "short integer"); }
    float getFloat(int index) const { return get<float>(index, "float"); }
    const std::string& getString(int index) const { return get<std::string>(index, "text"); }
    const CArray& getArray(int index) const;
    int getSize() const { return static_cast<int>(m_values.size()); }

private:
    // A list inside stands in a vector of one: the type is not complete yet.
    using Value = std::variant<int, short, float, std::string, std::vector<CArray>>;

    template <class T>
    CArray& append(T value) {
        m_values.emplace_back(std::in_place_type<T>, std::move(value));
        return *this;
    }
    template <class T>
    const T& get(int index, const char* kind) const;

    std::vector<Value> m_values;
};
