#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"

namespace engine {

class Program;

// One vec4 of the table in which shaders look up per-instance data.
struct Texel {
    float x = 0, y = 0, z = 0, w = 0;
};

// A shader that materials can name, with the values that it reads. Its source is assets/Shaders/NAME.frag.
struct Shader {
    template <class T> struct Known {
        std::string name;
        T standard;  // the default value
    };

    std::string name;
    std::vector<Known<Color>> colors;  // may differ between instances of one draw call; the first is the material's own color
    std::vector<Known<float>> floats;
    std::vector<std::string> textures;
    bool isGround = false;  // reads its materials from a map
    bool isWater = false;   // translucent, and depends on the depth of the water
    bool isSky = false;     // cannot be used on surfaces
    bool isDyed = false;    // its second to fourth color replace red, green and blue

    // Throws for an unknown name.
    static const Shader& Find(std::string_view p_name);

    // Shader variants: what a mesh, a material and the light need. Unused features are compiled out, since the software renderer executes all
    // branches of a shader.
    enum Form : unsigned { TEXTURED = 1, WRAPPED = 2, CUT = 4, SKINNED = 8, SHADOW = 16, SHADED = 32, METAL = 64, HOLED = 128, DECAL = 256 };
    const Program& ProgramFor(unsigned p_form) const;
};

// Shaders with a vertex shader of their own, such as "Sky" and "Billboard". p_form is a define that selects a variant, such as "TEXTURED".
const Program& FindProgram(std::string_view p_name, std::string_view p_form = "");

}  // namespace engine
