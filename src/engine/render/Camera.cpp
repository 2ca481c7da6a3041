/*
 * Keeps the enabled cameras, converts points between world, viewport and screen, and draws a
 * camera's picture into its target or the screen. The viewport functions do the geometry; those
 * for the screen only scale by frameSize. Draw opens a canvas, lets a CameraPass paint it and
 * blurs the result if asked to.
 */
#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "engine/render/Blur.h"
#include "engine/render/CameraPass.h"
#include "engine/render/Screen.h"

namespace engine {

REGISTER(Blur)
REGISTER(Camera)

static auto& all = *new std::vector<Camera*>;  // the enabled ones

void Camera::OnEnable() { all.push_back(this); }
void Camera::OnDisable() { std::erase(all, this); }

std::vector<Camera*> Camera::InOrder() {
    // A copy, so the list of enabled cameras keeps the order of enabling, which Main relies on.
    // The stable sort keeps that order among equal depths.
    std::vector<Camera*> cameras = all;
    std::ranges::stable_sort(cameras, [](const Camera* p_one, const Camera* p_other) { return p_one->depth < p_other->depth; });
    return cameras;
}

Ref<Camera> Camera::Main() {
    return FindWhere(all, [](const Camera* p_camera) { return p_camera->object().tag == "MainCamera"; });
}

Ref<Camera> Camera::Of(int p_layer) {
    const std::vector<Camera*> cameras = InOrder();
    // Searched from the back, since the camera drawn last lies on top. Without a match the result
    // is null.
    const auto found = std::find_if(cameras.rbegin(), cameras.rend(), [p_layer](const Camera* p_camera) { return p_camera->layers.Has(p_layer); });
    return found == cameras.rend() ? nullptr : *found;
}

// ---- Points on the screen and in the world

Vector2 Camera::frameSize() const {
    if (target) return {static_cast<float>(target->width()), static_cast<float>(target->height())};
    return {static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
}

float Camera::aspect() const { return ownAspect > 0 ? ownAspect : frameSize().x / frameSize().y; }

Matrix Camera::view() const {
    const Matrix lens = isOrthographic ? Matrix::Orthographic(halfHeight, aspect(), nearest, farthest)
                                       : Matrix::Perspective(fieldOfView, aspect(), nearest, farthest);
    // The inverse of the camera's pose takes the world into its frame before the lens projects it.
    return lens * Matrix::Of(object().position(), object().rotation()).inverse();
}

Vector3 Camera::ViewportToWorld(const Vector3& p_point) const {
    // Half the height of the view at that distance: 60 degrees at a z of 10 gives tan(30°) * 10,
    // about 5.77. An orthographic view is equally high everywhere.
    const float halfView = isOrthographic ? halfHeight : std::tan(fieldOfView / DEGREES / 2) * p_point.z;
    const Vector3 seen{(p_point.x * 2 - 1) * halfView * aspect(), (p_point.y * 2 - 1) * halfView, p_point.z};
    return object().position() + object().rotation() * seen;
}

Vector3 Camera::WorldToViewport(const Vector3& p_point) const {
    // Undoes ViewportToWorld step by step. A negative z means that the point lies behind the
    // camera; in perspective its x and y are then mirrored.
    const Vector3 seen = object().rotation().inverse() * (p_point - object().position());
    const float halfView = isOrthographic ? halfHeight : std::tan(fieldOfView / DEGREES / 2) * seen.z;
    return {(seen.x / (halfView * aspect()) + 1) / 2, (seen.y / halfView + 1) / 2, seen.z};
}

Ray Camera::ViewportToRay(const Vector2& p_point) const {
    const Vector3 origin = ViewportToWorld({p_point.x, p_point.y, nearest});
    // Rays start on the near plane. In perspective they spread from the camera's position; in an
    // orthographic view they are parallel.
    return {origin, isOrthographic ? object().forward() : (origin - object().position()).normalized()};
}

Ray Camera::ScreenToRay(const Vector2& p_pixels) const { return ViewportToRay({p_pixels.x / frameSize().x, p_pixels.y / frameSize().y}); }

Vector3 Camera::ScreenToWorld(const Vector3& p_pixels) const {
    return ViewportToWorld({p_pixels.x / frameSize().x, p_pixels.y / frameSize().y, p_pixels.z});
}

Vector3 Camera::WorldToScreen(const Vector3& p_point) const {
    const Vector3 point = WorldToViewport(p_point);
    return {point.x * frameSize().x, point.y * frameSize().y, point.z};
}

// ---- Drawing

void Camera::Draw() {
    if (!Screen::isOpen()) return;
    Canvas& canvas = target ? target->state().OpenCanvas() : ScreenCanvas();
    CameraPass painter(*this, canvas);
    if (isInterface) painter.DrawInterface();
    else painter.DrawWorld();
    // The strength is meant for a height of 1080, so 12 becomes 6 on a canvas of 540 and looks the
    // same. It comes after painting, as it reads the finished canvas.
    if (const Ref<Blur> blur = object().Get<Blur>(); blur && blur->isOn())
        canvas.Take(canvas, "BLURRED", blur->strength * static_cast<float>(canvas.height) / 1080);
    // Pairs with OpenCanvas above; the screen's canvas was not opened here and is left alone.
    if (target) target->state().CloseCanvas();
}

}  // namespace engine
