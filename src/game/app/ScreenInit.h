#pragma once

#include "game/core/ScreenBase.h"

namespace game {

// The first screen. It waits until all content is on the device, and goes on to the home screen.
class ScreenInit : public ScreenBase {
    EXPOSE(ScreenInit, ScreenBase)
public:
    void OnStart() override;

private:
    Routine WaitForContent();
    Routine GoHome();
};

}  // namespace game
