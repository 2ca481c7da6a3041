#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "engine/render/Renderer.h"
#include "game/Engine.h"

namespace game::restaurant {

// Lets staff see what they cook: players are transparent while they hide a station near the local player.
class SeeThroughCook : public Component {
    EXPOSE(SeeThroughCook, Component, opacity)
public:
    float opacity = 0.4f;

    void OnFrame() override;

private:
    std::vector<Vector3> FindStationsNear(const Vector3& p_place) const;

    void Fade(const SceneObject& p_player, float p_opacity);
    void Restore();

    std::map<std::string, float> shown;                         // the opacity of each player
    std::vector<std::pair<Ref<SurfaceRenderer>, float>> faded;  // surfaces that are more transparent than usual, with their own alpha
};

}  // namespace game::restaurant
