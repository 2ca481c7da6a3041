#include "engine/render/ShadowCascade.h"

#include <algorithm>

#include "engine/render/Camera.h"

namespace engine {

// Finds the smallest sphere around the part of the view between two distances. Its size stays the same when the camera turns.
static float FindBall(const Camera& p_camera, float p_from, float p_to, Vector3& p_center) {
    std::vector<Vector3> corners;
    for (const float range : {p_from, p_to})
        for (const Vector2& corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}})
            corners.push_back(p_camera.ViewportToWorld({corner.x, corner.y, range}));
    p_center = {};
    for (const Vector3& corner : corners) p_center += corner / 8;
    float radius = 0;
    for (const Vector3& corner : corners) radius = std::max(radius, Distance(p_center, corner));
    return std::ceil(radius * 8.2f) / 8;  // with a margin for soft edges; rounded, so that the size changes seldom
}

Matrix ShadowCascade::PlaneOf(const Camera& p_camera, const Vector3& p_towardsSun) {
    constexpr float DEPTH = 600;  // metres towards the sun in which things cast shadows
    constexpr float STEP = 64;    // metres along the rays by which the camera may move before the plane follows, which invalidates cached shadows
    const Quaternion turn = Quaternion::Looking(-p_towardsSun);
    const Vector3 sunRay = turn * Vector3::FORWARD;
    const float along = std::round(Dot(sunRay, p_camera.object().position()) / STEP) * STEP;
    return Matrix::Orthographic(1, 1, -DEPTH, DEPTH) * Matrix::Of(sunRay * along, turn).inverse();
}

std::vector<ShadowCascade> ShadowCascade::Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size, float p_margin) {
    constexpr float REACHES[MAX_COUNT] = {10, 36, 140};
    const Matrix plane = PlaneOf(p_camera, p_towardsSun);
    std::vector<ShadowCascade> maps;
    float from = p_camera.nearest;
    for (int i = 0; i < p_count; ++i) {
        ShadowCascade& map = maps.emplace_back();
        map.reach = std::min(REACHES[i], p_camera.farthest);
        Vector3 center;
        map.radius = FindBall(p_camera, from, map.reach, center) * p_margin;
        center = plane * center;
        map.grain = map.radius * 2 / static_cast<float>(p_size);  // moves by whole pixels, so that the edges of shadows do not shimmer
        map.center = {std::floor(center.x / map.grain) * map.grain, std::floor(center.y / map.grain) * map.grain};
        const float scale = 1 / map.radius;
        map.view = Matrix{{scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, 1, 0, -map.center.x * scale, -map.center.y * scale, 0, 1}} * plane;
        from = map.reach;
    }
    return maps;
}

std::uint64_t ShadowCascade::CellsOf(const Bounds& p_box) const {
    const Vector3 center = view * p_box.center(), half = p_box.halfSize();
    const auto range = [&](float p_center, std::size_t p_row) {
        const float reach =
            std::abs(view.cells[p_row]) * half.x + std::abs(view.cells[p_row + 4]) * half.y + std::abs(view.cells[p_row + 8]) * half.z;
        const auto cell = [](float p_place) { return std::clamp(static_cast<int>(std::floor((p_place + 1) / 2 * CELLS)), 0, CELLS - 1); };
        const float edge = 2 * grain / radius;  // a margin, since triangles may cover pixels that they only touch
        return std::pair(cell(p_center - reach - edge), cell(p_center + reach + edge));
    };
    const auto [left, right] = range(center.x, 0);
    const auto [bottom, top] = range(center.y, 1);
    std::uint64_t cells = 0;
    for (int y = bottom; y <= top; ++y)
        for (int x = left; x <= right; ++x) cells |= std::uint64_t{1} << (y * CELLS + x);
    return cells;
}

}  // namespace engine
