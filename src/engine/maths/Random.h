#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/Vector.h"

namespace engine {

// The game's random number generator. After the same seed, every device draws the same sequence.
class Random {
public:
    static void Seed(std::uint64_t p_seed);  // without it, every run is different

    static int Int(int p_from, int p_end);         // p_end itself is excluded
    static float Float(float p_from, float p_to);  // both ends are included
    static float Part() { return Float(0, 1); }
    static bool Chance(float p_part) { return Part() < p_part; }
    static Vector3 InSphere();  // of radius 1
    static Vector2 InCircle();  // of radius 1

    template <class T> static const T& Of(const std::vector<T>& p_list) {
        return p_list.at(static_cast<std::size_t>(Int(0, static_cast<int>(p_list.size()))));
    }
    template <class T> static void Shuffle(std::vector<T>& p_list) {
        for (int i = static_cast<int>(p_list.size()) - 1; i > 0; --i)
            std::swap(p_list[static_cast<std::size_t>(i)], p_list[static_cast<std::size_t>(Int(0, i + 1))]);
    }
};

float Noise(float p_x, float p_y);  // Perlin noise from 0 to 1 with peaks about one unit apart; always the same

}  // namespace engine
