#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "game/avatar/AvatarCustomData.h"
#include "game/avatar/ModelPart.h"

namespace game {

// Tracks one model's own parts, what is worn over them, and its bones. Colors and textures are set by slot, on the worn and the own part alike;
// false means that the slot has neither.
class ModelRender {
public:
    using Parts = std::map<ModelPartType, Shared<ModelPart>>;
    using PartList = std::vector<Shared<ModelPart>>;

    virtual ~ModelRender() = default;

    Ref<SceneObject> holder;
    Parts parts;                                                 // worn; a group stands under each of its places
    Parts defaultParts;                                          // the model's own
    std::map<std::string, Ref<SceneObject>, std::less<>> bones;  // by their names in lower case

    void Init(SceneObject& p_holder, const PartList& p_parts);
    void Reset() { CallDestroy(false); }
    void CallDestroy(bool p_destroyHolder);  // destroys what is worn, and forgets the model

    // Puts on a wearable, in place of what is worn in its slots: copies the renderers of a template with a ModelPartInfo onto the bones of the same
    // names, or else below the given object, by default the model. Skinned renderers find their bones by name. Returns null when the template has no
    // part, or when a worn group keeps the slot. Without p_overwrite, only a single part is added, and only to a free slot. Without p_addToRender,
    // the part takes its slots, but is not shown.
    Shared<ModelPart> AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below = {}, bool p_overwrite = true,
                              bool p_addToRender = true);
    // Without p_removeInRender the part stays visible. Without p_checkPartGroup a group keeps its other slots.
    void RemovePart(ModelPartType p_type, bool p_removeInRender = true, bool p_checkPartGroup = true);
    void RemovePart(const Shared<ModelPart>& p_part, bool p_removeInRender = true);  // if it is worn

    bool IsHasPart(ModelPartType p_type) const { return parts.contains(p_type); }
    bool IsHasDefaultPart(ModelPartType p_type) const { return defaultParts.contains(p_type); }
    Shared<ModelPart> GetPart(ModelPartType p_type) const;         // none when nothing is worn there
    Shared<ModelPart> GetDefaultPart(ModelPartType p_type) const;  // or when the model has none
    Ref<SceneObject> FindBone(std::string_view p_name) const;
    static std::vector<Ref<SurfaceRenderer>> GetRenderers(const ModelPart& p_part);  // the first one of each of its objects

    bool UpdatePartTexture(ModelPartType p_type, const Shared<Texture>& p_texture);     // only of what is worn
    bool UpdatePartMaterial(ModelPartType p_type, const Shared<Material>& p_material);  // the same
    bool UpdatePartColor(ModelPartType p_type, const Color& p_color);
    bool UpdatePartRedColor(ModelPartType p_type, const Color& p_color);
    bool UpdatePartGreenColor(ModelPartType p_type, const Color& p_color);
    bool UpdatePartBlueColor(ModelPartType p_type, const Color& p_color);
    bool UpdatePartRGBColors(ModelPartType p_type, const Color& p_red, const Color& p_green, const Color& p_blue);
    bool UpdatePartRGBColors(ModelPartType p_type, const PartSetColors& p_colors);
    bool UpdatePartColor(const ModelPartCustomColor& p_color);
    bool UpdatePartBlendshape(ModelPartType p_type, int p_index, float p_strength);  // 100 is all of it
    void UpdateBody(BodyType p_body);                                                // the build of the model, and of all that it wears

    PartList GetSkinParts() const;
    void UpdateSkinTexture(const Shared<Texture>& p_texture);
    void UpdateSkinColor(const Color& p_color);
    void UpdateSkinRedColor(const Color& p_color);
    void UpdateSkinRGBColor(const PartSetColors& p_colors);

    PartList GetHeadParts() const;
    void UpdateHeadTexture(const Shared<Texture>& p_texture);
    void UpdateHeadDecalTexture(const Shared<Texture>& p_texture);
    void UpdateHeadDecalRGBColor(const PartSetColors& p_colors);
    void UpdateHeadDecalRGBColor(const ModelPartCustomColor& p_color);

protected:
    virtual void LoadBone(SceneObject& p_bone);  // of two with one name the first counts

private:
    void LoadBones(SceneObject& p_root);
    bool MakeRoom(const ModelPart& p_part, bool p_overwrite, bool p_removeInRender);
    void AddRenderer(ModelPart& p_part, const Ref<SceneObject>& p_below);
    void RemoveRenderer(const ModelPart& p_part) const;
    SceneObject& Attach(const SceneObject& p_original, const ModelPart& p_part, const Ref<SceneObject>& p_below) const;
    void ShowAround(const ModelPart& p_changed) const;
    void Shape(SceneObject& p_object) const;
    PartList PartsAt(ModelPartType p_type) const;

    BodyType body = BodyType::NONE;
};

// Every object of a pet is a bone, whatever it is called.
class PetModelRender : public ModelRender {
protected:
    void LoadBone(SceneObject& p_bone) override;
};

}  // namespace game
