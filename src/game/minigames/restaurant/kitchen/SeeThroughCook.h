#pragma once

#include "engine/object/Component.h"

namespace game::restaurant {

// Lets the local player see what they cook behind their own back: while they hide a station, they are like glass.
class SeeThroughCook : public Component {
    EXPOSE(SeeThroughCook, Component, opacity)
public:
    float opacity = 0.4f;

    void OnFrame() override;

private:
    bool IsHidingStation(const SceneObject& p_cook, const Vector3& p_eye) const;

    float shown = 1;
};

}  // namespace game::restaurant
