#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Lets everything look as it does under water while the camera is there: it switches the Daylight on its object on and off. The object
// stands below that of the water.
class WaterDepths : public Component {
    EXPOSE(WaterDepths, Component)
public:
    static constexpr int ORDER = 11;  // after the camera

    void OnConstraint() override;

private:
    bool IsCameraInside() const;
};

}  // namespace game
