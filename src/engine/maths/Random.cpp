/*
 * Draws random numbers from one shared state, and computes a noise that does not touch it. Draw
 * moves the state on by a fixed step and Stir mixes the result, so after a Seed each value depends
 * on how many draws came before it.
 */
#include "engine/maths/Random.h"

#include <random>

namespace engine {

static std::uint64_t state = std::random_device()() * 0x9E3779B97F4A7C15u;

// One step of the SplitMix64 generator.
static std::uint64_t Stir(std::uint64_t p_number) {
    p_number = (p_number ^ p_number >> 30) * 0xBF58476D1CE4E5B9u;
    p_number = (p_number ^ p_number >> 27) * 0x94D049BB133111EBu;
    return p_number ^ p_number >> 31;
}

static std::uint64_t Draw() { return Stir(state += 0x9E3779B97F4A7C15u); }

void Random::Seed(std::uint64_t p_seed) { state = p_seed; }

int Random::Int(int p_from, int p_end) {
    // An empty range uses up no draw.
    if (p_end <= p_from) return p_from;
    const auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(p_end) - p_from);
    // Scales 32 random bits to the range: 0x80000000 is half of 2^32, so Int(0, 6) gives 3. The
    // count is below 2^32, so the product cannot overflow.
    return static_cast<int>(p_from + static_cast<std::int64_t>((Draw() >> 32) * count >> 32));
}

// A float holds 24 bits exactly, and dividing by the largest such number makes p_to reachable.
float Random::Float(float p_from, float p_to) { return std::lerp(p_from, p_to, static_cast<float>(Draw() >> 40) / 16777215.f); }

// Repeats until a point of the cube lies in the ball, so the number of draws varies.
Vector3 Random::InSphere() {
    for (;;)
        if (const Vector3 point{Float(-1, 1), Float(-1, 1), Float(-1, 1)}; point.squaredLength() <= 1) return point;
}

Vector2 Random::InCircle() {
    for (;;)
        if (const Vector2 point{Float(-1, 1), Float(-1, 1)}; point.length() <= 1) return point;
}

// Perlin noise: a gradient at each grid point, interpolated smoothly. Its sums, products and roots are the same on every machine, which sines are
// not.
float Noise(float p_x, float p_y) {
    const float x = std::floor(p_x), y = std::floor(p_y);
    const auto slope = [&](float p_column, float p_row) {
        // The signed step in between lets negative cells wrap: -1 becomes 0xFFFFFFFF.
        const auto column = static_cast<std::uint32_t>(static_cast<std::int64_t>(x + p_column));
        const auto row = static_cast<std::uint32_t>(static_cast<std::int64_t>(y + p_row));
        const std::uint64_t drawn = Stir(static_cast<std::uint64_t>(column) << 32 | row);
        const float part = static_cast<float>(drawn >> 40) / 16777216.f, side = 1 - part;
        const float right = p_x - x - p_column, up = p_y - y - p_row;
        // The two lowest bits turn the gradient {part, side} into one of four quadrants, and the
        // root gives it length 1.
        const float along = (drawn & 1) != 0 ? part * right + side * up : part * up - side * right;
        return ((drawn & 2) != 0 ? along : -along) / std::sqrt(part * part + side * side);
    };
    const auto ease = [](float p_part) { return p_part * p_part * p_part * (p_part * (p_part * 6 - 15) + 10); };
    const float across = ease(p_x - x), along = ease(p_y - y);
    const float height = Lerp(Lerp(slope(0, 0), slope(1, 0), across), Lerp(slope(0, 1), slope(1, 1), across), along);
    // Gradients of length 1 keep the height within ±0.7071, which the factor turns into ±0.5.
    return std::clamp(0.5f + height * 0.7071f, 0.f, 1.f);
}

}  // namespace engine
