#pragma once

#include <memory>
#include <vector>

#include "game/avatar/ModelRender.h"

namespace game {

// Holds the model of one character or pet, with what it wears, on a child object. It shows one model at a time: callers clear it before they load
// another one.
class ModelController : public Component {
    EXPOSE(ModelController, Component)
public:
    explicit ModelController(std::unique_ptr<ModelRender> p_render = std::make_unique<ModelRender>())
        : modelRender(*p_render), render(std::move(p_render)) {}

    Callback<void()> EventModelInit;    // the model exists, still without its items
    Callback<void()> EventModelLoaded;  // the model wears all its items

    bool isAssetLoaded = false, isModelLoaded = false;
    ModelRender& modelRender;
    Ref<SceneObject> modelHolder;  // the model itself
    Vector3 modelSize;

    virtual void OnModelInit() {}
    virtual void ClearModel();
    void CallDestroy(bool p_destroyObject = true);

    bool isShowing() const;
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void ShowHolder();
    void HideHolder();
    void SetModelPosition(const Vector3& p_position) { modelHolder->SetLocalPosition(p_position); }
    void SetModelScale(const Vector3& p_scale) { modelHolder->SetLocalScale(p_scale); }
    void SetModelRotation(const Quaternion& p_rotation) { modelHolder->SetLocalRotation(p_rotation); }
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ALL); }

    // Puts on an item in place of what is worn in its slots. ModelRender::AddPart explains the flags.
    virtual bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true) = 0;
    template <class T> bool AddParts(const std::vector<Shared<T>>& p_items, bool p_overwrite = true, bool p_addToRender = true) {
        bool isAny = false;
        for (const auto& item : p_items) isAny |= AddPart(item, p_overwrite, p_addToRender);
        return isAny;
    }
    bool AddParts(const ModelRender::PartList& p_parts, bool p_overwrite = true, bool p_addToRender = true) {
        return modelRender.AddParts(p_parts, p_overwrite, p_addToRender);
    }
    virtual void RemovePart(ModelPartType p_part, bool p_removeInRender = true, bool p_checkPartGroup = true);
    virtual void RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender = true);
    template <class T> void RemoveParts(const std::vector<Shared<T>>& p_items, bool p_removeInRender = true) {
        for (const auto& item : p_items) RemovePart(item, p_removeInRender);
    }

    void UpdateSkinRedColor(const Color& p_color) { modelRender.UpdateSkinRedColor(p_color); }
    void UpdatePartColor(const ModelPartCustomColor& p_color) { modelRender.UpdatePartColor(p_color); }
    void UpdatePartColor(ModelPartType p_part, const Color& p_color) { modelRender.UpdatePartColor(p_part, p_color); }
    void UpdatePartRedColor(ModelPartType p_part, const Color& p_color) { modelRender.UpdatePartRedColor(p_part, p_color); }
    void UpdatePartRGBColors(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
        modelRender.UpdatePartRGBColors(p_part, p_red, p_green, p_blue);
    }

private:
    const std::unique_ptr<ModelRender> render;
};

}  // namespace game
