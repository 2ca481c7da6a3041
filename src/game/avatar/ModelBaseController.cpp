/*
 * Turns a character record into a visible model, then dresses and colors it from an avatar. The
 * static methods find or create the controller, LoadCharacterVO instantiates the template, and
 * LoadModelInfo hands its parts to modelRender. For an avatar, LoadAvatarData then adds the items
 * and applies the customization, so EventModelInit comes before EventModelLoaded. Much of the code
 * depends on avatarCustomData: it selects the body variant of an item and colors newly added
 * parts, and UpdateSkin and UpdateFacePaint write back to it.
 */
#include "game/avatar/ModelBaseController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ModelBaseController)

// ---- Loading

// Returns the controller class that the character's record names, or null unless it is p_wanted or derived from it.
const ClassInfo* ModelBaseController::ControllerOf(const Shared<CharacterVO>& p_character, const ClassInfo& p_wanted) {
    const ClassInfo* described = p_character ? ClassInfo::Find(p_character->modelController) : nullptr;
    // The callers pass the result to SceneObject::Add and cast it statically, so both the means to
    // create the component and the base class are checked here.
    return described && described->makeComponent && described->Is(p_wanted) ? described : nullptr;
}

// Checks the class before it makes the object, so that a failed call leaves no empty object
// behind.
Ref<ModelBaseController> ModelBaseController::LoadCharacter(const Shared<CharacterVO>& p_character) {
    if (!ControllerOf(p_character, Class())) return nullptr;
    return LoadCharacter(SceneObject::Make(p_character->id), p_character);
}

// Reuses a controller that is already on the object, and only otherwise looks up the class that
// the character names.
Ref<ModelBaseController> ModelBaseController::LoadCharacter(SceneObject& p_root, const Shared<CharacterVO>& p_character) {
    if (!p_character) return nullptr;
    Ref<ModelBaseController> controller = p_root.Get<ModelBaseController>();
    if (!controller) {
        const ClassInfo* described = ControllerOf(p_character, Class());
        if (!described) return nullptr;
        controller = &static_cast<ModelBaseController&>(p_root.Add(*described));
    }
    controller->LoadCharacterVO(p_character, true);
    return controller;
}

// Does nothing without a character. If the character has no template, isAssetLoaded stays false
// and the method stops before dressing, without raising EventModelLoaded.
void ModelBaseController::LoadAvatarData(const Shared<AvatarData>& p_avatar) {
    if (!p_avatar || !p_avatar->character) return;
    avatarData = p_avatar;
    // Points at the customization inside the avatar but shares ownership of the whole avatar, so
    // the pointer stays valid for as long as it is held.
    avatarCustomData = std::shared_ptr<AvatarCustomData>(p_avatar, &p_avatar->customization);
    LoadCharacterVO(p_avatar->character, false);
    if (!isAssetLoaded) return;
    isModelLoaded = false;
    // Goes through a copy of the list, so a change to the avatar's items during the loop cannot
    // disturb it.
    if (p_avatar->items) AddParts(AvatarData::Items(*p_avatar->items));
    // Follows the items because colors, skin and blend shapes are applied to parts that are
    // already on the model.
    UpdateAvatarCustomData(avatarCustomData);
    isModelLoaded = true;
    EventModelLoaded();
}

// p_updateDefaultSkin must be false when an avatar is shown: UpdateSkin also stores the skin in
// avatarCustomData, so the character's default would replace the player's choice.
void ModelBaseController::LoadCharacterVO(const Shared<CharacterVO>& p_character, bool p_updateDefaultSkin) {
    if (!p_character) return;
    isAssetLoaded = isModelLoaded = false;
    const Ref<SceneObject> character = p_character->modelTemplate();
    if (!character) return;
    SceneObject& model = character->Instantiate(object());
    model.SetLayer(object().layer, SceneObject::Below::ALL);
    LoadModelInfo(model);
    if (p_updateDefaultSkin) {
        modelRender.UpdateBody(p_character->bodyType);
        UpdateSkin(p_character->skin);
        UpdateHairRedColor(p_character->hairColor);
        UpdateEyeGreenColor(p_character->eyesColor);
        UpdateLipBlueColor(p_character->lipColor);
    }
    // Without an avatar, loading ends here: both flags are set, but only EventModelInit is raised.
    isAssetLoaded = isModelLoaded = true;
    EventModelInit();
}

void ModelBaseController::LoadModelInfo(SceneObject& p_holder) {
    modelHolder = &p_holder;
    if (const Ref<ModelInfo> info = p_holder.Get<ModelInfo>()) LoadModelInfo(*info);
}

