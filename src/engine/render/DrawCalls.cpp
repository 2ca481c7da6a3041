/*
 * Turns the entries of a draw list into OpenGL calls. For meshes, FormOf derives a shader variant
 * from the entry and the quality settings, UseMaterial uploads what that variant needs, and
 * DrawInstances draws all instances at once. Shadows skip the first two steps, and billboards have
 * a program of their own and no mesh. A program is made current before its uniforms are set.
 * Blending, culling and depth settings are global state that carries over from one draw to the
 * next.
 */
#include "engine/render/DrawCalls.h"

#include "engine/object/Clock.h"
#include "engine/render/Graphics.h"
#include "engine/render/Material.h"

namespace engine {

namespace {

const Texture& WhiteTexture() {
    static const auto& white = *new Texture;
    return white;
}

const Texture& ClearTexture() {
    static const auto& clear = *new Texture(Image(1, 1));
    return clear;
}

void UseTexture(const Program& p_program, const std::string& p_name, const Shared<Texture>& p_texture, const Texture& p_standard, int p_unit) {
    (p_texture ? *p_texture : p_standard).state().Use(p_unit, true);
    static const bool isAnisotropic = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
    // This changes the texture that is bound at the moment, so it has to follow Use. It is set at
    // each use, so a changed quality setting reaches textures that exist already.
    if (isAnisotropic) glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, Quality::Now().anisotropy);
    p_program.Set(p_name, p_unit);
}

// Returns the texture array of some textures. Each takes 11 MB, so a new one evicts those that are no longer drawn.
const TextureStack& FindTextureStack(const std::vector<Shared<Texture>>& p_textures) {
    struct Entry {
        explicit Entry(const std::vector<Shared<Texture>>& p_layers) : stack(p_layers) {}
        TextureStack stack;
        decltype(Clock::frame()) lastFrame = 0;
    };
    static auto& cache = *new std::map<std::vector<Shared<Texture>>, Entry>;
    // Only a miss evicts. A stack last drawn in frame 9 survives a miss in frame 10, since 9 + 1
    // is not less than 10, but not one in frame 11. Stacks that are drawn in every frame therefore
    // stay.
    if (!cache.contains(p_textures)) std::erase_if(cache, [](const auto& p_entry) { return p_entry.second.lastFrame + 1 < Clock::frame(); });
    Entry& entry = cache.try_emplace(p_textures, p_textures).first->second;
    entry.lastFrame = Clock::frame();
    return entry.stack;
}

// Sets the uniforms and textures of all ground materials.
void UseGround(const Program& p_program, const Material& p_material) {
    static const auto names = [] {
        std::vector<std::pair<std::string, std::string>> list;
        // The first texture has no number in its name, although the first color has one. The
        // position in this list is the layer in the texture array and the index in surfaceColors,
        // so both must keep the same order.
        for (int i = 1; i <= 32; ++i) list.emplace_back(Text("_Color", i), i == 1 ? "_DiffuseTexture" : Text("_DiffuseTexture", i));
        return list;
    }();
    std::vector<Color> colors;
    std::vector<Shared<Texture>> textures;
    for (const auto& [color, texture] : names) {
        colors.push_back(p_material.GetColor(color));
        textures.push_back(p_material.GetTexture(texture));
    }
    p_program.Set("surfaceColors", colors);
    // Without textures the colors suffice, and no texture array is built.
    if (p_material.textures.empty()) return;
    FindTextureStack(textures).Use(SURFACES_UNIT);
}

// Where nothing casts a shadow, as in the interface and in a photo's flash, surfaces keep the variant that the world has compiled already.
unsigned FormOf(const DrawList::Draw& p_draw) {
    const Material& material = *p_draw.material;
    unsigned form = p_draw.isSkinned ? Shader::SKINNED : 0u;
    if (Quality::Now().shadowMaps > 0) form |= Shader::SHADED;
    if (material.GetFloat("_Metallic") > 0) form |= Shader::METAL;
    if (p_draw.isHoled) form |= Shader::HOLED;
    // The flags below matter only to textured surfaces. Leaving them out here avoids variants that
    // would differ in nothing. A solid, textured character with skin and UVs, no metal and shadow
    // maps switched on gets SKINNED, SHADED, TEXTURED and CUT.
    if (!material.texture && material.textures.empty()) return form;
    form |= Shader::TEXTURED;
    if (material.GetFloat("_Decal") > 0) form |= Shader::DECAL;
    if (p_draw.mesh->uvs.empty()) form |= Shader::WRAPPED;
    if (p_draw.blend == Blend::SOLID && !p_draw.shader->isGround) form |= Shader::CUT;
    return form;
}

void UseMaterial(const Program& p_program, const DrawList::Draw& p_draw, unsigned p_form) {
    const Material& material = *p_draw.material;
    p_program.Set("textureFrame", Texel{material.textureOffset.x, material.textureOffset.y, material.textureScale.x, material.textureScale.y});
    for (const auto& [name, standard] : p_draw.shader->floats) p_program.Set(name, material.GetFloat(name, standard));
    for (const auto& [name, isOn] : Material::keywords()) p_program.Set(name, isOn ? 1.f : 0.f);
    if (p_form & Shader::TEXTURED) {
        int unit = 0;
        UseTexture(p_program, "_MainTex", material.texture, WhiteTexture(), unit);
        // The main texture has unit 0, and those of the shader follow from unit 1 in the order of
        // its list.
        for (const std::string& name : p_draw.shader->textures) UseTexture(p_program, name, material.GetTexture(name), ClearTexture(), ++unit);
    }
    if (p_form & Shader::DECAL) {
        const Bounds& bounds = p_draw.mesh->bounds();
        p_program.Set("middle", bounds.center());
        p_program.Set("size", bounds.size());
    }
    if (p_draw.shader->isGround) UseGround(p_program, material);
}

void DrawInstances(const DrawList::Draw& p_draw, const Program& p_program) {
    const Mesh::State& mesh = Mesh::State::Of(*p_draw.mesh);
    // For meshes, this counts single numbers in the table and not texels: DrawList::Finish stores
    // the record numbers in groups of four and adds four times the row at which they start.
    p_program.Set("first", p_draw.first);
    if (p_draw.isSkinned) {
        p_program.Set("vertexCount", mesh.vertexCount);
        mesh.shapes.Use(SHAPES_UNIT);
    }
    // A mirrored transform reverses the winding of the triangles. Without the switch, culling
    // would remove their outsides and show the insides.
    glFrontFace(p_draw.isMirrored ? GL_CCW : GL_CW);
    mesh.Draw(p_draw.count);
}

}  // namespace

