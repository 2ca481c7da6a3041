#pragma once

#include <string>

#include "engine/object/SceneObject.h"

namespace engine {

// Things made of simple forms, written as text: "Models/Furniture/Chair" is assets/Models/Furniture/Chair.json. Templates use one like
// any other template: { "use": "Models/Furniture/Chair" } (docs/models.md).
class Model {
public:
    // An object that shows the model, with others below it for its further parts, its points and the bones that they hang on.
    static SceneObject& Build(const std::string& p_name, const Table& p_content, SceneObject& p_parent);
};

}  // namespace engine
