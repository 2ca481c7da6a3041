#include "engine/render/CameraPass.h"

#include "engine/object/Clock.h"
#include "engine/render/Daylight.h"
#include "engine/render/InterfaceHooks.h"
#include "engine/render/Patterns.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"

namespace engine {

namespace {

// As assets/Shaders/Frame.glsl has it.
struct FrameData {
    Matrix view, toSun;
    Texel cascades[3], shadows, eye, forward, sunDirection, sunLight, skyLight, groundLight, skyTop, haze, hazeRange, depthRange;
};

// What is made once, and serves every picture.
struct Tools {
    GLuint frameBuffer = 0, shadowCanvas = 0, shadowTexture = 0, emptyArray = 0;
    int shadowSize = 0;
    TexelTable things;
    std::vector<Texel> table;  // of the last picture
    std::unique_ptr<Canvas> occlusion, glow, blurredGlow;
    const Texture noise{MakeNoise()}, white, clear{Image(1, 1)};

    Tools() {
        glGenBuffers(1, &frameBuffer);
        glGenVertexArrays(1, &emptyArray);
    }

    static Tools& Get() {
        static auto& tools = *new Tools;
        return tools;
    }

    // The maps lie beside each other.
    void UseShadowCanvas(int p_size) {
        glActiveTexture(GL_TEXTURE0 + SHADOW_UNIT);
        if (p_size != shadowSize) {
            glDeleteTextures(1, &shadowTexture);
            glGenTextures(1, &shadowTexture);
            glBindTexture(GL_TEXTURE_2D, shadowTexture);
            glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, p_size * ShadowCascade::MOST, p_size);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
            if (shadowCanvas == 0) glGenFramebuffers(1, &shadowCanvas);
            glBindFramebuffer(GL_FRAMEBUFFER, shadowCanvas);
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowTexture, 0);
            shadowSize = p_size;
        }
        glBindTexture(GL_TEXTURE_2D, shadowTexture);
        glBindFramebuffer(GL_FRAMEBUFFER, shadowCanvas);
    }
};

Texel ToTexel(const Vector3& p_vector, float p_last = 0) { return {p_vector.x, p_vector.y, p_vector.z, p_last}; }

// Light adds up as the square of the colors that are seen.
Texel ToLight(const Color& p_color, float p_strength) {
    return {p_color.r * p_color.r * p_strength, p_color.g * p_color.g * p_strength, p_color.b * p_color.b * p_strength, 0};
}

QuadBatch& OwnBatch() {
    static auto& batch = *new QuadBatch;
    return batch;
}

void SetBlend(Blend p_blend) {
    (p_blend == Blend::SOLID ? glDisable : glEnable)(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, p_blend == Blend::ADDITIVE ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(p_blend == Blend::SOLID);
}

void UseTexture(const Program& p_program, const std::string& p_name, const Shared<Texture>& p_texture, const Texture& p_standard, int p_unit) {
    (p_texture ? *p_texture : p_standard).state().Use(p_unit, true);
    static const bool isAnisotropic = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
    if (isAnisotropic) glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, Quality::Now().anisotropy);
    p_program.Set(p_name, p_unit);
}

// A stack takes 11 MB, so a new one evicts those that are no longer drawn.
const TextureStack& FindTextureStack(const std::vector<Shared<Texture>>& p_textures) {
    struct Entry {
        explicit Entry(const std::vector<Shared<Texture>>& p_layers) : stack(p_layers) {}
        TextureStack stack;
        decltype(Clock::frame()) lastFrame = 0;
    };
    static auto& cache = *new std::map<std::vector<Shared<Texture>>, Entry>;
    if (!cache.contains(p_textures)) std::erase_if(cache, [](const auto& p_entry) { return p_entry.second.lastFrame + 1 < Clock::frame(); });
    Entry& entry = cache.try_emplace(p_textures, p_textures).first->second;
    entry.lastFrame = Clock::frame();
    return entry.stack;
}