// Needs modelHolder to be set, as the other overload does. An animator that is already set is
// kept, which is why ClearModel resets it. Part descriptions come from the build if there is one,
// otherwise from p_info itself, and p_info is destroyed last because everything before reads from
// it.
void ModelBaseController::LoadModelInfo(ModelInfo& p_info, bool p_autoDestroyInfo) {
    if (!animator) animator = p_info.animator;
    modelSize = p_info.modelSize;
    modelHolder->SetLocalPlace(p_info.initPosition, {}, p_info.initScale);
    modelRender.Init(*modelHolder, p_info.build ? p_info.build->FindIn(*modelHolder) : p_info.parts);
    OnModelInit();
    if (p_autoDestroyInfo) p_info.Destroy();
}

// Adopts the holder as it is: no template is instantiated, and no items or customization are
// applied.
void ModelBaseController::ReloadAvatarData(SceneObject& p_holder) {
    isAssetLoaded = isModelLoaded = false;
    LoadModelInfo(p_holder);
    isAssetLoaded = isModelLoaded = true;
    EventModelInit();
    EventModelLoaded();
}

void ModelBaseController::ClearModel() {
    ModelController::ClearModel();
    animator = nullptr;
    // From here on TemplateOf falls back to an item's general template, and UpdateSkin no longer
    // writes into the avatar's customization.
    avatarCustomData = nullptr;
}

Ref<SceneObject> ModelBaseController::GetBone(HumanBone p_bone) const { return animator ? animator->GetBone(p_bone) : nullptr; }

// ---- Worn parts

// Applies the colors that the player has chosen to their own clothes. Uniforms and clothes that are tried on in the shop keep their own colors.
static void Dye(ModelBaseController& p_model, const AccessoriesVO& p_item) {
    for (const AvatarCustomPartColor& color : p_model.avatarCustomData->partsColor)
        if (p_item.IsHasPart(color.part)) p_model.UpdatePartColor(color);
}

// The result depends on the main item alone. If that cannot be added, its components are not
// tried; if a component fails, the others still go on. Components count as the player's own when
// the main item does.
bool ModelBaseController::AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite, bool p_addToRender) {
    if (!p_item || !AddPart(TemplateOf(*p_item), p_overwrite, p_addToRender)) return false;
    CheckIfPartUseAlternate(*p_item);
    const bool isOwn = avatarCustomData && avatarData && avatarData->HasItem(p_item);
    if (isOwn) Dye(*this, *p_item);
    for (const auto& component : p_item->componentParts)
        if (component && AddPart(TemplateOf(*component), p_overwrite, p_addToRender) && isOwn) Dye(*this, *component);
    return true;
}

Ref<SceneObject> ModelBaseController::TemplateOf(const AccessoriesVO& p_item) const {
    return avatarCustomData ? p_item.GetTemplate(avatarCustomData->bodyType) : p_item.modelTemplate();
}

bool ModelBaseController::AddPart(const Ref<SceneObject>& p_template, bool p_overwrite, bool p_addToRender) {
    const Shared<ModelPart> part = modelRender.AddPart(p_template, nullptr, p_overwrite, p_addToRender);
    if (!part) return false;
    // A new part arrives with the colors of its template, so the current skin, hair or eyebrow
    // color has to be applied again. Without customization it keeps the template's colors.
    if (!avatarCustomData) return true;
    if (part->isIncludeSkin) UpdateSkin(avatarCustomData->skin);
    if (part->type == ModelPartType::HAIR) UpdateHairRedColor(avatarCustomData->hairColor);
    if (part->type == ModelPartType::EYEBROW) UpdateEyebrowRedColor(avatarCustomData->eyebrowColor);
    return true;
}

void ModelBaseController::CheckIfPartUseAlternate(const AccessoriesVO& p_item, const Shared<AvatarData>& p_avatar) {
    avatarData = p_avatar;
    CheckIfPartUseAlternate(p_item);
}

void ModelBaseController::CheckIfPartUseAlternate(const AccessoriesVO& p_item) {
    const AccessoriesType type = p_item.accessoriesType;
    const bool isHeadgear = type == AccessoriesType::HEADGEAR || type == AccessoriesType::HEADGEAR_CAP || type == AccessoriesType::HEADGEAR_HELMET;
    if (!avatarData || !avatarCustomData || !isHeadgear || !p_item.isUseTargetPartAlt) return;
    const Shared<HairVO> hair = avatarData->GetAddedPart(ModelPartType::HAIR).As<HairVO>();
    // Uses the template overload, which does not come back to this check and gives the new hair
    // the avatar's hair color.
    if (hair && hair->alternativeTemplate) AddPart(hair->alternativeTemplate);
}

