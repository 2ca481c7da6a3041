#pragma once

#include <string>
#include <string_view>

#include "game/avatar/AvatarData.h"
#include "game/avatar/ModelController.h"

namespace game {

// Builds the model of a character, and dresses it as AvatarData describes.
class ModelBaseController : public ModelController {
    EXPOSE(ModelBaseController, ModelController)
public:
    Ref<Animator> animator;
    Shared<AvatarData> avatarData;
    Shared<AvatarCustomData> avatarCustomData;  // the customization that is shown; shared with the avatar, so that it follows changes

    // Creates the controller that shows an avatar, of the class that its character names, on a new object or on the given one. Returns null when the
    // avatar has no character, or when that class is not derived from T.
    template <class T> static Ref<T> LoadAvatar(const Shared<AvatarData>& p_avatar, const Callback<void()>& p_onModelLoaded = {});
    template <class T>
    static Ref<T> LoadAvatar(SceneObject& p_root, const Shared<AvatarData>& p_avatar, const Callback<void()>& p_onModelLoaded = {});
    // Shows the character's default look, without an avatar.
    static Ref<ModelBaseController> LoadCharacter(const Shared<CharacterVO>& p_character);
    static Ref<ModelBaseController> LoadCharacter(SceneObject& p_root, const Shared<CharacterVO>& p_character);

    void LoadAvatarData(const Shared<AvatarData>& p_avatar);
    void LoadCharacterVO(const Shared<CharacterVO>& p_character, bool p_updateDefaultSkin);
    void LoadModelInfo(SceneObject& p_holder);                             // for a model that exists already
    void LoadModelInfo(ModelInfo& p_info, bool p_autoDestroyInfo = true);  // p_info describes the modelHolder
    void ReloadAvatarData(SceneObject& p_holder);                          // for a model that exists already; raises the events
    void ClearModel() override;

    Ref<SceneObject> GetBone(HumanBone p_bone) const;
    Ref<SceneObject> GetBone(std::string_view p_name) const { return modelRender.FindBone(p_name); }

    bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true) override;
    bool AddPart(const Ref<SceneObject>& p_template, bool p_overwrite = true, bool p_addToRender = true);
    void CheckIfPartUseAlternate(const AccessoriesVO& p_item);  // hair takes its alternative form under headgear that asks for it
    void CheckIfPartUseAlternate(const AccessoriesVO& p_item, const Shared<AvatarData>& p_avatar);  // shows p_avatar from now on

    // ---- Appearance
    void UpdateAvatarCustomData(const Shared<AvatarCustomData>& p_data);
    void UpdateSkin(const Shared<AvatarSkinVO>& p_skin);
    void UpdateFacePaint(const Shared<AvatarSkinVO>& p_facePaint);
    void UpdateFacePaintColors(const ModelPartCustomColor& p_color) { modelRender.UpdateHeadDecalRGBColor(p_color); }
    void UpdateFacePaintColors(const PartSetColors& p_colors) { modelRender.UpdateHeadDecalRGBColor(p_colors); }
    void UpdateFacePaintColors(const Color& p_red, const Color& p_green, const Color& p_blue) {
        UpdateFacePaintColors({ModelPartSetColor::RGB_COLOR, ModelPartType::FACE_PAINT, p_red, p_green, p_blue});
    }
    void UpdateHairRedColor(const Color& p_color, bool p_updateEyeBrow = false);
    void UpdateEyebrowRedColor(const Color& p_color) { modelRender.UpdatePartRedColor(ModelPartType::EYEBROW, p_color); }
    void UpdateEyeGreenColor(const Color& p_color);
    void UpdateEyeRedColor(const Color& p_color);
    void UpdateLipBlueColor(const Color& p_color);                                    // black for lips without lipstick
    void UpdatePartBlendshape(ModelPartType p_part, const BlendShapeValue& p_value);  // the head part stands for the whole face
    void UpdatePartBlendshape(ModelPartType p_part, int p_index, float p_weight) { UpdatePartBlendshape(p_part, {p_index, p_weight}); }
    void UpdatePartBlendshapes(ModelPartType p_part, const BlendShapeGroupValue& p_group);

private:
    static const ClassInfo* ControllerOf(const Shared<CharacterVO>& p_character, const ClassInfo& p_wanted);
    Ref<SceneObject> TemplateOf(const AccessoriesVO& p_item) const;
    void UpdateEyes(bool (ModelRender::*p_update)(const ModelRender::Target&, const Color&), const Color& p_color);
};

template <class T> Ref<T> ModelBaseController::LoadAvatar(const Shared<AvatarData>& p_avatar, const Callback<void()>& p_onModelLoaded) {
    if (!p_avatar || !ControllerOf(p_avatar->character, T::Class())) return nullptr;
    return LoadAvatar<T>(SceneObject::Make(p_avatar->character->id), p_avatar, p_onModelLoaded);
}

template <class T>
Ref<T> ModelBaseController::LoadAvatar(SceneObject& p_root, const Shared<AvatarData>& p_avatar, const Callback<void()>& p_onModelLoaded) {
    if (!p_avatar || !p_avatar->character) return nullptr;
    Ref<T> controller = p_root.Get<T>();
    if (!controller) {
        const ClassInfo* described = ControllerOf(p_avatar->character, T::Class());
        if (!described) return nullptr;
        controller = &static_cast<T&>(p_root.Add(*described));
    }
    controller->EventModelLoaded = p_onModelLoaded;
    controller->LoadAvatarData(p_avatar);
    return controller;
}

}  // namespace game
