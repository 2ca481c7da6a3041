#pragma once

#include "game/minigames/battle/common/BattlePlayerController.h"

namespace game::battle {

// A participant of an egg hunt.
class HuntPlayerController : public BattlePlayerController {
    EXPOSE(HuntPlayerController, BattlePlayerController)
public:
    int playerEggCount = 0;       // with the one that the player has from an earlier visit
    bool isEggCompleted = false;  // whether the player has as many eggs as they need

    void IncreaseEggCollected(int p_amount) { playerEggCount += p_amount; }
    void SetEggStatus(bool p_isComplete) { isEggCompleted = p_isComplete; }

protected:
    void ChangeScore(int p_amount) override;
    void PlaySound(std::string_view p_id, const SoundStart&) const override { Audio::Play(p_id); }  // heard everywhere
};

class DesertBattlePlayerController : public HuntPlayerController {
    EXPOSE(DesertBattlePlayerController, HuntPlayerController)
};

class ArcticBattlePlayerController : public HuntPlayerController {
    EXPOSE(ArcticBattlePlayerController, HuntPlayerController)
};

class EggHuntPlayerController : public HuntPlayerController {
    EXPOSE(EggHuntPlayerController, HuntPlayerController)
};

class IntroBattlePlayerController : public HuntPlayerController {
    EXPOSE(IntroBattlePlayerController, HuntPlayerController)
};

}  // namespace game::battle
