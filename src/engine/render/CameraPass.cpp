#include "engine/render/CameraPass.h"

#include <cmath>
#include <numbers>

#include "engine/object/Clock.h"
#include "engine/render/Daylight.h"
#include "engine/render/DrawCalls.h"
#include "engine/render/InterfaceHooks.h"
#include "engine/render/Patterns.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/ShadowCache.h"

namespace engine {

namespace {

// The uniform block of assets/Shaders/Frame.glsl.
struct FrameData {
    Matrix view, toSun;
    Texel cascades[3] = {{.z = 1}, {.z = 1}, {.z = 1}};  // shaders divide by the radius, also without shadows
    Texel shadows, eye, forward, sunDirection, sunLight, skyLight, groundLight, skyTop, haze, hazeRange, depthRange, hole;
};

// Buffers and textures that all cameras share.
struct PassResources {
    GLuint frameBuffer = 0;
    ShadowMap shadows;
    ShadowCache shadowCache;  // of the main camera
    TexelTable things;
    std::vector<Texel> table;  // the memory of the last draw list, which the next one reuses
    std::unique_ptr<Canvas> occlusion, glow, blurredGlow;
    const Texture noise{MakeNoise()};

    PassResources() { glGenBuffers(1, &frameBuffer); }

    static PassResources& Get() {
        static auto& resources = *new PassResources;
        return resources;
    }
};

// The game time for shaders, whose floats would be too coarse after a day. It begins anew where what moves by it is back where it began.
float LoopingTime(double p_seconds) { return static_cast<float>(std::fmod(Clock::time(), p_seconds)); }

Texel ToTexel(const Vector3& p_vector, float p_last = 0) { return {p_vector.x, p_vector.y, p_vector.z, p_last}; }

// Colors are stored with a gamma of 2: their squares are linear light.
Texel ToLight(const Color& p_color, float p_strength) {
    return {p_color.r * p_color.r * p_strength, p_color.g * p_color.g * p_strength, p_color.b * p_color.b * p_strength, 0};
}

QuadBatch& OwnBatch() {
    static auto& batch = *new QuadBatch;
    return batch;
}

// Removes the labels and signs, which are drawn at full resolution later. A glow far larger than the view stays: it has no sharp edges, and would
// cost the most there.
std::vector<const FlatRenderer*> TakeFlats(DrawList& p_drawList, const Camera& p_camera) {
    constexpr float GLOW = 1.5f;                                            // in heights of the view, from corner to corner
    const float height = std::tan(p_camera.fieldOfView / DEGREES / 2) * 2;  // height of the view at a distance of one metre
    const auto isTaken = [&](const DrawList::Draw& p_draw) {
        if (!p_draw.flat) return false;
        const Bounds box = p_draw.flat->bounds();
        return p_camera.isOrthographic || box.size().length() < Distance(box.center(), p_drawList.eye) * height * GLOW;
    };
    std::vector<const FlatRenderer*> flats;
    for (const DrawList::Draw& draw : p_drawList.covers)
        if (isTaken(draw)) flats.push_back(draw.flat);
    std::erase_if(p_drawList.covers, isTaken);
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

    // The light of the scene's Daylight, or else a clear late afternoon. Maps look the same while the player is under water.
    static Light OfScene(bool p_isMap) {
        static const auto& standard = *new Daylight;
        const Ref<Daylight> daylight = p_isMap ? Daylight::First() : Daylight::Main();
        const Quaternion turn = daylight ? daylight->object().rotation() : Quaternion::FromEuler({40, 35, 0});
        return {daylight ? *daylight : standard, -(turn * Vector3::FORWARD)};
    }

    // The light of the interface comes over the viewer's left shoulder, whatever time it is in the world.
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
    const Light light = Light::OfScene(camera.isOrthographic);
    const Quality& quality = Quality::Now();
    const int mapCount = light.daylight.hasShadows ? quality.shadowMaps : 0;
    const std::vector<ShadowCascade> maps = cachesShadows()
                                                ? PassResources::Get().shadowCache.Fit(camera, light.towardsSun, mapCount, quality.shadowSize)
                                                : ShadowCascade::Fit(camera, light.towardsSun, mapCount, quality.shadowSize);
    const int triangleHeight = Truncate(static_cast<float>(canvas.height) / quality.lodError);
    DrawList drawList(camera, maps, std::move(PassResources::Get().table), triangleHeight,
                      cachesShadows() ? &PassResources::Get().shadowCache.casters : nullptr);
    for (const Renderer* renderer : Renderer::All())
        if (camera.layers.Has(renderer->object().layer)) drawList.Show(*renderer);
    drawList.Finish();
    if (quality.isSoftwareWindow)  // the software renderer fills the many pixels of the ground while this thread prepares the other triangles
        std::ranges::stable_partition(drawList.solids, [](const DrawList::Draw& p_draw) { return p_draw.shader->isGround; });

    SetFrame(light, maps);
    PassResources::Get().things.Fill(drawList.table, THINGS_UNIT);
    DrawShadows(drawList);
    canvas.Use();
    Clear();
    SetBlend(Blend::SOLID);
    DrawSolids(drawList);
    DrawOcclusion();
    if (camera.clear == Camera::Clear::SKY) DrawSky(light.sky());
    OwnBatch().Begin(camera.view(), true);
    const std::vector<const FlatRenderer*> flats = IsLastBeforeUpscaling(camera) ? TakeFlats(drawList, camera) : std::vector<const FlatRenderer*>();
    DrawCovers(drawList);
    DrawGlow(drawList);
    DrawAtFullResolution(flats);
    PassResources::Get().table = std::move(drawList.table);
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
    data.eye = ToTexel(camera.object().position(), LoopingTime(20 * std::numbers::pi));
    data.forward = ToTexel(camera.object().forward(), LoopingTime(5000));
    data.sunDirection = ToTexel(p_light.towardsSun, sky.GetFloat("_Sun", 1));
    data.sunLight = ToLight(daylight.sunColor, daylight.sun * 1.25f);
    data.skyLight = ToLight(daylight.skyColor, daylight.fill * 0.68f);
    data.groundLight = ToLight(daylight.groundColor, daylight.fill * 0.44f);
    data.skyTop = {top.r * tint.r, top.g * tint.g, top.b * tint.b, sky.GetFloat("_Clouds", 0.5f)};
    data.haze = {haze.r, haze.g, haze.b, sky.GetFloat("_Stars")};
    const float clearView = camera.isOrthographic ? 1e8f : 0;  // maps have no fog
    data.hazeRange = {daylight.fogStart + clearView, daylight.fogEnd + clearView * 2, 0, 0};
    data.depthRange = {camera.nearest, camera.farthest, camera.isOrthographic ? 1.f : 0.f, 0};
    data.hole = ToTexel(camera.hole.place, camera.hole.radius);

    glBindBuffer(GL_UNIFORM_BUFFER, PassResources::Get().frameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof data, &data, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, PassResources::Get().frameBuffer);
    PassResources::Get().noise.state().Use(NOISE_UNIT, true);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
}

bool CameraPass::cachesShadows() const { return Quality::Now().isSoftwareWindow && Camera::Main().Get() == &camera; }

void CameraPass::DrawShadows(const DrawList& p_drawList) const {
    const int size = Quality::Now().shadowSize;
    PassResources& resources = PassResources::Get();
    if (cachesShadows()) return resources.shadowCache.Draw(p_drawList, size);
    if (p_drawList.shadows.empty()) return;
    resources.shadows.Use(size);
    for (int map = 0; map < static_cast<int>(p_drawList.shadows.size()); ++map) {
        resources.shadows.Clear(map);
        resources.shadows.Draw(p_drawList.shadows[static_cast<std::size_t>(map)], map);
    }
}

// Transforms the corners of the picture to the directions in which the camera sees them.
Matrix CameraPass::DirectionMatrix() const {
    const Vector3 middle = camera.ViewportToRay({0.5f, 0.5f}).direction;
    const float half = camera.isOrthographic ? 0.5f : std::tan(camera.fieldOfView / DEGREES / 2);
    const Vector3 right = camera.object().right() * half * camera.aspect(), up = camera.object().up() * half;
    return Matrix{{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, middle.x, middle.y, middle.z, 0, 0, 0, 0, 1}};
}

bool CameraPass::hasEffects() const { return Quality::Now().hasEffects && !camera.isOrthographic && !camera.target; }

// Draws the ambient occlusion in two passes, the first at half the resolution.
void CameraPass::DrawOcclusion() {
    if (!hasEffects()) return;
    std::unique_ptr<Canvas>& half = PassResources::Get().occlusion;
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
    BindEmptyVertexArray();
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
    BindEmptyVertexArray();
    use(FindProgram("Sky", p_sky.GetFloat("_Stars") > 0 ? "STARRY" : ""));
    glDrawArrays(GL_TRIANGLES, 0, 3);
    if (p_sky.GetFloat("_Clouds", 0.5f) > 0) {
        constexpr int MAX_CLOUDS = 25;
        SetBlend(Blend::TRANSLUCENT);
        use(FindProgram("Cloud"));
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, MAX_CLOUDS);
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
        DrawSurface(draw);
    }
    batch.Flush();
    DrawGlassCharacters(p_drawList);
}

// Draws the bloom of everything that emits light. Up to here, the alpha channel holds the strength of the emission.
void CameraPass::DrawGlow(const DrawList& p_drawList) {
    const auto isGlowing = [](const DrawList::Draw& p_draw) { return p_draw.material->GetFloat("_Glow") > 0.7f; };
    if (!hasEffects() || std::ranges::none_of(p_drawList.solids, isGlowing)) return;
    PassResources& resources = PassResources::Get();
    FitPart(resources.glow, canvas, 4);
    FitPart(resources.blurredGlow, canvas, 4);
    BindEmptyVertexArray();
    resources.glow->Take(canvas, "GLOWING");
    resources.blurredGlow->Take(*resources.glow, "BLURRED", static_cast<float>(canvas.height) / 64);

    canvas.Use();
    resources.blurredGlow->ShowColor(0);
    const Program& program = FindProgram("Picture");
    program.Use();
    program.Set("picture", 0);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_DST_ALPHA, GL_ONE, GL_ZERO, GL_ONE);  // emissive pixels keep their color
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    SetBlend(Blend::SOLID);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
}

// Draws names, speech bubbles and signs as sharp as the interface. Things in front of them still hide them.
void CameraPass::DrawAtFullResolution(const std::vector<const FlatRenderer*>& p_flats) {
    if (p_flats.empty()) return;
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
    std::vector<const Renderer*> models;  // models since the last flat renderer, which are drawn together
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

// Draws models that hide each other, but nothing that was drawn before them.
void CameraPass::DrawModels(std::vector<const Renderer*>& p_models) {
    if (p_models.empty()) return;
    OwnBatch().Flush();
    DrawList drawList(camera);
    for (const Renderer* model : std::exchange(p_models, {})) drawList.Show(*model);
    drawList.Finish();
    SetFrame(Light::OfInterface(camera.object().rotation()), {});
    PassResources::Get().things.Fill(drawList.table, THINGS_UNIT);
    canvas.Use();
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    SetBlend(Blend::SOLID);
    DrawSolids(drawList);
    DrawCovers(drawList);
}

}  // namespace engine
