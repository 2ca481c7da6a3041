#include "engine/render/ShadowCascade.h"

#include "engine/render/Camera.h"

namespace engine {

// The smallest ball around what the camera sees between two distances, so that its size stays when the camera turns.
static float FindBall(const Camera& p_camera, float p_from, float p_to, Vector3& p_center) {
    std::vector<Vector3> corners;
    for (const float range : {p_from, p_to})
        for (const Vector2& corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}})
            corners.push_back(p_camera.ViewportToWorld({corner.x, corner.y, range}));
    p_center = {};
    for (const Vector3& corner : corners) p_center += corner / 8;
    float radius = 0;
    for (const Vector3& corner : corners) radius = std::max(radius, Distance(p_center, corner));
    return std::ceil(radius * 8.2f) / 8;  // with some room for soft edges
}

Matrix ShadowCascade::PlaneOf(const Camera& p_camera, const Vector3& p_towardsSun) {
    constexpr float DEPTH = 600;  // how far towards the sun something may be that casts a shadow
    const Quaternion turn = Quaternion::Looking(-p_towardsSun);
    const Vector3 sunRay = turn * Vector3::FORWARD;
    return Matrix::Orthographic(1, 1, -DEPTH, DEPTH) * Matrix::Of(sunRay * Dot(sunRay, p_camera.object().position()), turn).inverse();
}

std::vector<ShadowCascade> ShadowCascade::Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size) {
    constexpr float REACHES[MOST] = {10, 36, 140};
    const Matrix plane = PlaneOf(p_camera, p_towardsSun);
    std::vector<ShadowCascade> maps;
    float from = p_camera.nearest;
    for (int i = 0; i < p_count; ++i) {
        ShadowCascade& map = maps.emplace_back();
        map.reach = std::min(REACHES[i], p_camera.farthest);
        Vector3 center;
        map.radius = FindBall(p_camera, from, map.reach, center);
        center = plane * center;
        map.grain = map.radius * 2 / static_cast<float>(p_size);  // it moves by whole pixels, so that shadows do not crawl
        map.center = {std::floor(center.x / map.grain) * map.grain, std::floor(center.y / map.grain) * map.grain};
        const float scale = 1 / map.radius;
        map.view = Matrix{{scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, 1, 0, -map.center.x * scale, -map.center.y * scale, 0, 1}} * plane;
        from = map.reach;
    }
    return maps;
}

}  // namespace engine
