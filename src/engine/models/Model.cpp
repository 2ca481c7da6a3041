#include "engine/models/Model.h"

#include "engine/models/Shape.h"
#include "engine/models/Surface.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Described.h"

namespace engine {

namespace {

// One part of a model: a mesh on an object of its own, which moves rigidly unless it is skinned to several bones.
struct PartText {
    EXPOSE(PartText, void, on, at, turn, shapes, bones, material, castsShadows)
public:
    std::string on;  // the part, point or bone that carries it
    Vector3 at;      // the pivot
    Quaternion turn;
    std::vector<Shape> shapes;
    std::vector<std::string> bones;  // the default for shapes that name none
    Shared<Material> material;
    bool castsShadows = true;
};
REGISTER(PartText)

struct ModelText : PartText {
    EXPOSE(ModelText, PartText, rig, colors, dyes, texture, parts, when, keepsDetail)
public:
    std::string rig;
    Table colors, dyes, parts, when;
    Shared<Texture> texture;   // a detail texture over the colors of all parts, which repeats five times per metre
    bool keepsDetail = false;  // see Mesh::keepsDetail
};
REGISTER(ModelText)

// Merges changes into a model's content, down to single colors and parts. Null removes an entry.
void Change(Table& p_table, const Table& p_changes) {
    for (const auto& [key, value] : p_changes) {
        if (value.isAbsent()) {
            p_table.Remove(key);
        } else if ((key == "colors" || key == "dyes" || key == "parts" || key == "when") && p_table.Has(key)) {
            Table inner = p_table.Get<Table>(key);
            Change(inner, value.As<Table>());
            p_table[key] = std::move(inner);
        } else if (key != "use") {
            p_table[key] = value;
        }
    }
}

constexpr int DEEPEST = 8;  // models within each other

Table Complete(const Table& p_content, int p_depth = 0);

std::string ModelFile(const std::string& p_name) { return Text("assets/Models/", p_name, ".json"); }

Table ReadModel(const std::string& p_name, int p_depth = 0) {
    return InFile(ModelFile(p_name), [&] { return Complete(ReadJson<Table>(ModelFile(p_name)), p_depth); });
}

// Returns the content merged with that of the models it uses; later ones override earlier ones.
Table Complete(const Table& p_content, int p_depth) {
    if (p_depth > DEEPEST) throw DataError("a model cannot use itself");
    Table whole;
    const Value& use = p_content.Find("use");
    const auto names = use.isAbsent()          ? std::vector<std::string>()
                       : use.Is<std::string>() ? std::vector{use.As<std::string>()}
                                               : use.As<std::vector<std::string>>();
    for (const std::string& name : names) Change(whole, ReadModel(name, p_depth + 1));
    Change(whole, p_content);
    return whole;
}

// The named colors of a model, and which of them are dyes.
struct Paints {
    const Table &colors, &dyes;
};

void AddShapes(Surface& p_surface, const std::vector<Shape>& p_shapes, const Paints& p_paints, int p_depth = 0);

// Merges the model that a shape names into a surface, with all its parts as they stand. It takes the colors and dyes of whoever includes it.
void AddModel(Surface& p_surface, const Shape& p_shape, const Paints& p_paints, int p_depth) {
    if (p_depth > DEEPEST) throw DataError("a model cannot include itself");
    const Table content = ReadModel(p_shape.model);
    InFile(ModelFile(p_shape.model), [&] {
        ModelText text;
        ReadDescribed(content, text);
        Change(text.colors, p_paints.colors);
        Table dyes = p_paints.dyes;
        for (const auto& [name, color] : p_shape.colors) {
            const Value &named = p_paints.colors.Find(color.As<std::string>()), &dye = p_paints.dyes.Find(color.As<std::string>());
            text.colors[name] = named.isAbsent() ? color : named;
            dyes.Remove(name);
            if (!dye.isAbsent()) dyes[name] = dye;
        }
        const std::vector<BlendShapePulls> noBlendShapes;
        Surface included(nullptr, text.colors, dyes, noBlendShapes, text.bones);
        AddShapes(included, text.shapes, {text.colors, dyes}, p_depth + 1);
        for (const auto& [name, partContent] : text.parts) {
            PartText part;
            ReadDescribed(partContent.As<Table>(), part);
            AddShapes(included, part.shapes, {text.colors, dyes}, p_depth + 1);
        }
        p_surface.Add(p_shape, included);
    });
}

void AddShapes(Surface& p_surface, const std::vector<Shape>& p_shapes, const Paints& p_paints, int p_depth) {
    for (std::size_t i = 0; i < p_shapes.size(); ++i)
        InPlace(Text("shapes/", i), 0, [&] {
            if (p_shapes[i].model.empty()) p_surface.Add(p_shapes[i]);
            else AddModel(p_surface, p_shapes[i], p_paints, p_depth);
        });
}

// Computes texture coordinates that lay a picture once over the front of a mesh, centered and as wide as the mesh.
void ProjectFromFront(Mesh& p_mesh) {
    const Bounds box = p_mesh.bounds();
    const Vector3 middle = box.center(), size = box.size();
    const float width = std::max(size.x, size.y);
    for (const Vector3& vertex : p_mesh.vertices) p_mesh.uvs.push_back({0.5f + (middle.x - vertex.x) / width, 0.5f + (vertex.y - middle.y) / width});
}

class ModelBuilder {
public:
    ModelBuilder(const Table& p_content, SceneObject& p_root) : root(p_root) {
        ReadDescribed(p_content, text);
        if (!text.rig.empty()) rig = Rig::Find(text.rig);
        figures = BlendShapePulls::Read(text.when);
    }

