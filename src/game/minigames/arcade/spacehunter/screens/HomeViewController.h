#pragma once

#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/spacehunter/CharacterContainer.h"
#include "game/minigames/arcade/spacehunter/screens/DailyRewardView.h"

namespace game::arcade::spacehunter {

// An environment in which the player can fly. All but the first must be bought.
class EnvironmentItemController : public CarouselItem {
    EXPOSE(EnvironmentItemController, CarouselItem, environmentType, environmentNameTxt, unlockPriceTxt, selectBtn, unlockBtn)
public:
    EnvironmentType environmentType = EnvironmentType::FOREST;
    Ref<Label> environmentNameTxt, unlockPriceTxt;
    Ref<SceneObject> selectBtn;  // covers the other button once the environment is unlocked
    Ref<Button> unlockBtn;

    void OnSetup(int p_coins) const;
};

// The game's home screen: the chosen ship, and buttons for the ships, the environments and the daily reward.
class HomeViewController : public ViewManager {
    EXPOSE(HomeViewController, ViewManager, showcase, characterContainer, coinManager, title, bottomBar, settingColumn, soundIcon, musicIcon, warning,
           currentLevelTxt, totalCoinsTxt, environmentView, environmentItemControls, dailyRewardView, PlayBtn, CharacterBtn, RewardBtn, SettingBtn,
           ToggleSound, ToggleMusic, CloseViews, SelectEnvironment, UnlockEnvironment)
public:
    Ref<Showcase> showcase;
    Ref<CharacterContainer> characterContainer;
    Ref<CoinManager> coinManager;
    Ref<SlideIn> title;
    std::vector<Ref<SlideIn>> bottomBar, settingColumn;
    Ref<Sprite> soundIcon, musicIcon;
    Ref<SceneObject> warning;  // shown while a reward can be claimed
    Ref<Label> currentLevelTxt, totalCoinsTxt;
    Ref<SceneObject> environmentView;
    std::vector<Ref<EnvironmentItemController>> environmentItemControls;
    Ref<DailyRewardView> dailyRewardView;

    void PlayBtn() { OpenView(*environmentView); }
    void CharacterBtn() { LoadSceneAfterClick("Character"); }
    void RewardBtn() { OpenView(dailyRewardView->object()); }
    void SettingBtn();
    void ToggleSound();
    void ToggleMusic();
    void CloseViews();
    void SelectEnvironment(int p_index);
    void UnlockEnvironment(int p_index);

    void OnStart() override;
    void OnFrame() override;

private:
    void OpenView(SceneObject& p_view);
    void ShowHome(bool p_isShown);
    void FoldSettings();  // out or in
    void ShowSwitches() const;
    void ShowEnvironments() const;

    bool isSettingOut = false;
    double foldedAt = 0;  // the game time at which the settings have arrived, and can be folded again
};

}  // namespace game::arcade::spacehunter
