#pragma once

#include "engine/render/Renderer.h"
#include "game/Engine.h"

namespace game {

// The shadow LOD of a realm's avatar. Each piece of clothing costs a draw call for each shadow cascade, so in a crowd most avatars cast
// the shadow of one proxy mesh, which all of them share.
class AvatarShadow : public Component {
    EXPOSE(AvatarShadow, Component, proxy)
public:
    Ref<MeshRenderer> proxy;

    void SetDetailed(bool p_isDetailed);  // applies to the current model
};

}  // namespace game
