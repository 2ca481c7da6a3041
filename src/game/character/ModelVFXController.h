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
    float destroyTime = -1;  // seconds after which an instance removes itself; 0 or less: it stays until it is removed
    Ref<SceneObject> clone;  // the latest instance
};

enum class VFXStop { STOP_EMITTING, CLEAR };  // whether the particles of a removed effect finish their flight

// Shows and removes the visual effects of a character or a pet: splashes, bubbles, expressions.
class ModelVFXController : public Component {
    EXPOSE(ModelVFXController, Component, vfxHandlers)
public:
    std::vector<Shared<VFXHandler>> vfxHandlers;

    // The new instance. None for an unknown effect, and for one that is showing already unless it is timed and may show several times.
    Ref<SceneObject> ShowVFX(std::string_view p_id, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(int p_index, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(const SceneObject& p_template, bool p_isSingleInstance);
    Ref<SceneObject> ShowVFX(const Shared<VFXHandler>& p_handler, bool p_isSingleInstance);

    bool IsShowing(std::string_view p_id) const;
    void DestroyVFX(std::string_view p_id, VFXStop p_stop = VFXStop::STOP_EMITTING);  // the latest instance
    void DestroyAllVFX(std::string_view p_id, VFXStop p_stop = VFXStop::STOP_EMITTING);

private:
    struct Instance {
        Shared<VFXHandler> handler;
        Ref<SceneObject> clone;  // reads as empty once a timed one has expired
    };
    std::vector<Instance> activeVfxHandlers;  // the oldest first
};

}  // namespace game
