#pragma once

#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/templerunner/GameManager.h"
#include "game/minigames/arcade/templerunner/screens/DailyReward.h"
#include "game/minigames/arcade/templerunner/screens/ShareScreen.h"

namespace game::arcade::templerunner {

// The screens that the temple runner has outside of its cabinet, in the scene "Main": a title, instructions for the first time, settings, the daily
// reward, and the button to the characters.
class UIManager : public Component {
    EXPOSE(UIManager, Component, gameManager, coinManager, dailyReward, rewardUI, title, tapToStart, header, controls, menuButtons, instructions,
           settingsUI, dailyRewardBtn, coinText, dailyRewardBtnText, shareUI, screenshotSharer, HideShareUI, StartGame, EndGame, RestartGame,
           ShowInstructions, CloseInstructions, ShowSettingsUI, HideSettingsUI, GrabDailyReward, HideRewardUI, ShowCharacterSelectionScene)
public:
    Ref<GameManager> gameManager;
    Ref<CoinManager> coinManager;
    Ref<DailyRewardController> dailyReward;
    Ref<RewardUIController> rewardUI;
    Ref<SceneObject> title, header;                      // the name of the game, shown before and after a run; the score, during and after it
    Ref<SceneObject> tapToStart, controls, menuButtons;  // shown before, during and after a run
    Ref<SceneObject> instructions, settingsUI;
    Ref<SceneObject> dailyRewardBtn;
    Ref<Label> coinText, dailyRewardBtnText;
    Ref<ShareUIController> shareUI;
    Ref<ScreenshotSharer> screenshotSharer;

    void StartGame();
    void EndGame();
    void RestartGame();
    void ShowInstructions() { Open(*instructions); }
    void CloseInstructions() { instructions->SetActive(false); }
    void ShowSettingsUI() { Open(*settingsUI); }
    void HideSettingsUI() { settingsUI->SetActive(false); }
    void GrabDailyReward();
    void HideRewardUI();
    void ShowCharacterSelectionScene();
    void ShowShareUI();
    void HideShareUI() { shareUI->object().SetActive(false); }

    void OnStart() override;
    void OnFrame() override;

private:
    void OnGameStateChanged(GameState p_state, GameState p_old);
    void ShowOnly(const std::vector<Ref<SceneObject>>& p_parts);
    void ShowGameOverUI();
    static void Open(SceneObject& p_panel);
};

// The scene "CharacterSelection", in which the player looks at the characters, buys them and chooses one. It leads back to "Main".
class CharacterScroller : public Carousel {
    EXPOSE(CharacterScroller, Carousel, Exit)
public:
    void Exit();

    void OnCreate() override;
};

}  // namespace game::arcade::templerunner
