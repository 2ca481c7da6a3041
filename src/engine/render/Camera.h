#pragma once

#include "engine/maths/Bounds.h"
#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"

namespace engine {

// Shows the objects on its layers, from where its own object stands and in the direction in which that looks. Points on the screen
// are in pixels, {0, 0} at the bottom left, and their z is the distance from the camera; in the viewport the top right is {1, 1}.
class Camera final : public Component {
    EXPOSE(Camera, Component, layers, depth, clear, background, fieldOfView, isOrthographic, halfHeight, nearest, farthest, isInterface)
public:
    enum class Clear { SKY, COLOR, DEPTH, NOTHING };  // what it does with the picture of the cameras before it

    LayerMask layers = ALL_LAYERS;
    float depth = 0;  // cameras draw from the lowest to the highest
    Clear clear = Clear::SKY;
    Color background{0, 0, 0, 1};
    float fieldOfView = 60;  // from bottom to top, in degrees
    bool isOrthographic = false;
    float halfHeight = 5;  // of what an orthographic one sees
    float nearest = 0.1f, farthest = 1000;
    bool isInterface = false;  // flat things lie on each other in the order of the tree, whatever their distance
    Shared<Texture> target;    // what it draws into instead of the screen

    static Ref<Camera> Main();              // the first one that was switched on and is tagged "MainCamera"
    static Ref<Camera> Of(int p_layer);     // the last one to draw a layer: for "UI" that of the interface
    static std::vector<Camera*> InOrder();  // all that are on, by depth

    float aspect() const;  // width by height: that of the target or of the screen, unless it is set
    void SetAspect(float p_aspect) { ownAspect = p_aspect; }

    Matrix view() const;  // from the world to the picture, whose corners are -1 and 1

    Ray ScreenToRay(const Vector2& p_pixels) const;
    Ray ViewportToRay(const Vector2& p_point) const;
    Vector3 ScreenToWorld(const Vector3& p_pixels) const;
    Vector3 ViewportToWorld(const Vector3& p_point) const;
    Vector3 WorldToScreen(const Vector3& p_point) const;
    Vector3 WorldToViewport(const Vector3& p_point) const;

    void Draw();  // now; every frame does so by itself

    void OnEnable() override;
    void OnDisable() override;

private:
    Vector2 frameSize() const;  // in pixels
    float ownAspect = 0;
};

}  // namespace engine
