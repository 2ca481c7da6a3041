#pragma once

#include <vector>

#include "engine/ui/Sprite.h"
#include "game/minigames/framework/lobby/MinigameLobbyController.h"
#include "game/minigames/framework/panels/MinigameSounds.h"

namespace game {

// The lobby as most games have it (template "UI/Minigame/Lobby"): the mode with its rules, as many slots as it has players, and a line on
// what the room is waiting for.
class MinigameLobbyPanel : public MinigameLobbyController {
    EXPOSE(MinigameLobbyPanel, MinigameLobbyController, lblMode, iconStage, iconMode, btnRules, btnBack, window, sounds, waitingHelp, otherGames,
           btnInvite, OnUIClickRules, OnUIClickBackRestart, OnUIClickInvite, OnUIClickOtherGame)
public:
    Callback<void(const Shared<MinigameModeVO>&)> OnEventRules;
    Callback<void()> OnEventBackRestart;

    Ref<Label> lblMode;
    Ref<Sprite> iconStage, iconMode;
    Ref<SceneObject> btnRules;
    Ref<SceneObject> btnBack;  // leads back to the choice of a mode, if there is one
    Ref<Widget> window;        // high enough for one line of slots; it grows with further lines
    MinigameSounds sounds;
    Ref<SceneObject> waitingHelp;              // contains the following two
    std::vector<Ref<SceneObject>> otherGames;  // what to play alone while players are missing
    Ref<SceneObject> btnInvite;                // while there is a free place, and a buddy who could take it

    Shared<MinigameModeVO> currentModeVO;  // none in a game without modes
    std::string gameMode;                  // the room variable "gm"

    void Connect() override;
    void StartSoon();  // a touch or a newcomer stops the countdown, unless it is the last call for a slow host
    void Hide() { Show(false); }
    virtual void SetDetails(const Shared<MinigameModeVO>& p_mode);
    void ShowPlayerSlots(int p_count);
    void EventSelectGameMode(const std::string& p_modeId);  // the host changes the room's mode

    void OnUIClickStartGame() override;
    void OnUIClickRules();
    void OnUIClickBackRestart();
    void OnUIClickInvite();
    void OnUIClickOtherGame(const std::string& p_id);

    void OnFrame() override;

protected:
    void EventUserEnterRoom(const Shared<UserData>& p_user) override;
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) override;
    virtual std::string DescribeWait() const;                  // what the room is waiting for
    virtual bool isAwaited() const { return isHostNeeded(); }  // whether the others wait for the local player
    virtual void ChooseForPlayer() {}                          // what they have to choose before the match can start

private:
    int missingPlayers() const;
    std::string DescribeExpected() const;  // those who are on their way into the room
    void ShowWaitingHelp();
    bool isHostNeeded() const;
    void CountWaiting();
    bool isAway() const { return idleSeconds >= 60; }
    bool isHostSlow() const;
    bool isStartingSoon() const { return secondsToStart > 0; }
    void ClosePanels() const;
    void CountDownToStart();

    int slotLines = 1;
    float secondsToStart = 0;  // 0 while the player is to start the match
    int playersToStart = 0;    // how many were there when that countdown began
    bool isLastCall = false;   // whether it is for a host who is there, and cannot stop it
    float idleSeconds = 0;     // for how long the others have been waiting for the local player, who touches nothing
    float waitSeconds = 0;     // for how long strangers have been waiting for the player to start the match, whatever they touch
};

}  // namespace game
