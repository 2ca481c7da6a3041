#pragma once

#include "game/core/ScreenBase.h"

namespace game {

// The screen of all realms. Which one it shows is what WorldRoomManager has as the next room.
class ScreenWorld : public ScreenBase {
    EXPOSE(ScreenWorld, ScreenBase, OnUIClickHome)
public:
    void OnUIClickHome();

    void OnStart() override;
    void CallDestroy() override;
};

}  // namespace game
