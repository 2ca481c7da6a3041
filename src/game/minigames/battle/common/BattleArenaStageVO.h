#pragma once

#include <string>
#include <vector>

#include "engine/resources/Templates.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game::battle {

// A playing field that the host can choose. Its id is the room variable "stageID".
class BattleArenaStageVO : public MinigameStageVO {
    EXPOSE(BattleArenaStageVO, MinigameStageVO, stageID, stageName, stageIcon, isPlayable, stageTemplate, playableMode)
public:
    int stageID = 0;
    std::string stageName;
    std::string stageIcon;  // a sprite
    bool isPlayable = true;
    TemplatePath stageTemplate;
    std::vector<Shared<MinigameModeVO>> playableMode;  // the modes in which the stage is offered

    Value GetStageID() const override { return stageID; }
    const std::string& GetStageName() const override { return stageName; }
    const std::string& GetStageIcon() const override { return stageIcon; }
    bool IsPlayableIn(const Shared<MinigameModeVO>& p_mode) const override;
};

}  // namespace game::battle
