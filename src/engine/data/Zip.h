#pragma once

#include <string>
#include <string_view>

namespace engine {

// One entry of a zip archive that is held in memory. A faulty archive, one without the entry, or an entry with more bytes than allowed
// throws a DataError: few bytes can unpack to very many.
std::string Unzip(std::string_view p_archive, const std::string& p_entry, std::size_t p_most = 16 << 20);

// Compresses and decompresses in the zlib format. Faulty input, or more bytes than allowed, throw a DataError.
std::string Deflate(std::string_view p_bytes);
std::string Inflate(std::string_view p_bytes, std::size_t p_most);

}  // namespace engine
