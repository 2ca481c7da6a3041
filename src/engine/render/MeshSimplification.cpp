#include "engine/render/MeshSimplification.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <tuple>

namespace engine {

namespace {

// An error quadric: the mean squared distance of a point from some planes.
struct Planes {
    std::array<float, 10> sums{};
    float count = 0;

    void Add(const Vector3& p_normal, float p_distance) {
        const std::array<float, 4> plane{p_normal.x, p_normal.y, p_normal.z, p_distance};
        for (std::size_t i = 0, place = 0; i < 4; ++i)
            for (std::size_t j = i; j < 4; ++j) sums[place++] += plane[i] * plane[j];
        ++count;
    }

    void Add(const Planes& p_other) {
        for (std::size_t i = 0; i < sums.size(); ++i) sums[i] += p_other.sums[i];
        count += p_other.count;
    }

    float DistanceTo(const Vector3& p_point) const {
        const std::array<float, 4> point{p_point.x, p_point.y, p_point.z, 1};
        float sum = 0;
        for (std::size_t i = 0, place = 0; i < 4; ++i)
            for (std::size_t j = i; j < 4; ++j) sum += sums[place++] * point[i] * point[j] * (i == j ? 1.f : 2.f);
        return std::max(sum, 0.f) / count;
    }
};

// The limits that differ between skinned meshes and others.
struct Tolerance {
    float speck;     // parts narrower than so many times the distance may vanish
    float maxRound;  // degrees between the normals of a round surface's triangle and of its vertices
};
constexpr Tolerance RIGID{1.5f, 60};
// SKINNED_DETAIL cancels out, so that small parts vanish as far from the camera as those of other meshes. On avatars, no wrong normals can be seen,
// and more vertices would cost time in a crowd.
constexpr Tolerance SKINNED{RIGID.speck * SKINNED_DETAIL, 180};

// Edge collapse with quadric error metrics: merges points with a neighbor, those with the least visible effect first. A point can have several
// vertices, one for each smooth part or color that meets there.
class Coarsener {
public:
    Coarsener(const Mesh& p_mesh, float p_distance) : mesh(p_mesh), tolerance(p_mesh.skins.empty() ? RIGID : SKINNED), most(p_distance * p_distance) {
        FindPoints();
        for (std::size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
            Triangle triangle{mesh.triangles[i], mesh.triangles[i + 1], mesh.triangles[i + 2]};
            if (IsPinched(triangle)) continue;
            const Vector3 normal = DirectionOf(triangle);
            triangle.isFlat = std::ranges::all_of(triangle, [&](int p_corner) { return IsLitAs(normal, p_corner, 5); });
            triangles.push_back(triangle);
            for (const int corner : triangle) planes[PointOf(corner)].Add(normal, -Dot(normal, PlaceOf(corner)));
        }
        KeepBorders();
        KeepThinParts();
    }

    Mesh Run() {
        while (RunOnce()) {}
        return Collect();
    }

private:
    struct Triangle : std::array<int, 3> {
        bool isFlat = false;  // it is lit evenly, unlike those of round surfaces
    };
    struct Move {
        float cost;
        int from, to;  // points
    };

    const Vector3& PlaceOf(int p_vertex) const { return mesh.vertices[static_cast<std::size_t>(p_vertex)]; }
    std::size_t PointOf(int p_vertex) const { return static_cast<std::size_t>(points[static_cast<std::size_t>(p_vertex)]); }
    Vector3 NormalOf(const Triangle& p_triangle) const {
        return Cross(PlaceOf(p_triangle[1]) - PlaceOf(p_triangle[0]), PlaceOf(p_triangle[2]) - PlaceOf(p_triangle[0]));
    }

    // The unit normal, however small the triangle is.
    Vector3 DirectionOf(const Triangle& p_triangle) const {
        const Vector3& first = PlaceOf(p_triangle[0]);
        return Cross((PlaceOf(p_triangle[1]) - first).normalized(), (PlaceOf(p_triangle[2]) - first).normalized()).normalized();
    }

    // Whether a vertex has that normal, give or take some degrees.
    bool IsLitAs(const Vector3& p_normal, int p_vertex, float p_degrees) const {
        const auto vertex = static_cast<std::size_t>(p_vertex);
        return vertex >= mesh.normals.size() || Angle(mesh.normals[vertex], p_normal) <= p_degrees;
    }

    // Whether two corners are the same point, as at the tip of a cone, so that the triangle has no area.
    bool IsPinched(const Triangle& p_triangle) const {
        const std::size_t a = PointOf(p_triangle[0]), b = PointOf(p_triangle[1]), c = PointOf(p_triangle[2]);
        return a == b || b == c || c == a;
    }

    // Merges vertices at the same position into points. A point is identified by the first of its vertices.
    void FindPoints() {
        std::map<std::tuple<float, float, float>, int> found;
        for (const Vector3& vertex : mesh.vertices)
            points.push_back(found.try_emplace({vertex.x, vertex.y, vertex.z}, static_cast<int>(points.size())).first->second);
        planes.resize(points.size());
        strays.resize(points.size());
    }

