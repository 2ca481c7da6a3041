/*
 * Swaps the models on a machine's parts: the item's model is instantiated in every holder whose
 * type the item covers, and the default part is hidden meanwhile.
 */
#include "game/minigames/framework/ModelPartHolder.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ModelPartHolder)

void ModelPartHolder::Show(const std::vector<ModelPartHolder>& p_parts, const Shared<AccessoriesVO>& p_item) {
    const Ref<SceneObject> model = p_item ? p_item->GetTemplate(BodyType::NONE) : nullptr;
    // An item without a template leaves the parts unchanged, too.
    if (!model) return;
    for (const ModelPartHolder& part : p_parts)
        if (p_item->IsHasPart(part.type)) part.Show(*model);
}

void ModelPartHolder::Remove(const std::vector<ModelPartHolder>& p_parts, const AccessoriesVO& p_item) {
    for (const ModelPartHolder& part : p_parts) {
        if (!p_item.IsHasPart(part.type)) continue;
        part.holder->DestroyChildren();
        if (part.defaultPart) part.defaultPart->SetActive(true);
    }
}

void ModelPartHolder::Show(SceneObject& p_template) const {
    // Clears an earlier model, so that two never stack. A defaultPart must not be a child of
    // holder, or it would go as well.
    holder->DestroyChildren();
    if (defaultPart) defaultPart->SetActive(false);
    SceneObject& part = p_template.Instantiate(*holder);
    part.SetLocalPlace({}, {}, Vector3::ONE);
    part.SetLayer(holder->layer, SceneObject::Below::ALL);
}

}  // namespace game
