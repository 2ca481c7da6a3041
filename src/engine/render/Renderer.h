#pragma once

#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class QuadBatch;
class DrawList;

// The base of whatever is drawn. A camera draws the enabled renderers on its layers.
class Renderer : public Component {
    EXPOSE(Renderer, Component)
public:
    virtual Bounds bounds() const = 0;  // in the world, also while it is hidden
    bool isSeen() const;                // it is on, and in the view of a camera

    virtual void Show(DrawList& p_drawList) const = 0;  // adds what there is to draw

    void OnEnable() override;
    void OnDisable() override;

    static const std::vector<Renderer*>& All();        // those that are on
    std::size_t appearance() const { return number; }  // the later it came on, the higher

private:
    std::size_t place = 0;  // in that list
    std::size_t number = 0;
};

// A renderer with triangles and materials.
class SurfaceRenderer : public Renderer {
    EXPOSE(SurfaceRenderer, Renderer, materials, castsShadows, isShadowOnly)
public:
    // Shared with all others that name them; the standard one where there is none. Further ones lie over the first.
    std::vector<Shared<Material>> materials;
    bool castsShadows = true;
    bool isShadowOnly = false;  // no camera sees it: a shadow proxy

    // The material of its own, a copy made when it is first asked for: changes are seen on this object alone.
    Material& OwnMaterial(std::size_t p_index = 0);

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
    std::vector<Ref<SceneObject>> bones;  // one for each of the mesh's bind poses; an absent one leaves its part where the object is
    Ref<SceneObject> rootBone;

    float GetBlendShape(std::size_t p_index) const;  // 0 to 100
    void SetBlendShape(std::size_t p_index, float p_strength);
    void SetBlendShape(std::string_view p_name, float p_strength);

    Bounds bounds() const override;
    void Show(DrawList& p_drawList) const override;

private:
    const std::vector<Matrix>& BonePlaces() const;
    Bounds BoundsOf(const std::vector<Matrix>& p_bonePlaces) const;

    std::vector<float> strengths;  // of the blend shapes
};

// The base of widgets, texts and signs, which draw themselves into a QuadBatch. An interface camera draws them in tree order, any other one by
// their place in the world.
class FlatRenderer : public Renderer {
    EXPOSE(FlatRenderer, Renderer, depth)
public:
    int depth = 0;  // of several at one place, those with a higher one lie on top, and of equal ones the last to appear

    virtual void Draw(QuadBatch& p_batch) const = 0;
    void Show(DrawList& p_drawList) const override;
};

}  // namespace engine
