#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/render/Renderer.h"
#include "game/avatar/AvatarCustomData.h"
#include "game/avatar/ModelPart.h"

namespace game {

// Tracks the parts of one model's body, the items worn over them, and its bones.
class ModelRender {
public:
    using Parts = std::map<ModelPartType, Shared<ModelPart>>;
    using PartList = std::vector<Shared<ModelPart>>;
    using Slots = std::vector<ModelPartType>;
    using Renderers = std::vector<Ref<SurfaceRenderer>>;
    using Target = std::variant<ModelPartType, PartList, Renderers>;  // a slot means both the worn part and the body part

    virtual ~ModelRender() = default;

    Ref<SceneObject> holder;
    Parts parts;                                                 // worn parts; a group is listed under each of its slots
    Parts defaultParts;                                          // parts of the body
    std::map<std::string, Ref<SceneObject>, std::less<>> bones;  // by lower-case name

    void Init(SceneObject& p_holder, const PartList& p_parts);
    void AddDefaultRenderer(const Shared<ModelPart>& p_part);  // replaces the part of the body in that slot
    void AddDefaultRenderer(const PartList& p_parts);
    void LoadBones(SceneObject& p_root, bool p_override = false);  // of two bones with the same name the first is kept, unless p_override
    void Reset() { CallDestroy(false); }
    void CallDestroy(bool p_destroyHolder);  // destroys the worn parts, and forgets the model

    // Puts on a wearable, in place of what is worn in its slots: copies the renderers of a part, or of a template with a ModelPartInfo, onto the
    // bones of the same names, or else below the given object, by default the model. Skinned renderers find their bones by name. Returns null when
    // the template has no part, when that very part is worn already, or when a worn group keeps the slot. Without p_overwrite, only a single part is
    // added, and only to a free slot. Without p_addToRender, the part takes its slots, but is not shown until AddRenderer.
    Shared<ModelPart> AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below = {}, bool p_overwrite = true,
                              bool p_addToRender = true);
    Shared<ModelPart> AddPart(const ModelPart& p_part, const Ref<SceneObject>& p_below = {}, bool p_overwrite = true, bool p_addToRender = true);
    bool AddParts(const PartList& p_parts, bool p_overwrite = true, bool p_addToRender = true);  // stops at the first part that cannot be added
    // Without p_removeInRender the part stays visible. Without p_checkPartGroup a group keeps its other slots.
    void RemovePart(ModelPartType p_type, bool p_removeInRender = true, bool p_checkPartGroup = true);
    void RemovePart(const Shared<ModelPart>& p_part, bool p_removeInRender = true);  // does nothing if it is not worn

    // AddRenderer shows a part that was added without p_addToRender. RemoveRenderer hides a part, which keeps its slots.
    void AddRenderer(ModelPart& p_worn, const Ref<SceneObject>& p_below = {});
    void RemoveRenderer(ModelPart& p_worn) const;

    // Show and hide the worn parts in these slots, or the parts of the body there, until an item around them is put on or taken off.
    void ShowRenderer(const Slots& p_types) const;
    void HideRenderer(const Slots& p_types) const;
    void ShowDefaultRenderer(const Slots& p_types) const;
    void HideDefaultRenderer(const Slots& p_types) const;
    void ShowMissingDefaultRenders() const;  // shows the parts of the body in whose slots an item is worn, and hides the others

    // Updates the visibility of a part that has changed, and of those that it shows or hides. What another worn item covers stays hidden.
    void ShowAround(const ModelPart& p_changed) const;

    bool IsHasPart(ModelPartType p_type) const { return parts.contains(p_type); }
    bool IsHasDefaultPart(ModelPartType p_type) const { return defaultParts.contains(p_type); }
    Shared<ModelPart> GetPart(ModelPartType p_type) const;                          // null when nothing is worn there
    PartList GetParts(const Slots& p_types, bool p_dontIncludeNull = false) const;  // one for each slot
    Shared<ModelPart> GetDefaultPart(ModelPartType p_type) const;                   // null when the model has none
    Ref<SceneObject> FindBone(std::string_view p_name) const;
    static Renderers GetRenderers(const ModelPart& p_part);                                                       // the first renderer of each object
    static std::vector<Ref<SkinnedRenderer>> ConvertRendererToSkinnedMeshRenderer(const Renderers& p_renderers);  // skips all others

    // Update functions return false when the target has no renderers.
    bool UpdatePartTexture(const Target& p_target, const Shared<Texture>& p_texture);     // for a slot, only the worn part
    bool UpdatePartMaterial(const Target& p_target, const Shared<Material>& p_material);  // likewise
    bool UpdatePartColor(const Target& p_target, const Color& p_color);
    bool UpdatePartRedColor(const Target& p_target, const Color& p_color);
    bool UpdatePartGreenColor(const Target& p_target, const Color& p_color);
    bool UpdatePartBlueColor(const Target& p_target, const Color& p_color);
    bool UpdatePartRGBColors(const Target& p_target, const Color& p_red, const Color& p_green, const Color& p_blue);
    bool UpdatePartRGBColors(const Target& p_target, const PartSetColors& p_colors);
    bool UpdatePartColor(const ModelPartCustomColor& p_color);
    bool UpdateDecalTexture(const Target& p_target, const Shared<Texture>& p_texture);
    bool UpdateDecalRGBColors(const Target& p_target, const PartSetColors& p_colors);
    bool UpdatePartBlendshape(const Target& p_target, int p_index, float p_strength);  // a weight from 0 to 100
    void UpdateBody(BodyType p_body);                                                  // applies the body type to the model and all worn parts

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
    virtual bool IsBone(std::string_view p_name) const;  // p_name is in lower case

private:
    bool MakeRoom(const ModelPart& p_part, bool p_overwrite, bool p_removeInRender);
    SceneObject& Attach(const SceneObject& p_original, const ModelPart& p_part, const Ref<SceneObject>& p_below) const;
    void Shape(SceneObject& p_object) const;
    Renderers FindRenderers(const Target& p_target, bool p_isWornOnly = false) const;

    BodyType body = BodyType::NONE;
};

// The renderer of a pet. Every object of a pet can be a bone, whatever its name.
class PetModelRender : public ModelRender {
protected:
    bool IsBone(std::string_view) const override { return true; }
};

}  // namespace game
