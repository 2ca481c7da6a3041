#pragma once

#include <memory>

#include "engine/object/SceneObject.h"

namespace engine {

// A 2D trigger shape in the x-y plane, at any depth. Overlaps are reported through Component::OnContactBegin, and filtered by
// Physics::IgnoreLayers.
class Collider2D : public Component {
    EXPOSE(Collider2D, Component, center)
public:
    Collider2D();
    ~Collider2D() override;

    Watched<Vector2> center{this};  // in the object's frame

    void OnEnable() override;
    void OnDisable() override;
    void OnChange() override;
    void OnMove() override;

    struct State;
    struct Shape;
    const std::unique_ptr<State> state;  // hides the physics library

private:
    friend class Frame;
    static void StepAll();
    void Update();
    virtual std::unique_ptr<Shape> MakeShape(const Vector2& p_scale) const = 0;
};

class BoxCollider2D final : public Collider2D {
    EXPOSE(BoxCollider2D, Collider2D, size)
public:
    Watched<Vector2> size{this, {1, 1}};

private:
    std::unique_ptr<Shape> MakeShape(const Vector2& p_scale) const override;
};

class CircleCollider2D final : public Collider2D {
    EXPOSE(CircleCollider2D, Collider2D, radius)
public:
    Watched<float> radius{this, 0.5f};

private:
    std::unique_ptr<Shape> MakeShape(const Vector2& p_scale) const override;
};

}  // namespace engine
