#include "engine/render/Patterns.h"

#include <cmath>

#include "engine/data/EnumTable.h"
#include "engine/maths/SmoothStep.h"
#include "engine/maths/Vector.h"

namespace engine {

namespace {

constexpr int SIZE = 256;

// Hashes a point of a repeating grid to a value from 0 to 1.
float Chance(int p_x, int p_y, int p_cells) {
    const auto x = static_cast<std::uint32_t>(p_x % p_cells), y = static_cast<std::uint32_t>(p_y % p_cells);
    std::uint32_t number = x * 374761393u + y * 668265263u + static_cast<std::uint32_t>(p_cells) * 144665u;
    number = (number ^ number >> 13) * 1274126177u;
    return static_cast<float>((number ^ number >> 16) & 0xFFFF) / 65535;
}

// Value noise: interpolates between the points of such a grid, which has p_cells on each side of the picture.
float Hills(float p_x, float p_y, int p_cells) {
    const float x = p_x / SIZE * static_cast<float>(p_cells), y = p_y / SIZE * static_cast<float>(p_cells);
    const int left = static_cast<int>(x), low = static_cast<int>(y);
    const float partX = SmoothStep(x - static_cast<float>(left)), partY = SmoothStep(y - static_cast<float>(low));
    return Lerp(Lerp(Chance(left, low, p_cells), Chance(left + 1, low, p_cells), partX),
                Lerp(Chance(left, low + 1, p_cells), Chance(left + 1, low + 1, p_cells), partX), partY);
}

// Fractal noise: octaves of value noise, each half as high and half as wide as the one before.
float Layers(float p_x, float p_y, int p_cells, int p_count) {
    float sum = 0, whole = 0, height = 1;
    for (int i = 0; i < p_count; ++i, height /= 2) {
        sum += Hills(p_x, p_y, p_cells << i) * height;
        whole += height;
    }
    return 0.5f + (sum / whole - 0.5f) * 1.6f;
}

// Calls a function for each cell around a point of such a grid, with the cell's number and the offset from its corner to the point, in cells.
template <class Function> void ForCellsAround(float p_x, float p_y, int p_cells, int p_reach, const Function& p_function) {
    const float x = p_x / SIZE * static_cast<float>(p_cells), y = p_y / SIZE * static_cast<float>(p_cells);
    for (int i = -p_reach; i <= p_reach; ++i)
        for (int j = -p_reach; j <= p_reach; ++j) {
            const int cellX = static_cast<int>(x) + i, cellY = static_cast<int>(y) + j;
            const int number = (cellX + p_cells) % p_cells * p_cells + (cellY + p_cells) % p_cells;
            p_function(number, Vector2{x - static_cast<float>(cellX), y - static_cast<float>(cellY)});
        }
}

// Hashes a cell and one of its properties to a value from 0 to 1.
float ChanceOf(int p_thing, int p_property) { return Chance(p_thing, p_property * 31, 4099); }

// A smooth lawn with soft patches, and here and there a lighter sprig of three round leaves.
float BladesAt(float p_x, float p_y) {
    const float lawn = 0.86f + 0.035f * SmoothStep(0.44f, 0.56f, Layers(p_x, p_y, 3, 2));
    float sprig = 0;
    ForCellsAround(p_x, p_y, 6, 1, [&](int p_number, const Vector2& p_offset) {
        if (ChanceOf(p_number, 0) < 0.5f) return;
        const Vector2 offset = p_offset - Vector2{ChanceOf(p_number, 2), ChanceOf(p_number, 3)};
        for (const float third : {0.f, 1.f, 2.f}) {
            const float angle = (ChanceOf(p_number, 1) + third / 3) * 6.2832f;
            sprig = std::max(sprig, 1 - SmoothStep(0.05f, 0.085f, (offset - Vector2{std::cos(angle), std::sin(angle)} * 0.085f).length()));
        }
    });
    return lawn + 0.12f * sprig;
}

struct Stone {
    int number = 0;
    float edge = 0;  // how much farther away the middle of the next stone is, in cells; 0 on the border between both
    Vector2 offset;  // from its middle
};

// Voronoi cells: the stone at a point is the one whose middle is nearest.
Stone StoneAt(float p_x, float p_y, int p_cells) {
    Stone stone;
    float nearest = 9, second = 9;
    ForCellsAround(p_x, p_y, p_cells, 1, [&](int p_number, const Vector2& p_offset) {
        const Vector2 offset = p_offset - Vector2{0.2f + 0.6f * ChanceOf(p_number, 0), 0.2f + 0.6f * ChanceOf(p_number, 1)};
        const float distance = offset.length();
        second = std::min(second, std::max(distance, nearest));
        if (distance >= nearest) return;
        nearest = distance;
        stone = {p_number, 0, offset};
    });
    stone.edge = second - nearest;
    return stone;
}

// Round stones with darker gaps, lit from one side.
float StonesAt(float p_x, float p_y) {
    const Stone stone = StoneAt(p_x, p_y, 9);
    const float light = 0.82f + 0.14f * ChanceOf(stone.number, 2) + 0.16f * (stone.offset.y - stone.offset.x);
    return Lerp(0.6f, light, SmoothStep(0.04f, 0.22f, stone.edge));
}

// Slabs that lean to different sides, with cracks between them.
float RockAt(float p_x, float p_y) {
    const float bend = (Layers(p_x, p_y, 6, 2) - 0.5f) * 20;
    const Stone slab = StoneAt(std::fmod(p_x + bend + SIZE, SIZE), std::fmod(p_y - bend + SIZE, SIZE), 3);
    const Vector2 lean{ChanceOf(slab.number, 2) - 0.5f, ChanceOf(slab.number, 3) - 0.5f};
    const float light = 0.88f + 0.3f * (slab.offset.x * lean.x + slab.offset.y * lean.y);
    return light - 0.1f * (1 - SmoothStep(0, 0.1f, slab.edge));
}

float ClodsAt(float p_x, float p_y) {
    const float light = 0.88f + 0.07f * (Layers(p_x, p_y, 4, 2) - 0.5f);
    const Stone pebble = StoneAt(p_x, p_y, 9);
    const float size = 0.1f + 0.16f * ChanceOf(pebble.number, 3);
    if (ChanceOf(pebble.number, 2) < 0.8f) return light;
    return Lerp(0.96f + 0.15f * (pebble.offset.y - pebble.offset.x), light, SmoothStep(size, size + 0.06f, pebble.offset.length()));
}

// Ripples that the wind has left.
float GrainsAt(float p_x, float p_y) {
    const float phase = (p_x * 2 + p_y * 5) / SIZE + Layers(p_x, p_y, 3, 2) * 1.1f;
    return 0.93f + 0.028f * std::sin(phase * 6.2832f) * SmoothStep(0.15f, 0.7f, Hills(p_x, p_y, 4));
}

float DriftsAt(float p_x, float p_y) { return 0.96f + 0.05f * (Layers(p_x, p_y, 3, 2) - 0.5f); }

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

Image MakePattern(GroundPattern p_pattern) {
    constexpr EnumTable<GroundPattern, float (*)(float, float)> LIGHTS({BladesAt, GrainsAt, StonesAt, ClodsAt, RockAt, DriftsAt});
    Image image(SIZE, SIZE);
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x) {
            const float light = LIGHTS[p_pattern](static_cast<float>(x), static_cast<float>(y));
            image.Set(x, y, {light, light, light});
        }
    return image;
}

}  // namespace engine
