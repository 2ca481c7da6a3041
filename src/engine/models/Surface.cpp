/*
 * Collects shapes into one mesh and one collider, with vertex colors, bone weights and blend
 * shapes. Each side of a shape is painted, skinned, given its blend shapes and sculpted before its
 * vertices join the mesh; these steps depend on how many vertices and skins are there already.
 * Bones and dyes are recorded as they are used, so that the renderer and the material can be set
 * up to match. Finish adds the deformations of the whole model, moves the mesh into the space of
 * its object and empties the surface's own skins and blend shapes, so it comes last and once.
 */
#include "engine/models/Surface.h"

#include "engine/render/Shapes.h"
#include "engine/resources/Described.h"

namespace engine {

Surface::Surface(Shared<Rig> p_rig, const Table& p_colors, const Table& p_dyes, const std::vector<BlendShapePulls>& p_figures,
                 const std::vector<std::string>& p_bones)
    : rig(std::move(p_rig)), colors(p_colors), dyes(p_dyes), figures(p_figures), ownBones(p_bones) {
    // Reserves the first places among the blend shapes, in the order of the figures, even for
    // those that turn out to have no effect on this mesh.
    for (const BlendShapePulls& figure : figures) BlendShapeOf(figure.name);
}

// A hidden shape goes into the collider even if it is not marked as solid.
void Surface::Add(const Shape& p_shape) {
    if (!p_shape.hidden) AddSides(p_shape, p_shape.Build());
    if (p_shape.solid || p_shape.hidden) AddCollider(p_shape, p_shape.BuildCollider());
}

void Surface::Add(const Shape& p_shape, const Surface& p_model) {
    AddSides(p_shape, p_shape.Place(p_model.mesh));
    // Where both use a channel, the color of the included model replaces the one recorded before.
    for (const auto& [channel, color] : p_model.dyed) dyed[channel] = color;
    if (!p_model.collider.vertices.empty()) AddCollider(p_shape, p_shape.Place(p_model.collider));
}

static Matrix SideOf(bool p_isMirrored) { return Matrix::Of({}, {}, {p_isMirrored ? -1.f : 1.f, 1, 1}); }

static Mesh BuildSide(const Mesh& p_built, bool p_isMirrored) {
    Mesh side;
    Shapes::Join(side, p_built, SideOf(p_isMirrored));
    return side;
}

void Surface::AddSides(const Shape& p_shape, const Mesh& p_built) {
    AddOnce(p_shape, false, p_built);
    if (p_shape.both) AddOnce(p_shape, true, p_built);
}

void Surface::AddCollider(const Shape& p_shape, const Mesh& p_built) {
    Shapes::Join(collider, p_built, {});
    if (p_shape.both) Shapes::Join(collider, p_built, SideOf(true));
}

// The order matters. Blend shapes are measured against the side before Sculpt moves it, and their
// offset is the vertex count before the join. Sculpt needs the skins that AddSkins has just
// appended.
void Surface::AddOnce(const Shape& p_shape, bool p_isMirrored, const Mesh& p_built) {
    Mesh side = BuildSide(p_built, p_isMirrored);
    // An included model keeps its own colors unless the shape names one, which then covers all of
    // it.
    if (p_shape.model.empty() || !p_shape.color.isAbsent()) Paint(side, p_shape.color);
    if (rig) AddSkins(p_shape, p_isMirrored, side);
    AddBlendShapes(p_shape, p_isMirrored, side);
    if (rig) Sculpt(side);
    // The skins already include those of the new side, so they are set aside while the vertices
    // are joined. Afterwards there is again one per vertex.
    std::vector<Mesh::Skin> skins = std::exchange(mesh.skins, {});
    Shapes::Join(mesh, side, {});
    mesh.skins = std::move(skins);
}

// ---- Colors

void Surface::Paint(Mesh& p_mesh, const Value& p_color) {
    if (p_color.isAbsent()) return Shapes::Paint(p_mesh, {});
    if (!p_color.Is<Value::List>()) return Shapes::Paint(p_mesh, ColorOf(p_color.As<std::string>()));
    const auto names = p_color.As<std::vector<std::string>>();
    if (names.size() != 2) throw DataError("the colors of the top and of the bottom belong here", p_color.line);
    Shapes::Paint(p_mesh, ColorOf(names[0]), ColorOf(names[1]));
}

// Returns one of the model's own colors, or else one of the palette. A dye is not a color but a channel: pure red, green or blue, or a mixture, which
// the material's colors replace.
Color Surface::ColorOf(const std::string& p_name) {
    const Value& dye = dyes.Find(p_name);
    if (dye.isAbsent()) return PlainColorOf(p_name);
    if (dye.Is<std::string>()) return DyeOf(dye.As<std::string>(), p_name);
    // A mixture adds up pure channels by their parts: half "_ColorR" and half "_ColorG" give {0.5,
    // 0.5, 0}.
    Color mixed{0, 0, 0};
    for (const auto& [channel, value] : dye.As<Table>()) {
        // A channel gets its real color from the name that has it as its plain dye, so a mixture
        // needs such a name for each of its channels.
        const auto named = std::ranges::find_if(dyes, [&, &channel = channel](const Table::Entry& p_other) {
            return p_other.second.Is<std::string>() && p_other.second.As<std::string>() == channel;
        });
        if (named == dyes.end()) throw DataError(Text("no color has the dye ", channel), value.line);
        const Color pure = DyeOf(channel, named->first);
        const float part = value.As<float>();
        mixed = {mixed.r + pure.r * part, mixed.g + pure.g * part, mixed.b + pure.b * part};
    }
    return mixed;
}

Color Surface::PlainColorOf(const std::string& p_name) const {
    Color color;
    // A name that the model does not define is itself read as a color.
    ReadField(colors.Has(p_name) ? colors.Find(p_name) : Value(p_name), OwnFileScope(), color);
    return color;
}

Color Surface::DyeOf(const std::string& p_channel, const std::string& p_name) {
    static const std::map<std::string_view, Color> DYES{{"_ColorR", {1, 0, 0}}, {"_ColorG", {0, 1, 0}}, {"_ColorB", {0, 0, 1}}};
    if (!DYES.contains(p_channel)) throw DataError(Text("there is no dye ", p_channel));
    // The vertices get the pure channel, while the real color is noted here for the material. If
    // two names share a channel, the one used last determines it.
    dyed[p_channel] = PlainColorOf(p_name);
    return DYES.at(p_channel);
}

// ---- Bones

static float DistanceToLine(const Vector3& p_point, const Vector3& p_from, const Vector3& p_to) {
    const Vector3 bone = p_to - p_from;
    // The part is not limited to 0 to 1, so the line continues beyond both ends of the bone. For a
    // bone without length the minimum avoids a division by 0, and the distance is that to its
    // start.
    const float part = Dot(p_point - p_from, bone) / std::max(bone.squaredLength(), 1e-8f);
    return Distance(p_point, Lerp(p_from, p_to, part));
}

// The end of a bone: the center of its children.
static Vector3 EndOf(const Rig& p_rig, int p_bone) {
    Vector3 sum;
    float count = 0;
    for (const Rig::Bone& bone : p_rig.bones()) {
        if (bone.parent != p_bone) continue;
        sum += bone.position;
        ++count;
    }
    // Without children, a bone ends where it starts.
    return count > 0 ? sum / count : p_rig.bones()[static_cast<std::size_t>(p_bone)].position;
}

// Assigns bone weights: each vertex follows the bones of its shape, the nearest most, so that joints bend softly.
void Surface::AddSkins(const Shape& p_shape, bool p_isMirrored, const Mesh& p_mesh) {
    struct Near {
        std::uint8_t place;
        Vector3 from, to;
    };
    std::vector<Near> near;
    const auto& names = p_shape.bones.empty() ? ownBones : p_shape.bones;
    if (names.empty()) throw DataError("it hangs on no bone");
    for (std::string name : names) {
        // Shapes are written for the right side, so the mirrored copy swaps the prefix; central
        // bones serve both sides.
        if (p_isMirrored && name.starts_with("Right")) name = "Left" + name.substr(5);
        const int bone = rig->IndexOf(name);
        if (bone < 0) throw DataError(Text("there is no bone ", name));
        near.push_back({PlaceOf(name), rig->bones()[static_cast<std::size_t>(bone)].position, EndOf(*rig, bone)});
    }
    for (const Vector3& vertex : p_mesh.vertices) {
        std::vector<std::pair<float, std::uint8_t>> parts;
        for (const Near& bone : near) {
            // The minimum keeps the weight finite for a vertex on the bone itself.
            const float distance = std::max(DistanceToLine(vertex, bone.from, bone.to), 0.005f);
            parts.push_back({std::pow(distance, -7.f), bone.place});
        }
        // Strongest first, since a skin holds four bones. The sum is taken after the rest are
        // dropped, so that the remaining weights still add up to 1.
        std::sort(parts.rbegin(), parts.rend());
        parts.resize(std::min<std::size_t>(parts.size(), 4));
        float sum = 0;
        for (const auto& [part, place] : parts) sum += part;
        Mesh::Skin& skin = mesh.skins.emplace_back(Mesh::Skin{{}, {}});
        for (std::size_t i = 0; i < parts.size(); ++i) {
            skin.parts[i] = parts[i].first / sum;
            skin.bones[i] = parts[i].second;
        }
    }
}

// Skins refer to bones by their place in this list, not by their index in the rig. Finish writes
// the bind poses in the same order, and the renderer's bones must follow it too. A place has to
// fit into a byte, which allows 256 bones.
std::uint8_t Surface::PlaceOf(const std::string& p_bone) {
    const auto known = std::ranges::find(usedBones, p_bone);
    // Taken before the bone is appended, which can invalidate the iterator. For a new bone it is
    // the old size of the list, thus its future index.
    const auto place = static_cast<std::uint8_t>(known - usedBones.begin());
    if (known == usedBones.end()) usedBones.push_back(p_bone);
    return place;
}

// Applies the build of the rig to a shape, whose skins were added last.
void Surface::Sculpt(Mesh& p_mesh) const {
    const auto build = std::ranges::find(rig->figures(), "", &BlendShapePulls::name);
    if (build == rig->figures().end()) return;
    Mesh plain = p_mesh;
    // The side has no skins of its own yet, so the copy borrows the last ones of the mesh, one per
    // vertex. The copy also keeps the old positions, from which all moves are computed.
    plain.skins.assign(mesh.skins.end() - static_cast<std::ptrdiff_t>(p_mesh.vertices.size()), mesh.skins.end());
    for (std::size_t i = 0; i < plain.vertices.size(); ++i) p_mesh.vertices[i] += build->MoveOf(plain, i, usedBones);
    if (p_mesh.vertices != plain.vertices) RenewNormals(p_mesh, plain.vertices);
}

// ---- Blend shapes

void Surface::AddBlendShapes(const Shape& p_shape, bool p_isMirrored, const Mesh& p_plain) {
    const std::size_t first = mesh.vertices.size();
    for (const auto& [name, changes] : p_shape.when) {
        Shape changed = p_shape;
        // A wider variant would otherwise get more sides, and its vertices would no longer
        // correspond to the plain ones.
        changed.countedWidth = p_shape.Width();
        InPlace(name, changes.line, [&, &changes = changes] { ReadDescribed(changes.As<Table>(), changed); });
        const Mesh other = BuildSide(changed.Build(), p_isMirrored);
        // Changes to fields such as `copies` or `sides` can still alter the number of vertices;
        // moves are stored per vertex and cannot express that.
        if (other.vertices.size() != p_plain.vertices.size()) throw DataError(Text(name, " makes another form of it"), changes.line);
        Mesh::BlendShape& shape = BlendShapeOf(name);
        // Fills up with zeros for earlier shapes that lack this blend shape: with 100 vertices
        // before it, a shape of 20 gets the moves 100 to 119.
        shape.moves.resize(first);
        for (std::size_t i = 0; i < other.vertices.size(); ++i) shape.moves.push_back(other.vertices[i] - p_plain.vertices[i]);
    }
}

// Adding another blend shape can invalidate the returned reference, so use it before the next
// call.
Mesh::BlendShape& Surface::BlendShapeOf(const std::string& p_name) {
    for (Mesh::BlendShape& shape : mesh.blendShapes)
        if (shape.name == p_name) return shape;
    return mesh.blendShapes.emplace_back(Mesh::BlendShape{p_name, {}});
}

void Surface::AddFigure(const BlendShapePulls& p_figure) {
    std::vector<Vector3> moves;
    bool isMoved = false;
    for (std::size_t i = 0; i < mesh.vertices.size(); ++i) {
        moves.push_back(p_figure.MoveOf(mesh, i, usedBones));
        isMoved |= moves.back().squaredLength() > 1e-8f;
    }
    // Leaves the moves as they are when no vertex moves by more than 0.0001. A reserved blend
    // shape may thus stay empty.
    if (!isMoved) return;
    Mesh::BlendShape& shape = BlendShapeOf(p_figure.name);
    shape.moves.resize(moves.size());
    // Added to the moves that shapes have defined under the same name, so both take effect.
    for (std::size_t i = 0; i < moves.size(); ++i) shape.moves[i] += moves[i];
}

// ---- The end

Mesh Surface::FinishCollider(const Matrix& p_place) const {
    Mesh placed;
    Shapes::Join(placed, collider, p_place);
    return placed;
}

// The figures come first, as their points are in the space of the model, which the mesh leaves
// below. Empty blend shapes are removed from the end only: one in the middle stays, so that those
// after it keep their index.
Shared<Mesh> Surface::Finish(const Matrix& p_place) {
    for (const BlendShapePulls& figure : figures) AddFigure(figure);
    if (rig)
        for (const BlendShapePulls& figure : rig->figures())
            if (!figure.name.empty()) AddFigure(figure);
    while (!mesh.blendShapes.empty() && mesh.blendShapes.back().moves.empty()) mesh.blendShapes.pop_back();  // without any effect here

    const Shared<Mesh> placed = std::make_shared<Mesh>();
    std::vector<Mesh::Skin> skins = std::exchange(mesh.skins, {});
    Shapes::Join(*placed, mesh, p_place);
    placed->skins = std::move(skins);
    // Without a rig this list is empty, so the missing rig is not touched.
    for (const std::string& name : usedBones) {
        const Rig::Bone& bone = rig->bones()[static_cast<std::size_t>(rig->IndexOf(name))];
        // The inverse of the bone's rest pose: it takes a vertex from the space of the model into
        // that of the bone.
        placed->bindPoses.push_back(Matrix::Of(bone.position, bone.rotation).inverse());
    }
    placed->blendShapes = std::move(mesh.blendShapes);
    for (Mesh::BlendShape& shape : placed->blendShapes) {
        // Covers the vertices of shapes that were added after the last one with this blend shape.
        if (!shape.moves.empty()) shape.moves.resize(placed->vertices.size());
        // Moves are differences, so they are not shifted along with the mesh.
        for (Vector3& move : shape.moves) move = p_place.Turn(move);
    }
    return placed;
}

}  // namespace engine
