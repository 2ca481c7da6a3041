#pragma once

#include "game/ui/BasePanel.h"

namespace game {

// The base of the HUD's panels, which can be locked against touches.
class WorldBasePanel : public BasePanel {
    EXPOSE(WorldBasePanel, BasePanel)
public:
    virtual void LockControl(bool /*p_lock*/) {}
};

}  // namespace game