// The colors and textures of ground, one for each of its materials.
void UseGround(const Program& p_program, const Material& p_material) {
    static const auto names = [] {
        std::vector<std::pair<std::string, std::string>> list;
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
    if (p_material.textures.empty()) return;
    FindTextureStack(textures).Use(SURFACES_UNIT);
}

unsigned FormOf(const DrawList& p_drawList, const DrawList::Draw& p_draw) {
    const Material& material = *p_draw.material;
    unsigned form = p_draw.isSkinned ? Shader::SKINNED : 0u;
    if (!p_drawList.shadows.empty()) form |= Shader::SHADED;
    if (material.GetFloat("_Metallic") > 0) form |= Shader::METAL;
    if (!material.texture && material.textures.empty()) return form;
    form |= Shader::TEXTURED;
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
        UseTexture(p_program, "_MainTex", material.texture, Tools::Get().white, unit);
        for (const std::string& name : p_draw.shader->textures) UseTexture(p_program, name, material.GetTexture(name), Tools::Get().clear, ++unit);
    }
    if (p_draw.shader->isGround) UseGround(p_program, material);
}

void DrawSurfaces(const DrawList::Draw& p_draw, const Program& p_program) {
    const Mesh::State& mesh = Mesh::State::Of(*p_draw.mesh);
    p_program.Set("first", p_draw.first);
    if (p_draw.isSkinned) {
        p_program.Set("vertexCount", mesh.vertexCount);
        mesh.shapes.Use(SHAPES_UNIT);
    }
    glFrontFace(p_draw.isMirrored ? GL_CCW : GL_CW);
    mesh.Draw(p_draw.count);
}

// Chunks of ground, for one, have their material in common: it is handed over once.
void DrawSolids(const DrawList& p_drawList) {
    const Program* program = nullptr;
    const Material* material = nullptr;
    for (const DrawList::Draw& draw : p_drawList.solids) {
        const unsigned form = FormOf(p_drawList, draw);
        const Program& own = draw.shader->ProgramFor(form);
        const bool isNew = std::exchange(program, &own) != &own;
        if (isNew) own.Use();
        if (std::exchange(material, draw.material) != draw.material || isNew) UseMaterial(own, draw, form);
        DrawSurfaces(draw, own);
    }
}

void DrawSurface(const DrawList& p_drawList, const DrawList::Draw& p_draw) {
    const unsigned form = FormOf(p_drawList, p_draw);
    const Program& program = p_draw.shader->ProgramFor(form);
    program.Use();
    UseMaterial(program, p_draw, form);
    DrawSurfaces(p_draw, program);
}

bool IsGlassCharacter(const DrawList::Draw& p_draw) {
    return p_draw.mesh && p_draw.blend == Blend::TRANSLUCENT && p_draw.material->shader == "Character";
}

// Only the outermost of one is seen, and not the head below the hair. So their depth is drawn first. It goes again, and they hide nothing.
void DrawGlassCharacters(const DrawList& p_drawList) {
    std::vector<const DrawList::Draw*> parts;
    for (const DrawList::Draw& draw : p_drawList.covers)
        if (IsGlassCharacter(draw)) parts.push_back(&draw);
    if (parts.empty()) return;

    const auto draw = [&](bool p_isColored) {
        SetBlend(p_isColored ? Blend::TRANSLUCENT : Blend::SOLID);
        const GLboolean mask = p_isColored ? GL_TRUE : GL_FALSE;
        glColorMask(mask, mask, mask, mask);
        for (const DrawList::Draw* part : parts) DrawSurface(p_drawList, *part);
    };
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    draw(false);
    draw(true);
    glDepthFunc(GL_ALWAYS);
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
    program.Set("first", p_draw.first);
    program.Set("textureFrame", Texel{material.textureOffset.x, material.textureOffset.y, material.textureScale.x, material.textureScale.y});
    program.Set("form", p_draw.form);
    program.Set("isGlowing", p_draw.blend == Blend::ADDITIVE);
    program.Set("tint", material.color);
    if (material.texture) UseTexture(program, "_MainTex", material.texture, Tools::Get().white, 0);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(Tools::Get().emptyArray);
    glDrawArraysInstanced(GL_TRIANGLES, 0, 6, p_draw.count);
    glEnable(GL_CULL_FACE);
}

std::vector<const FlatRenderer*> TakeFlats(DrawList& p_drawList) {
    std::vector<const FlatRenderer*> flats;
    for (const DrawList::Draw& draw : p_drawList.covers)
        if (draw.flat) flats.push_back(draw.flat);
    std::erase_if(p_drawList.covers, [](const DrawList::Draw& p_draw) { return p_draw.flat; });
    return flats;
}

}  // namespace

