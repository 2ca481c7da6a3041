#include "engine/render/DrawList.h"

#include <algorithm>
#include <tuple>

#include "engine/object/Clock.h"
#include "engine/render/BillboardRenderer.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshSimplification.h"

namespace engine {

// The frustum planes, extracted from the rows of the view-projection matrix.
Frustum::Frustum(const Matrix& p_view) {
    const auto row = [&](std::size_t p_row) {
        return Texel{p_view.cells[p_row], p_view.cells[p_row + 4], p_view.cells[p_row + 8], p_view.cells[p_row + 12]};
    };
    const Texel last = row(3);
    for (std::size_t i = 0; i < 6; ++i) {
        const Texel own = row(i / 2);
        const float sign = i % 2 ? -1.f : 1.f;
        sides[i] = {{last.x + own.x * sign, last.y + own.y * sign, last.z + own.z * sign}, last.w + own.w * sign};
    }
}

bool Frustum::Intersects(const Bounds& p_box) const {
    const Vector3 center = p_box.center(), half = p_box.halfSize();
    return std::ranges::all_of(sides, [&](const Side& p_side) {
        const Vector3& normal = p_side.normal;
        const float reach = std::abs(normal.x) * half.x + std::abs(normal.y) * half.y + std::abs(normal.z) * half.z;
        return Dot(normal, center) + p_side.distance >= -reach;
    });
}

std::uint64_t RestingCasters::Find(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place) {
    constexpr int FRAMES = 15;  // frames without a change after which a caster counts as resting
    Rest& rest = rests[&p_renderer];
    rest.lastSeen = Clock::frame();
    if (rest.mesh != &p_mesh || rest.version != p_mesh.version || rest.place.cells != p_place.cells)
        rest = {p_place, &p_mesh, p_mesh.version, Clock::frame(), Clock::frame()};
    if (Clock::frame() < rest.since + FRAMES) return 0;
    return (reinterpret_cast<std::uintptr_t>(&p_renderer) ^ static_cast<std::uint64_t>(rest.since) << 48) * 0x9E3779B97F4A7C15 | 1;
}

void RestingCasters::ForgetOld() {
    constexpr int INTERVAL = 100;
    if (Clock::frame() % INTERVAL != 0) return;
    std::erase_if(rests, [](const auto& p_entry) { return p_entry.second.lastSeen + INTERVAL < Clock::frame(); });
}

DrawList::DrawList(const Camera& p_camera, const std::vector<ShadowCascade>& p_sun, std::vector<Texel> p_memory, int p_height,
                   RestingCasters* p_resting)
    : table(std::move(p_memory)),
      shadows(p_sun.size()),
      resting(p_sun.size()),
      eye(p_camera.object().position()),
      turn(p_camera.object().rotation()),
      camera(p_camera.view()),
      occluders(p_camera),
      grain((p_camera.isOrthographic ? p_camera.halfHeight : std::tan(p_camera.fieldOfView / DEGREES / 2)) * 2 / static_cast<float>(p_height)),
      isParallel(p_camera.isOrthographic),
      cascades(p_sun),
      restingCasters(p_resting) {
    table.clear();
    for (const ShadowCascade& map : cascades) sun.emplace_back(map.view);
}

void DrawList::Show(const Renderer& p_renderer) {
    Guard(p_renderer, [&] { p_renderer.Show(*this); });
}

// Draws that compare as equal can be batched.
bool DrawList::ComesBefore::operator()(const Draw& p_one, const Draw& p_other) const {
    const auto looks = [](const Draw& p_draw) {
        return std::tuple(p_draw.shader, p_draw.mesh, p_draw.isSkinned, p_draw.isMirrored, p_draw.isHoled, p_draw.blend, p_draw.form);
    };
    if (looks(p_one) != looks(p_other)) return looks(p_one) < looks(p_other);
    if (p_one.material == p_other.material) return false;
    const auto values = [](const Material& p_material) {
        return std::tie(p_material.texture, p_material.textureOffset.x, p_material.textureOffset.y, p_material.textureScale.x,
                        p_material.textureScale.y, p_material.floats, p_material.textures);
    };
    return values(*p_one.material) < values(*p_other.material);
}

bool DrawList::Sees(const Bounds& p_bounds) const { return camera.Intersects(p_bounds); }

bool DrawList::SeesShadowOf(const Bounds& p_bounds) const {
    return std::ranges::any_of(sun, [&](const Frustum& p_map) { return p_map.Intersects(p_bounds); });
}

static bool IsMirrored(const Matrix& p_place) {
    return Dot(Cross(p_place.Turn(Vector3::RIGHT), p_place.Turn(Vector3::UP)), p_place.Turn(Vector3::FORWARD)) < 0;
}

static float ScaleOf(const Matrix& p_place) {
    return std::max({p_place.Turn(Vector3::RIGHT).length(), p_place.Turn(Vector3::UP).length(), p_place.Turn(Vector3::FORWARD).length()});
}

// The size of a pixel in the world, at the nearest point of a box. Determines the level of detail.
float DrawList::GrainAt(const Bounds& p_bounds) const {
    const Vector3 &min = p_bounds.min, &max = p_bounds.max;
    const Vector3 nearest{std::clamp(eye.x, min.x, max.x), std::clamp(eye.y, min.y, max.y), std::clamp(eye.z, min.z, max.z)};
    return isParallel ? grain : grain * Distance(eye, nearest);
}

// Adds a surface with all of its materials; the second and later ones are drawn over the first.
void DrawList::Add(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_bounds, const SkinOffsets& p_skin) {
    static const Material& standard = *new Material;
    constexpr float SPECK = 2;  // smaller things, in pixels from corner to corner, are not drawn
    const bool isSeen = !p_renderer.isShadowOnly && Sees(p_bounds) && (isParallel || p_bounds.size().length() >= SPECK * GrainAt(p_bounds));
    Instance instance{p_mesh, p_place, p_bounds, p_skin, isSeen};
    for (std::size_t map = 0; map < sun.size(); ++map) instance.isCasting[map] = p_renderer.castsShadows && sun[map].Intersects(p_bounds);
    if (!isSeen && instance.isCasting == decltype(instance.isCasting)()) return;
    if (restingCasters && !p_skin.isSkinned()) instance.restingId = restingCasters->Find(p_renderer, p_mesh, p_place);

    if (isSeen && !p_skin.isSkinned()) instance.opening = occluders.FindOpening(p_renderer, p_mesh, p_place, p_bounds);
    Draw draw{.mesh = &p_mesh, .isSkinned = p_skin.isSkinned(), .isMirrored = IsMirrored(p_place)};
    for (std::size_t i = 0; i < std::max<std::size_t>(p_renderer.materials.size(), 1); ++i) {
        const Material* material = i < p_renderer.materials.size() ? p_renderer.materials[i].get() : nullptr;
        draw.material = material ? material : &standard;
        draw.shader = &Shader::Find(draw.material->shader);
        if (draw.shader->isSky) throw std::logic_error("a surface cannot look like the sky");
        draw.blend = draw.material->blend;
        if (draw.blend == Blend::SOLID && (draw.material->color.a < 1 || draw.shader->isWater || i > 0)) draw.blend = Blend::TRANSLUCENT;
        draw.isHoled = instance.opening && draw.blend == Blend::SOLID && !draw.shader->isDyed;  // what is dyed may be a part of somebody
        if (draw.blend == Blend::SOLID) AddSolid(draw, instance);
        else if (isSeen) AddCover(draw, instance, i);
    }
}

void DrawList::AddCover(const Draw& p_draw, const Instance& p_instance, std::size_t p_layer) {
    // Sorts water by its far end, since it reaches behind whatever stands on its shore.
    const Bounds& bounds = p_instance.bounds;
    const float distance = DistanceOf(bounds.center()) + (p_draw.shader->isWater ? bounds.halfSize().length() : 0);
    Cover& cover = coverList.emplace_back(Cover{p_draw, distance - static_cast<float>(p_layer) * 0.01f});
    cover.draw.first = AddRecord(p_draw, p_instance);
}

// Adds an instance for the camera and for each of the sun's cascades, in the level of detail that each of them needs.
void DrawList::AddSolid(Draw& p_draw, const Instance& p_instance) {
    // Skinned meshes smaller than FACE_SIZE, in metres from corner to corner, are eyes, brows and mouths. Coarser ones would change the face.
    constexpr float FACE_DETAIL = 6, FACE_SIZE = 0.3f;
    constexpr float SOFT = 2;  // pixels of a shadow map by which casters may stray, since the filter blurs shadows by more
    const Bounds& bounds = p_instance.bounds;
    const int record = AddRecord(p_draw, p_instance);
    const bool isFixed = p_draw.shader->isGround;  // the terrain chooses its level of detail itself
    const float scale = isFixed ? 1 : ScaleOf(p_instance.place);
    Group* group = nullptr;
    const auto groupWithin = [&](float p_distance) -> Group& {
        const Mesh& fitting = isFixed ? p_instance.mesh : p_instance.mesh.Within(p_distance / std::max(scale, 1e-6f));
        if (std::exchange(p_draw.mesh, &fitting) != &fitting || !group) group = &groups[p_draw];
        return *group;
    };
    for (std::size_t map = 0; map < sun.size(); ++map) {
        if (!p_instance.isCasting[map]) continue;
        Group& casters = groupWithin(cascades[map].grain * SOFT);
        (p_instance.restingId ? casters.resting : casters.casting)[map].push_back(record);
        if (p_instance.restingId) resting[map].checksum += p_instance.restingId;
        else if (restingCasters) resting[map].movingCells |= cascades[map].CellsOf(bounds);
    }
    const float closeness = !p_draw.isSkinned ? 1 : p_instance.mesh.bounds().size().length() < FACE_SIZE ? FACE_DETAIL : SKINNED_DETAIL;
    const float seenGrain = GrainAt(bounds) / closeness;
    if (p_instance.isSeen) groupWithin(seenGrain).seen.emplace_back(DistanceOf(bounds.center()) + bounds.halfSize().length(), record);
}

// Adds the record of an object that assets/Shaders/Surface.vert reads, and returns its first row in the table.
int DrawList::AddRecord(const Draw& p_draw, const Instance& p_instance) {
    const auto start = static_cast<int>(table.size());
    const SkinOffsets& skin = p_instance.skin;
    AddRows(p_instance.place);
    if (p_draw.isHoled) table.push_back(*p_instance.opening);  // it is not skinned
    else table.push_back({static_cast<float>(skin.bones), static_cast<float>(skin.shapes), static_cast<float>(skin.shapeCount)});
    for (const auto& [name, standard] : p_draw.shader->colors) {
        const Color color = p_draw.material->GetColor(name, standard);
        table.push_back({color.r, color.g, color.b, color.a});
    }
    return start;
}

void DrawList::AddRows(const Matrix& p_matrix) {
    const auto& cells = p_matrix.cells;
    for (std::size_t row = 0; row < 3; ++row) table.push_back({cells[row], cells[row + 4], cells[row + 8], cells[row + 12]});
}

void DrawList::Add(const FlatRenderer& p_flat) {
    const Bounds box = p_flat.bounds();  // changes when the renderer turns towards the camera
    if (!Sees(Bounds::Around(box.center(), Vector3::ONE * box.halfSize().length()))) return;
    coverList.push_back({{.flat = &p_flat}, DistanceOf(p_flat.object().position()), p_flat.depth, p_flat.appearance()});
}

void DrawList::Add(const BillboardRenderer& p_renderer, const std::vector<Billboard>& p_billboards, const Vector3& p_center) {
    static const Material& standard = *new Material;
    const Material* material = p_renderer.material.get();
    Draw draw{.material = material ? material : &standard, .blend = p_renderer.blend, .form = static_cast<int>(p_renderer.form)};
    if (material && material->blend != Blend::SOLID) draw.blend = material->blend;
    draw.first = static_cast<int>(table.size());
    draw.count = static_cast<int>(p_billboards.size());
    coverList.push_back({draw, DistanceOf(p_center)});
    for (const Billboard& billboard : p_billboards) {
        table.push_back({billboard.from.x, billboard.from.y, billboard.from.z, billboard.fromPart});
        table.push_back({billboard.to.x, billboard.to.y, billboard.to.z, billboard.toPart});
        table.push_back({billboard.fromSide.x, billboard.fromSide.y, billboard.fromSide.z});
        table.push_back({billboard.toSide.x, billboard.toSide.y, billboard.toSide.z});
        for (const Color& color : {billboard.fromColor, billboard.toColor}) table.push_back({color.r, color.g, color.b, color.a});
    }
}

void DrawList::Finish() {
    TakeSolids();
    for (const auto& [draw, group] : groups)
        for (std::size_t map = 0; map < sun.size(); ++map) {
            Take(shadows[map], draw, group.casting[map]);
            if (resting[map].checksum != cascades[map].kept) Take(resting[map].draws, draw, group.resting[map]);
        }
    std::ranges::stable_sort(coverList, {}, [](const Cover& p_cover) { return std::tuple(-p_cover.distance, p_cover.depth, p_cover.appearance); });
    for (const Cover& cover : coverList)
        if (cover.draw.mesh) Take(covers, cover.draw, {cover.draw.first});
        else covers.push_back(cover.draw);

    const auto start = static_cast<int>(table.size()) * 4;
    for (std::vector<Draw>* draws : {&solids, &covers})
        for (Draw& draw : *draws) draw.first += draw.mesh ? start : 0;
    for (std::size_t map = 0; map < sun.size(); ++map)
        for (std::vector<Draw>* draws : {&shadows[map], &resting[map].draws})
            for (Draw& draw : *draws) draw.first += start;
    records.resize((records.size() + 3) / 4 * 4);
    for (std::size_t i = 0; i < records.size(); i += 4) {
        const auto number = [&](std::size_t p_index) { return static_cast<float>(records[i + p_index]); };
        table.push_back({number(0), number(1), number(2), number(3)});
    }
}

// Front to back, so that early depth tests reject what is hidden. Things are sorted by their far side: what lies below or around
// everything, like a seabed or a horizon, comes last wherever its center is.
void DrawList::TakeSolids() {
    std::vector<std::pair<const Draw*, Group*>> order;
    for (auto& [draw, group] : groups) {
        if (group.seen.empty()) continue;
        std::ranges::sort(group.seen);
        order.emplace_back(&draw, &group);
    }
    std::ranges::sort(order, [](const auto& p_one, const auto& p_other) {
        return std::pair(p_one.first->shader, p_one.second->seen.front()) < std::pair(p_other.first->shader, p_other.second->seen.front());
    });
    std::vector<int> places;
    for (const auto& [draw, group] : order) {
        places.clear();
        for (const auto& [distance, record] : group->seen) places.push_back(record);
        Take(solids, *draw, places);
    }
}

// Adds a draw call, or merges it with the last one if the two can be batched. Translucent ones must keep their order, so only neighbours are merged.
void DrawList::Take(std::vector<Draw>& p_draws, Draw p_draw, const std::vector<int>& p_records) {
    if (p_records.empty()) return;
    p_draw.first = static_cast<int>(records.size());
    p_draw.count = static_cast<int>(p_records.size());
    records.insert(records.end(), p_records.begin(), p_records.end());
    const auto isAlike = [](const Draw& p_one, const Draw& p_other) { return !ComesBefore()(p_one, p_other) && !ComesBefore()(p_other, p_one); };
    if (!p_draws.empty() && p_draws.back().mesh && isAlike(p_draws.back(), p_draw)) p_draws.back().count += p_draw.count;
    else p_draws.push_back(p_draw);
}

}  // namespace engine
