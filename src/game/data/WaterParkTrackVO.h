#pragma once

#include <string>
#include <vector>

#include "engine/render/Material.h"
#include "engine/resources/Templates.h"
#include "engine/spline/Spline.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game {

// A track of the water slide or the sled run. Its id is the room variable "trackID".
class WaterParkTrackVO : public MinigameStageVO {
    EXPOSE(WaterParkTrackVO, MinigameStageVO, trackID, trackName, trackIcon, isPlayable, trackMaterial, trackTemplate, points)
public:
    int trackID = 0;
    std::string trackName;
    std::string trackIcon;            // the name of a sprite
    bool isPlayable = true;           // false: not offered to players
    Shared<Material> trackMaterial;   // for the slide; null keeps its material
    TemplatePath trackTemplate;       // the decoration along the track
    std::vector<SplinePoint> points;  // in world space

    Value GetStageID() const override { return trackID; }
    const std::string& GetStageName() const override { return trackName; }
    const std::string& GetStageIcon() const override { return trackIcon; }
    bool IsPlayableIn(const Shared<MinigameModeVO>&) const override { return isPlayable; }
};

}  // namespace game