    // Adds planes at the borders of open surfaces, which keep them from shrinking.
    void KeepBorders() {
        std::map<std::pair<std::size_t, std::size_t>, int> sides;
        const auto visit = [&](const auto& p_take) {
            for (const Triangle& triangle : triangles)
                for (std::size_t i = 0; i < 3; ++i) p_take(triangle, triangle[i], triangle[(i + 1) % 3]);
        };
        visit([&](const Triangle&, int p_from, int p_to) { ++sides[std::minmax(PointOf(p_from), PointOf(p_to))]; });
        visit([&](const Triangle& p_triangle, int p_from, int p_to) {
            if (sides[std::minmax(PointOf(p_from), PointOf(p_to))] != 1) return;
            const Vector3 normal = Cross(DirectionOf(p_triangle), (PlaceOf(p_to) - PlaceOf(p_from)).normalized());
            for (const int corner : {p_from, p_to}) planes[PointOf(corner)].Add(normal, -Dot(normal, PlaceOf(corner)));
        });
    }

    // Limits the error of each connected part, since legs, rails and the strokes of letters would vanish while they are still visible. The limit is a
    // quarter of the thickness, which follows from the volume and the area, and for a flat sheet a tenth of the distance.
    void KeepThinParts() {
        constexpr float SHEET = 0.0005f;  // thinner parts have only one side, as letters have
        struct Part {
            Vector3 start;
            Bounds box = Bounds::Around(start, {});
            float volume = 0, area = 0;

            float thickness() const { return area > 0 ? std::abs(volume) / area * 4 : 0; }
            float width() const { return area > 0 ? area / box.size().length() / 2 : 0; }
        };
        std::vector<std::size_t> next(points.size());  // leads to the point that represents its connected part (union-find)
        std::iota(next.begin(), next.end(), std::size_t{0});
        const auto partOf = [&next](std::size_t p_point) {
            while (next[p_point] != p_point) p_point = next[p_point] = next[next[p_point]];
            return p_point;
        };
        for (const Triangle& triangle : triangles)
            for (const int corner : triangle) next[partOf(PointOf(corner))] = partOf(PointOf(triangle[0]));

        std::map<std::size_t, Part> parts;
        for (const Triangle& triangle : triangles) {
            const Vector3 &place = PlaceOf(triangle[0]), normal = NormalOf(triangle);
            Part& part = parts.try_emplace(partOf(PointOf(triangle[0])), Part{place}).first->second;
            part.volume += Dot(normal, place - part.start) / 6;
            part.area += normal.length() / 2;
            for (const int corner : triangle) part.box.Include(PlaceOf(corner));
        }
        limits.assign(points.size(), most);
        for (std::size_t point = 0; point < points.size(); ++point) {
            const Part& part = parts[partOf(point)];
            const float thickness = part.thickness();
            if (thickness < SHEET || part.width() > std::sqrt(most) * tolerance.speck)
                limits[point] = std::clamp(thickness * thickness / 16, most / 100, most);
        }
    }

    // Merges points once in the whole mesh. Returns false when no more can be merged.
    bool RunOnce() {
        around.assign(points.size(), {});
        std::vector<Move> moves;
        for (std::size_t i = 0; i < triangles.size(); ++i)
            for (std::size_t corner = 0; corner < 3; ++corner) {
                const int from = triangles[i][corner];
                around[PointOf(from)].push_back(i);
                for (const std::size_t next : {1, 2}) {
                    const int to = triangles[i][(corner + next) % 3];
                    const float cost = planes[PointOf(from)].DistanceTo(PlaceOf(to));
                    if (cost <= limits[PointOf(from)])
                        moves.push_back({cost, points[static_cast<std::size_t>(from)], points[static_cast<std::size_t>(to)]});
                }
            }
        std::ranges::sort(moves, [](const Move& p_one, const Move& p_other) {
            return std::tie(p_one.cost, p_one.from, p_one.to) < std::tie(p_other.cost, p_other.from, p_other.to);
        });
        isTouched.assign(points.size(), false);
        const auto done = std::ranges::count_if(moves, [this](const Move& p_move) { return Try(p_move); });
        std::erase_if(triangles, [](const Triangle& p_triangle) { return p_triangle[0] < 0; });
        return done > 0;
    }

    // The error that appears when bones rotate: a merge stretches everything that bends around the point. This keeps joints, even straight ones.
    float StrayWhenBent(const Move& p_move) const {
        if (mesh.skins.empty()) return 0;
        float difference = 0;
        for (const std::size_t i : around[static_cast<std::size_t>(p_move.from)])
            for (const int corner : triangles[i]) difference = std::max(difference, DifferenceOf(SkinOf(p_move.from), SkinOf(corner)));
        return difference * Distance(PlaceOf(p_move.from), PlaceOf(p_move.to));
    }

    const Mesh::Skin& SkinOf(int p_vertex) const { return mesh.skins[static_cast<std::size_t>(p_vertex)]; }

