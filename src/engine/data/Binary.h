#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/data/Table.h"

namespace engine {

// The compact binary format for the network and for storage. Every value is read back as the same kind: int and int64, float and double stay apart.
std::string ToBytes(const Value& p_value);
void AppendBytes(std::string& p_bytes, const Value& p_value);

// Reads one value, or one table, and throws a DataError for anything that ToBytes does not write.
Value ParseBytes(std::string_view p_bytes);
Table ParseTable(std::string_view p_bytes);

// Reads untrusted input within limits: a value can take fifty times as much memory as its bytes, and looking up a key takes longer the more keys a
// table has.
struct ParseLimits {
    std::size_t values = SIZE_MAX;  // left over afterwards
    std::size_t keys = SIZE_MAX;    // of one table
};
Table ParseTable(std::string_view p_bytes, ParseLimits& p_limits);

// Whole numbers of one size, the lowest byte first.
template <WholeNumber T> void AppendNumber(std::string& p_bytes, T p_number) {
    for (std::size_t i = 0; i < sizeof(T); ++i) p_bytes.push_back(static_cast<char>(p_number >> (8 * i)));
}
template <WholeNumber T> T ReadNumber(const char* p_bytes) {
    std::make_unsigned_t<T> number = 0;
    for (std::size_t i = sizeof(T); i-- > 0;) number = static_cast<std::make_unsigned_t<T>>(number << 8 | static_cast<unsigned char>(p_bytes[i]));
    return static_cast<T>(number);
}

}  // namespace engine
