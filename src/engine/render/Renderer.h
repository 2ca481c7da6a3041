#pragma once

#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class QuadBatch;
class DrawList;

// The base of everything that cameras draw. A camera draws the enabled renderers on its layers.
class Renderer : public Component {
    EXPOSE(Renderer, Component)
public:
    virtual Bounds bounds() const = 0;  // in the world; also valid while the renderer is hidden
    bool isSeen() const;                // whether it is enabled and in the view of a camera

    virtual void Show(DrawList& p_drawList) const = 0;  // adds its draw calls

    void OnEnable() override;
    void OnDisable() override;

    static const std::vector<Renderer*>& All();        // the enabled ones
    std::size_t appearance() const { return number; }  // counts up in the order in which renderers were enabled

private:
    std::size_t place = 0;  // the index in the list of all renderers
    std::size_t number = 0;
};

// A renderer with triangles and materials.
class SurfaceRenderer : public Renderer {
    EXPOSE(SurfaceRenderer, Renderer, materials, castsShadows, isShadowOnly)
public:
    // Shared with other renderers; an empty entry is the standard material. Further materials are drawn over the first one.
    std::vector<Shared<Material>> materials;
    bool castsShadows = true;
    bool isShadowOnly = false;  // for shadow proxies: casts shadows, but is not visible itself

    // Returns a copy of the material for this renderer alone, which is made at the first call.
    Material& OwnMaterial(std::size_t p_index = 0);

    // How far it has faded so that the player is seen behind it, 0 to 1. OccluderFading keeps it up to date while it is on the screen.
    struct Fading {
        float part = 0;
        double time = 0, end = 0;  // when that was, and when it begins to return
    };
    mutable Fading fading;

    void OnCreate() override;
};

class MeshRenderer final : public SurfaceRenderer {
    EXPOSE(MeshRenderer, SurfaceRenderer, mesh)
public:
    Shared<Mesh> mesh;

    Bounds bounds() const override;
    void Show(DrawList& p_drawList) const override;
};

// A skinned mesh with blend shapes. Its bones are scene objects, and may be replaced at any time.
class SkinnedRenderer final : public SurfaceRenderer {
    EXPOSE(SkinnedRenderer, SurfaceRenderer, mesh, bones, rootBone, strengths)
public:
    Shared<Mesh> mesh;
    std::vector<Ref<SceneObject>> bones;  // one for each of the mesh's bind poses; the vertices of a missing one stay with the object
    Ref<SceneObject> rootBone;

    float GetBlendShape(std::size_t p_index) const;  // 0 to 100
    void SetBlendShape(std::size_t p_index, float p_strength);
    void SetBlendShape(std::string_view p_name, float p_strength);

    Bounds bounds() const override;
    void Show(DrawList& p_drawList) const override;

private:
    const std::vector<Matrix>& BonePlaces() const;
    Bounds BoundsOf(const std::vector<Matrix>& p_bonePlaces) const;

    std::vector<float> strengths;  // the weights of the blend shapes
};

// The base of widgets, texts and signs, which draw themselves into a QuadBatch. An interface camera draws them in tree order, others sort them by
// distance.
class FlatRenderer : public Renderer {
    EXPOSE(FlatRenderer, Renderer, depth)
public:
    int depth = 0;  // at the same distance, renderers with a higher depth are on top, and of those the one enabled last

    virtual void Draw(QuadBatch& p_batch) const = 0;
    void Show(DrawList& p_drawList) const override;
};

}  // namespace engine