// ---- Appearance

void ModelBaseController::UpdateAvatarCustomData(const Shared<AvatarCustomData>& p_data) {
    // Null only detaches the customization; the model keeps its present look.
    avatarCustomData = p_data;
    if (!p_data) return;
    modelRender.UpdateBody(p_data->bodyType);
    UpdateSkin(p_data->skin);
    UpdateHairRedColor(p_data->hairColor);
    UpdateEyeGreenColor(p_data->eyesColor);
    UpdateLipBlueColor(p_data->lipColor);
    UpdateEyebrowRedColor(p_data->eyebrowColor);
    UpdateFacePaint(p_data->facePaint);
    for (const AvatarCustomPartColor& color : p_data->partsColor) UpdatePartColor(color);
    UpdatePartBlendshapes(ModelPartType::HEAD, p_data->headBlendshape);
}

// Remembers the skin even when it is null, but then leaves the model unchanged. Texture and colors
// are independent, so a skin may change either or both. Without a head texture of its own, the
// head gets the body's.
void ModelBaseController::UpdateSkin(const Shared<AvatarSkinVO>& p_skin) {
    if (avatarCustomData) avatarCustomData->skin = p_skin;
    if (!p_skin) return;
    if (p_skin->isChangeTexture) {
        modelRender.UpdateSkinTexture(Texture::Find(p_skin->texture));
        modelRender.UpdateHeadTexture(Texture::Find(p_skin->headTexture.empty() ? p_skin->texture : p_skin->headTexture));
    }
    if (p_skin->isChangeColor()) modelRender.UpdateSkinRGBColor(p_skin->colors);
}

void ModelBaseController::UpdateFacePaint(const Shared<AvatarSkinVO>& p_facePaint) {
    if (avatarCustomData) avatarCustomData->facePaint = p_facePaint;
    if (!p_facePaint) return;
    if (p_facePaint->isChangeTexture) modelRender.UpdateHeadDecalTexture(Texture::Find(p_facePaint->texture));
    if (p_facePaint->isChangeColor()) UpdateFacePaintColors(p_facePaint->colors);
    if (avatarCustomData && avatarCustomData->facePaintColor.type != ModelPartSetColor::NONE)
        UpdateFacePaintColors(avatarCustomData->facePaintColor);  // the color that the player has chosen takes precedence
}

void ModelBaseController::UpdateHairRedColor(const Color& p_color, bool p_updateEyeBrow) {
    modelRender.UpdatePartRedColor(ModelPartType::HAIR, p_color);
    if (p_updateEyeBrow) UpdateEyebrowRedColor(p_color);
}

void ModelBaseController::UpdateEyeGreenColor(const Color& p_color) { UpdateEyes(&ModelRender::UpdatePartGreenColor, p_color); }
void ModelBaseController::UpdateEyeRedColor(const Color& p_color) { UpdateEyes(&ModelRender::UpdatePartRedColor, p_color); }

void ModelBaseController::UpdateLipBlueColor(const Color& p_color) {
    if (p_color.rgb() != 0) modelRender.UpdatePartBlueColor(ModelPartType::MOUTH, p_color);
}

// Some models have both eyes in one part, others have a part for each.
void ModelBaseController::UpdateEyes(bool (ModelRender::*p_update)(const ModelRender::Target&, const Color&), const Color& p_color) {
    ModelRender& render = modelRender;  // without it GCC's sanitizer checks the wrong object
    // A true result means the shared eye part took the color; otherwise each eye is tried
    // separately.
    if ((render.*p_update)(ModelPartType::EYES, p_color)) return;
    for (const ModelPartType eye : {ModelPartType::EYE_LEFT, ModelPartType::EYE_RIGHT}) (render.*p_update)(eye, p_color);
}

void ModelBaseController::UpdatePartBlendshape(ModelPartType p_part, const BlendShapeValue& p_value) {
    using enum ModelPartType;
    // The same index and weight go to all four face parts: index 3 with weight 40 on HEAD also
    // sets index 3 to 40 on EYES, EYEBROW and MOUTH. Any other part is set alone.
    for (const ModelPartType part : p_part == HEAD ? std::vector{HEAD, EYES, EYEBROW, MOUTH} : std::vector{p_part})
        modelRender.UpdatePartBlendshape(part, p_value.index, p_value.value);
}

void ModelBaseController::UpdatePartBlendshapes(ModelPartType p_part, const BlendShapeGroupValue& p_group) {
    for (const BlendShapeValue& value : p_group.blendshapes) UpdatePartBlendshape(p_part, value);
}

}  // namespace game