    static float DifferenceOf(const Mesh::Skin& p_one, const Mesh::Skin& p_other) {
        float shared = 0;
        for (std::size_t i = 0; i < 4; ++i)
            for (std::size_t j = 0; j < 4; ++j)
                if (p_one.bones[i] == p_other.bones[j]) shared += std::min(p_one.parts[i], p_other.parts[j]);
        return std::max(1 - shared, 0.f);
    }

    bool Try(const Move& p_move) {
        const auto from = static_cast<std::size_t>(p_move.from), to = static_cast<std::size_t>(p_move.to);
        if (isTouched[from] || isTouched[to]) return false;
        const float stray = strays[from] + StrayWhenBent(p_move);
        if (stray * stray > most) return false;

        // The triangles at the edge vanish. They tell which vertex replaces which.
        std::vector<std::pair<int, int>> heirs;
        std::vector<std::pair<std::size_t, Triangle>> changed;
        for (const std::size_t i : around[from])
            if (const int heir = CornerAt(triangles[i], to); heir >= 0) {
                heirs.emplace_back(CornerAt(triangles[i], from), heir);
                changed.push_back({i, {-1, -1, -1}});
            }
        for (const std::size_t i : around[from]) {
            Triangle triangle = triangles[i];
            if (CornerAt(triangle, to) >= 0) continue;
            int& corner = *std::ranges::find(triangle, CornerAt(triangle, from));
            const auto heir = std::ranges::find_if(heirs, [corner](const auto& p_heir) { return p_heir.first == corner; });
            if (heir == heirs.end()) return false;
            corner = heir->second;
            const Vector3 before = NormalOf(triangles[i]), after = NormalOf(triangle);
            if (Dot(before, after) < 0.4f * before.length() * after.length()) return false;  // the triangle would flip over
            changed.emplace_back(i, triangle);
        }
        for (const auto& [i, triangle] : changed) {
            for (const int corner : triangles[i]) isTouched[PointOf(corner)] = true;
            triangles[i] = triangle;
        }
        planes[to].Add(planes[from]);
        strays[to] = std::max(strays[to], stray);
        return true;
    }

    int CornerAt(const Triangle& p_triangle, std::size_t p_point) const {
        const auto found = std::ranges::find_if(p_triangle, [&](int p_corner) { return PointOf(p_corner) == p_point; });
        return found == p_triangle.end() ? -1 : *found;
    }

    Mesh Collect() const {
        constexpr float MAX_BENT = 30;  // degrees
        Mesh coarse;
        coarse.bindPoses = mesh.bindPoses;
        for (const Mesh::BlendShape& shape : mesh.blendShapes) coarse.blendShapes.push_back({shape.name, {}});
        std::vector<int> places(mesh.vertices.size(), -1);
        for (const Triangle& triangle : triangles) {
            const Vector3 normal = DirectionOf(triangle);
            for (const int corner : triangle) {
                int& shared = places[static_cast<std::size_t>(corner)];
                if (!IsLitAs(normal, corner, triangle.isFlat ? MAX_BENT : tolerance.maxRound)) {  // it has merged with the rim of another side
                    coarse.triangles.push_back(AddVertex(coarse, corner));
                    coarse.normals.back() = normal;
                    continue;
                }
                if (shared < 0) shared = AddVertex(coarse, corner);
                coarse.triangles.push_back(shared);
            }
        }
        const auto trim = [](auto&... p_lists) { (p_lists.shrink_to_fit(), ...); };
        trim(coarse.vertices, coarse.triangles, coarse.normals, coarse.colors, coarse.uvs, coarse.skins);
        for (Mesh::BlendShape& shape : coarse.blendShapes) trim(shape.moves);
        return coarse;
    }

    int AddVertex(Mesh& p_coarse, int p_vertex) const {
        const auto copy = [vertex = static_cast<std::size_t>(p_vertex)](const auto& p_from, auto& p_to) {
            if (vertex < p_from.size()) p_to.push_back(p_from[vertex]);
        };
        copy(mesh.vertices, p_coarse.vertices);
        copy(mesh.normals, p_coarse.normals);
        copy(mesh.colors, p_coarse.colors);
        copy(mesh.uvs, p_coarse.uvs);
        copy(mesh.skins, p_coarse.skins);
        for (std::size_t i = 0; i < mesh.blendShapes.size(); ++i) copy(mesh.blendShapes[i].moves, p_coarse.blendShapes[i].moves);
        return static_cast<int>(p_coarse.vertices.size()) - 1;
    }

    const Mesh& mesh;
    const Tolerance& tolerance;
    const float most;
    std::vector<int> points;     // the point of each vertex
    std::vector<float> limits;   // the greatest cost for merging each point
    std::vector<Planes> planes;  // for each point those of all triangles that it represents
    std::vector<float> strays;   // for each point the error that appears when bones rotate
    std::vector<Triangle> triangles;
    std::vector<std::vector<std::size_t>> around;  // the triangles around each point
    std::vector<bool> isTouched;                   // the points that have changed in this pass
};

}  // namespace

Mesh Coarsen(const Mesh& p_mesh, float p_distance) { return Coarsener(p_mesh, p_distance).Run(); }

}  // namespace engine
