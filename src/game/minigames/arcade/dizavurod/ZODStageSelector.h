#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/StoredNumber.h"
#include "game/minigames/arcade/dizavurod/GameViewControl.h"
#include "game/minigames/arcade/dizavurod/ZODSceneScripts.h"
#include "game/minigames/arcade/dizavurod/ZODShop.h"

namespace game::arcade::dizavurod {

// Changes the scene, or opens a web page, after a transition.
class ZODLoadLevel : public Component {
    EXPOSE(ZODLoadLevel, Component, loadDelay, urlName, levelName, transitionEffect, soundLoad, LoadLevel, RestartLevel, LoadURL)
public:
    float loadDelay = 1;  // seconds; also passes while the game is paused, but a web page waits for the end of the pause
    std::string urlName;
    std::string levelName;              // the name of the scene
    Ref<SceneObject> transitionEffect;  // optional: switched on
    std::string soundLoad;

    void LoadLevel();
    void RestartLevel();
    void LoadURL();

private:
    Routine Wait(Callback<void()> p_then, bool p_waitsForGame = false);
    bool isLoading = false;
};

struct Stage {
    EXPOSE(Stage, void, stageName, sceneName, starsToUnlock)
public:
    std::string stageName;
    std::string sceneName = "Level1";  // the key of its best score is this name with "HighScore"
    int starsToUnlock = 0;             // the sum of the stars of all stages

    int highscore() const { return StoredNumber{.key = sceneName + "HighScore"}.Get(); }
};

// The stages of robot rush, one at a time. Good scores earn stars, and stars open further stages.
class ZODStageSelector : public Component {
    EXPOSE(ZODStageSelector, Component, highScoreText, stageStoredKey, stages, buttonStartGame, starTextObject, scoreForStar, maximumStars, starBar,
           loader, shop, ChangeStage, StartGame, ShowShop)
public:
    Ref<Label> highScoreText, starTextObject;
    std::string stageStoredKey = "CurrentStage";
    std::vector<Stage> stages;
    Ref<Button> buttonStartGame;
    int scoreForStar = 100, maximumStars = 3;
    Ref<IconRow> starBar;
    Ref<ZODLoadLevel> loader;
    Ref<ZODShop> shop;

    void ChangeStage(int p_step);
    void StartGame();
    void ShowShop() { shop->Show(); }

    void OnStart() override { ChangeStage(0); }

private:
    StoredNumber currentStage() const { return {.key = stageStoredKey, .most = static_cast<int>(stages.size()) - 1}; }
    int StarsOf(const Stage& p_stage) const;
    int totalStars() const;
};

// A stage that runs outside of the arcade: it begins at once, and leads back to the choice of stages.
class ZODStage : public Component {
    EXPOSE(ZODStage, Component, viewControl, loader)
public:
    Ref<GameViewControl> viewControl;
    Ref<ZODLoadLevel> loader;

    void OnStart() override;
};

}  // namespace game::arcade::dizavurod
