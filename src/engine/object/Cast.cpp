/*
 * Enlarges the table of offsets to p_count entries, keeping the known ones and marking new ones
 * UNKNOWN.
 */
#include "engine/object/Cast.h"

#include <algorithm>
#include <utility>

namespace engine {

void CastOffsets::Grow(int p_count) {
    auto* longer = new std::ptrdiff_t[p_count];
    std::fill(std::copy(offsets, offsets + count, longer), longer + p_count, UNKNOWN);
    delete[] std::exchange(offsets, longer);
    count = p_count;
}

}  // namespace engine
