#pragma once

#include "engine/models/Rig.h"
#include "engine/models/Shape.h"
#include "engine/render/Material.h"

namespace engine {

// Builds the mesh of one model part from its shapes, with vertex colors, bone weights and blend shapes.
class Surface {
public:
    // The colors are those of the model, by name. The dyes name those that are set on the material, so that they can be changed later. Figures are
    // blend shapes of the whole model, which have the same indices on each of its parts.
    Surface(Shared<Rig> p_rig, const Table& p_colors, const Table& p_dyes, const std::vector<BlendShapePulls>& p_figures,
            const std::vector<std::string>& p_bones);

    void Add(const Shape& p_shape);
    void Add(const Shape& p_shape, const Surface& p_model);  // adds a shape that names a model, whose surface is given
    Shared<Mesh> Finish(const Matrix& p_place);              // the matrix transforms into the space of the part's object
    Mesh FinishCollider(const Matrix& p_place) const;        // of the solid shapes; empty without any

    const std::vector<std::string>& bones() const { return usedBones; }  // in the order of the mesh's bind poses
    const Material::Named<Color>& usedDyes() const { return dyed; }

private:
    void AddSides(const Shape& p_shape, const Mesh& p_built);
    void AddOnce(const Shape& p_shape, bool p_isMirrored, const Mesh& p_built);
    void AddCollider(const Shape& p_shape, const Mesh& p_built);
    void Paint(Mesh& p_mesh, const Value& p_color);
    Color ColorOf(const std::string& p_name);
    Color PlainColorOf(const std::string& p_name) const;
    Color DyeOf(const std::string& p_channel, const std::string& p_name);
    void AddSkins(const Shape& p_shape, bool p_isMirrored, const Mesh& p_mesh);
    void Sculpt(Mesh& p_mesh) const;
    std::uint8_t PlaceOf(const std::string& p_bone);
    void AddBlendShapes(const Shape& p_shape, bool p_isMirrored, const Mesh& p_plain);
    Mesh::BlendShape& BlendShapeOf(const std::string& p_name);
    void AddFigure(const BlendShapePulls& p_figure);

    const Shared<Rig> rig;  // none: the mesh is rigid
    const Table &colors, &dyes;
    const std::vector<BlendShapePulls>& figures;
    const std::vector<std::string>& ownBones;
    Mesh mesh, collider;
    std::vector<std::string> usedBones;
    Material::Named<Color> dyed;
};

}  // namespace engine
