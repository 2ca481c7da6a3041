#pragma once

#include <algorithm>
#include <array>
#include <cstddef>

#include "engine/data/Names.h"

namespace engine {

template <Enumeration Enum, int Count = 0> consteval int CountValues() {
    constexpr std::string_view SPELLED = Spell<static_cast<Enum>(Count)>();  // "(game::Mode)7" for a number without a name
    if constexpr (SPELLED.find("= (") == SPELLED.npos) return CountValues<Enum, Count + 1>();
    else return Count;
}

// The number of values of an enumeration that counts from 0.
template <Enumeration Enum> constexpr int VALUE_COUNT = CountValues<Enum>();

// An entry for each value of such an enumeration. It compiles only with as many entries as there are values:
//     static constexpr EnumTable<Season, const char*> ICONS({"flower", "sun", "leaf", "snowflake"});
template <Enumeration Enum, class T> class EnumTable {
public:
    EnumTable() = default;
    template <std::size_t Count> constexpr explicit EnumTable(const T (&p_entries)[Count]) {
        static_assert(Count == VALUE_COUNT<Enum>, "each value of the enumeration needs an entry");
        std::ranges::copy(p_entries, entries.begin());
    }

    constexpr const T& operator[](Enum p_value) const { return entries.at(static_cast<std::size_t>(p_value)); }
    constexpr T& operator[](Enum p_value) { return entries.at(static_cast<std::size_t>(p_value)); }

    // The value with this entry, or the first one.
    template <class U> Enum Find(const U& p_entry) const {
        const auto found = std::ranges::find(entries, p_entry);
        return static_cast<Enum>(found == entries.end() ? 0 : found - entries.begin());
    }

    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }

private:
    std::array<T, VALUE_COUNT<Enum>> entries{};
};

}  // namespace engine
