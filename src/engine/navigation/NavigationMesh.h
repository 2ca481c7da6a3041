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

    LayerMask layers{LAYER_DEFAULT};  // without the layers of those who walk there
    Vector3 size{96, 200, 96};
    float radius = 0.4f, height = 1.8f;  // of those who walk there; larger ones get stuck
    float stepHeight = 0.5f;
    float steepest = 45;  // degrees

    void Rescan();         // bakes the whole mesh at once
    bool isReady() const;  // whether every tile is up to date

    // The corners of the shortest path between two points. If the end cannot be reached, the path leads to the nearest point that can; it is empty
    // while there is no mesh at the start.
    std::vector<Vector3> FindPath(const Vector3& p_from, const Vector3& p_to) const;

    bool IsClear(const Vector3& p_from, const Vector3& p_to) const;  // whether a straight path is free

    // Moves from a point towards one nearby, and slides along the edge of the mesh. Returns where that ends.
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
    float distance = 8;  // how far the target may move before the mesh is centered on it again

    void OnFrame() override;
};

}  // namespace engine
