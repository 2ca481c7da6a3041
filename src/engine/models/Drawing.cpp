#include "engine/models/Drawing.h"

#include "engine/models/Forms.h"
#include "engine/models/Shape.h"
#include "engine/render/Patterns.h"
#include "engine/resources/Described.h"

namespace engine {

namespace {

// A smooth line with round ends, or an area. The picture goes from {0, 0} at the bottom left to {1, 1}.
struct Stroke {
    EXPOSE(Stroke, void, line, thick, area, soft, both, color)
public:
    std::vector<Vector2> line, area;
    Numbers thick{{0.05f}};  // of the line in parts of the picture, at its points
    bool soft = false;       // smooths an area's outline
    bool both = false;       // repeats the stroke mirrored on the other side
    Color color;
};
REGISTER(Stroke)

struct DrawingText {
    EXPOSE(DrawingText, void, size, pattern, strokes)
public:
    int size = 256;
    std::optional<GroundPattern> pattern;  // the background below the strokes
    std::vector<Stroke> strokes;
};
REGISTER(DrawingText)

using Segment = std::pair<Vector3, Vector3>;  // z is the thickness

// Signed distances from the edge: negative inside.
float DistanceToLine(const std::vector<Segment>& p_line, const Vector2& p_point) {
    float nearest = 0.1f;  // farther away, the distance doesn't matter
    for (const auto& [from, to] : p_line) {
        const Vector3 offset = to - from;
        const float part =
            ((p_point.x - from.x) * offset.x + (p_point.y - from.y) * offset.y) / std::max(offset.x * offset.x + offset.y * offset.y, 1e-9f);
        const Vector3 at = Lerp(from, to, part);
        const float x = p_point.x - at.x, y = p_point.y - at.y, reach = nearest + at.z / 2;
        if (reach > 0 && x * x + y * y < reach * reach) nearest = std::sqrt(x * x + y * y) - at.z / 2;
    }
    return nearest;
}

float DistanceToArea(const std::vector<Segment>& p_outline, const Vector2& p_point) {
    bool isInside = false;
    for (const auto& [from, to] : p_outline)
        if ((from.y > p_point.y) != (to.y > p_point.y) && p_point.x < from.x + (to.x - from.x) * (p_point.y - from.y) / (to.y - from.y))
            isInside = !isInside;
    return DistanceToLine(p_outline, p_point) * (isInside ? -1.f : 1.f);
}

// The segments that a row of pixels can touch. Only those matter there, and there are few.
std::vector<Segment> FindSegmentsAt(float p_height, const std::vector<Vector3>& p_points, float p_pixel) {
    std::vector<Segment> found;
    for (std::size_t i = 1; i < p_points.size(); ++i) {
        const Vector3 &from = p_points[i - 1], &to = p_points[i];
        const float reach = std::max(from.z, to.z) / 2 + p_pixel;
        if (std::min(from.y, to.y) - reach <= p_height && p_height <= std::max(from.y, to.y) + reach) found.emplace_back(from, to);
    }
    return found;
}

Color Cover(const Color& p_below, const Color& p_color, float p_part) {
    const float own = p_color.a * p_part, all = own + p_below.a * (1 - own);
    if (all <= 0) return p_below;
    const Color mixed = Lerp(p_below, p_color, own / all);
    return {mixed.r, mixed.g, mixed.b, all};
}

void Paint(Image& p_picture, const Stroke& p_stroke, bool p_isMirrored) {
    const bool isLine = !p_stroke.line.empty();
    if (isLine == !p_stroke.area.empty()) throw DataError("a stroke is either a line or an area");
    const std::vector<Vector2>& given = isLine ? p_stroke.line : p_stroke.area;
    std::vector<Vector3> points;
    for (std::size_t i = 0; i < given.size(); ++i)
        points.push_back({p_isMirrored ? 1 - given[i].x : given[i].x, given[i].y, isLine ? p_stroke.thick.At(i) : 0});
    if (points.size() == 1) points.push_back(points[0]);  // a dot
    if (isLine || p_stroke.soft) points = Forms::Smooth(points, 8, !isLine);
    if (!isLine) points.push_back(points.front());

    const auto size = static_cast<float>(p_picture.width);
    Bounds box{points[0], points[0]};
    for (const Vector3& point : points) box.Include(point);
    const float reach = box.max.z / 2 + 1 / size;  // z is the thickness
    const auto pixel = [&](float p_part) { return std::clamp(Truncate(p_part * size), 0, p_picture.width); };
    for (int y = pixel(box.min.y - reach); y < pixel(box.max.y + reach + 1 / size); ++y) {
        const std::vector<Segment> segments = FindSegmentsAt((static_cast<float>(y) + 0.5f) / size, points, 1 / size);
        for (int x = pixel(box.min.x - reach); x < pixel(box.max.x + reach + 1 / size); ++x) {
            const Vector2 point{(static_cast<float>(x) + 0.5f) / size, (static_cast<float>(y) + 0.5f) / size};
            const float distance = isLine ? DistanceToLine(segments, point) : DistanceToArea(segments, point);
            if (const float part = std::clamp(0.5f - distance * size, 0.f, 1.f); part > 0)
                p_picture.Set(x, y, Cover(p_picture.At(x, y), p_stroke.color, part));
        }
    }
}

// Transparent pixels get the color of the first stroke, or its edge would be dark when the texture is filtered.
void Fill(Image& p_picture, const Color& p_color) {
    p_picture.Set(0, 0, {p_color.r, p_color.g, p_color.b, 0});
    for (std::size_t i = 4; i < p_picture.pixels.size(); ++i) p_picture.pixels[i] = p_picture.pixels[i - 4];
}

}  // namespace

Image Drawing::Make(const Table& p_content) {
    DrawingText text;
    ReadDescribed(p_content, text);
    if (text.size < 1 || text.size > 1024) throw DataError("size: 1 to 1024 belongs here");
    Image picture(text.size, text.size);
    if (text.pattern) picture = MakePattern(*text.pattern).Resized(text.size, text.size);
    else if (!text.strokes.empty()) Fill(picture, text.strokes[0].color);
    for (std::size_t i = 0; i < text.strokes.size(); ++i)
        InPlace(Text("strokes/", i), 0, [&] {
            Paint(picture, text.strokes[i], false);
            if (text.strokes[i].both) Paint(picture, text.strokes[i], true);
        });
    return picture;
}

}  // namespace engine
