#pragma once

#include "game/world/ui/ScreenWorld.h"

namespace game {

// The screen of the space realm.
class ScreenSpace : public ScreenWorld {
    EXPOSE(ScreenSpace, ScreenWorld)
public:
    void CallDestroy() override;
};

}  // namespace game
