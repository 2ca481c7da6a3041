#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/avatar/ModelController.h"

namespace game {

class PetAnimatorController;
class PetData;
class PetSkinVO;
class PetVO;
struct PetCustomData;
class SpecialPartsHandler;

// The model of a pet, in the realm, in the pet hub and in the shop. It wears the items of the pet's record, and shows the pet's skin, its face, and
// the parts that belong to its level.
class ModelPetController : public ModelController {
    EXPOSE(ModelPetController, ModelController)
public:
    ModelPetController() : ModelController(std::make_unique<PetModelRender>()) {}

    Ref<SurfaceRenderer> facialModel;  // the expression of the face is its texture
    Ref<PetAnimatorController> animator;
    ModelRender::PartList modelParts;  // parts of the model itself, without worn items
    Ref<SpecialPartsHandler> specialPartsHandler;
    Shared<PetCustomData> petCustomData;                  // shared with the pet's record
    std::vector<Shared<AccessoriesVO>> toBeRemovedParts;  // taken off to make room for other items; the caller that reads the list clears it
    int skinId = 0;

    // Creates the controller of the class that the pet's record names, on an object of its own or on the given one. Returns null without a record,
    // and when there is no such class.
    static Ref<ModelPetController> LoadPet(const Shared<PetData>& p_record);
    static Ref<ModelPetController> LoadPet(SceneObject& p_root, const Shared<PetData>& p_record);
    static Ref<ModelPetController> LoadPet(const Shared<PetVO>& p_pet, int p_skinId);
    static Ref<ModelPetController> LoadPet(SceneObject& p_root, const Shared<PetVO>& p_pet, int p_skinId);

    void LoadPetVO(const Shared<PetVO>& p_pet, int p_skinId, bool p_updateDefaultSkin);
    void LoadPetData(const Shared<PetData>& p_record);
    void LoadModelInfo(SceneObject& p_holder);
    void LoadModelInfo(ModelInfo& p_info, bool p_autoDestroyInfo);  // p_info describes the modelHolder
    void ClearModel() override;

    // ---- Worn parts
    using ModelController::RemovePart;
    bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true) override;
    bool AddPart(const Shared<AccessoriesVO>& p_item, BodyType p_body, bool p_overwrite = true, bool p_addToRender = true);
    virtual bool IsAlreadySelected(const AccessoriesVO& /*p_item*/) const { return false; }
    void ToggleModelPartsBasedOnLevel(int p_level);  // shows the parts of exactly this level
    void TogglePart(const std::vector<std::string>& p_names, bool p_isShown);

    // ---- Appearance
    void UpdateSkin(const Shared<PetSkinVO>& p_skin);
    void SetdefaultShader(const std::string& p_shader);               // applies to the parts that have the skin, but not to the eyes
    void UpdateSkinForSpecialParts(const Shared<PetSkinVO>& p_skin);  // the special parts use the texture of the skin
    void UpdatePetCustomData(const Shared<PetCustomData>& p_data);
    void ChangeExpression(const std::string& p_texture);  // an empty name keeps the face

    // ---- Movement
    void SetGrounded(bool p_isGrounded, float p_distance);
    void SetVerticalVelocity(float p_velocity);
    void SetMovePower(float p_power);
    void SetMovement(float p_x, float p_y);

protected:
    bool AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below, bool p_overwrite, bool p_addToRender);

private:
    static Ref<ModelPetController> ControllerOn(SceneObject& p_root, const PetVO& p_pet);
    std::vector<Ref<SurfaceRenderer>> FindRenderers(const std::vector<std::string>& p_partNames) const;
};

// The parts of a pet's model that belong to one of its levels.
struct SpecialParts {
    EXPOSE(SpecialParts, void, parts, levelNeeded)
public:
    std::vector<std::string> parts;
    int levelNeeded = 1;
};

class SpecialPartsHandler : public Component {
    EXPOSE(SpecialPartsHandler, Component, specialParts)
public:
    std::vector<SpecialParts> specialParts;
};

}  // namespace game