// ---- The world

struct CameraPass::Light {
    const Daylight& daylight;
    Vector3 towardsSun;

    const Material& sky() const {
        static const Material& standard = *new Material;
        return daylight.sky ? *daylight.sky : standard;
    }

    // That of the scene, or else a clear late afternoon.
    static Light OfScene() {
        static const auto& standard = *new Daylight;
        const Ref<Daylight> daylight = Daylight::Main();
        const Quaternion turn = daylight ? daylight->object().rotation() : Quaternion::FromEuler({40, 35, 0});
        return {daylight ? *daylight : standard, -(turn * Vector3::FORWARD)};
    }

    // Over the left shoulder of whoever looks at the interface, whatever time it is in the world.
    static Light OfInterface(const Quaternion& p_view) {
        static const auto& daylight = []() -> const Daylight& {
            auto& made = *new Daylight;
            made.hasShadows = false;
            made.sun = 1.15f;
            made.fill = 1.2f;
            made.fogStart = 1e8f;
            made.fogEnd = 1e9f;
            return made;
        }();
        return {daylight, p_view * Vector3{-0.42f, 0.55f, -0.72f}};
    }
};

void CameraPass::DrawWorld() {
    const Light light = Light::OfScene();
    const Quality& quality = Quality::Now();
    const int mapCount = light.daylight.hasShadows ? quality.shadowMaps : 0;
    const std::vector<ShadowCascade> maps = ShadowCascade::Fit(camera, light.towardsSun, mapCount, quality.shadowSize);
    DrawList drawList(camera, maps, std::move(Tools::Get().table), canvas.height);
    for (const Renderer* renderer : Renderer::All())
        if (camera.layers.Has(renderer->object().layer)) drawList.Show(*renderer);
    drawList.Finish();

    SetFrame(light, maps);
    Tools::Get().things.Fill(drawList.table, THINGS_UNIT);
    DrawShadows(drawList);
    canvas.Use();
    Clear();
    SetBlend(Blend::SOLID);
    DrawSolids(drawList);
    DrawOcclusion();
    if (camera.clear == Camera::Clear::SKY) DrawSky(light.sky());
    OwnBatch().Begin(camera.view(), true);
    const std::vector<const FlatRenderer*> flats = IsLastBeforeUpscaling(camera) ? TakeFlats(drawList) : std::vector<const FlatRenderer*>();
    DrawCovers(drawList);
    DrawGlow(drawList);
    DrawAtFullResolution(flats);
    Tools::Get().table = std::move(drawList.table);
}

void CameraPass::Clear() const {
    glDepthMask(GL_TRUE);
    const Color& color = camera.background;
    glClearColor(color.r, color.g, color.b, color.a);
    const bool isFilled = camera.clear == Camera::Clear::COLOR || (camera.clear == Camera::Clear::SKY && camera.isInterface);
    if (isFilled) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    else if (camera.clear != Camera::Clear::NOTHING) glClear(GL_DEPTH_BUFFER_BIT);
}

void CameraPass::SetFrame(const Light& p_light, const std::vector<ShadowCascade>& p_maps) const {
    const Daylight& daylight = p_light.daylight;
    const Material& sky = p_light.sky();
    const Color tint = sky.GetColor("_Tint"), top = sky.GetColor("_Top", Color::FromRGB(0x358AE8));
    const Color horizon = sky.GetColor("_Horizon", Color::FromRGB(0xCBE6F8));
    const Color haze = daylight.fogColor.value_or(Color{horizon.r * tint.r, horizon.g * tint.g, horizon.b * tint.b});

    FrameData data;
    data.view = camera.view();
    data.toSun = ShadowCascade::PlaneOf(camera, p_light.towardsSun);
    for (std::size_t i = 0; i < p_maps.size(); ++i) data.cascades[i] = {p_maps[i].center.x, p_maps[i].center.y, p_maps[i].radius, p_maps[i].reach};
    data.shadows = {static_cast<float>(p_maps.size()), 1 / static_cast<float>(Quality::Now().shadowSize), hasEffects() ? 1.f : 0.f, 0};
    data.eye = ToTexel(camera.object().position(), Clock::time());
    data.forward = ToTexel(camera.object().forward());
    data.sunDirection = ToTexel(p_light.towardsSun, sky.GetFloat("_Sun", 1));
    data.sunLight = ToLight(daylight.sunColor, daylight.sun * 1.25f);
    data.skyLight = ToLight(daylight.skyColor, daylight.fill * 0.68f);
    data.groundLight = ToLight(daylight.groundColor, daylight.fill * 0.44f);
    data.skyTop = {top.r * tint.r, top.g * tint.g, top.b * tint.b, sky.GetFloat("_Clouds", 0.5f)};
    data.haze = {haze.r, haze.g, haze.b, sky.GetFloat("_Stars")};
    const float clearView = camera.isOrthographic ? 1e8f : 0;  // maps have no haze
    data.hazeRange = {daylight.fogStart + clearView, daylight.fogEnd + clearView * 2, 0, 0};
    data.depthRange = {camera.nearest, camera.farthest, camera.isOrthographic ? 1.f : 0.f, 0};

    glBindBuffer(GL_UNIFORM_BUFFER, Tools::Get().frameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof data, &data, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, Tools::Get().frameBuffer);
    Tools::Get().noise.state().Use(NOISE_UNIT, true);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
}

