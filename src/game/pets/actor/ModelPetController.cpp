/*
 * Builds the model of a pet from its record or from its PetVO, then dresses and colours it. The
 * static LoadPet functions find or create the controller and pass on to LoadPetData or LoadPetVO.
 * LoadPetData runs LoadPetVO for the bare model and its default skin, and then adds the worn items
 * and the custom look. LoadModelInfo connects the animator, the face and the render parts in
 * between, so the later steps depend on it. The custom look is shared with the record, so a change
 * of skin here reaches the record too.
 */
#include "game/pets/actor/ModelPetController.h"

#include "engine/object/Register.h"
#include "game/pets/PetData.h"
#include "game/pets/actor/PetAnimatorController.h"

namespace game {

REGISTER(ModelPetController)
REGISTER(SpecialParts)
REGISTER(SpecialPartsHandler)

// ---- Loading

Ref<ModelPetController> ModelPetController::ControllerOn(SceneObject& p_root, const PetVO& p_pet) {
    // A controller already on the object wins, even if the pet names another class.
    if (const Ref<ModelPetController> present = p_root.Get<ModelPetController>()) return present;
    const ClassInfo* described = ClassInfo::Find(p_pet.modelController);
    // The class is looked up by name, so it must exist, be creatable and derive from
    // ModelPetController. The cast below relies on the last of these.
    if (!described || !described->makeComponent || !described->Is(Class())) return nullptr;
    return &static_cast<ModelPetController&>(p_root.Add(*described));
}

Ref<ModelPetController> ModelPetController::LoadPet(const Shared<PetData>& p_record) {
    return p_record && p_record->Pet ? LoadPet(SceneObject::Make(p_record->id), p_record) : nullptr;
}

Ref<ModelPetController> ModelPetController::LoadPet(SceneObject& p_root, const Shared<PetData>& p_record) {
    const Ref<ModelPetController> controller = p_record && p_record->Pet ? ControllerOn(p_root, *p_record->Pet) : nullptr;
    if (controller) controller->LoadPetData(p_record);
    return controller;
}

Ref<ModelPetController> ModelPetController::LoadPet(const Shared<PetVO>& p_pet, int p_skinId) {
    return p_pet ? LoadPet(SceneObject::Make(p_pet->id), p_pet, p_skinId) : nullptr;
}

Ref<ModelPetController> ModelPetController::LoadPet(SceneObject& p_root, const Shared<PetVO>& p_pet, int p_skinId) {
    const Ref<ModelPetController> controller = p_pet ? ControllerOn(p_root, *p_pet) : nullptr;
    if (controller) controller->LoadPetVO(p_pet, p_skinId, true);
    return controller;
}

void ModelPetController::LoadPetVO(const Shared<PetVO>& p_pet, int p_skinId, bool p_updateDefaultSkin) {
    if (!p_pet) return;
    // Both flags stay false if the pet has no template, which is how LoadPetData knows that it has
    // to stop.
    isAssetLoaded = isModelLoaded = false;
    const Ref<SceneObject> pet = p_pet->modelTemplate();
    if (!pet) return;
    SceneObject& model = pet->Instantiate(object());
    model.SetLayer(object().layer, SceneObject::Below::ALL);
    LoadModelInfo(model);
    skinId = p_skinId;
    // An index outside the list keeps the look of the template. With three skins, 0 to 2 are
    // applied, while -1 and 3 are ignored. The test for negative values has to come before the
    // cast, which would turn -1 into a huge number.
    if (p_updateDefaultSkin && skinId >= 0 && static_cast<std::size_t>(skinId) < p_pet->skin.size())
        UpdateSkin(p_pet->skin[static_cast<std::size_t>(skinId)]);
    isAssetLoaded = isModelLoaded = true;
    EventModelInit();
}

void ModelPetController::LoadModelInfo(SceneObject& p_holder) {
    // Has to be set before the call below, which places the holder and searches it for parts.
    modelHolder = &p_holder;
    if (const Ref<ModelInfo> info = p_holder.Get<ModelInfo>()) LoadModelInfo(*info, false);
}

void ModelPetController::LoadModelInfo(ModelInfo& p_info, bool p_autoDestroyInfo) {
    if (!specialPartsHandler) specialPartsHandler = p_info.object().Get<SpecialPartsHandler>();
    if (!animator && p_info.animator) {
        animator = p_info.animator->object().Get<PetAnimatorController>();
        if (animator) animator->onChangeExpression = Call<&ModelPetController::ChangeExpression>(this);
    }
    modelSize = p_info.modelSize;
    modelHolder->SetLocalPlace(p_info.initPosition, {}, p_info.initScale);

    modelParts = p_info.build ? p_info.build->FindIn(*modelHolder) : p_info.parts;
    // The first eyes part decides the face, and its first renderer is the one whose texture
    // ChangeExpression replaces. The search ends there even if that part has no renderer.
    for (const auto& part : modelParts)
        if (part->type == ModelPartType::PET_EYES) {
            if (const auto renderers = ModelRender::GetRenderers(*part); !renderers.empty()) facialModel = renderers[0];
            break;
        }
    modelRender.Init(p_info.holder ? *p_info.holder : *modelHolder, modelParts);
    OnModelInit();
    // Comes last, because p_info is read up to this point.
    if (p_autoDestroyInfo) p_info.Destroy();
}

void ModelPetController::LoadPetData(const Shared<PetData>& p_record) {
    if (!p_record || !p_record->Pet) return;
    // The pointer shares ownership of the whole record, so the record stays alive as long as the
    // model holds its customization.
    petCustomData = p_record->customization ? std::shared_ptr<PetCustomData>(p_record, &*p_record->customization) : nullptr;
    // The default skin is applied only if the record has no custom one. UpdateSkin writes into
    // petCustomData, so it would otherwise replace the custom skin in the record before
    // UpdatePetCustomData could show it.
    LoadPetVO(p_record->Pet, p_record->SkinIndex, !petCustomData || !petCustomData->skin);
    if (!isAssetLoaded) return;
    // LoadPetVO has already set this to true for the bare model. It is false again while items and
    // colours are applied, and true before EventModelLoaded goes out.
    isModelLoaded = false;
    AddParts(p_record->items);
    UpdatePetCustomData(petCustomData);
    isModelLoaded = true;
    EventModelLoaded();
}

void ModelPetController::ClearModel() {
    ModelController::ClearModel();
    petCustomData = nullptr;
    // LoadModelInfo looks for an animator only when there is none, so the next model would
    // otherwise keep using this one.
    animator = nullptr;
    modelParts.clear();
}

// ---- Worn parts

bool ModelPetController::AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below, bool p_overwrite, bool p_addToRender) {
    return modelRender.AddPart(p_template, p_below, p_overwrite, p_addToRender) != nullptr;
}

