#pragma once

#include "game/core/EventId.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/progression/notifications/NotificationDialogMessage.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class SocialGameActionSpawnArea;
class SocialGameActionTriggerJoin;
class WorldPlayerController;

// Runs the obstacle courses that players build, for the local player: from the invitation at the start, past every fall, to the time at
// the finish. The server lets those who join at the same place start together.
class WorldHandlerSocial : public WorldHandlerBase {
    EXPOSE(WorldHandlerSocial, WorldHandlerBase)
public:
    static constexpr EventId<Ref<SocialGameActionTriggerJoin>> SOCIAL_GAME_TRIGGER_JOIN{"SocialGame.SOCIAL_GAME_TRIGGER_JOIN"};
    static constexpr EventId<> SOCIAL_GAME_TRIGGER_COMPLETE{"SocialGame.SOCIAL_GAME_TRIGGER_COMPLETE"};

    Shared<SocialGameVO> currentSocialGame;  // null when none is played
    Ref<SocialGameActionTriggerJoin> socialGameTrigger;
    Ref<SocialGameActionSpawnArea> socialGameStartArea;
    bool isSocialGamePause = false;  // until the start, and during a question

    Ref<WorldPlayerController> mainPlayer() const;

    void AddEvents() override;
    void OnFrame() override;

private:
    using Message = NotificationDialogMessageDAO;

    void EventSocialGameTriggerJoin(const Ref<SocialGameActionTriggerJoin>& p_trigger);
    bool EventSocialGameJoinClickYes(Message& p_message);
    void SendExtSocialGameJoin(const SocialGameActionTriggerJoin& p_trigger) const;
    void EventSocialGameResponseJoin(const Table& p_answer, const std::string& p_error);
    void SocialGameDoJoin(const std::string& p_id, double p_startTime);
    bool EventSocialGameStartPlay(Message&);

    void SocialGameMainPlayerTouchTerrain();
    void SocialGameStartAgain();
    void SocialGameTeleportToSpawnArea() const;
    void SocialGameUnPause() { isSocialGamePause = false; }

    void EventSocialGameTriggerComplete();
    void SocialGameComplete(float p_seconds);
    void SocialGameLeave();
    void SocialGameLeaveWithoutPad();
    void Forget();

    Shared<Message> joinMessage;  // "Joining..."
};

}  // namespace game
