#pragma once

#include <string>
#include <vector>

#include "game/combat/weapons/HitValidator.h"
#include "game/minigames/battle/common/BattleLevelController.h"
#include "game/minigames/framework/match/MatchGameController.h"

namespace game::battle {

class BattlePlayPanel;
class BattleViewControl;

// The controller of a match of any battle. It counts down, has the host check hits and declare deaths, keeps the scores and ends the match. Each
// client simulates all players and applies the same records in the same way. The games on foot derive from BattleShooterGameController.
class BattleGameController : public MatchGameController<Fighter> {
    EXPOSE(BattleGameController, MatchGameController, raycastLayer, raycastDistance, startDelay, endDelay)
public:
    using Player = Ref<Fighter>;
    using PlayerList = std::vector<Player>;

    Ref<BattleViewControl> viewController;  // the menus
    LayerMask raycastLayer;                 // what shots and the aim ray can hit
    float raycastDistance = 200;            // of the aim ray
    float startDelay = 3;                   // seconds for which "Start!" stays up
    float endDelay = 3;                     // seconds for which the outcome stays up

    Ref<BattleLevelController> currentLevel;
    Ref<BattleItemsHandler> itemsHandler;  // the pickups of currentLevel
    float playTime = 0;                    // seconds
    TEAM_TYPE winner = TEAM_TYPE::NONE;    // see DecideWinner

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void CallDestroy() override;

    virtual Ref<PlayerDataController> GetPlayerBase(const std::string& p_name) const;  // by login name, or by the id of an enemy
    static std::string GetPlayerID(const PlayerDataController& p_player);

    // ---- Teams, in the order of their slots. Players who have left the match remain, since they count as eliminated.
    PlayerList GetTeamList(TEAM_TYPE p_team) const;
    PlayerList teamAPlayers() const { return GetTeamList(TEAM_TYPE::TEAM_A); }
    PlayerList teamBPlayers() const { return GetTeamList(TEAM_TYPE::TEAM_B); }
    int GetRemainingPlayers(TEAM_TYPE p_team) const;
    TEAM_TYPE GetWinningTeam() const;  // NONE while both teams stand, and when no player does

    void GameComplete();  // takes effect only once
    void OnUISpectatePlayer();

    void OnFrame() override;

protected:
    static constexpr float COUNTDOWN_DELAY = 0.5f;  // seconds from OnCountdown to "3"

    // ---- The differences between the games
    virtual Player GenerateFighter(const Shared<UserData>& p_user) = 0;
    virtual void SetTeamByID(Fighter& p_player) = 0;        // puts the player into their team, at its start point
    void FormTeams();                                       // places everybody again, at the start of a match between teams
    virtual void SetSpectatePlayer(Fighter& p_player) = 0;  // lets the camera follow that player
    virtual PlayerList FindPlayersToWatch() const;          // by the local player, who is out; one of them is chosen at random
    virtual void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) = 0;
    virtual void SendDie(const std::string& p_victim, const std::string& p_killer) = 0;
    BattlePlayPanel& playPanel() const;
    virtual bool AreMates(const Fighter& p_one, const Fighter& p_other) const;
    virtual int HitScore(const Fighter& /*p_victim*/) const { return 10; }
    virtual void PlayHitSound(const SceneObject& p_victim, const SceneObject& p_shooter) const;
    static std::string DisplayName(Fighter& p_player);
    virtual void OnPlayerOut(Fighter& p_player) = 0;   // died or left: refreshes the HUD, and completes the match if that decides it
    virtual bool isPeaceful() const { return false; }  // whether hits no longer count for anybody
    virtual bool isCompleted() const { return true; }  // reported when the match ends; otherwise only when the player leaves it
    virtual void OnCountdown();                        // the match begins
    virtual void OnCountShown() {}                     // "3" appears
    virtual void OnStartShown() {}                     // "Start!" appears
    virtual void OnPlayStarted();                      // "Start!" is gone
    virtual void UpdateHUD();                          // called in every frame of play
    virtual std::string music() const = 0;
    virtual void ShowOutcome() {}  // shown in the HUD's label for the results
    virtual void ShowResults();    // in place of the level and the players; each game fills in the complete panel
    virtual Routine _GameComplete();
    void ReportWins();  // called on the host, for all players who are still there

    // Shots may still be flying when a match ends, so that two players can knock each other out. Takes effect only once: later deaths, and players
    // who leave, do not change the winner.
    void DecideWinner();

    // ---- From the lobby to the match
    void GameReadyToInit() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    void SetLevel(BattleLevelController& p_level);
    virtual void SetPlayersActive(bool p_active);  // switches their control and their physics
    virtual Routine _GameStart();

    // ---- Hits and deaths
    void OnActionHitTarget(PlayerDataController& p_owner, Ref<PlayerDataController> p_target, BulletController& p_bullet, float p_damage);
    void OnHitReported(const std::string& p_sender, const BattleAction& p_action);
    virtual void DoHit(const BattleAction& p_action);
    virtual void DoDie(const BattleAction& p_action);

    bool KeepsPlace(const Fighter& p_player) const override;
    void OnPlayerLeft(Fighter& p_player) override;
    void OnBecomeHost() override;

    Ref<HitValidator> hitValidator;  // checks the hits that other players report

private:
    void TakeOut(Fighter& p_player);
    void ShowHitFrom(SceneObject& p_shooter) const;  // called when the local player is the victim
    void DestroyEnemy(AICombatant& p_enemy, const Player& p_killer);
    void ScoreDeath(Fighter& p_victim, Fighter& p_killer);

    bool isWinnerDecided = false;
};

}  // namespace game::battle
