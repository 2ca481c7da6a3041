#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// The underwater look: enables the Daylight on its object while the camera is below the surface. The object is a child of the water's object.
class WaterDepths : public Component {
    EXPOSE(WaterDepths, Component)
public:
    static constexpr int ORDER = 11;  // after the camera

    void OnConstraint() override;

private:
    bool IsCameraInside() const;
};

}  // namespace game
