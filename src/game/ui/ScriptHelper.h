#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Finds out what a component offers to buttons and data.
class ScriptHelper {
public:
    static bool HasMethod(const Component& p_object, std::string_view p_methodName) {
        return p_object.classInfo().FindOperation(p_methodName) != nullptr;
    }
};

}  // namespace game
