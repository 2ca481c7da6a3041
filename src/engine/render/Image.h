#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"

namespace engine {

// RGBA pixels in memory, four bytes each, the bottom row first.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    Image() = default;
    Image(int p_width, int p_height) : width(p_width), height(p_height), pixels(static_cast<std::size_t>(p_width * p_height * 4)) {}

    Color At(int p_x, int p_y) const;  // clamps coordinates to the edge
    void Set(int p_x, int p_y, const Color& p_color);
    Image Resized(int p_width, int p_height) const;

    // Decodes PNG and JPEG. Throws a DataError for other formats, damaged files and images that are larger than any screen.
    static Image Decode(std::string_view p_bytes);
    std::string EncodePng() const;
    std::string EncodeJpeg(int p_quality = 75) const;
};

}  // namespace engine