bool ModelPetController::AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite, bool p_addToRender) {
    return AddPart(p_item, BodyType::NONE, p_overwrite, p_addToRender);
}

bool ModelPetController::AddPart(const Shared<AccessoriesVO>& p_item, BodyType p_body, bool p_overwrite, bool p_addToRender) {
    if (!p_item || !AddPart(p_item->GetTemplate(p_body), modelHolder, p_overwrite, p_addToRender)) return false;
    // The components come along only if the main part was added, and a component that fails does
    // not change the result. They are given no object to hang below.
    for (const auto& component : p_item->componentParts)
        if (component) AddPart(component->GetTemplate(p_body), nullptr, p_overwrite, p_addToRender);
    return true;
}

std::vector<Ref<SurfaceRenderer>> ModelPetController::FindRenderers(const std::vector<std::string>& p_partNames) const {
    std::vector<Ref<SurfaceRenderer>> found;
    for (const auto& part : modelParts)
        if (Contains(p_partNames, part->name))
            for (const Ref<SurfaceRenderer>& renderer : ModelRender::GetRenderers(*part)) found.push_back(renderer);
    return found;
}

void ModelPetController::TogglePart(const std::vector<std::string>& p_names, bool p_isShown) {
    for (const auto& part : modelParts) {
        if (!Contains(p_names, part->name)) continue;
        part->isHidden = !p_isShown;
        modelRender.ShowAround(*part);
    }
}