void CameraPass::DrawShadows(const DrawList& p_drawList) const {
    if (p_drawList.shadows.empty()) return;
    const int size = Quality::Now().shadowSize;
    Tools::Get().UseShadowCanvas(size);
    SetBlend(Blend::SOLID);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    for (std::size_t map = 0; map < p_drawList.shadows.size(); ++map) {
        glViewport(static_cast<int>(map) * size, 0, size, size);
        for (const DrawList::Draw& draw : p_drawList.shadows[map]) {
            const Program& program = draw.shader->ProgramFor((draw.isSkinned ? Shader::SKINNED : 0u) | Shader::SHADOW);
            program.Use();
            program.Set("sunMap", static_cast<int>(map));
            DrawSurfaces(draw, program);
        }
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

// From the picture's corners to the directions in which the camera sees them.
Matrix CameraPass::DirectionMatrix() const {
    const Vector3 middle = camera.ViewportToRay({0.5f, 0.5f}).direction;
    const float half = camera.isOrthographic ? 0.5f : std::tan(camera.fieldOfView / DEGREES / 2);
    const Vector3 right = camera.object().right() * half * camera.aspect(), up = camera.object().up() * half;
    return Matrix{{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, middle.x, middle.y, middle.z, 0, 0, 0, 0, 1}};
}

bool CameraPass::hasEffects() const { return Quality::Now().hasEffects && !camera.isOrthographic && !camera.target; }

// In two passes, the first at half the resolution.
void CameraPass::DrawOcclusion() {
    if (!hasEffects()) return;
    std::unique_ptr<Canvas>& half = Tools::Get().occlusion;
    FitPart(half, canvas, 2);
    const auto draw = [toDirection = DirectionMatrix()](const Program& p_program) {
        p_program.Use();
        p_program.Set("toDirection", toDirection);
        p_program.Set("occlusion", 0);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    };
    canvas.ShowDepth(DEPTH_UNIT);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(Tools::Get().emptyArray);
    half->Use();
    draw(FindProgram("Occlusion"));
    canvas.Use();
    half->ShowColor(0);
    glEnable(GL_BLEND);
    glBlendFunc(GL_DST_COLOR, GL_ZERO);
    draw(FindProgram("Occlusion", "APPLIED"));
    SetBlend(Blend::SOLID);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
}

void CameraPass::DrawSky(const Material& p_sky) const {
    const auto use = [toDirection = DirectionMatrix()](const Program& p_program) {
        p_program.Use();
        p_program.Set("toDirection", toDirection);
    };
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(Tools::Get().emptyArray);
    use(FindProgram("Sky", p_sky.GetFloat("_Stars") > 0 ? "STARRY" : ""));
    glDrawArrays(GL_TRIANGLES, 0, 3);
    if (p_sky.GetFloat("_Clouds", 0.5f) > 0) {
        constexpr int MOST_CLOUDS = 25;
        SetBlend(Blend::TRANSLUCENT);
        use(FindProgram("Cloud"));
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, MOST_CLOUDS);
    }
    glEnable(GL_CULL_FACE);
}

void CameraPass::DrawCovers(const DrawList& p_drawList) {
    const auto isWater = [](const DrawList::Draw& p_draw) { return p_draw.shader && p_draw.shader->isWater; };
    if (std::ranges::any_of(p_drawList.covers, isWater)) canvas.ShowDepth(DEPTH_UNIT);
    QuadBatch& batch = OwnBatch();
    for (const DrawList::Draw& draw : p_drawList.covers) {
        if (draw.flat) {
            Guard(*draw.flat, [&] { draw.flat->Draw(batch); });
            continue;
        }
        if (IsGlassCharacter(draw)) continue;
        batch.Flush();
        glEnable(GL_CULL_FACE);
        glEnable(GL_DEPTH_TEST);
        SetBlend(draw.blend);
        if (!draw.mesh) {
            DrawBillboards(draw);
            continue;
        }
        DrawSurface(p_drawList, draw);
    }
    batch.Flush();
    DrawGlassCharacters(p_drawList);
}

// Bloom of what shines by itself rather than in the light of others. Until now the picture's opacity tells how much that is.
void CameraPass::DrawGlow(const DrawList& p_drawList) {
    const auto isGlowing = [](const DrawList::Draw& p_draw) { return p_draw.material->GetFloat("_Glow") > 0.7f; };
    if (!hasEffects() || std::ranges::none_of(p_drawList.solids, isGlowing)) return;
    Tools& tools = Tools::Get();
    FitPart(tools.glow, canvas, 4);
    FitPart(tools.blurredGlow, canvas, 4);
    glBindVertexArray(tools.emptyArray);
    tools.glow->Take(canvas, "GLOWING");
    tools.blurredGlow->Take(*tools.glow, "BLURRED", static_cast<float>(canvas.height) / 64);

    canvas.Use();
    tools.blurredGlow->ShowColor(0);
    const Program& program = FindProgram("Picture");
    program.Use();
    program.Set("picture", 0);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_DST_ALPHA, GL_ONE, GL_ZERO, GL_ONE);  // what shines itself keeps its color
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    SetBlend(Blend::SOLID);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
}

