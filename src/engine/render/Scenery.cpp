/*
 * Collects what a picture needs and packs it into lists of draw calls, whose instances read their
 * data from one shared table of texels. Solid surfaces gather in groups, so that equal ones share
 * a call; other surfaces, flat renderers and flakes go to coverList with their distance. Finish
 * passes both to Take, which fills the table and the lists, so it has to run once, after the last
 * Add. Draws hold plain pointers to meshes, materials and flat renderers, which have to outlive
 * the lists.
 */
#include "engine/render/Scenery.h"

#include <algorithm>
#include <tuple>

#include "engine/render/FlakeRenderer.h"

namespace engine {

// Each side of the picture is a plane in the world: what lies on it has that coordinate.
Frustum::Frustum(const Matrix& p_view) {
    // The cells are stored column by column, so neighbours in a row lie four apart.
    const auto row = [&](std::size_t p_row) {
        return Texel{p_view.cells[p_row], p_view.cells[p_row + 4], p_view.cells[p_row + 8], p_view.cells[p_row + 12]};
    };
    const Texel last = row(3);
    for (std::size_t i = 0; i < 6; ++i) {
        const Texel own = row(i / 2);
        const float sign = i % 2 ? -1.f : 1.f;
        // A transformed point is in the picture while x, y and z lie between -w and w. For x this
        // means w + x >= 0 (i = 0) and w - x >= 0 (i = 1), so each side is the last row plus or
        // minus another one, and positive values lie inside.
        sides[i] = {{last.x + own.x * sign, last.y + own.y * sign, last.z + own.z * sign}, last.w + own.w * sign};
    }
}

bool Frustum::Meets(const Bounds& p_box) const {
    const Vector3 center = p_box.center(), half = p_box.halfSize();
    return std::all_of(sides.begin(), sides.end(), [&](const Side& p_side) {
        const Vector3& normal = p_side.normal;
        // How far the box extends along the normal. Only a box entirely behind one side is
        // rejected, so one near a corner may pass although it is outside. The normal needs no unit
        // length, since both sides of the comparison scale with it.
        const float reach = std::abs(normal.x) * half.x + std::abs(normal.y) * half.y + std::abs(normal.z) * half.z;
        return Dot(normal, center) + p_side.distance >= -reach;
    });
}

// Members are initialized in the order of their declaration, so shadows has to be declared before
// sun: it needs the size of p_sun before that is moved away.
Scenery::Scenery(const Vector3& p_eye, const Quaternion& p_turn, const Frustum& p_camera, std::vector<Frustum> p_sun)
    : shadows(p_sun.size()), eye(p_eye), turn(p_turn), camera(p_camera), sun(std::move(p_sun)) {}

// Whatever cannot be drawn together differs here.
bool Scenery::ComesBefore::operator()(const Draw& p_one, const Draw& p_other) const {
    const auto looks = [](const Draw& p_draw) {
        return std::tuple(p_draw.shader, p_draw.mesh, p_draw.isSkinned, p_draw.isMirrored, p_draw.blend, p_draw.form);
    };
    if (looks(p_one) != looks(p_other)) return looks(p_one) < looks(p_other);
    if (p_one.material == p_other.material) return false;
    // Colors are left out because they travel in the records of each instance. Materials that
    // differ only in color, or not at all, can therefore share a draw call.
    const auto values = [](const Material& p_material) {
        return std::tie(p_material.texture, p_material.textureOffset.x, p_material.textureOffset.y, p_material.textureScale.x,
                        p_material.textureScale.y, p_material.floats, p_material.textures);
    };
    return values(*p_one.material) < values(*p_other.material);
}

bool Scenery::Sees(const Bounds& p_bounds) const {
    // Something outside the picture can still cast a shadow into it.
    return camera.Meets(p_bounds) || std::any_of(sun.begin(), sun.end(), [&](const Frustum& p_map) { return p_map.Meets(p_bounds); });
}

static bool IsMirrored(const Matrix& p_place) {
    // The sign of this triple product flips when the matrix reverses handedness, as a mirroring
    // along one axis does.
    return Dot(Cross(p_place.Turn(Vector3::RIGHT), p_place.Turn(Vector3::UP)), p_place.Turn(Vector3::FORWARD)) < 0;
}

static void AddRows(std::vector<Texel>& p_texels, const Matrix& p_matrix) {
    const auto& cells = p_matrix.cells;
    for (std::size_t row = 0; row < 3; ++row) p_texels.push_back({cells[row], cells[row + 4], cells[row + 8], cells[row + 12]});
}

// Further materials lie over the first one.
void Scenery::Add(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_bounds, const Skin* p_skin) {
    static const Material& standard = *new Material;
    const bool isSeen = camera.Meets(p_bounds), isMirrored = IsMirrored(p_place);
    // At least one pass, so that a renderer without materials still appears, with the standard
    // one. An empty slot gets the same.
    const std::size_t count = std::max<std::size_t>(p_renderer.materials.size(), 1);
    for (std::size_t i = 0; i < count; ++i) {
        const Material* material = i < p_renderer.materials.size() ? p_renderer.materials[i].get() : nullptr;
        if (!material) material = &standard;
        Draw draw{&p_mesh, material, &Shader::Find(material->shader), material->blend, p_skin != nullptr, isMirrored};
        if (draw.shader->isSky) throw std::logic_error("a surface cannot look like the sky");
        if (draw.blend == Blend::SOLID && (material->color.a < 1 || draw.shader->isWater || i > 0)) draw.blend = Blend::TRANSLUCENT;
        const auto addTo = [&](Records& p_records) {
            engine::AddRows(p_records, p_place);
            const Skin skin = p_skin ? *p_skin : Skin();
            // The three rows, this texel and the shader's colors add up to the 4 + colors texels
            // by which Take counts instances. Change both together.
            p_records.push_back({static_cast<float>(skin.bones), static_cast<float>(skin.shapes), static_cast<float>(skin.shapeCount), 0});
            for (const auto& [name, standard] : draw.shader->colors) {
                const Color color = material->GetColor(name, standard);
                p_records.push_back({color.r, color.g, color.b, color.a});
            }
        };
        if (draw.blend != Blend::SOLID) {
            // Each further layer counts as slightly nearer, so that sorting from far to near draws
            // it after the one below: 10, 9.99, 9.98. Such draws skip the code for shadows.
            const float distance = DistanceOf(p_bounds.center()) - static_cast<float>(i) * 0.01f;
            if (isSeen) addTo(coverList.emplace_back(Cover{draw, {}, distance}).records);
            continue;
        }
        Group& group = groups[draw];
        if (isSeen) addTo(group.seen);
        if (!p_renderer.castsShadows) continue;
        group.casting.resize(sun.size());
        // Tested apart from isSeen, and for each map on its own, since a caster may be out of the
        // camera's sight or matter to some maps only.
        for (std::size_t map = 0; map < sun.size(); ++map)
            if (sun[map].Meets(p_bounds)) addTo(group.casting[map]);
    }
}

void Scenery::Add(const FlatRenderer& p_flat) {
    if (camera.Meets(p_flat.bounds())) coverList.push_back({{.flat = &p_flat}, {}, DistanceOf(p_flat.object().position())});
}

void Scenery::Add(const FlakeRenderer& p_renderer, const std::vector<Flake>& p_flakes, const Vector3& p_center) {
    static const Material& standard = *new Material;
    const Material* material = p_renderer.material.get();
    Draw draw{.material = material ? material : &standard, .blend = p_renderer.blend, .form = static_cast<int>(p_renderer.form)};
    // A material that is not solid overrides the blend of the renderer.
    if (material && material->blend != Blend::SOLID) draw.blend = material->blend;
    Cover& cover = coverList.emplace_back(Cover{draw, {}, DistanceOf(p_center)});
    // Six texels for each flake, the size that Take assumes for draws without a mesh.
    for (const Flake& flake : p_flakes) {
        cover.records.push_back({flake.from.x, flake.from.y, flake.from.z, flake.fromPart});
        cover.records.push_back({flake.to.x, flake.to.y, flake.to.z, flake.toPart});
        cover.records.push_back({flake.fromSide.x, flake.fromSide.y, flake.fromSide.z, 0});
        cover.records.push_back({flake.toSide.x, flake.toSide.y, flake.toSide.z, 0});
        for (const Color& color : {flake.fromColor, flake.toColor}) cover.records.push_back({color.r, color.g, color.b, color.a});
    }
}

void Scenery::AddRows(const Matrix& p_matrix) { engine::AddRows(table, p_matrix); }

void Scenery::Finish() {
    for (const auto& [draw, group] : groups) {
        Take(solids, draw, group.seen);
        for (std::size_t map = 0; map < group.casting.size(); ++map) Take(shadows[map], draw, group.casting[map]);
    }
    // Translucent things have to be drawn from far to near. The sort is stable, so things at equal
    // distance keep the order in which they were added.
    std::stable_sort(coverList.begin(), coverList.end(), [](const Cover& p_one, const Cover& p_other) { return p_one.distance > p_other.distance; });
    for (const Cover& cover : coverList) Take(covers, cover.draw, cover.records);
}

// Neighbours in the list that are alike become one.
void Scenery::Take(std::vector<Draw>& p_list, Draw p_draw, const Records& p_records) {
    if (p_draw.flat) return p_list.push_back(p_draw);
    if (p_records.empty()) return;
    // With one color a surface takes 5 texels, so 15 texels are 3 instances.
    const std::size_t size = p_draw.mesh ? 4 + p_draw.shader->colors.size() : 6;
    p_draw.first = static_cast<int>(table.size());
    p_draw.count = static_cast<int>(p_records.size() / size);
    table.insert(table.end(), p_records.begin(), p_records.end());
    const auto isAlike = [](const Draw& p_one, const Draw& p_other) { return !ComesBefore()(p_one, p_other) && !ComesBefore()(p_other, p_one); };
    // Adding up the counts works only if the records of both draws are adjacent in the table. That
    // holds for covers, which are taken one after the other. In the other lists nothing merges,
    // because the groups already differ from each other.
    if (!p_list.empty() && !p_list.back().flat && isAlike(p_list.back(), p_draw)) p_list.back().count += p_draw.count;
    else p_list.push_back(p_draw);
}

}  // namespace engine
