/*
 * Declares the view of Balloon Pop, which decides nothing itself: clicks go out through callbacks,
 * and its owner answers with the Show methods.
 */
#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::sample_singleplayer {

// The three panels of Balloon Pop, one at a time.
class GameViewControl : public Component {
    // Of the click methods only the one for the start is exposed, because Init links the other two
    // in code.
    EXPOSE(GameViewControl, Component, startPanel, playPanel, completePanel, lblEnemyKill, lblTime, OnUIClickStartGame)
public:
    // Called without a check, so the owner has to set them before a click can arrive.
    Callback<void()> EventStartGame, EventCompleteGame, EventReplayGame;

    Ref<SceneObject> startPanel, playPanel;
    Ref<MinigameCompletePanel> completePanel;
    Ref<Label> lblEnemyKill, lblTime;

    void Init();
    void ScreenReady() { ShowStartPanel(); }
    void ShowStartPanel() { ShowOnly(startPanel); }
    void ShowPlayPanel() { ShowOnly(playPanel); }
    void ShowCompletePanel() { ShowOnly(&completePanel->object()); }
    void ShowEnemyKill(int p_count) { lblEnemyKill->text = ToText(p_count); }
    void ShowTime(float p_seconds);
    void ShowResult(float p_seconds, int p_escaped);

    void OnUIClickStartGame() { EventStartGame(); }
    void OnUIClickCompleteGame() { EventCompleteGame(); }
    void OnUIClickReplayGame() { EventReplayGame(); }

private:
    void ShowOnly(const Ref<SceneObject>& p_panel);
};

}  // namespace game::sample_singleplayer
