#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// One effect that a model can show.
struct VFXHandler : Record {
    EXPOSE(VFXHandler, Record, id, vfx, position, destroyTime)
public:
    std::string id;
    std::string vfx;         // the path of its template
    Vector3 position;        // relative to the controller
    float destroyTime = -1;  // seconds after which an instance removes itself; 0 or less: never
    Ref<SceneObject> clone;  // the latest instance
};

enum class VFXStop { STOP_EMITTING, CLEAR };  // whether the particles of a removed effect live on

// Shows and removes the visual effects of a character or a pet, such as splashes, bubbles and expressions.
class ModelVFXController : public Component {
    EXPOSE(ModelVFXController, Component, vfxHandlers)
public:
    std::vector<Shared<VFXHandler>> vfxHandlers;

    // Returns the new instance, or null for an unknown effect, and for one that is showing already unless it is timed and may show several times.
    Ref<SceneObject> ShowVFX(std::string_view p_id, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(int p_index, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(const SceneObject& p_template, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(const Shared<VFXHandler>& p_handler, bool p_isSingleInstance);

    bool IsShowing(std::string_view p_id) const;
    void DestroyVFX(std::string_view p_id, VFXStop p_stop = VFXStop::STOP_EMITTING);  // removes the latest instance
    void DestroyAllVFX(std::string_view p_id, VFXStop p_stop = VFXStop::STOP_EMITTING);

private:
    struct Instance {
        Shared<VFXHandler> handler;
        Ref<SceneObject> clone;  // null once a timed instance has expired
    };
    std::vector<Instance> activeVfxHandlers;  // oldest first
};

}  // namespace game
