#pragma once

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"

namespace engine {

// Draws what a camera sees into a canvas.
class CameraPass {
public:
    CameraPass(const Camera& p_camera, Canvas& p_canvas) : camera(p_camera), canvas(p_canvas) {}

    void DrawWorld();
    void DrawInterface();  // draws flat renderers in tree order, with models among them

private:
    struct Light;

    void Clear() const;
    void SetFrame(const Light& p_light, const std::vector<ShadowCascade>& p_maps) const;
    bool cachesShadows() const;
    void DrawShadows(const DrawList& p_drawList) const;
    Matrix DirectionMatrix() const;
    bool hasEffects() const;
    void DrawOcclusion();
    void DrawSky(const Material& p_sky) const;
    void DrawCovers(const DrawList& p_drawList);
    void DrawGlow(const DrawList& p_drawList);
    void DrawAtFullResolution(const std::vector<const FlatRenderer*>& p_flats);
    void DrawModels(std::vector<const Renderer*>& p_models);

    const Camera& camera;
    Canvas& canvas;
};

}  // namespace engine
