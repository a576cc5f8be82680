/*
 * Reads an event's arguments by place and kind; a miss is answered with a static empty value, so
 * that there is something to refer to even then.
 */
#include "libs/ccevent/CArray.h"

#include "engine/core/Log.h"

template <class T>
const T& CArray::get(int index, const char* kind) const {
    static const T nothing{};
    if (index < 0 || index >= getSize()) {
        logError("event argument %d asked of %d", index, getSize());
        return nothing;
    }
    const T* const value = std::get_if<T>(&m_values[static_cast<std::size_t>(index)]);
    if (!value) logError("event argument %d is no %s", index, kind);
    return value ? *value : nothing;
}

// The template's body stands only here, so the kinds that the header's getters read are
// instantiated by name.
template const int& CArray::get<int>(int, const char*) const;
template const short& CArray::get<short>(int, const char*) const;
template const float& CArray::get<float>(int, const char*) const;
template const std::string& CArray::get<std::string>(int, const char*) const;

const CArray& CArray::getArray(int index) const {
    static const CArray nothing;
    const auto& list = get<std::vector<CArray>>(index, "list");
    // add() stores exactly one list, so an empty vector means that get() missed.
    return list.empty() ? nothing : list.front();
}