    void Build() {
        if (rig) rig->Build(root);
        if (!text.shapes.empty()) Show(text, root);
        for (const auto& [name, content] : text.parts)
            InPlace(name, content.line, [&, &name = name, &content = content] {
                PartText part;
                ReadDescribed(content.As<Table>(), part);
                SceneObject& object = SceneObject::Make(name, CarrierOf(part));
                object.SetPlace(root.ToWorld(part.at), root.rotation() * part.turn);
                if (!part.shapes.empty()) Show(part, object);
            });
    }

private:
    SceneObject& CarrierOf(const PartText& p_part) const {
        if (p_part.on.empty()) return root;
        for (const std::string& name : {p_part.on, Rig::ObjectName(p_part.on)})
            if (const Ref<SceneObject> found = root.FindBelow(name)) return *found;
        throw DataError(Text("there is no ", p_part.on, " to hang it on"));
    }

    // Shows a part on its object, skinned to the bones of the rig unless it hangs on one of them.
    void Show(const PartText& p_part, SceneObject& p_object) {
        const bool isSkinned = rig && p_part.on.empty();
        Surface surface(isSkinned ? rig : nullptr, text.colors, text.dyes, figures, p_part.bones);
        AddShapes(surface, p_part.shapes, {text.colors, text.dyes});
        const Matrix place = isSkinned ? Matrix() : p_object.matrix().inverse() * root.matrix();
        const Shared<Mesh> mesh = surface.Finish(place);
        mesh->keepsDetail = text.keepsDetail;
        // A texture with a scale of its own repeats, by triplanar mapping.
        if (p_part.material && p_part.material->texture && p_part.material->textureScale == Vector2{1, 1}) ProjectFromFront(*mesh);
        if (isSkinned) {
            auto& renderer = p_object.Add<SkinnedRenderer>();
            renderer.mesh = mesh;
            for (const std::string& bone : surface.bones()) renderer.bones.push_back(root.FindBelow(Rig::ObjectName(bone)));
            renderer.rootBone = root.FindBelow(Rig::ObjectName(rig->bones()[0].name));
        } else {
            p_object.Add<MeshRenderer>().mesh = mesh;
            if (Mesh collider = surface.FinishCollider(place); !collider.vertices.empty())
                p_object.Add<MeshCollider>().mesh = std::make_shared<Mesh>(std::move(collider));
        }
        SurfaceRenderer& renderer = *p_object.Get<SurfaceRenderer>();
        renderer.castsShadows = p_part.castsShadows;
        if (const Shared<Material> material = MaterialOf(p_part, surface)) renderer.materials = {material};
    }

    Shared<Material> MaterialOf(const PartText& p_part, const Surface& p_surface) const {
        if (p_part.material || (p_surface.usedDyes().empty() && !text.texture)) return p_part.material;
        const Shared<Material> dyed = std::make_shared<Material>();
        dyed->shader = "Character";
        dyed->colors = p_surface.usedDyes();
        dyed->texture = text.texture;
        dyed->textureScale = {5, 5};
        return dyed;
    }

    SceneObject& root;
    ModelText text;
    Shared<Rig> rig;
    std::vector<BlendShapePulls> figures;
};

}  // namespace

SceneObject& Model::Build(const std::string& p_name, const Table& p_content, SceneObject& p_parent) {
    const Table content = Complete(p_content);
    SceneObject& root = SceneObject::Make(p_name, p_parent);
    try {
        ModelBuilder(content, root).Build();
    } catch (...) {
        root.DestroyNow();
        throw;
    }
    return root;
}

}  // namespace engine
