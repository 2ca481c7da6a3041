/*
 * Switches an avatar between the shadows of its model's parts and that of one proxy mesh.
 */
#include "game/world/player/AvatarShadow.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelBaseController.h"

namespace game {

REGISTER(AvatarShadow)

void AvatarShadow::SetDetailed(bool p_isDetailed) {
    const Ref<ModelBaseController> model = object().GetInChildren<ModelBaseController>();
    // Without a model the proxy is off too.
    proxy->enabled = model && !p_isDetailed;
    if (!model) return;
    for (const Ref<SurfaceRenderer>& part : model->object().GetAllInChildren<SurfaceRenderer>()) part->castsShadows = p_isDetailed;
}

}  // namespace game
