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

// What materials can ask for by name, and which of their values it knows. Its text is assets/Shaders/NAME.frag.
struct Shader {
    template <class T> struct Known {
        std::string name;
        T standard;  // when the material does not say
    };

    std::string name;
    std::vector<Known<Color>> colors;  // may differ between things that are drawn at once; the first is the material's own
    std::vector<Known<float>> floats;
    std::vector<std::string> textures;
    bool isGround = false;  // a map tells its surfaces
    bool isWater = false;   // it is seen through, and looks at how deep it is
    bool isSky = false;     // no surface can wear it

    // An unknown one is an error.
    static const Shader& Find(std::string_view p_name);

    // Which form of it a mesh, a material and the light need. What a form leaves out costs nothing, even where software draws, which
    // works through all branches of a shader.
    enum Form : unsigned { TEXTURED = 1, WRAPPED = 2, CUT = 4, SKINNED = 8, SHADOW = 16, SHADED = 32, METAL = 64 };
    const Program& ProgramFor(unsigned p_form) const;
};

// Those that no material names: "Sky", "Billboard". The word chooses a form of it, "TEXTURED", "STARRY" or "BLURRED".
const Program& FindProgram(const std::string& p_name, const std::string& p_form = "");

}  // namespace engine
