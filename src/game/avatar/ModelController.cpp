/*
 * Manages the lifetime and visibility of one model, and passes the removal of worn parts on to
 * modelRender.
 */
#include "game/avatar/ModelController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ModelController)

void ModelController::ClearModel() {
    // Routines stop first, so that none continues on a model that is being taken down.
    StopRoutines();
    modelRender.Reset();
    if (modelHolder) modelHolder->Destroy();
    modelHolder = nullptr;
    modelSize = {};
    isAssetLoaded = isModelLoaded = false;
}

void ModelController::CallDestroy(bool p_destroyObject) {
    ClearModel();
    // Drops the callbacks so that their receivers hear nothing more. With p_destroyObject false,
    // only this component goes and its object stays.
    EventModelInit = EventModelLoaded = nullptr;
    if (p_destroyObject) object().Destroy();
    else Destroy();
}

bool ModelController::isShowing() const { return object().isActiveSelf() && modelHolder && modelHolder->isActiveSelf(); }

void ModelController::ShowHolder() {
    if (modelHolder) modelHolder->SetActive(true);
}
void ModelController::HideHolder() {
    if (modelHolder) modelHolder->SetActive(false);
}

void ModelController::RemovePart(ModelPartType p_part, bool p_removeInRender, bool p_checkPartGroup) {
    modelRender.RemovePart(p_part, p_removeInRender, p_checkPartGroup);
}

void ModelController::RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender) {
    if (!p_item || p_item->partTypes.empty()) return;
    for (const ModelPartType part : p_item->partTypes) RemovePart(part, p_removeInRender);
    // Calls itself for each component, so components of components come off too.
    for (const auto& component : p_item->componentParts) RemovePart(component, p_removeInRender);
}

}  // namespace game
