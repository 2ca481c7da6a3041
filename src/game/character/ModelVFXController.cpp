/*
 * Creates effect instances from templates and keeps a list of them for finding and removing them
 * later. The first three forms of ShowVFX only look up a handler, by id, index or template, and
 * pass it to the last one, which decides whether it may appear. An instance can vanish by itself,
 * so entries with a null clone count as gone.
 */
#include "game/character/ModelVFXController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "engine/resources/Templates.h"
#include "game/core/DestroyTimed.h"

namespace game {

REGISTER(VFXHandler)
REGISTER(ModelVFXController)

Ref<SceneObject> ModelVFXController::ShowVFX(std::string_view p_id, bool p_isSingleInstance) {
    const auto found = std::ranges::find_if(vfxHandlers, [&](const auto& p_handler) { return p_handler->id == p_id; });
    return found == vfxHandlers.end() ? nullptr : ShowVFX(*found, p_isSingleInstance);
}

Ref<SceneObject> ModelVFXController::ShowVFX(int p_index, bool p_isSingleInstance) {
    // An index out of range, including a negative one, throws std::out_of_range.
    return ShowVFX(vfxHandlers.at(static_cast<std::size_t>(p_index)), p_isSingleInstance);
}

Ref<SceneObject> ModelVFXController::ShowVFX(const SceneObject& p_template, bool p_isSingleInstance) {
    // Compares addresses, so it needs the template itself and not an instance of it. The first
    // handler with that template wins.
    const auto found = std::ranges::find_if(vfxHandlers, [&](const auto& p_handler) { return Templates::Find(p_handler->vfx).Get() == &p_template; });
    return found == vfxHandlers.end() ? nullptr : ShowVFX(*found, p_isSingleInstance);
}

Ref<SceneObject> ModelVFXController::ShowVFX(const Shared<VFXHandler>& p_handler, bool p_isSingleInstance) {
    if (!p_handler || p_handler->vfx.empty()) return nullptr;
    const bool isTimed = p_handler->destroyTime > 0;
    // An untimed effect is limited to one instance at a time. A timed one may overlap with itself
    // unless a single instance is asked for.
    if ((!isTimed || p_isSingleInstance) && IsShowing(p_handler->id)) return nullptr;
    SceneObject& clone = Templates::Find(p_handler->vfx)->Instantiate(object());
    clone.SetLocalPosition(p_handler->position);
    // Replaces the time of a DestroyTimed that the template may already have.
    if (isTimed) clone.GetOrAdd<DestroyTimed>().destroyTime = p_handler->destroyTime;
    // Expired and removed entries stay in the list until the next effect is shown.
    std::erase_if(activeVfxHandlers, [](const Instance& p_instance) { return !p_instance.clone; });
    activeVfxHandlers.push_back({p_handler, &clone});
    return p_handler->clone = &clone;
}

bool ModelVFXController::IsShowing(std::string_view p_id) const {
    return std::ranges::any_of(activeVfxHandlers, [&](const Instance& p_instance) { return p_instance.clone && p_instance.handler->id == p_id; });
}

void ModelVFXController::DestroyVFX(std::string_view p_id, VFXStop p_stop) {
    const auto latest = std::find_if(activeVfxHandlers.rbegin(), activeVfxHandlers.rend(),
                                     [&](const Instance& p_instance) { return p_instance.clone && p_instance.handler->id == p_id; });
    if (latest == activeVfxHandlers.rend()) return;
    // Emptying the entry at once makes IsShowing ignore this instance even while its last
    // particles are fading. DestroyAllVFX relies on that to end its loop.
    SceneObject& clone = *std::exchange(latest->clone, nullptr);
    const Ref<ParticleSystem> particles = clone.Get<ParticleSystem>();
    if (particles) particles->Stop(true, p_stop == VFXStop::CLEAR);
    // The delay gives particles already emitted time to fade; with CLEAR, or without particles,
    // the object goes without delay.
    clone.Destroy(particles && p_stop == VFXStop::STOP_EMITTING ? particles->duration : 0);
}

void ModelVFXController::DestroyAllVFX(std::string_view p_id, VFXStop p_stop) {
    while (IsShowing(p_id)) DestroyVFX(p_id, p_stop);
}

}  // namespace game