void ModelPetController::ToggleModelPartsBasedOnLevel(int p_level) {
    if (!specialPartsHandler) return;
    // Entries are handled in order up to the first match, and the later ones keep their state. If
    // level 1 lists a horn and level 2 lists the horn and wings, level 2 first hides the horn and
    // then shows both. With no entry for the level, the parts of all entries are hidden.
    for (const SpecialParts& entry : specialPartsHandler->specialParts) {
        const bool isReached = entry.levelNeeded == p_level;
        TogglePart(entry.parts, isReached);
        if (isReached) return;
    }
}

// ---- Appearance

void ModelPetController::UpdateSkin(const Shared<PetSkinVO>& p_skin) {
    // Done before the null check, so a null skin clears the custom skin in the record but leaves
    // the visible look alone.
    if (petCustomData) petCustomData->skin = p_skin;
    if (!p_skin) return;
    if (!p_skin->defaultShader.empty()) SetdefaultShader(p_skin->defaultShader);
    if (p_skin->isChangeTexture) {
        modelRender.UpdateSkinTexture(Texture::Find(p_skin->texture));
        UpdateSkinForSpecialParts(p_skin);
    }
    // A copy, because the skin is shared and must keep its own flags. A skin that asks for red and
    // green changes only green here; one that asks for red alone changes red.
    PartSetColors colors = p_skin->colors;
    if (colors.isChangeGreen || colors.isChangeBlue) colors.isChangeRed = false;  // red is never changed together with green or blue
    modelRender.UpdateSkinRGBColor(colors);
}

void ModelPetController::UpdateSkinForSpecialParts(const Shared<PetSkinVO>& p_skin) {
    if (!specialPartsHandler) return;
    const Shared<Texture> texture = Texture::Find(p_skin->texture);
    for (const SpecialParts& entry : specialPartsHandler->specialParts)
        for (const Ref<SurfaceRenderer>& renderer : FindRenderers(entry.parts)) renderer->OwnMaterial().texture = texture;
}

void ModelPetController::SetdefaultShader(const std::string& p_shader) {
    for (const auto& part : modelRender.GetSkinParts())
        if (part->type != ModelPartType::PET_EYES)
            for (const Ref<SurfaceRenderer>& renderer : ModelRender::GetRenderers(*part)) renderer->OwnMaterial().shader = p_shader;
}

void ModelPetController::UpdatePetCustomData(const Shared<PetCustomData>& p_data) {
    petCustomData = p_data;
    if (!p_data) return;
    // The skin goes first, because it sets colours of its own and the colours of single parts are
    // meant to come on top.
    if (p_data->skin) UpdateSkin(p_data->skin);
    for (const AvatarCustomPartColor& color : p_data->partsColor) {
        if (color.type == ModelPartSetColor::NONE) continue;
        if (color.type == ModelPartSetColor::RED_COLOR) UpdatePartRedColor(color.part, color.colorR);
        else if (color.type == ModelPartSetColor::RGB_COLOR) UpdatePartRGBColors(color.part, color.colorR, color.colorG, color.colorB);
        else UpdatePartColor(color.part, color.colorR);
    }
}

void ModelPetController::ChangeExpression(const std::string& p_texture) {
    const Shared<Texture> face = p_texture.empty() ? nullptr : Texture::Find(p_texture);
    if (facialModel && face) facialModel->OwnMaterial().texture = face;
}

// ---- Movement

void ModelPetController::SetGrounded(bool p_isGrounded, float p_distance) {
    // Without an animator, as before loading or after ClearModel, the movement calls do nothing.
    if (!animator) return;
    animator->SetGrounded(p_isGrounded, p_distance);
    animator->OnTrail(p_isGrounded);
}
void ModelPetController::SetVerticalVelocity(float p_velocity) {
    if (animator) animator->SetVerticalVelocity(p_velocity);
}
void ModelPetController::SetMovePower(float p_power) {
    if (animator) animator->SetMovePower(p_power);
}
void ModelPetController::SetMovement(float p_x, float p_y) {
    if (animator) animator->SetMovement(p_x, p_y);
}

}  // namespace game
