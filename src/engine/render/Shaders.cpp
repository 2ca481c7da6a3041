/*
 * Holds the table of shaders that materials can name, and builds their programs on demand from the
 * files in assets/Shaders. A variant is selected by defines placed before the source, and each
 * finished program stays in a map, so files are read only for a new combination. ProgramFor serves
 * the shaders of the table, while FindProgram has a map of its own for shaders that bring their
 * own vertex shader.
 */
#include "engine/render/Shaders.h"

#include <algorithm>

#include "engine/data/DataError.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/render/Graphics.h"

namespace engine {

static const std::vector<Shader>& Shaders() {
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
    // Never freed, so references to a shader stay valid, and its address can serve as a key in
    // ProgramFor. The order of the colors matters, since Scenery writes them into its records in
    // this order.
    static const auto& shaders = *new std::vector<Shader>{
        {.name = "Lit",
         .colors = {{"_Color", {}}},
         .floats = {{"_Gloss", 0.25f}, {"_Metallic", 0}, {"_Glow", 0}, {"_StartY", 0}, {"_EndY", 0}, {"_Painted", 0}}},
        {.name = "Unlit", .colors = {{"_Color", {}}}},
        {.name = "LightCurtain", .colors = {{"_Color", {}}}, .floats = {{"_Reach", 0}}},
        {.name = "Vortex", .colors = {{"_Color", {}}}},
        {.name = "Character",
         .colors = {{"_Color", {}}, {"_ColorR", red}, {"_ColorG", green}, {"_ColorB", blue}, {"_DecalR", red}, {"_DecalG", green}, {"_DecalB", blue}},
         .floats = {{"_Gloss", 0.15f}},
         .textures = {"_DecalTex"},
         .isDyed = true},
        {.name = "Ground", .colors = {{"_Color", {}}}, .floats = {{"_WaterLevel", -1000}}, .textures = {"_Materials"}, .isGround = true},
        {.name = "Water",
         .colors = {{"_Color", {}}, {"_DeepColor", Color::FromRGB(0x126F9C)}, {"_ShallowColor", Color::FromRGB(0x6BD6C8)}, {"_FoamColor", {}}},
         .floats = {{"_Depth", 4}},
         .isWater = true},
        {.name = "Sky", .isSky = true},
    };
    return shaders;
}

const Shader& Shader::Find(std::string_view p_name) {
    const auto& all = Shaders();
    const auto found = std::ranges::find_if(all, [p_name](const Shader& p_shader) { return p_shader.name == p_name; });
    // The branch that throws has no value, so the result is a reference into the table and not a
    // copy.
    return found == all.end() ? throw DataError(Text("there is no shader ", p_name)) : *found;
}

static std::string Read(const std::string& p_file) { return Files::Read("assets/Shaders/" + p_file); }

const Program& Shader::ProgramFor(unsigned p_form) const {
    static auto& programs = *new std::map<std::pair<const Shader*, unsigned>, Program>;
    const Shader* const owner = p_form & SHADOW ? nullptr : this;  // all shaders cast the same shadows
    if (const auto found = programs.find({owner, p_form}); found != programs.end()) return found->second;

    // For "Water", which has four colors, this is "#define COLORS 4".
    std::string settings = Text("#define COLORS ", colors.size(), "\n");
    const std::pair<unsigned, const char*> words[] = {{TEXTURED, "TEXTURED"}, {WRAPPED, "WRAPPED"}, {CUT, "CUT"},
                                                      {SKINNED, "SKINNED"},   {SHADOW, "SHADOW"},   {SHADED, "SHADED"},
                                                      {METAL, "METAL"},       {HOLED, "HOLED"},     {DECAL, "DECAL"}};
    // The form is a sum of bits: 33 is TEXTURED and SHADED, and adds these two defines.
    for (const auto& [bit, word] : words)
        if (p_form & bit) settings += Text("#define ", word, "\n");
    if (isDyed && !(p_form & (TEXTURED | SHADOW))) settings += "#define DYED\n";  // once for each vertex, which spares triangles seven colors
    const std::string frame = settings + Read("Frame.glsl");
    // The shader's own file comes last, so that it can use what the files before it declare.
    const std::string look = p_form & SHADOW ? Read("Shadow.frag") : Read("Surface.glsl") + Read("Light.glsl") + Read(name + ".frag");
    // Both stages start with the same frame and thus see the same defines. References into a map
    // survive later insertions, so callers may keep the result. If building fails, nothing is
    // stored, and the next call tries again.
    return programs.try_emplace({owner, p_form}, owner ? name : "Shadow", frame + Read("Surface.vert"), frame + look).first->second;
}

const Program& FindProgram(std::string_view p_name, std::string_view p_form) {
    static auto& programs = *new std::map<std::pair<std::string, std::string>, Program>;
    const std::pair<std::string, std::string> key(p_name, p_form);
    if (const auto found = programs.find(key); found != programs.end()) return found->second;
    const auto& [name, form] = key;
    // Without a form there is no define; "TEXTURED" gives "#define TEXTURED" on a line of its own.
    const std::string frame = (form.empty() ? "" : "#define " + form + "\n") + Read("Frame.glsl");
    return programs.try_emplace(key, name, frame + Read(name + ".vert"), frame + Read(name + ".frag")).first->second;
}

}  // namespace engine
