#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game::restaurant {

// Lets the local player see what they cook: who hides a station near them, they themselves or another cook, is like glass meanwhile.
class SeeThroughCook : public Component {
    EXPOSE(SeeThroughCook, Component, opacity)
public:
    float opacity = 0.4f;

    void OnFrame() override;

private:
    std::vector<Vector3> FindStationsNear(const Vector3& p_place) const;

    std::map<std::string, float> shown;  // the opacity of each player
};

}  // namespace game::restaurant