void SetBlend(Blend p_blend) {
    (p_blend == Blend::SOLID ? glDisable : glEnable)(GL_BLEND);
    // Additive colors leave the background at full strength, others dim it by their alpha. The
    // alpha channel is blended alike for both: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
    glBlendFuncSeparate(GL_SRC_ALPHA, p_blend == Blend::ADDITIVE ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Blended surfaces test the depth but do not write it, so they cannot hide what is drawn after
    // them.
    glDepthMask(p_blend == Blend::SOLID);
}

// The core profile of OpenGL refuses to draw without a vertex array, even if the shader reads no
// attributes.
void BindEmptyVertexArray() {
    static const GLuint array = [] {
        GLuint made = 0;
        glGenVertexArrays(1, &made);
        return made;
    }();
    glBindVertexArray(array);
}

// Draws the opaque surfaces. Neighbours in the list often share their material, as chunks of ground do, so it is uploaded once for all of them. The
// software renderer starts to fill pixels only when it is flushed. It does so on other threads, while this one prepares more triangles.
void DrawSolids(const DrawList& p_drawList) {
    constexpr std::size_t FLUSHED = 3 * 12000;  // vertices after which a flush is worthwhile
    std::size_t corners = 0;
    const Program* program = nullptr;
    const Material* material = nullptr;
    for (const DrawList::Draw& draw : p_drawList.solids) {
        const unsigned form = FormOf(draw);
        const Program& own = draw.shader->ProgramFor(form);
        const bool isNew = std::exchange(program, &own) != &own;
        if (isNew) own.Use();
        // Uniforms belong to a program, so a new program needs the material again even if it is
        // unchanged. The exchange stands first because it must also run when the program is new;
        // otherwise the next comparison would use an outdated material.
        if (std::exchange(material, draw.material) != draw.material || isNew) UseMaterial(own, draw, form);
        DrawInstances(draw, own);
        // Instances count too: a mesh with 3000 corners drawn 13 times makes 39000, which exceeds
        // the limit of 36000.
        corners += draw.mesh->triangles.size() * static_cast<std::size_t>(draw.count);
        if (Quality::Now().isSoftwareWindow && corners > FLUSHED) {
            glFlush();
            corners = 0;
        }
    }
}

void DrawSurface(const DrawList::Draw& p_draw) {
    const unsigned form = FormOf(p_draw);
    const Program& program = p_draw.shader->ProgramFor(form);
    program.Use();
    UseMaterial(program, p_draw, form);
    DrawInstances(p_draw, program);
}

void DrawShadow(const DrawList::Draw& p_draw, int p_cascade) {
    // Only skinning matters for the depth, so no material is uploaded here.
    const Program& program = p_draw.shader->ProgramFor((p_draw.isSkinned ? Shader::SKINNED : 0u) | Shader::SHADOW);
    program.Use();
    program.Set("sunMap", p_cascade);
    DrawInstances(p_draw, program);
}

bool IsGlassCharacter(const DrawList::Draw& p_draw) {
    // The mesh is checked first, because flat renderers enter the list without a mesh or a
    // material.
    return p_draw.mesh && p_draw.blend == Blend::TRANSLUCENT && p_draw.material->shader == "Character";
}

// Draws translucent characters so that only their outermost surface is visible, and not the head below the hair: first the depth, then the colors.
// Afterwards the depth is cleared, so that they hide nothing that is drawn later.
void DrawGlassCharacters(const DrawList& p_drawList) {
    std::vector<const DrawList::Draw*> parts;
    for (const DrawList::Draw& draw : p_drawList.covers)
        if (IsGlassCharacter(draw)) parts.push_back(&draw);
    if (parts.empty()) return;

    const auto draw = [&](bool p_isColored) {
        // The pass without colors uses SOLID because that turns on depth writes.
        SetBlend(p_isColored ? Blend::TRANSLUCENT : Blend::SOLID);
        const GLboolean mask = p_isColored ? GL_TRUE : GL_FALSE;
        glColorMask(mask, mask, mask, mask);
        for (const DrawList::Draw* part : parts) DrawSurface(*part);
    };
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    draw(false);
    // This pass relies on GL_LEQUAL, which CameraPass sets: the outermost surface has exactly the
    // depth that the first pass stored, and everything behind it fails.
    draw(true);
    glDepthFunc(GL_ALWAYS);
    // Every fragment now gets the depth 1, the farthest. GL_ALWAYS is needed to let it replace the
    // nearer depth that is stored.
    glDepthRangef(1, 1);
    draw(false);
    glDepthRangef(0, 1);
    glDepthFunc(GL_LEQUAL);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

void DrawBillboards(const DrawList::Draw& p_draw) {
    const Material& material = *p_draw.material;
    const Program& program = FindProgram("Billboard", material.texture ? "TEXTURED" : "");
    program.Use();
    // Billboards have no record numbers, so this is the row of the first one in the table. Each
    // takes six rows: the second begins at first + 6.
    program.Set("first", p_draw.first);
    program.Set("textureFrame", Texel{material.textureOffset.x, material.textureOffset.y, material.textureScale.x, material.textureScale.y});
    program.Set("form", p_draw.form);
    program.Set("isGlowing", p_draw.blend == Blend::ADDITIVE);
    program.Set("tint", material.color);
    if (material.texture) UseTexture(program, "_MainTex", material.texture, WhiteTexture(), 0);
    glDisable(GL_CULL_FACE);
    BindEmptyVertexArray();
    // Six corners make the two triangles of one billboard, and each instance is one billboard.
    glDrawArraysInstanced(GL_TRIANGLES, 0, 6, p_draw.count);
    glEnable(GL_CULL_FACE);
}

}  // namespace engine