// Names, speech bubbles and signs stay as sharp as the interface, and are still hidden by what stands in front of them.
void CameraPass::DrawAtFullResolution(const std::vector<const FlatRenderer*>& p_flats) {
    if (p_flats.empty()) return;
    canvas.ShowDepth(DEPTH_UNIT);
    UpscaleWorld();
    const Canvas& screen = ScreenCanvas();
    const auto ratio = [](int p_part, int p_whole) { return static_cast<float>(p_part) / static_cast<float>(p_whole); };
    QuadBatch& batch = OwnBatch();
    batch.BeginOverUpscaled(camera.view(), {ratio(canvas.width, screen.width), ratio(canvas.height, screen.height)});
    for (const FlatRenderer* flat : p_flats) Guard(*flat, [&] { flat->Draw(batch); });
    batch.Flush();
}

// ---- The interface

void CameraPass::DrawInterface() {
    canvas.Use();
    Clear();
    OwnBatch().Begin(camera.view(), false);
    std::vector<Component*> seen;
    for (Renderer* renderer : Renderer::All())
        if (camera.layers.Has(renderer->object().layer)) seen.push_back(renderer);
    INTERFACE_HOOKS.sortFromBottom(seen);
    std::vector<const Renderer*> models;  // that no flat thing has followed yet
    for (const Component* component : seen)
        if (const auto* flat = dynamic_cast<const FlatRenderer*>(component)) {
            DrawModels(models);
            Guard(*flat, [&] { flat->Draw(OwnBatch()); });
        } else {
            models.push_back(static_cast<const Renderer*>(component));
        }
    DrawModels(models);
    OwnBatch().Flush();
}

// They hide each other, but nothing that was drawn before them.
void CameraPass::DrawModels(std::vector<const Renderer*>& p_models) {
    if (p_models.empty()) return;
    OwnBatch().Flush();
    DrawList drawList(camera);
    for (const Renderer* model : std::exchange(p_models, {})) drawList.Show(*model);
    drawList.Finish();
    SetFrame(Light::OfInterface(camera.object().rotation()), {});
    Tools::Get().things.Fill(drawList.table, THINGS_UNIT);
    canvas.Use();
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    SetBlend(Blend::SOLID);
    DrawSolids(drawList);
    DrawCovers(drawList);
}

}  // namespace engine
