#pragma once

#include <set>
#include <string>

#include "game/minigames/battle/common/BattleShooterGameController.h"
#include "game/minigames/battle/hunts/HuntLevelController.h"
#include "game/minigames/battle/hunts/HuntPlayerController.h"

namespace game::battle {

// A battle without fights between players: they look for eggs among spiders. The match ends when everybody in the room has found targetEggsPerPlayer
// eggs, and for a defeated player at once.
class HuntGameController : public BattleShooterGameController {
    EXPOSE(HuntGameController, BattleShooterGameController, level, audioController, targetEggsPerPlayer, ambience)
public:
    Ref<HuntLevelController> level;
    Ref<SceneObject> audioController;  // moves with the local player
    int targetEggsPerPlayer = 1;
    std::string ambience = "petsystem_egghunt_ambience";

    bool isEventCompleted = false;  // the local player has found this game's egg on an earlier visit, and begins with one

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override {}  // the lobby is open already
    Ref<HuntPlayerController> mainHunter() const { return mainPlayer.As<HuntPlayerController>(); }
    bool GetCollectionStatusForAllPlayers() const;
    bool OffersAnotherMatch() const override;
    void QuitGame() override;

protected:
    virtual void EventUserReady(const Shared<UserData>& p_user);
    void SetUpPlayer(BattlePlayerController& p_player) override;
    void SetSpectatePlayer(Fighter& p_player) override;
    void GameReadyToInit() override;
    void OpenChannels() override;
    void GameReadyToStart() override;
    void SetTeamByID(Fighter& p_player) override;
    PlayerList FindPlayersToWatch() const override;
    void ShowPlayPanel() override;
    void OnCountdown() override;
    void OnCountShown() override;
    void OnPlayStarted() override;
    Routine _GameStart() override;
    void OnPlayerOut(Fighter& p_player) override;
    void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) override;
    void PlayHitSound(const SceneObject& p_victim, const SceneObject& p_shooter) const override;
    bool isPeaceful() const override { return isGameOver && GetCollectionStatusForAllPlayers(); }  // a host who is beaten still judges for the others
    bool isCompleted() const override { return mainHunter() && mainHunter()->isEggCompleted; }
    void OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item) override;
    void OnBecomeHost() override;
    std::string music() const override { return ""; }
    void ShowOutcome() override;
    void ShowResults() override { RequestQuitGame(); }  // there is no panel, since the outcome is already shown

    void PlayBackground() const;  // the ambience, in place of the music
    void GenerateEnemies();
    void Announce(const std::string& p_text);  // shows the text for a while, in place of the countdown
    AIEnemyHandler& enemyHandler() const { return *level->enemyHandler; }

private:
    Routine LoadLevel();
    Routine JoinHunt();
    Routine AddToLobby(Shared<UserData> p_user);
    void LetPlayersWalk();
    void EventClosePrompt();
    void Restock() const;
    void DoEggCollect(const GameActionDAO& p_action);
    bool NeedsEgg(const HuntPlayerController& p_player) const;
    void CollectEgg(HuntPlayerController& p_player, int p_amount);
    void ShowTarget() const;
    void ReportEgg(const std::string& p_finder) const;  // only the host and the finder do
    virtual void AnnounceProgress(const HuntPlayerController& p_player);
    Routine ShowAnnouncement(std::string p_text);

    std::set<std::string> finders;  // the login names of all who have found an egg in this hunt, also if they have left
    bool isFireHeld = false;        // the button on the screen
};

// ---- Subclasses of each hunt

class DesertBattleCameraControl : public BattleCameraControl {
    EXPOSE(DesertBattleCameraControl, BattleCameraControl)
};

class ArcticBattleCameraControl : public BattleCameraControl {
    EXPOSE(ArcticBattleCameraControl, BattleCameraControl)
};

class EggHuntCameraControl : public BattleCameraControl {
    EXPOSE(EggHuntCameraControl, BattleCameraControl)
};

class DesertBattleGameController : public HuntGameController {
    EXPOSE(DesertBattleGameController, HuntGameController)
};

class ArcticBattleGameController : public HuntGameController {
    EXPOSE(ArcticBattleGameController, HuntGameController)
};

class EggHuntGameController : public HuntGameController {
    EXPOSE(EggHuntGameController, HuntGameController)
};

}  // namespace game::battle
