#pragma once

#include "engine/maths/Bounds.h"
#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"

namespace engine {

// Shows the objects on its layers, from where its own object stands and in the direction in which that looks. Points on the screen
// are in pixels, {0, 0} at the bottom left, and their z is the distance from the camera; in the viewport the top right is {1, 1}.
class Camera final : public Component {
    EXPOSE(Camera, Component, layers, seeThrough, depth, clear, background, fieldOfView, isOrthographic, halfHeight, nearest, farthest, isInterface)
public:
    enum class Clear { SKY, COLOR, DEPTH, NOTHING };  // what happens to the picture of the cameras before

    LayerMask layers = ALL_LAYERS;
    LayerMask seeThrough{};  // the layers of scenery that gets a hole where it covers what the camera follows
    float depth = 0;         // cameras are drawn in ascending order
    Clear clear = Clear::SKY;
    Color background{0, 0, 0, 1};
    float fieldOfView = 60;  // from bottom to top, in degrees
    bool isOrthographic = false;
    float halfHeight = 5;  // half the height of the view of an orthographic camera
    float nearest = 0.1f, farthest = 1000;
    bool isInterface = false;  // draws flat renderers in tree order, whatever their distance
    Shared<Texture> target;    // a texture to draw into, in place of the screen

    // A soft hole that keeps a place in sight. CameraBrain opens and closes it.
    struct Hole {
        Vector3 place;
        float radius = 0;      // metres around the place; 0: there is no hole
        float fadeRadius = 0;  // the same without a hole, as in photos, which do not show the player: only what is close to the camera fades
    } hole;

    static Ref<Camera> Main();              // the enabled camera tagged "MainCamera"; of several the one enabled first
    static Ref<Camera> Of(int p_layer);     // the last camera that draws a layer: for "UI" that of the interface
    static std::vector<Camera*> InOrder();  // the enabled cameras, by depth

    float aspect() const;  // the ratio of width to height: that of the target or of the screen, unless it is set
    void SetAspect(float p_aspect) { ownAspect = p_aspect; }

    Matrix view() const;  // the view-projection matrix, from the world to -1 ... 1 on the screen

    Ray ScreenToRay(const Vector2& p_pixels) const;
    Ray ViewportToRay(const Vector2& p_point) const;
    Vector3 ScreenToWorld(const Vector3& p_pixels) const;
    Vector3 ViewportToWorld(const Vector3& p_point) const;
    Vector3 WorldToScreen(const Vector3& p_point) const;
    Vector3 WorldToViewport(const Vector3& p_point) const;

    void Draw();  // draws immediately; enabled cameras are drawn in every frame anyway

    void OnEnable() override;
    void OnDisable() override;

private:
    Vector2 frameSize() const;  // in pixels
    float ownAspect = 0;
};

}  // namespace engine
