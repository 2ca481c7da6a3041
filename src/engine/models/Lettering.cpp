/*
 * Turns lines of text and icons into meshes, using the outlines in the fonts. GlyphMesh builds
 * each glyph once, in the font's units and one unit thick: AddFace fills the front with
 * trapezoids, and quads along the outline form the sides. Line and Icon measure the result, and
 * PlaceGlyphs centers it and scales it to the requested size and thickness.
 */
#include "engine/models/Lettering.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/data/Text.h"
#include "engine/render/Shapes.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

struct OutlineEdge {
    Vector2 from, to;

    // Counts only one end of an edge as part of it, so a line through a shared point meets two
    // successive rising edges once. A horizontal edge never crosses, which keeps XAt from dividing
    // by 0.
    bool Crosses(float p_y) const { return (from.y > p_y) != (to.y > p_y); }
    float XAt(float p_y) const { return from.x + (to.x - from.x) * (p_y - from.y) / (to.y - from.y); }
};
using OutlineEdges = std::vector<OutlineEdge>;
using EdgePair = std::pair<const OutlineEdge*, const OutlineEdge*>;

// Finds the pairs of edges between which a horizontal line is inside the outline, by the non-zero winding rule.
std::vector<EdgePair> FindSpans(const OutlineEdges& p_edges, float p_y) {
    std::vector<const OutlineEdge*> crossing;
    for (const OutlineEdge& edge : p_edges)
        if (edge.Crosses(p_y)) crossing.push_back(&edge);
    std::ranges::sort(crossing, {}, [p_y](const OutlineEdge* p_edge) { return p_edge->XAt(p_y); });
    std::vector<EdgePair> spans;
    int winding = 0;
    for (const OutlineEdge* edge : crossing) {
        // A span opens where the winding leaves 0, and its right edge moves on until the winding
        // is 0 again. Two overlapping contours of the same direction count 1, 2, 1, 0 and give one
        // span; a hole counts 1, 0, 1, 0 and gives two.
        if (winding == 0) spans.emplace_back(edge, edge);
        winding += edge->to.y > edge->from.y ? 1 : -1;
        spans.back().second = edge;
    }
    return spans;
}

// Each quad has four vertices of its own, so that it is shaded flat.
void AddQuad(Mesh& p_mesh, const std::array<Vector3, 4>& p_corners, const Vector3& p_normal) {
    const auto first = static_cast<int>(p_mesh.vertices.size());
    p_mesh.vertices.insert(p_mesh.vertices.end(), p_corners.begin(), p_corners.end());
    p_mesh.normals.insert(p_mesh.normals.end(), 4, p_normal);
    for (const int corner : {0, 1, 2, 0, 2, 3}) p_mesh.triangles.push_back(first + corner);
}

// Trapezoid decomposition, which needs no special case for holes or for contours that overlap.
void AddFace(Mesh& p_mesh, const OutlineEdges& p_edges) {
    // No edge begins or ends between two neighboring levels, so the spans found halfway hold for
    // the whole strip.
    std::set<float> levels;
    for (const OutlineEdge& edge : p_edges) levels.insert(edge.from.y);
    std::map<EdgePair, float> open;  // unfinished trapezoids, with the heights at which they began
    for (auto level = levels.begin(); level != levels.end(); ++level) {
        const float y = *level;
        // Nothing is above the highest level, which closes all trapezoids that are still open.
        const auto above = std::next(level) == levels.end() ? std::vector<EdgePair>() : FindSpans(p_edges, (y + *std::next(level)) / 2);
        for (const auto& [span, low] : std::exchange(open, {})) {
            const auto& [left, right] = span;
            // A pair of edges that continues keeps its first height, so corners elsewhere in the
            // glyph don't split its trapezoid.
            if (std::ranges::count(above, span) > 0) open.emplace(span, low);
            else
                AddQuad(p_mesh, {{{left->XAt(low), low, 0.5f}, {right->XAt(low), low, 0.5f}, {right->XAt(y), y, 0.5f}, {left->XAt(y), y, 0.5f}}},
                        Vector3::FORWARD);
        }
        for (const EdgePair& span : above) open.try_emplace(span, y);
    }
}

// The mesh of a glyph that is one unit thick, or only its front.
const Mesh& GlyphMesh(const Font& p_font, int p_number, bool p_hasSides) {
    // The map is never destroyed, and its nodes don't move when others are added, so the returned
    // references stay valid. Fonts are told apart by address and must stay where they are.
    static auto& meshes = *new std::map<std::tuple<const Font*, int, bool>, Mesh>;
    const auto [place, isNew] = meshes.try_emplace({&p_font, p_number, p_hasSides});
    Mesh& mesh = place->second;
    if (!isNew) return mesh;

    OutlineEdges edges;
    for (const std::vector<Vector2>& contour : p_font.Outline(p_number))
        for (std::size_t i = 0; i < contour.size(); ++i) edges.push_back({contour[i], contour[(i + 1) % contour.size()]});
    // The pairs in AddFace point into this list, so it has to be complete by now.
    AddFace(mesh, edges);
    if (!p_hasSides) return mesh;
    // The normal points to the left of the edge, which is outwards if outer contours run clockwise
    // and holes the other way. There is no back face.
    for (const auto& [from, to] : edges)
        AddQuad(mesh, {{{from.x, from.y, -0.5f}, {from.x, from.y, 0.5f}, {to.x, to.y, 0.5f}, {to.x, to.y, -0.5f}}},
                Vector3{from.y - to.y, to.x - from.x, 0}.normalized());
    return mesh;
}

// Seen from the front, +x is on the left, so the glyphs are mirrored.
Mesh PlaceGlyphs(const Mesh& p_glyphs, const Vector2& p_center, float p_scale, float p_thickness) {
    constexpr float THINNEST = 0.001f;  // a scale of 0 would lose the normals
    Mesh placed;
    // The right matrix applies first: the center moves to the origin before anything is scaled.
    Shapes::Join(placed, p_glyphs,
                 Matrix::Of({}, {}, {-p_scale, p_scale, std::max(p_thickness, THINNEST)}) * Matrix::Of({-p_center.x, -p_center.y, 0}, {}));
    return placed;
}

}  // namespace

Mesh Lettering::Line(const std::string& p_text, const Vector2& p_size, float p_thickness) {
    const Font& font = *Font::Find("bold").front();
    Mesh line;
    float width = 0;
    for (const Font::Glyph& glyph : font.Shape(ToCharacters(p_text))) {
        Shapes::Join(line, GlyphMesh(font, glyph.number, p_thickness > 0), Matrix::Of({width + glyph.offset.x, glyph.offset.y, 0}, {}));
        // Only the advance moves the next glyph; the offset shifts this one alone.
        width += glyph.advance;
    }
    return PlaceGlyphs(line, {width / 2, font.capitalHeight() / 2}, std::min(p_size.x / width, p_size.y / font.capitalHeight()), p_thickness);
}

Mesh Lettering::Icon(const std::string& p_name, float p_size, float p_thickness) {
    const Font& font = *Font::Find("icons").front();
    const int number = font.NumberOf(p_name);
    if (number == 0) throw DataError(Text("there is no icon ", p_name));
    const Mesh& icon = GlyphMesh(font, number, p_thickness > 0);
    const Vector3 center = icon.bounds().center(), size = icon.bounds().size();
    // The longer side gets the size: an icon of 2 by 1 with a size of 3 becomes 3 by 1.5.
    return PlaceGlyphs(icon, {center.x, center.y}, p_size / std::max(size.x, size.y), p_thickness);
}

}  // namespace engine
