#include "engine/render/Patterns.h"

#include <cmath>

#include "engine/maths/Vector.h"

namespace engine {

namespace {

constexpr int SIZE = 256;

// One of 0 to 1 for each point of a grid that repeats.
float Chance(int p_x, int p_y, int p_cells) {
    const auto x = static_cast<std::uint32_t>(p_x % p_cells), y = static_cast<std::uint32_t>(p_y % p_cells);
    std::uint32_t number = x * 374761393u + y * 668265263u + static_cast<std::uint32_t>(p_cells) * 144665u;
    number = (number ^ number >> 13) * 1274126177u;
    return static_cast<float>((number ^ number >> 16) & 0xFFFF) / 65535;
}

// Smooth hills between the points of such a grid, with so many cells to the picture.
float Hills(float p_x, float p_y, int p_cells) {
    const float x = p_x / SIZE * static_cast<float>(p_cells), y = p_y / SIZE * static_cast<float>(p_cells);
    const int left = static_cast<int>(x), low = static_cast<int>(y);
    const auto ease = [](float p_part) { return p_part * p_part * (3 - 2 * p_part); };
    const float partX = ease(x - static_cast<float>(left)), partY = ease(y - static_cast<float>(low));
    return Lerp(Lerp(Chance(left, low, p_cells), Chance(left + 1, low, p_cells), partX),
                Lerp(Chance(left, low + 1, p_cells), Chance(left + 1, low + 1, p_cells), partX), partY);
}

// Hills on hills, each half as high and half as wide as those below.
float Layers(float p_x, float p_y, int p_cells, int p_count) {
    float sum = 0, whole = 0, height = 1;
    for (int i = 0; i < p_count; ++i, height /= 2) {
        sum += Hills(p_x, p_y, p_cells << i) * height;
        whole += height;
    }
    return 0.5f + (sum / whole - 0.5f) * 1.6f;
}

}  // namespace

Image MakeNoise() {
    Image noise(SIZE, SIZE);
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x) {
            const float atX = static_cast<float>(x), atY = static_cast<float>(y);
            const auto ripples = [](float p_x, float p_y) { return Layers(std::fmod(p_x, SIZE), std::fmod(p_y, SIZE), 12, 2); };
            const float height = ripples(atX, atY);
            noise.Set(x, y,
                      {Layers(atX, atY, 4, 6), Layers(atX, atY, 32, 3), 0.5f + (ripples(atX + 1, atY) - height) * 5,
                       0.5f + (ripples(atX, atY + 1) - height) * 5});
        }
    return noise;
}

}  // namespace engine
