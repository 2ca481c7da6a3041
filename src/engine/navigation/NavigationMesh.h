#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

// The navigation mesh of a scene, baked from the solid colliders of some layers in a box around this object. Tiles are baked a few per frame,
// nearest first, and again where the ground changes or the box moves.
class NavigationMesh final : public Component {
    EXPOSE(NavigationMesh, Component, layers, size, radius, height, stepHeight, steepest)
public:
    NavigationMesh();
    ~NavigationMesh() override;

    static NavigationMesh& Current();  // that of the scene

    LayerMask layers{LAYER_DEFAULT};  // not those of whoever walks there
    Vector3 size{96, 200, 96};
    float radius = 0.4f, height = 1.8f;  // of those who walk there; bigger ones get stuck
    float stepHeight = 0.5f;
    float steepest = 45;  // degrees

    void Rescan();         // the whole, at once
    bool isReady() const;  // nothing is left to be made

    // The corners of the shortest way from one point to another, or to the nearest that can be reached; none as long as there is no
    // mesh at the start.
    std::vector<Vector3> FindPath(const Vector3& p_from, const Vector3& p_to) const;

    bool IsClear(const Vector3& p_from, const Vector3& p_to) const;  // straight on

    // A short way, as far as the mesh goes, along whose edge it slides.
    Vector3 Walk(const Vector3& p_from, const Vector3& p_to) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    struct State;
    struct Tile;
    Bounds box() const { return Bounds::Around(object().position(), size / 2); }
    void EventGroundChanged(int p_layer, const Bounds& p_box);
    void ChooseTiles();
    bool BakeNearest();
    void Bake(const Tile& p_tile);

    std::unique_ptr<State> state;
};

// Keeps the navigation mesh on its object centered on a moving target.
class NavigationMover : public Component {
    EXPOSE(NavigationMover, Component, target, distance)
public:
    Ref<SceneObject> target;
    float distance = 8;  // as far as that may go before the mesh comes after it

    void OnFrame() override;
};

}  // namespace engine
