/*
 * Turns a path of points into a chain of billboards that face the camera. Show asks path for the
 * points and gives each a side vector and a color; a trail builds its path from the places that
 * OnLateFrame has recorded.
 */
#include "engine/render/Ribbons.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/DrawList.h"

namespace engine {

REGISTER(BillboardRenderer)
REGISTER(RibbonRenderer)
REGISTER(LineRenderer)
REGISTER(TrailRenderer)

Color BillboardRenderer::ColorAt(float p_part) const {
    if (colors.empty()) return {};
    // With three colors, 0.75 gives place 1.5, halfway between the second and the third.
    const float place = std::clamp(p_part, 0.f, 1.f) * static_cast<float>(colors.size() - 1);
    const auto index = static_cast<std::size_t>(place);
    return Lerp(colors[index], colors[std::min(index + 1, colors.size() - 1)], place - static_cast<float>(index));
}

Bounds RibbonRenderer::bounds() const {
    const std::vector<Vector3> points = path();
    if (points.empty()) return {object().position(), object().position()};
    Bounds box{points[0], points[0]};
    for (const Vector3& point : points) box.Include(point);
    // Show moves the edges only half a width from the path, so this margin covers any direction
    // they face.
    return Bounds::Around(box.center(), box.halfSize() + Vector3::ONE * std::max(width, endWidth));
}

void RibbonRenderer::Show(DrawList& p_drawList) const {
    const std::vector<Vector3> points = path();
    // The check for two points also keeps the division below from being by zero.
    if (!isVisible || points.size() < 2 || !p_drawList.Sees(bounds())) return;
    std::vector<Billboard> billboards;
    Billboard end{};
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float part = static_cast<float>(i) / static_cast<float>(points.size() - 1);
        // Taken between both neighbors, so that adjoining pieces share the same edge at a joint.
        const Vector3 offset = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        // The end of one piece becomes the beginning of the next; the first round has no beginning
        // yet and adds nothing.
        const Billboard begin =
            std::exchange(end, {.to = points[i],
                                .toSide = Cross(points[i] - p_drawList.eye, offset).normalized() * (Lerp(width, endWidth, part) / 2),
                                .toColor = ColorAt(part),
                                .toPart = part});
        if (i > 0) billboards.push_back({begin.to, end.to, begin.toSide, end.toSide, begin.toColor, end.toColor, begin.toPart, end.toPart});
    }
    p_drawList.Add(*this, billboards, bounds().center());
}

void TrailRenderer::OnDisable() {
    RibbonRenderer::OnDisable();
    // Otherwise, once enabled again, the trail could still show places from before.
    Clear();
}

void TrailRenderer::OnLateFrame() {
    std::erase_if(trail, [this](const Place& p_place) { return p_place.time < Clock::time() - seconds; });
    const Vector3& position = object().position();
    // An object at rest adds no further points, so its trail runs out as the old ones expire.
    if (trail.empty() || Distance(trail.back().position, position) > 0.02f) trail.push_back({position, Clock::time()});
}

// The points of the trail, from the object backwards.
std::vector<Vector3> TrailRenderer::path() const {
    // Starting at the object keeps the trail attached to it between two recorded places.
    std::vector<Vector3> points{object().position()};
    for (auto place = trail.rbegin(); place != trail.rend(); ++place)
        if (Distance(points.back(), place->position) > 0.02f) points.push_back(place->position);
    return points;
}

}  // namespace engine
