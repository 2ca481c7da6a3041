/*
 * Matches a list of part descriptions to the objects of an actual model by name.
 */
#include "game/avatar/ModelPart.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ModelPart)
REGISTER(ModelPartInfo)
REGISTER(ModelParts)
REGISTER(ModelInfo)

std::vector<Shared<ModelPart>> ModelParts::FindIn(SceneObject& p_model) const {
    std::vector<Shared<ModelPart>> found;
    for (const auto& part : parts)
        if (const Ref<SceneObject> object = p_model.Find(part->name)) {
            // Fills in a copy, so the shared description stays free of any one model's renderers.
            found.push_back(std::make_shared<ModelPart>(*part));
            found.back()->renderers = {object};
        }
    return found;
}

}  // namespace game
