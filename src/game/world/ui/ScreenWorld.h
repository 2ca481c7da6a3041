#pragma once

#include "game/core/ScreenBase.h"

namespace game {

class WorldMainHUD;

// The screen of all realms. It shows the next room of WorldRoomManager.
class ScreenWorld : public ScreenBase {
    EXPOSE(ScreenWorld, ScreenBase, mainHUD)
public:
    Ref<WorldMainHUD> mainHUD;

    // The place for what else lies over the realm, such as a ride's timer. It is hidden with the HUD.
    static SceneObject& extras();

    // Where looted coins and pet items fly to.
    Ref<SceneObject> coinUIPos() const;
    Ref<SceneObject> petUIPos() const;

    void OnStart() override;
    void CallDestroy() override;
};

}  // namespace game
